using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>How dungeon rooms and what stands in them are lit; colours are red, green and blue.</summary>
public static class DungeonLight
{
    public const float ObjectAmbient = 0.6f;
    public const float PointAmbientDivisor = 1.67f;

    /// <summary>The light that shines everywhere in a dungeon.</summary>
    public static readonly Vec3 DefaultDiffuse = new(0.8f, 0.8f, 0.8f), DefaultAmbient = new(0.4f, 0.4f, 0.4f);
    public static readonly Vec3 DefaultDirection = new(-1, -1, -1);

    const float LeastDistance = 0.0001f;

    /// <param name="argb">0xAARRGGBB.</param>
    public static Vec3 RoomAmbient(uint argb) => new((argb >> 16 & 0xFF) / 255f, (argb >> 8 & 0xFF) / 255f, (argb & 0xFF) / 255f);

    /// <summary>The point light of an object in a room.</summary>
    public static DofLight? EntryLight(DofBlock? block, DofEntry? entry) =>
        entry?.Id < block?.Lights.Count ? block!.Lights[(int)entry!.Id] : null;

    /// <summary>The rooms to draw for one who stands in a room: that one first.</summary>
    public static void DrawnRooms(DofFile? dof, int current, List<int> into)
    {
        ArgumentNullException.ThrowIfNull(into);
        into.Clear();
        if (dof == null || (uint)current >= (uint)dof.Blocks.Count)
            return;
        into.Add(current);
        foreach (var room in dof.Blocks[current].VisibleRooms)
            if (room < dof.Blocks.Count && !into.Contains((int)room))
                into.Add((int)room);
    }

    public static Vec3 RoomVertexColor() => new(ObjectAmbient, ObjectAmbient, ObjectAmbient);

    /// <summary>The light on a vertex of an object, whose room gives the ambient colour.</summary>
    public static Vec3 VertexColor(
        Vec3 position, Vec3 normal, Vec3 materialDiffuse, Vec3 roomAmbient, DofLight? light, Vec3 lightPosition)
    {
        float share = 0, near = 0;
        if (light != null)
        {
            float x = lightPosition.X - position.X, y = lightPosition.Y - position.Y, z = lightPosition.Z - position.Z;
            var distance = MathF.Sqrt(x * x + y * y + z * z);
            var facing = distance > LeastDistance ? MathF.Max(0, (normal.X * x + normal.Y * y + normal.Z * z) / distance) : 0;
            share = facing * light.AttenuationAt(distance);
            near = 1 / PointAmbientDivisor;
        }
        return new(
            Channel(roomAmbient.X, light?.Ambient.X ?? 0, materialDiffuse.X, light?.Diffuse.X ?? 0),
            Channel(roomAmbient.Y, light?.Ambient.Y ?? 0, materialDiffuse.Y, light?.Diffuse.Y ?? 0),
            Channel(roomAmbient.Z, light?.Ambient.Z ?? 0, materialDiffuse.Z, light?.Diffuse.Z ?? 0));

        float Channel(float room, float ambient, float material, float diffuse) =>
            Math.Clamp(room * ObjectAmbient + ambient * near + material * diffuse * share, 0, 1);
    }
}
