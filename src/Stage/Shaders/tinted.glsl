// Pictures that are tinted by the colours of their mesh's corners. What follows is the fragment stage.
#vertex
out vec2 uv;
out vec3 world;
out vec4 tint;

void main()
{
    world = vec4(position, 1) * place();
    uv = uv0;
    tint = color;
    gl_Position = onScreen(world);
}

#fragment
in vec2 uv;
in vec3 world;
in vec4 tint;
out vec4 result;
