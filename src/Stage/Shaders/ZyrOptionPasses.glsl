// Brightness and the sun's flare.
#set _SrcBlend 1
#set _DstBlend 10
#set _Cull 0
#set _ZWrite 0
#set _ZTest 8
#set _ZyrFlareTex clear

// Brightness: each colour's share finds its new value.
#pass 0
#include "picture.glsl"

uniform sampler2D _ZyrRamp;

float brought(float level)
{
    return texelFetch(_ZyrRamp, ivec2(clamp(level, 0.0, 1.0) * 255.0 + 0.5, 0), 0).r;
}

void main()
{
    vec3 color = texture(_MainTex, uv).rgb;
    result = vec4(brought(color.r), brought(color.g), brought(color.b), 1);
}

// One pixel for each point at the sun: white where nothing but sky was drawn.
#pass 1
#include "picture.glsl"

uniform vec4 _ZyrProbes[5];    // place in the view; w: 0 outside of it
uniform vec4 _ZyrDepthSize;    // width, height

void main()
{
    vec4 probe = _ZyrProbes[int(gl_FragCoord.x)];
    float depth = texelFetch(_MainTex, ivec2(clamp(probe.xy, 0.0, 0.9999) * _ZyrDepthSize.xy), 0).r;
    result = vec4(vec3(probe.w > 0.5 && depth >= 1.0 ? 1.0 : 0.0), 1);
}

// The flare's pictures lie in the picture itself: some add their light, others cover what is there.
#pass 2
#include "flare.glsl"

void main()
{
    vec4 color = texture(_ZyrFlareTex, uv) * tint;
    result = vec4(color.rgb * color.a, 0);
}

#pass 3
#include "flare.glsl"

void main()
{
    vec4 color = texture(_ZyrFlareTex, uv) * tint;
    result = vec4(color.rgb * color.a, color.a);
}
