// The ribbon that a weapon leaves: a curve through the places where its two ends were.
#queue 3000
#set _BaseMap white
#set _SrcBlend 5
#set _DstBlend 10
#set _Cull 0
#set _ZWrite 0
#include "view.glsl"
#include "light.glsl"

uniform float _DstBlend;

#vertex
#ifndef SKINNED
uniform samplerBuffer zBones; // also for those who only ask whether the device can do it
#endif

out vec2 uv;
out vec3 world;
out vec4 tint;

void main()
{
    // Samples to go through and steps between two of them, the colour, then the ends at each sample from the newest on.
    int first = int(texelFetch(zTexels, zObject + OBJECT_TEXELS - 1).x);
    vec4 head = texelFetch(zBones, first);
    int last = int(head.x), steps = int(head.y);
    // The mesh is made for the longest ribbon; of shorter ones the rest lies in the last place.
    int place = min(int(position.x), last * steps);
    int from = place / steps;
    float t = float(place - from * steps) / float(steps);
    int end = first + 2 + int(position.y);
    vec3 p0 = texelFetch(zBones, end + 2 * max(from - 1, 0)).xyz;
    vec3 p1 = texelFetch(zBones, end + 2 * from).xyz;
    vec3 p2 = texelFetch(zBones, end + 2 * min(from + 1, last)).xyz;
    vec3 p3 = texelFetch(zBones, end + 2 * min(from + 2, last)).xyz;
    // From p1 to p2, in the direction of their neighbours.
    vec3 at = 0.5 * (2.0 * p1 + (p2 - p0) * t + (2.0 * p0 - 5.0 * p1 + 4.0 * p2 - p3) * t * t + (3.0 * p1 - p0 - 3.0 * p2 + p3) * t * t * t);
    world = vec4(at, 1) * mat3x4(texelFetch(zTexels, zObject), texelFetch(zTexels, zObject + 1), texelFetch(zTexels, zObject + 2));
    uv = vec2(place == last * steps ? 1.0 : float(place) / float(last * steps + 1), 1.0 - position.y);
    tint = texelFetch(zBones, first + 1);
    gl_Position = onScreen(world);
}

#fragment
uniform sampler2D _BaseMap;
uniform float _OneLevel;

in vec2 uv;
in vec3 world;
in vec4 tint;
out vec4 result;

void main()
{
    vec4 texel = _OneLevel > 0.0 ? textureLod(_BaseMap, uv, 0.0) : texture(_BaseMap, uv);
    // The picture in the ribbon's colour, at double strength.
    vec4 shown = clamp(texel * tint * vec4(2, 2, 2, 1), 0.0, 1.0);
    result = vec4(fogged(shown.rgb, _DstBlend == 1.0, world), shown.a);
}
