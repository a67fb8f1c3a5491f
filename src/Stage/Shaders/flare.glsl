// A picture whose corners are told as places in the view, from -1 to 1.
#include "view.glsl"
#vertex
out vec2 uv;
out vec4 tint;

void main()
{
    uv = uv0;
    tint = color;
    gl_Position = vec4(position.xy, 0, 1);
}

#fragment
uniform sampler2D _ZyrFlareTex;
in vec2 uv;
in vec4 tint;
out vec4 result;
