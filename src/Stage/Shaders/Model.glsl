// Models of the game: people, beasts, things and buildings. The game's materials are half as bright as they show:
// the texture is drawn at double strength in the light.
#keywords ZYR_ALPHATEST ZYR_UNLIT ZYR_LIGHTMAP
#set _BaseMap white
#set _Lightmap grey
#set _OptionMap black
#set _EnvMap black
#object float _ZyrAlpha 1
#object float _ZyrObjectAmbient 0.5
#object vec4 _ZyrTint 0 0 0 0
#include "view.glsl"
#include "combine.glsl"

// Textures may slide and turn: a transform of their coordinates, and a way per second.
uniform vec4 _TexAniScale = vec4(1, 0, 0, 1);
uniform vec4 _TexAniMove;

#vertex
out vec2 uv;
out vec2 lightUv;
out vec3 world;
out vec3 up;
out vec4 tint;

void main()
{
    mat3x4 to = place();
    world = vec4(position, 1) * to;
    up = vec4(normal, 0) * to;
    uv = uv0.x * _TexAniScale.xy + uv0.y * _TexAniScale.zw + fract(_TexAniMove.xy * view.eye.w);
    lightUv = uv1;
    tint = color;
    gl_Position = onScreen(world);
}

#fragment
#include "light.glsl"

uniform sampler2D _BaseMap;
uniform vec4 _MatDiffuse = vec4(1);
uniform vec4 _MatAmbient = vec4(1);
uniform float _Cutoff = 0.5;

// A material that the resource changes: operations, their arguments, what is cut away, and a factor that may swing.
uniform float _ModOn;
uniform vec4 _ModOps;
uniform vec4 _ModAlpha;
uniform vec4 _ModTFactor = vec4(1, 1, 0, 0);

uniform sampler2D _Lightmap;

// The glow of reinforced items.
uniform float _OptionOn;
uniform sampler2D _OptionMap;
uniform vec4 _OptionOps;
uniform vec4 _OptionOffset;
uniform vec4 _OptionFactor = vec4(1);

// The shine of polished ones.
uniform float _EnvOn;
uniform sampler2D _EnvMap;
uniform vec4 _EnvOps;
uniform vec4 _EnvTFactor;
uniform float _ZyrSheenOn;
uniform vec4 _ZyrSheenTFactor;
uniform vec4 _ZyrPointSheen;

in vec2 uv;
in vec2 lightUv;
in vec3 world;
in vec3 up;
in vec4 tint;
out vec4 result;

float swinging()
{
    float width = _ModTFactor.y - _ModTFactor.x;
    return width <= 0.0 ? _ModTFactor.x : _ModTFactor.x + abs(mod(view.eye.w * _ModTFactor.z, width * 2.0) - width);
}

// Bright things keep their drawing instead of becoming plain white.
vec3 softened(vec3 color)
{
    const float bright = 0.75;
    return min(color, bright) + (1.0 - bright) * (1.0 - exp(-max(color - bright, 0.0) / (1.0 - bright)));
}

void main()
{
    vec4 texel = texture(_BaseMap, uv);
    // Discarded only once all textures are read: a card finds their size on the screen from the pixels beside.
    bool isCutAway = false;
#ifdef ZYR_ALPHATEST
    isCutAway = texel.a < _Cutoff;
#endif
    vec3 direction = normalize(up);
#ifdef ZYR_UNLIT
    vec4 lit = vec4(_MatDiffuse.rgb * 0.5, 1) * tint;
#else
    vec4 lit = vec4(lightAt(world, direction, _MatAmbient.rgb, _MatDiffuse.rgb, _ZyrObjectAmbient), 1) * tint;
#endif
#ifdef SKINNED
    // Light from behind draws the outline of people and beasts.
    float edge = 1.0 - max(dot(direction, normalize(view.eye.xyz - world)), 0.0);
    lit.rgb *= 1.0 + 0.7 * edge * edge * edge;
#endif
#ifdef ZYR_LIGHTMAP
    lit.rgb *= texture(_Lightmap, lightUv).rgb;
#endif

    vec4 shown = vec4(softened(texel.rgb * lit.rgb * 2.0), 1);
#ifdef ZYR_ALPHATEST
    shown.a = texel.a;
#endif
    if (_ModOn > 0.0)
    {
        vec4 factor = vec4(swinging());
        shown = vec4(
            combine(_ModOps.x, argument(_ModOps.y, lit, lit, texel, factor), argument(_ModOps.z, lit, lit, texel, factor), lit.a, texel.a, factor.a).rgb,
            combine(_ModOps.w, argument(_ModAlpha.x, lit, lit, texel, factor), argument(_ModAlpha.y, lit, lit, texel, factor), lit.a, texel.a, factor.a).a);
        isCutAway = isCutAway || shown.a < _ModAlpha.z;
    }

    if (_EnvOn * _ZyrSheenOn > 0.0)
    {
        vec3 seen = mat3(view.toCamera) * direction;
        vec3 shine = texture(_EnvMap, seen.xy * vec2(0.5, -0.5) + 0.5).rgb;
        shown.rgb += shine * (_EnvOps.y == 0.0 ? _EnvTFactor.rgb : _ZyrPointPos.w > 0.0 ? _ZyrPointSheen.rgb : _ZyrSheenTFactor.rgb);
    }
    if (_OptionOn > 0.0)
    {
        vec4 layer = texture(_OptionMap, uv + _OptionOffset.xy);
        float cut = layer.a;
        // 0 and 1 name no operation: what was there stays.
        if (_OptionOps.x > 1.5)
            layer = combine(_OptionOps.x, layer, _OptionFactor, lit.a, layer.a, _OptionFactor.a);
        if (_OptionOps.y > 1.5 && (_OptionOps.z < 0.5 || cut > 0.0))
            shown.rgb = combine(_OptionOps.y, shown, layer, lit.a, layer.a, _OptionFactor.a).rgb;
    }
    if (isCutAway)
        discard;
    shown.rgb = mix(shown.rgb, shown.rgb * (0.5 + _ZyrTint.rgb), _ZyrTint.a);

    // What is added to the picture fades to nothing, not to the fog's colour.
    bool isAdded = _ModAlpha.w > 0.0;
    shown.rgb = fogged(shown.rgb, isAdded, world);
    result = vec4(isAdded ? shown.rgb * _ZyrAlpha : shown.rgb, shown.a * _ZyrAlpha);
}
