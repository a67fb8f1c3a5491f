// Drawn in place of a missing or broken shader.
#set _BaseMap white

uniform vec4 _Color = vec4(1);

#include "flat.glsl"
