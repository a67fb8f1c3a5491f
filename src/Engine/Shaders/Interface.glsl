// Interface quads: each corner names its texture and its masks among those of the batch.
// The variants leave out what a batch doesn't use; software drivers pay for every line.
#keywords TEXTURES_1 TEXTURES_4 TEXTURES_7 CUTS SHAPES

#vertex
layout(location = 0) in vec4 aPlace; // on the screen, then in the texture
layout(location = 2) in vec4 aColor;
layout(location = 7) in uvec2 aChoice;

uniform vec2 uScreen;

// Enlarged pictures with hard edges often have these right in the middle of a pixel. All pictures lie a trace to the
// lower left, so that neighbours agree on whose it is. Letters stay exact.
const float Trace = 1.0 / 128.0;

out vec4 vColor;
out vec4 vTexel; // place in the texture, texture and masks; the last two are the same at all corners

void main()
{
    vec2 at = aChoice.x == 0u ? aPlace.xy : aPlace.xy - Trace;
    gl_Position = vec4(at / uScreen * 2.0 - 1.0, 0.0, 1.0);
    vColor = aColor;
    vTexel = vec4(aPlace.zw, aChoice);
}

#fragment
in vec4 vColor;
in vec4 vTexel;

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
// The texture of each mask that is a picture, else 0.
uniform float uShapes[32];

out vec4 fColor;

// Interface pictures have one level, so the choice of the texture may differ from pixel to pixel.
vec4 texel(uint choice, vec2 place)
{
#if defined(TEXTURES_1) || defined(TEXTURES_4) || defined(TEXTURES_7)
    // Bit 128 stands for a texture that goes on beyond its edges.
    vec2 at = choice < 128u ? place : fract(place);
    uint number = choice & 127u;
    if (number == 1u) return textureLod(uTexture1, at, 0.0);
#if defined(TEXTURES_4) || defined(TEXTURES_7)
    if (number == 2u) return textureLod(uTexture2, at, 0.0);
    if (number == 3u) return textureLod(uTexture3, at, 0.0);
    if (number == 4u) return textureLod(uTexture4, at, 0.0);
#endif
#ifdef TEXTURES_7
    if (number == 5u) return textureLod(uTexture5, at, 0.0);
    if (number == 6u) return textureLod(uTexture6, at, 0.0);
    if (number == 7u) return textureLod(uTexture7, at, 0.0);
#endif
#endif
    return textureLod(uGlyphs, place / vec2(textureSize(uGlyphs, 0)), 0.0);
}

void main()
{
    fColor = texel(uint(vTexel.z + 0.5), vTexel.xy) * vColor;
#ifdef CUTS
    vec2 pixel = gl_FragCoord.xy;
    int cut = int(vTexel.w + 0.5) * 2;
    vec4 visible = uCuts[cut];
    vec4 ellipse = uCuts[cut + 1];
    if (any(lessThan(pixel, visible.xy)) || any(greaterThanEqual(pixel, visible.zw)))
        discard;
#ifdef SHAPES
    uint shape = uint(uShapes[cut / 2] + 0.5);
    if (shape > 0u)
        fColor.a *= texel(shape, (pixel - ellipse.xy) * ellipse.zw * 0.5 + 0.5).a;
    else
#endif
    if (ellipse.z > 0.0)
    {
        // Smooth over one pixel at the rim.
        float away = length((pixel - ellipse.xy) * ellipse.zw);
        fColor.a *= clamp((1.0 - away) / max(ellipse.z, ellipse.w) + 0.5, 0.0, 1.0);
    }
#endif
}
