// For pictures that lie on the ground, drawn right after it.
#queue 1999
#set _BaseMap clear
#set _SrcBlend 5
#set _DstBlend 10
#set _ZWrite 0
#set _OffsetFactor -1
#set _OffsetUnits -2
#include "view.glsl"
