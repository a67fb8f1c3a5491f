using System.Globalization;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Events in which all players of the server reach something together: an icon, how far they are, and how it begins and ends.</summary>
public static class ServerEventProtocol
{
    public const ushort Update = 0x34F2;

    /// <summary>What a notice begins with. Missions that run or end are read by <see cref="ServerEventMissions"/>.</summary>
    public const byte TypeMission = 1, TypeList = 2, TypeValue = 3, TypeStart = 5, TypeEnd = 6, TypeAdd = 7, TypeRemove = 8;

    public const int MaxEntries = 256;
    public const string StartKey = "UIIT_MSG_SERVER_EVENT_START", EndKey = "UIIT_MSG_SERVER_EVENT_END";

    const string NameFormat = "SN_SERVER_EVENT_MISSION_";
    const byte ListWithMost = 3;

    /// <summary>False for a notice that is cut short; the steps before that count.</summary>
    public static bool TryRead(Packet packet, List<ServerEventAction> steps, out byte type)
    {
        ArgumentNullException.ThrowIfNull(steps);
        steps.Clear();
        var read = new KeepReader(packet);
        type = read.U8();
        switch (type)
        {
            case TypeMission:
                ReadMission(read, steps);
                break;
            case TypeList:
                ReadList(read, steps);
                break;
            case TypeValue:
                var (changed, kind) = (read.U32(), read.U8());
                if (kind == 0)
                    Add(new(ServerEventStep.Value, changed));
                else if (kind == 2)
                    Add(new(ServerEventStep.Open, changed, 0, read.U32()));
                break;
            case TypeStart:
                var begun = read.U32();
                if (read.U8() != 0)
                    Add(new(ServerEventStep.Open, begun, 0, read.U32()));
                Add(new(ServerEventStep.StartMessage, begun));
                break;
            case TypeEnd:
                var ended = read.U32();
                Add(new(ServerEventStep.CloseWindow, ended));
                Add(new(ServerEventStep.HideIcon, ended));
                Add(new(ServerEventStep.EndMessage, ended));
                break;
        }
        return !read.Missed;

        void Add(in ServerEventAction step) => AddWhole(read, steps, step);
    }

    public static string NameKey(uint id) => NameFormat + id.ToString(CultureInfo.InvariantCulture);
    public static string Count(uint value, uint max) => string.Create(CultureInfo.InvariantCulture, $"{value}/{max}");

    /// <summary>The part of the gauge that is full, 0 to 1.</summary>
    public static float Fill(uint value, uint max) => max == 0 ? 0 : Math.Min((float)value / max, 1);

    /// <summary>The notice with all events that run, as the server writes it.</summary>
    /// <param name="mode">3 also tells how much there is to reach.</param>
    public static Packet BuildList(byte mode, IReadOnlyList<(uint Id, uint Value, uint Max)>? entries)
    {
        var packet = new Packet(Update);
        packet.WriteUInt8Array([TypeList, mode]);
        packet.WriteUInt32((uint)(entries?.Count ?? 0));
        foreach (var (id, value, max) in entries ?? [])
        {
            packet.WriteUInt32(id);
            packet.WriteUInt32(value);
            if (mode == ListWithMost)
                packet.WriteUInt32(max);
        }
        return packet;
    }

    /// <summary>The notice that an event is over, as the server writes it.</summary>
    public static Packet BuildEnd(uint id)
    {
        var packet = new Packet(Update);
        packet.WriteUInt8(TypeEnd);
        packet.WriteUInt32(id);
        return packet;
    }

    // What the mission brings its winners follows; the system messages tell of that.
    static void ReadMission(KeepReader read, List<ServerEventAction> steps)
    {
        const byte named = 2, value = 1, valueAndMost = 3;

        var id = read.U32();
        if (read.U8() == named)
            read.Skip(read.U16());
        switch (read.U8())
        {
            case value:
                AddWhole(read, steps, new(ServerEventStep.Value, id, read.U32()));
                break;
            case valueAndMost:
                AddWhole(read, steps, new(ServerEventStep.Open, id, read.U32(), read.U32()));
                break;
        }
    }

    static void ReadList(KeepReader read, List<ServerEventAction> steps)
    {
        const byte values = 1;

        var mode = read.U8();
        for (var left = Math.Min(read.U32(), MaxEntries); left > 0 && !read.Missed; left--)
        {
            var (id, value) = (read.U32(), read.U32());
            if (mode == values)
                AddWhole(read, steps, new(ServerEventStep.Value, id, value));
            if (mode != ListWithMost)
                continue;
            var max = read.U32();
            AddWhole(read, steps, new(ServerEventStep.ShowIcon, id));
            AddWhole(read, steps, new(ServerEventStep.Open, id, value, max));
        }
    }

    static void AddWhole(KeepReader read, List<ServerEventAction> steps, in ServerEventAction step)
    {
        if (!read.Missed)
            steps.Add(step);
    }
}
