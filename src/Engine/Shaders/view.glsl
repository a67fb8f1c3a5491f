// The camera and the object to draw. Colours are used as they are stored.
layout(std140) uniform View
{
    mat4 toCamera, projection, toClip; // toClip: from the eye
    vec4 eye;        // place, seconds
    vec4 screen;     // width, height, one divided by each
    vec4 fogColor;   // w: 0 off, 1 linear, 2 exponential squared
    vec4 fog;        // start, one divided by the way to the end, density
    vec4 ambient;
    vec4 lightDirections[4];
    vec4 lightColors[4];
} view;

#ifdef VERTEX
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 uv0;
layout(location = 4) in vec2 uv1;
layout(location = 5) in vec2 uv2;
layout(location = 6) in vec2 uv3;
layout(location = 7) in uvec2 bones;
layout(location = 8) in vec2 weights;

uniform samplerBuffer zTexels;
uniform int zFirst;
#define zObject (zFirst + gl_InstanceID * OBJECT_TEXELS)

#ifdef SKINNED
uniform samplerBuffer zBones;
#endif

// A row vector times this is in the world.
mat3x4 place()
{
#ifdef SKINNED
    int start = int(texelFetch(zTexels, zObject + OBJECT_TEXELS - 1).x);
    int a = start + int(bones.x) * 3;
    int b = start + int(bones.y) * 3;
    return mat3x4(
        texelFetch(zBones, a) * weights.x + texelFetch(zBones, b) * weights.y,
        texelFetch(zBones, a + 1) * weights.x + texelFetch(zBones, b + 1) * weights.y,
        texelFetch(zBones, a + 2) * weights.x + texelFetch(zBones, b + 2) * weights.y);
#else
    return mat3x4(texelFetch(zTexels, zObject), texelFetch(zTexels, zObject + 1), texelFetch(zTexels, zObject + 2));
#endif
}

// Reckoned from the eye: far from the scene's origin numbers are coarse, and what lies close together would flicker.
vec4 onScreen(vec3 world)
{
    return view.toClip * vec4(world - view.eye.xyz, 1);
}
#endif

// How much of a colour the fog hides at a distance.
float fogAt(float distance)
{
    if (view.fogColor.w == 1.0)
        return clamp((distance - view.fog.x) * view.fog.y, 0.0, 1.0);
    float depth = distance * view.fog.z;
    return view.fogColor.w == 2.0 ? 1.0 - exp(-depth * depth) : 0.0;
}

// Ambient and directional light on a surface.
vec3 lightOn(vec3 direction)
{
    vec3 light = view.ambient.rgb;
    for (int i = 0; i < 4; i++)
        light += view.lightColors[i].rgb * max(dot(direction, view.lightDirections[i].xyz), 0.0);
    return light;
}
