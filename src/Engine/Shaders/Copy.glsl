// A whole picture as it is.
#include "picture.glsl"

#fragment
void main()
{
    result = texture(_MainTex, uv);
}
