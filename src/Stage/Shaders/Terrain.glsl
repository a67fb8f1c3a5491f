// Ground: a tile in the light that its region's shadow map holds. Blend patches fade out at their corners.
#set _BaseMap white
#set _ShadowMap grey
#include "view.glsl"

#vertex
out vec2 uv;
out vec2 shadowUv;
out vec3 world;
out float alpha;

void main()
{
    world = vec4(position, 1) * place();
    uv = uv0;
    shadowUv = uv1;
    alpha = color.a;
    gl_Position = onScreen(world);
}

#fragment
#include "distance.glsl"

uniform sampler2D _BaseMap;
uniform sampler2D _ShadowMap;
uniform vec4 _ZyrTerrainAmbient = vec4(1);
uniform vec4 _ZyrTerrainShadow;
// Far land has its tiles' colours in the light already.
uniform float _Baked;

in vec2 uv;
in vec2 shadowUv;
in vec3 world;
in float alpha;
out vec4 result;

void main()
{
    // Shadow maps are half as bright as they show, and don't glare.
    vec3 light = min(texture(_ShadowMap, shadowUv).rgb * 2.0, 1.5);
    vec3 ground = texture(_BaseMap, uv).rgb * max(light * _ZyrTerrainAmbient.rgb, _ZyrTerrainShadow.rgb * (1.0 - _Baked));
    result = vec4(distant(ground, world), alpha);
}
