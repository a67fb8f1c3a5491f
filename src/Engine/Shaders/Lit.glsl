// A textured surface in the scene's light.
#keywords CUTOUT
#set _BaseMap white
#include "view.glsl"

#object vec4 _Color 1 1 1 1
uniform float _Cutoff = 0.5;

#vertex
out vec2 uv;
out vec4 tint;
out vec3 way;

void main()
{
    mat3x4 to = place();
    vec3 world = vec4(position, 1) * to;
    uv = uv0;
    tint = color * _Color * vec4(lightOn(normalize(vec4(normal, 0) * to)), 1);
    way = world - view.eye.xyz;
    gl_Position = onScreen(world);
}

#fragment
uniform sampler2D _BaseMap;
in vec2 uv;
in vec4 tint;
in vec3 way;
out vec4 result;

void main()
{
    result = texture(_BaseMap, uv) * tint;
#ifdef CUTOUT
    if (result.a < _Cutoff)
        discard;
#endif
    result.rgb = mix(result.rgb, view.fogColor.rgb, fogAt(length(way)));
}
