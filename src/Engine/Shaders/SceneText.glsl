// Letters in the scene: coverage times their colour.
#queue 3000
#set _SrcBlend 5
#set _DstBlend 10
#set _ZWrite 0
#set _Cull 0
#set _BaseMap clear

const vec4 _Color = vec4(1);

#include "flat.glsl"
