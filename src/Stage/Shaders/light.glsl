// Light and fog of the game's world, of dungeon rooms, and of stages that have only the scene's own lights.
uniform vec4 _ZyrLightAmbient;      // w: 0 where there is no world
uniform vec4 _ZyrLightDiffuse;
uniform vec4 _ZyrObjectLightDir;    // towards the sun

// A room's shell has its light in its lightmaps.
uniform float _ZyrAmbientOwn;
uniform vec4 _ZyrRoomFog;           // colour, density
uniform vec4 _ZyrHeightFog;         // middle, start, one divided by its range, strength

// The nearest lamp; w: 0 without one.
uniform vec4 _ZyrPointPos;
uniform vec4 _ZyrPointDiffuse;
uniform vec4 _ZyrPointAmbient;
uniform vec4 _ZyrPointAtten;

// Light that a thing brings along; w: 0 without.
uniform vec4 _ZyrOwnLightDir;
uniform vec4 _ZyrOwnLightAmbient;
uniform vec4 _ZyrOwnLightDiffuse;

const float RoomAmbient = 0.6;

// The sky lights what looks up, the ground throws a little back.
vec3 around(vec3 ambient, vec3 direction)
{
    return ambient * (0.92 + 0.16 * direction.y);
}

// shade: how much of the sky the ground below sees, 0.5 for all of it.
vec3 lightAt(vec3 world, vec3 direction, vec3 ambient, vec3 diffuse, float shade)
{
    if (_ZyrPointPos.w > 0.0)
    {
        vec3 way = _ZyrPointPos.xyz - world;
        float far = max(length(way), 0.0001);
        float reach = 1.0 / max(_ZyrPointAtten.x + far * (_ZyrPointAtten.y + far * _ZyrPointAtten.z), 0.0001);
        return min(_ZyrLightAmbient.rgb * RoomAmbient + _ZyrPointAmbient.rgb +
            diffuse * _ZyrPointDiffuse.rgb * max(dot(direction, way / far), 0.0) * reach, 1.0);
    }
    if (_ZyrOwnLightDir.w > 0.0)
        return min(ambient * _ZyrOwnLightAmbient.rgb + diffuse * _ZyrOwnLightDiffuse.rgb * max(dot(direction, normalize(_ZyrOwnLightDir.xyz)), 0.0), 1.0);
    if (_ZyrAmbientOwn > 0.0)
        return _ZyrLightAmbient.rgb;
    if (_ZyrLightAmbient.a > 0.0)
    {
        float open = clamp(shade * 2.0, 0.0, 1.2);
        return min(ambient * around(_ZyrLightAmbient.rgb, direction) * (0.6 + 0.4 * open) +
            diffuse * _ZyrLightDiffuse.rgb * max(dot(direction, _ZyrObjectLightDir.xyz), 0.0) * open, 1.0);
    }
    return min(ambient * around(view.ambient.rgb, direction) + diffuse * (lightOn(direction) - view.ambient.rgb), 1.0);
}

vec3 fogged(vec3 color, bool isAdded, vec3 world)
{
    float distance = length(world - view.eye.xyz);
    float hidden = fogAt(distance);
    vec3 fog = view.fogColor.rgb;
    if (_ZyrRoomFog.w > 0.0)
    {
        float thickness = distance * _ZyrRoomFog.w;
        float clear = exp2(-thickness * thickness);
        if (_ZyrHeightFog.w > 0.0)
            clear = min(clear, 1.0 - (abs(world.y - _ZyrHeightFog.x) - _ZyrHeightFog.y) * _ZyrHeightFog.z * _ZyrHeightFog.w);
        hidden = 1.0 - clamp(clear, 0.0, 1.0);
        fog = _ZyrRoomFog.rgb;
    }
    return mix(color, isAdded ? vec3(0) : fog, hidden);
}
