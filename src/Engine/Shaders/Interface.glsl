// Interface quads: each corner names its texture and its masks among those of the batch.
// The variants leave out what a batch doesn't use; software drivers pay for every line.
#keywords TEXTURES_1 TEXTURES_3 TEXTURES_7 CUTS

#vertex
layout(location = 0) in vec2 aPosition;
layout(location = 2) in vec4 aColor;
layout(location = 3) in vec2 aUv;
layout(location = 7) in uvec2 aChoice;

uniform vec2 uScreen;

// Enlarged pictures with hard edges often have these right in the middle of a pixel. All pictures lie a trace to the
// lower left, so that neighbours agree on whose it is. Letters stay exact.
const float Trace = 1.0 / 128.0;

out vec2 vUv;
out vec4 vColor;
flat out uvec2 vChoice;

void main()
{
    vec2 at = aChoice.x == 0u ? aPosition : aPosition - Trace;
    gl_Position = vec4(at / uScreen * 2.0 - 1.0, 0.0, 1.0);
    vUv = aUv;
    vColor = aColor;
    vChoice = aChoice;
}

#fragment
in vec2 vUv;
in vec4 vColor;
flat in uvec2 vChoice;

uniform sampler2D uGlyphs;
uniform sampler2D uTexture1;
uniform sampler2D uTexture2;
uniform sampler2D uTexture3;
uniform sampler2D uTexture4;
uniform sampler2D uTexture5;
uniform sampler2D uTexture6;
uniform sampler2D uTexture7;

// Visible rectangle and ellipse of each mask.
uniform vec4 uCuts[64];

out vec4 fColor;

// Interface pictures have one level, so the choice of the texture may differ from pixel to pixel.
vec4 texel()
{
#if defined(TEXTURES_1) || defined(TEXTURES_3) || defined(TEXTURES_7)
    // Bit 128 stands for a texture that goes on beyond its edges.
    vec2 at = vChoice.x < 128u ? vUv : fract(vUv);
    switch (vChoice.x & 127u)
    {
        case 1u: return textureLod(uTexture1, at, 0.0);
#if defined(TEXTURES_3) || defined(TEXTURES_7)
        case 2u: return textureLod(uTexture2, at, 0.0);
        case 3u: return textureLod(uTexture3, at, 0.0);
#endif
#ifdef TEXTURES_7
        case 4u: return textureLod(uTexture4, at, 0.0);
        case 5u: return textureLod(uTexture5, at, 0.0);
        case 6u: return textureLod(uTexture6, at, 0.0);
        case 7u: return textureLod(uTexture7, at, 0.0);
#endif
    }
#endif
    return textureLod(uGlyphs, vUv / vec2(textureSize(uGlyphs, 0)), 0.0);
}

void main()
{
    fColor = texel() * vColor;
#ifdef CUTS
    vec2 pixel = gl_FragCoord.xy;
    vec4 visible = uCuts[vChoice.y * 2u];
    vec4 ellipse = uCuts[vChoice.y * 2u + 1u];
    if (any(lessThan(pixel, visible.xy)) || any(greaterThanEqual(pixel, visible.zw)))
        discard;
    if (ellipse.z > 0.0)
    {
        // Smooth over one pixel at the rim.
        float away = length((pixel - ellipse.xy) * ellipse.zw);
        fColor.a *= clamp((1.0 - away) / max(ellipse.z, ellipse.w) + 0.5, 0.0, 1.0);
    }
#endif
}
