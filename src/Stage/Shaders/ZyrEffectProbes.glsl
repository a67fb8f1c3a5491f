// One pixel for each light: white where the point before it is in sight.
#include "view.glsl"
#include "picture.glsl"

uniform vec4 _ZyrFxProbes[64];   // place in the view, distance, whether that is inside the view
uniform vec4 _ZyrFxDepthSize;    // width, height, number of probes

void main()
{
    int number = int(gl_FragCoord.x);
    vec4 probe = _ZyrFxProbes[number];
    ivec2 size = ivec2(_ZyrFxDepthSize.xy);
    float depth = texelFetch(_MainTex, clamp(ivec2(probe.xy * _ZyrFxDepthSize.xy), ivec2(0), size - 1), 0).r * 2.0 - 1.0;
    float scene = view.projection[3][2] / (depth + view.projection[2][2]);
    bool seen = float(number) < _ZyrFxDepthSize.z && probe.w > 0.5 && probe.z < scene * 1.001;
    result = vec4(seen ? 1.0 : 0.0);
}
