// A texture as it is, times a colour.
#set _BaseMap white
#object vec4 _Color 1 1 1 1
#include "flat.glsl"
