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
#include "distance.glsl"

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
    // A second, larger sheet of ripples hides that the picture repeats.
    vec3 color = (texture(_BaseMap, uv).rgb + texture(_BaseMap, uv.yx * 0.37 + 0.3).rgb) * 0.5 * _Tint.rgb;
    float alpha = _Ice > 0.0 ? ICE_ALPHA : texture(_DepthAlpha, depthUv).a;
    if (_Ice == 0.0 && _ZyrSkyBottom.w > 0.0)
    {
        // Seen along its surface, water shows the sky.
        vec3 way = normalize(world - view.eye.xyz);
        float along = 1.0 - abs(way.y);
        color = mix(color, skyAt(vec3(way.x, abs(way.y), way.z)), 0.7 * along * along * along * along);
    }
    result = vec4(distant(color, world), alpha);
}
