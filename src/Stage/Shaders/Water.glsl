// Water that lets shallow ground through, and ice.
#queue 2900
#set _SrcBlend 5
#set _DstBlend 10
#set _ZWrite 0
#set _BaseMap white
#set _DepthAlpha white
#include "view.glsl"

uniform float _Ice;

#vertex
out vec2 uv;
out vec2 depthUv;
out vec3 world;

void main()
{
    world = vec4(position, 1) * place();
    uv = uv0;
    depthUv = uv1;
    gl_Position = view.toClip * vec4(world, 1);
}

#fragment
uniform sampler2D _BaseMap;
uniform sampler2D _DepthAlpha;
uniform vec4 _Tint = vec4(1);

in vec2 uv;
in vec2 depthUv;
in vec3 world;
out vec4 result;

const float ICE_ALPHA = 180.0 / 255.0;

void main()
{
    vec3 color = texture(_BaseMap, uv).rgb * _Tint.rgb;
    float alpha = _Ice > 0.0 ? ICE_ALPHA : texture(_DepthAlpha, depthUv).a;
    result = vec4(mix(color, view.fogColor.rgb, fogAt(distance(world, view.eye.xyz))), alpha);
}
