// Letters in the scene: coverage times their colour.
#queue 3000
#set _SrcBlend 5
#set _DstBlend 10
#set _ZWrite 0
#set _Cull 0
#set _BaseMap clear
#include "view.glsl"

#vertex
out vec2 uv;
out vec4 tint;

void main()
{
    uv = uv0;
    tint = color;
    gl_Position = view.toClip * vec4(vec4(position, 1) * place(), 1);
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
