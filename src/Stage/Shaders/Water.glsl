// Water that lets shallow ground through and mirrors the scenery, and ice.
#keywords ZYR_WATER_REFLECT ZYR_WATER_UNDER
#queue 2900
#set _Cull 0
#set _SrcBlend 5
#set _DstBlend 10
#set _ZWrite 0
#set _BaseMap white
#set _DepthAlpha white
#include "view.glsl"

uniform float _Ice;   // its alpha; 0 for water

#vertex
out vec2 uv;
out vec2 depthUv;
out vec3 world;

void main()
{
    world = vec4(position, 1) * place();
    uv = uv0;
    depthUv = uv1;
    gl_Position = onScreen(world);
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

#if defined(ZYR_WATER_REFLECT) || defined(ZYR_WATER_UNDER)
uniform sampler2D _ZyrReflectionTex;   // the scenery as seen in the surface
uniform sampler2D _ZyrWaterBump;       // slopes of the ripples
uniform vec4 _ZyrBumpMatrix;           // by rows: turns the slopes
uniform vec4 _ZyrReflectScale;         // across, up; the height of the surface that is mirrored; its alpha from below
uniform mat4 _ZyrReflectView;          // into the space of the camera that it was drawn for

vec3 mirrored(float up)
{
    vec2 slope = texture(_ZyrWaterBump, uv * 0.75).rg + texture(_ZyrWaterBump, uv.yx * 0.31).rg;
    vec3 own = (_ZyrReflectView * vec4(world, 1)).xyz;
    vec2 at = own.xy * _ZyrReflectScale.xy / max(-own.z, 0.001) * vec2(1, up) + vec2(0.5, 0.5 - up * 0.02);
    // Ripples far off are smaller than a pixel.
    float near = clamp(400.0 / length(own), 0.15, 1.0);
    at += vec2(dot(_ZyrBumpMatrix.xy, slope), dot(_ZyrBumpMatrix.zw, slope)) * near;
    return texture(_ZyrReflectionTex, clamp(at, 0.002, 0.998)).rgb;
}
#endif

void main()
{
    // A second, larger sheet of ripples hides that the picture repeats.
    vec3 color = (texture(_BaseMap, uv).rgb + texture(_BaseMap, uv.yx * 0.37 + 0.3).rgb) * 0.5 * _Tint.rgb;
    float alpha = _Ice > 0.0 ? _Ice : texture(_DepthAlpha, depthUv).a;
#ifdef ZYR_WATER_UNDER
    if (!gl_FrontFacing)
    {
        // From below, the surface shows the depths once more.
        result = vec4(distant(mirrored(1.0) * 0.5 + color * 0.25, world), _ZyrReflectScale.w);
        return;
    }
#endif
    vec3 way = normalize(world - view.eye.xyz);
    float along = 1.0 - abs(way.y);
#ifdef ZYR_WATER_REFLECT
    if (abs(world.y - _ZyrReflectScale.z) < 1.0)
        color = mix(color, mirrored(-1.0), (_Ice > 0.0 ? 0.3 : 1.0) * (0.3 + 0.55 * along * along * along));
    else
#endif
    if (_Ice == 0.0 && _ZyrSkyBottom.w > 0.0)
    {
        // Seen along its surface, water shows the sky.
        color = mix(color, skyAt(vec3(way.x, abs(way.y), way.z)), 0.7 * along * along * along * along);
    }
    result = vec4(distant(color, world), alpha);
}
