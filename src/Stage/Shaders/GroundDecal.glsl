// A picture that lies on the ground once, however much of the ground the mesh covers.
#include "ground.glsl"

#vertex
out vec2 uv;

void main()
{
    uv = uv0;
    gl_Position = onScreen(vec4(position, 1) * place());
}

#fragment
uniform sampler2D _BaseMap;

in vec2 uv;
out vec4 result;

void main()
{
    vec2 inside = step(vec2(0), uv) * step(uv, vec2(1));
    result = texture(_BaseMap, uv) * vec4(1, 1, 1, inside.x * inside.y);
}
