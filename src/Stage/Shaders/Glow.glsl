// What is bright is taken out of the picture, spread across and downward, and laid over it again.
#set _ZyrGlowTex black
#include "view.glsl"

// Steps to both sides, and their weights: two texels with each look.
const float Steps[4] = float[](0.0, 1.41, 3.29, 5.18);
const float Weights[4] = float[](0.197, 0.297, 0.092, 0.0125);

vec4 spread(sampler2D from, vec2 at, vec2 way)
{
    vec4 sum = texture(from, at) * Weights[0];
    for (int i = 1; i < 4; i++)
        sum += (texture(from, at + way * Steps[i]) + texture(from, at - way * Steps[i])) * Weights[i];
    return sum;
}

#pass 0
#include "picture.glsl"

void main()
{
    vec2 step = 0.5 * vec2(1.0 / 512.0);
    vec3 color = (texture(_MainTex, uv + step * vec2(1, 1)).rgb + texture(_MainTex, uv + step * vec2(-1, 1)).rgb +
        texture(_MainTex, uv + step * vec2(1, -1)).rgb + texture(_MainTex, uv - step).rgb) * 0.25;
    float light = dot(color, vec3(0.3, 0.59, 0.11));
    result = vec4(color * smoothstep(0.6, 1.0, light), 1);
}

#pass 1
#include "picture.glsl"

void main()
{
    result = spread(_MainTex, uv, vec2(1.8 / 512.0 * view.screen.y / view.screen.x, 0));
}

#pass 2
#include "picture.glsl"

void main()
{
    result = spread(_MainTex, uv, vec2(0, 1.8 / 512.0));
}

#pass 3
#include "picture.glsl"

uniform sampler2D _ZyrGlowTex;

void main()
{
    vec4 scene = texture(_MainTex, uv);
    vec3 glow = texture(_ZyrGlowTex, uv).rgb * 0.6;
    result = vec4(1.0 - (1.0 - scene.rgb) * (1.0 - glow), scene.a);
}
