// How land gets lost in the distance: first in the fog, and where sight ends in the sky behind it, so that
// nobody sees it cut off.
uniform vec4 _ZyrSkyTop;      // w: how fast the lower colour turns into it
uniform vec4 _ZyrSkyBottom;   // w: where sight ends, 0 without a sky
uniform vec4 _ZyrSkyGlow;     // the colour around the sun; w: its reach
uniform vec4 _ZyrSkySun;      // towards the sun

vec3 skyAt(vec3 direction)
{
    vec3 sky = mix(_ZyrSkyBottom.rgb, _ZyrSkyTop.rgb, clamp(direction.y * _ZyrSkyTop.w, 0.0, 1.0));
    sky = mix(_ZyrSkyGlow.rgb, sky, clamp(distance(direction, _ZyrSkySun.xyz) / max(_ZyrSkyGlow.w, 0.0001), 0.0, 1.0));
    // Above the horizon the sky itself begins in the fog's colour.
    return mix(view.fogColor.rgb, sky, clamp(direction.y * 10.0, 0.0, 1.0));
}

vec3 distant(vec3 color, vec3 world)
{
    vec3 way = world - view.eye.xyz;
    float far = length(way);
    color = mix(color, view.fogColor.rgb, fogAt(far));
    if (_ZyrSkyBottom.w <= 0.0)
        return color;
    float lost = smoothstep(0.72, 0.97, far / _ZyrSkyBottom.w);
    return lost > 0.0 ? mix(color, skyAt(way / far), lost) : color;
}
