/*
 * Keeps the list of targets that hunting skills mark, fed by three readers of server packets.
 * ReadAdded makes a point with a name but no place, ReadMoved fills in where that target is, and
 * ReadRemoved drops points by their token. A move for a target that is not in the list is ignored,
 * so the added packet has to come first.
 */
using KestravaSecurityApi;
using ZyrMobile.IO;
using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>Somebody whom a hunter follows on his maps.</summary>
public sealed class HuntingPoint
{
    public uint TargetUid { get; init; }
    /// <summary>Of the skill's effect; ends the point.</summary>
    public uint Token { get; init; }
    public string Name { get; init; } = "";
    /// <summary>He was seen somewhere.</summary>
    public bool HasPlace { get; set; }
    public ushort Region { get; set; }
    public float X { get; set; }
    public float Y { get; set; }
    public float Z { get; set; }
    /// <summary>Where he looks, in radians from 0 to a full turn.</summary>
    public float Angle { get; set; }
}

/// <summary>All whom the player's hunting skills mark.</summary>
public sealed class HuntingPoints
{
    /// <summary>
    /// A longer list or name is refused whole, not cut short.
    /// </summary>
    public const int MaxPoints = 64, MaxNameBytes = 1024;
    public const ushort AddedOpcode = BuffProtocol.Traced, MovedOpcode = MovementNav.PlacedOpcode, RemovedOpcode = BuffProtocol.Removed;

    const int AddedBytes = 14, MovedBytes = 20;

    /// <summary>Marks a hunting skill among its parameters.</summary>
    public static readonly int HntpParam = SkillParams.Code("hntp");

    readonly List<HuntingPoint> points = new(8);

    public IReadOnlyList<HuntingPoint> Points => points;
    public int Count => points.Count;

    public HuntingPoint? Find(uint targetUid)
    {
        foreach (var point in points)
            if (point.TargetUid == targetUid)
                return point;
        return null;
    }

    public void Clear() => points.Clear();

    /// <summary>
    /// Returns the new point, or null when nothing was added. The target is the key of the list, so
    /// a second packet for the same one changes nothing, not even its token.
    /// </summary>
    public HuntingPoint? ReadAdded(Packet packet, Func<uint, bool>? isHunting)
    {
        // Three numbers of 4 bytes and the name's length of 2 make 14; the name itself is checked
        // once its length is known.
        if (packet.RemainingRead() < AddedBytes)
            return null;
        uint skill = packet.ReadUInt32(), token = packet.ReadUInt32(), target = packet.ReadUInt32();
        var length = packet.ReadUInt16();
        if (length > MaxNameBytes || packet.RemainingRead() < length)
            return null;
        var name = ZyrText.CodePage(ZyrText.PlayerTextCodePage).GetString(packet.ReadUInt8Array(length));
        // Without isHunting no skill counts as a hunting one, so nothing is added.
        if (isHunting?.Invoke(skill) != true || points.Count >= MaxPoints || Find(target) != null)
            return null;
        var point = new HuntingPoint { TargetUid = target, Token = token, Name = name };
        points.Add(point);
        return point;
    }

    /// <param name="ridingInView">Whose place is known better.</param>
    public bool ReadMoved(Packet packet, Func<uint, bool>? ridingInView)
    {
        // Region 2, three coordinates 12, angle 2 and target 4 bytes make 20.
        if (packet.RemainingRead() < MovedBytes)
            return false;
        var region = packet.ReadUInt16();
        float x = packet.ReadSingle(), y = packet.ReadSingle(), z = packet.ReadSingle();
        var angle = packet.ReadUInt16();
        var target = packet.ReadUInt32();
        // Without ridingInView nobody is left out. A coordinate that is not finite drops the whole
        // move, and the point keeps its last place.
        if (ridingInView?.Invoke(target) == true || Find(target) is not { } point || !float.IsFinite(x) || !float.IsFinite(y) || !float.IsFinite(z))
            return false;
        (point.Region, point.HasPlace, point.X, point.Y, point.Z, point.Angle) = (region, true, x, y, z, ClientAngle(angle));
        return true;
    }

    public bool ReadRemoved(Packet packet)
    {
        // A count of one byte leads the tokens. A packet that ends early stops the loop, and the
        // tokens read until then still take effect.
        var removed = 0;
        if (packet.RemainingRead() > 0)
            for (var left = packet.ReadUInt8(); left > 0 && packet.RemainingRead() >= sizeof(uint); left--)
            {
                var token = packet.ReadUInt32();
                // Several points may share a token, and then they go together.
                removed += points.RemoveAll(point => point.Token == token);
            }
        return removed > 0;
    }

    /// <summary>Radians of a turn that the server counts from a quarter away.</summary>
    public static float ClientAngle(ushort a) => (a * MathF.Tau / ushort.MaxValue + MathF.PI / 2) % MathF.Tau;
}
