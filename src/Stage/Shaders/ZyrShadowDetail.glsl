// Shadows of characters: their bodies as seen from the light, and the ground on which such a picture lies.
#scene 1
#queue 1999
#set _SrcBlend 1
#set _DstBlend 10
#set _Cull 0
#set _ZWrite 0
#set _OffsetFactor -1
#set _OffsetUnits -2
#set _MainTex clear
#include "view.glsl"

// A body covers what it covers, whatever its colours.
#pass 0
#vertex
uniform mat4 _ZyrShadowVP;

void main()
{
    gl_Position = _ZyrShadowVP * vec4(vec4(position, 1) * place(), 1);
}

#fragment
out vec4 result;

void main()
{
    result = vec4(0, 0, 0, 1);
}

// The ground.
#pass 1
#vertex
out vec3 world;

void main()
{
    world = vec4(position, 1) * place();
    gl_Position = view.toClip * vec4(world, 1);
}

#fragment
uniform sampler2D _MainTex;
uniform mat4 _ZyrShadowUV;     // from the world into the picture
uniform vec4 _ZyrShadowFade;   // strength, the x up to which it is whole, what it loses a unit beyond that

in vec3 world;
out vec4 result;

void main()
{
    vec2 at = (_ZyrShadowUV * vec4(world, 1)).xy;
    vec2 inside = step(vec2(0), at) * step(at, vec2(1));
    float strength = clamp(_ZyrShadowFade.x - (_ZyrShadowFade.y - world.x) * _ZyrShadowFade.z, 0.0, _ZyrShadowFade.x);
    float clear = 1.0 - fogAt(distance(world, view.eye.xyz));
    result = vec4(0, 0, 0, textureLod(_MainTex, at, 0.0).a * strength * clear * inside.x * inside.y);
}

// A smaller picture has softer borders.
#pass 2
#include "picture.glsl"

void main()
{
    vec2 step = 1.0 / vec2(textureSize(_MainTex, 0));
    float covered = 0.0;
    for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++)
            covered += texture(_MainTex, uv + vec2(x, y) * step * 1.5).a;
    result = vec4(0, 0, 0, covered / 9.0);
}
