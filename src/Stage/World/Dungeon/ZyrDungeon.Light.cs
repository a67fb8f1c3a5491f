using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>What the models' shader knows of a dungeon's lamps and fog.</summary>
partial class ZyrDungeon
{
    // The shader never gets 0 from a room: that stands for no room.
    const float ThinnestFog = 1e-7f;
    const uint NoRoomAmbient = 0xFF000000, NoRoomFog = 0xFF141414;

    static readonly PropertyName LightAmbient = "_ZyrLightAmbient", LightDiffuse = "_ZyrLightDiffuse", FogExp2 = "_ZyrFogExp2",
        AmbientOwn = "_ZyrAmbientOwn", RoomFog = "_ZyrRoomFog", HeightFog = "_ZyrHeightFog",
        PointPos = "_ZyrPointPos", PointDiffuse = "_ZyrPointDiffuse", PointAmbient = "_ZyrPointAmbient", PointAtten = "_ZyrPointAtten",
        OwnLightDir = "_ZyrOwnLightDir", OwnLightAmbient = "_ZyrOwnLightAmbient", OwnLightDiffuse = "_ZyrOwnLightDiffuse";

    /// <summary>0 for clear air.</summary>
    public static float FogDensity(DofBlock? room) => room is { FogIntensity: > 0 and < float.PositiveInfinity } ? room.FogIntensity : 0;

    /// <summary>Lights the world as it is in a room.</summary>
    public static void ApplyLight(DofBlock? room)
    {
        Shader.Globals.Set(LightAmbient, new Vector4(DungeonLight.RoomAmbient(room?.AmbientColor ?? NoRoomAmbient), 1));
        Shader.Globals.Set(LightDiffuse, Vector4.Zero);
        Shader.Globals.Set(FogExp2, Math.Max(FogDensity(room), ThinnestFog));
    }

    /// <summary>The room's lamp that is nearest to a point.</summary>
    /// <param name="at">Where it hangs.</param>
    /// <param name="ambient">The room's colour, also without a lamp.</param>
    public bool LightAt(Vector3 point, out DofLight? light, out Vector3 at, out uint ambient)
    {
        (light, at, ambient) = (null, default, 0);
        if (RoomAt(point) is not { } room)
            return false;
        ambient = room.AmbientColor;
        var nearest = float.PositiveInfinity;
        foreach (var lamp in room.Lights)
            if (Root.Transform.ToWorld(lamp.Position) is var place && Vector3.DistanceSquared(place, point) is var distance && distance < nearest)
                (light, at, nearest) = (lamp, place, distance);
        return light != null;
    }

    /// <summary>A lamp shines on what is drawn with these values.</summary>
    public static void SetPointLight(PropertyBlock? properties, DofLight? light, Vector3 at)
    {
        if (properties == null || light == null)
            return;
        properties.Set(PointPos, new Vector4(at, 1));
        properties.Set(PointDiffuse, new Vector4(light.Diffuse, 1));
        properties.Set(PointAmbient, new Vector4((Vector3)light.Ambient / DungeonLight.PointAmbientDivisor, 1));
        properties.Set(PointAtten, new Vector4(light.Attenuation0, light.Attenuation1, light.Attenuation2, 0));
        properties.Set(ZyrSheen.PointSheenName, ZyrSheen.PointSheen(light.Specular.X, light.Specular.Y));
    }

    /// <summary>The light far from any lamp.</summary>
    public static void SetDungeonLight(PropertyBlock? properties)
    {
        if (properties == null)
            return;
        properties.Set(OwnLightDir, new Vector4(-(Vector3)DungeonLight.DefaultDirection, 1));
        properties.Set(OwnLightAmbient, new Vector4(DungeonLight.DefaultAmbient, 1));
        properties.Set(OwnLightDiffuse, new Vector4(DungeonLight.DefaultDiffuse, 1));
    }

    /// <summary>Neither a lamp nor a dungeon lights it any more.</summary>
    public static void ClearLight(PropertyBlock properties)
    {
        properties.Remove(PointPos);
        properties.Remove(OwnLightDir);
    }

    void SetRoomFog(PropertyBlock properties, DofBlock? room)
    {
        properties.Set(RoomFog, new Vector4(DungeonLight.RoomAmbient(room?.FogColor ?? NoRoomFog), Math.Max(FogDensity(room), ThinnestFog)));
        properties.Set(HeightFog, DungeonFog.HeightFog(room, out var centre, out var start, out var inverseRange, out var strength)
            ? new Vector4(centre + Root.Transform.Position.Y, start, inverseRange, strength)
            : Vector4.Zero);
    }

    static void ClearFog() => Shader.Globals.Set(FogExp2, 0);

    static bool IsLit(Renderer renderer) => renderer.Material?.Shader.Name == ZyrModelBuilder.ModelShader;
}
