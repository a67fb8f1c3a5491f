// Plants of the ground, many at once.
#keywords ZYR_ALPHATEST ZYR_UNLIT
#set _BaseMap white
#object float _Ambient 0.6
#object float _Fade 1
#include "view.glsl"

#vertex
out vec2 uv;
out vec3 world;

void main()
{
    world = vec4(position, 1) * place();
    uv = uv0;
    gl_Position = onScreen(world);
}

#fragment
uniform sampler2D _BaseMap;
uniform vec4 _MatDiffuse = vec4(1);
uniform float _Cutoff = 0.5;
uniform float _AlphaFromFade;
uniform vec4 _ZyrTerrainAmbient = vec4(1);

in vec2 uv;
in vec3 world;
out vec4 result;

void main()
{
    vec4 texel = texture(_BaseMap, uv);
#ifdef ZYR_ALPHATEST
    // A plant that fades keeps its shape.
    if (texel.a < _Cutoff * _Fade)
        discard;
#endif
    // Materials are half as bright as they show.
    vec3 light = _MatDiffuse.rgb * 2.0;
#ifndef ZYR_UNLIT
    // The shade of the plant's cell, two thirds in full light.
    light *= _Ambient * 1.5 * _ZyrTerrainAmbient.rgb;
#endif
    vec3 plant = mix(texel.rgb * light, view.fogColor.rgb, fogAt(distance(world, view.eye.xyz)));
    result = vec4(plant, _AlphaFromFade > 0.0 ? _Fade : texel.a * _Fade);
}
