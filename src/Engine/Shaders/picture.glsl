// For passes that cover a whole target with the picture `_MainTex`.
#vertex
out vec2 uv;

void main()
{
    uv = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
    gl_Position = vec4(uv * 2.0 - 1.0, 0, 1);
}

#fragment
uniform sampler2D _MainTex;
in vec2 uv;
out vec4 result;
