// For what shows its picture times a colour, in no light.
#include "view.glsl"

#vertex
out vec2 uv;
out vec4 tint;

void main()
{
    uv = uv0;
    tint = color * _Color;
    gl_Position = onScreen(vec4(position, 1) * place());
}

#fragment
uniform sampler2D _BaseMap;
in vec2 uv;
in vec4 tint;
out vec4 result;

void main()
{
    result = texture(_BaseMap, uv) * tint;
}
