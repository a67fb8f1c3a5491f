// Fire, smoke, sparks, ribbons. An effect's file says how picture and colour become one, and how that meets the scene.
// Its colours are meant as they are: signs, flames and magic circles are as bright at night as by day.
#keywords ZYR_MODULATE
#queue 3000
#set _BaseMap white
#set _SrcBlend 5
#set _DstBlend 10
#set _Cull 0
#set _ZWrite 0
#set _ColorOp 4
#set _ColorArg1 2
#set _AlphaOp 4
#set _AlphaArg1 2
#include "view.glsl"
#include "light.glsl"

uniform float _DstBlend;

#include "tinted.glsl"
#include "combine.glsl"

uniform sampler2D _BaseMap;
uniform float _OneLevel;
uniform float _ColorOp, _ColorArg1, _ColorArg2;
uniform float _AlphaOp, _AlphaArg1, _AlphaArg2;

void main()
{
    vec4 texel = _OneLevel > 0.0 ? textureLod(_BaseMap, uv, 0.0) : texture(_BaseMap, uv);
#ifdef ZYR_MODULATE
    vec4 shown = texel * tint;
#else
    vec4 none = vec4(1);
    vec4 shown = vec4(
        combine(_ColorOp, argument(_ColorArg1, tint, tint, texel, none), argument(_ColorArg2, tint, tint, texel, none), tint.a, texel.a, 1.0).rgb,
        combine(_AlphaOp, argument(_AlphaArg1, tint, tint, texel, none), argument(_AlphaArg2, tint, tint, texel, none), tint.a, texel.a, 1.0).a);
    shown = clamp(shown, 0.0, 1.0);
#endif
    // What is added to the picture fades to nothing, not to the fog's colour.
    result = vec4(fogged(shown.rgb, _DstBlend == 1.0, world), shown.a);
}
