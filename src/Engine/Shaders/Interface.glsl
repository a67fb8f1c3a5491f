// Interface quads: each corner names its texture and its masks among those of the batch.

#vertex
layout(location = 0) in vec2 aPosition;
layout(location = 2) in vec4 aColor;
layout(location = 3) in vec2 aUv;
layout(location = 7) in uvec2 aChoice;

uniform vec2 uScreen;
uniform vec4 uCuts[64];

out vec2 vUv;
out vec4 vColor;
flat out uint vTexture;
flat out uint vRepeats;
flat out vec4 vVisible;
flat out vec4 vEllipse;

void main()
{
    gl_Position = vec4(aPosition / uScreen * 2.0 - 1.0, 0.0, 1.0);
    vUv = aUv;
    vColor = aColor;
    vTexture = aChoice.x & 127u;
    vRepeats = aChoice.x & 128u;
    vVisible = uCuts[aChoice.y * 2u];
    vEllipse = uCuts[aChoice.y * 2u + 1u];
}

#fragment
in vec2 vUv;
in vec4 vColor;
flat in uint vTexture;
flat in uint vRepeats;
flat in vec4 vVisible;
flat in vec4 vEllipse;

uniform sampler2D uGlyphs;
uniform sampler2D uTexture1;
uniform sampler2D uTexture2;
uniform sampler2D uTexture3;
uniform sampler2D uTexture4;
uniform sampler2D uTexture5;
uniform sampler2D uTexture6;
uniform sampler2D uTexture7;

out vec4 fColor;

// Interface pictures have one level, so the choice of the texture may differ from pixel to pixel.
vec4 texel()
{
    vec2 at = vRepeats != 0u ? fract(vUv) : vUv;
    switch (vTexture)
    {
        case 0u: return textureLod(uGlyphs, vUv / vec2(textureSize(uGlyphs, 0)), 0.0);
        case 1u: return textureLod(uTexture1, at, 0.0);
        case 2u: return textureLod(uTexture2, at, 0.0);
        case 3u: return textureLod(uTexture3, at, 0.0);
        case 4u: return textureLod(uTexture4, at, 0.0);
        case 5u: return textureLod(uTexture5, at, 0.0);
        case 6u: return textureLod(uTexture6, at, 0.0);
        default: return textureLod(uTexture7, at, 0.0);
    }
}

void main()
{
    vec2 pixel = gl_FragCoord.xy;
    if (any(lessThan(pixel, vVisible.xy)) || any(greaterThanEqual(pixel, vVisible.zw)))
        discard;
    fColor = texel() * vColor;
    if (vEllipse.z > 0.0)
    {
        // Smooth over one pixel at the rim.
        float away = length((pixel - vEllipse.xy) * vEllipse.zw);
        fColor.a *= clamp((1.0 - away) / max(vEllipse.z, vEllipse.w) + 0.5, 0.0, 1.0);
    }
}
