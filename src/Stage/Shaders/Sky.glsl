// Everything of the sky: it is always behind the land, however far its parts lie.
#queue 1000
#set _BaseMap white
#set _Cull 0
#set _ZWrite 0
#include "view.glsl"

#vertex
out vec2 uv;
out vec4 tint;
out float away;
uniform float _Scroll;

void main()
{
    vec3 world = vec4(position, 1) * place();
    uv = uv0 + vec2(_Scroll, 0);
    tint = color;
    away = distance(world, view.eye.xyz);
    gl_Position = onScreen(world);
    gl_Position.z = gl_Position.w * 0.99999;
}

#fragment
uniform sampler2D _BaseMap;
uniform vec4 _Color = vec4(1);
// 0: the picture only tells how much of the colour shows.
uniform float _TexColor = 1.0;
// Clouds pass into the fog between two distances; no end, no fog.
uniform vec4 _FogColor;
uniform float _FogStart;
uniform float _FogEnd;

in vec2 uv;
in vec4 tint;
in float away;
out vec4 result;

void main()
{
    vec4 texel = texture(_BaseMap, uv);
    if (_TexColor == 0.0)
        texel.rgb = vec3(1);
    result = texel * tint * _Color;
    if (_FogEnd > 0.0)
        result.rgb = mix(result.rgb, _FogColor.rgb, clamp((away - _FogStart) / (_FogEnd - _FogStart), 0.0, 1.0));
}
