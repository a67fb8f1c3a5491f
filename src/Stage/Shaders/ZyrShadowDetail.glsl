// Shadows of characters: their bodies as seen from the light.
#set _Cull 0
#set _ZWrite 0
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

// A smaller picture has softer borders.
#pass 1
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
