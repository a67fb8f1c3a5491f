// Prints of feet on the ground. Each fades by the colour of its corners.
#include "ground.glsl"
#include "tinted.glsl"

uniform sampler2D _BaseMap;
uniform vec4 _ZyrTerrainAmbient = vec4(1);

void main()
{
    vec4 print = texture(_BaseMap, uv) * tint;
    result = vec4(print.rgb * _ZyrTerrainAmbient.rgb, print.a * (1.0 - fogAt(distance(world, view.eye.xyz))));
}
