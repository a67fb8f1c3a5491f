// The ground on which pictures of shadows lie. Several may stand side by side in one picture.
#queue 1999
#set _SrcBlend 1
#set _DstBlend 10
#set _Cull 0
#set _ZWrite 0
#set _OffsetFactor -1
#set _OffsetUnits -2
#set _MainTex clear
#set _ZyrShadowPictures 1
// From the world into the picture: across, and up.
#object vec4 _ZyrShadowU 0 0 0 0
#object vec4 _ZyrShadowV 0 0 0 0
// Strength, the x up to which it is whole, what it loses a unit beyond that, number of the picture.
#object vec4 _ZyrShadowFade 0 0 0 0
#include "view.glsl"

#vertex
out vec3 world;

void main()
{
    world = vec4(position, 1) * place();
    gl_Position = onScreen(world);
}

#fragment
uniform sampler2D _MainTex;
uniform float _ZyrShadowPictures;

in vec3 world;
out vec4 result;

void main()
{
    vec2 at = vec2(dot(_ZyrShadowU, vec4(world, 1)), dot(_ZyrShadowV, vec4(world, 1)));
    vec2 inside = step(vec2(0), at) * step(at, vec2(1));
    float strength = clamp(_ZyrShadowFade.x - (_ZyrShadowFade.y - world.x) * _ZyrShadowFade.z, 0.0, _ZyrShadowFade.x);
    float clear = 1.0 - fogAt(distance(world, view.eye.xyz));
    at.x = (at.x + _ZyrShadowFade.w) / _ZyrShadowPictures;
    result = vec4(0, 0, 0, textureLod(_MainTex, at, 0.0).a * strength * clear * inside.x * inside.y);
}
