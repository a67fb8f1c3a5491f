// Prints of feet on the ground. Each fades by the colour of its corners.
#include "ground.glsl"

#vertex
out vec2 uv;
out vec3 world;
out vec4 tint;

void main()
{
    world = vec4(position, 1) * place();
    uv = uv0;
    tint = color;
    gl_Position = view.toClip * vec4(world, 1);
}

#fragment
uniform sampler2D _BaseMap;
uniform vec4 _ZyrTerrainAmbient = vec4(1);

in vec2 uv;
in vec3 world;
in vec4 tint;
out vec4 result;

void main()
{
    vec4 print = texture(_BaseMap, uv) * tint;
    result = vec4(print.rgb * _ZyrTerrainAmbient.rgb, print.a * (1.0 - fogAt(distance(world, view.eye.xyz))));
}
