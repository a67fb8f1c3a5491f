using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The points of traders, hunters and thieves at the two shrines.</summary>
public static class ReputationProtocol
{
    public const ushort Request = 0x74DF, Answer = 0xB4DF, Refresh = 0x74E0, Points = 0xB4E0;
    public const byte ModeNpc = 0, ModeGuide = 1;

    /// <summary>How many shrines there are.</summary>
    public const int Rows = 2;

    /// <summary>Seconds between two looks at the points while they show.</summary>
    public const int RefreshSeconds = 10;

    /// <summary>The player's union doesn't let him look, and what the server's messages call that.</summary>
    public const byte UnionMemberError = 1;
    public const ushort UnionMemberMessage = 0x1C26;

    /// <summary>Either side keeps a piece of the bar.</summary>
    public const float GaugeMin = 0.1f, GaugeMax = 0.9f;

    const byte Told = 0, Refused = 1;
    const int RowSize = 17, PointsSize = 8;
    const string SchedulePattern = "%02d-%02d %02d:%02d";

    /// <summary>Names of the land around each shrine.</summary>
    public static readonly (string First, string Second)[] PlaceKeys = [("SN_ZONE_21837_2", "SN_ZONE_21836_2"), ("SN_ZONE_21836_4", "SN_ZONE_21836_5")];

    public static Packet FromNpc(uint npcUniqueId)
    {
        var request = new Packet(Request);
        request.WriteUInt8(ModeNpc);
        request.WriteUInt32(npcUniqueId);
        return request;
    }

    public static Packet FromGuide()
    {
        var request = new Packet(Request);
        request.WriteUInt8(ModeGuide);
        return request;
    }

    public static Packet RefreshRequest() => new(Refresh);

    /// <summary>False for an answer that can't be read.</summary>
    public static bool ReadInfo(Packet packet, out InfoAnswer answer)
    {
        answer = default;
        if (packet.RemainingRead() == 0)
            return false;
        switch (packet.ReadUInt8())
        {
            case Told when packet.RemainingRead() >= Rows * RowSize:
                answer = new(Ok: true, 0, [Row(), Row()]);
                return true;
            case Refused when packet.RemainingRead() > 0:
                answer = new(Ok: false, packet.ReadUInt8(), []);
                return true;
            default:
                return false;
        }

        ShrineReputation Row() => new(packet.ReadUInt8(), packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt32());
    }

    public static bool ReadPoints(Packet packet, [NotNullWhen(true)] out (uint Left, uint Right)[]? points)
    {
        points = packet.RemainingRead() < Rows * PointsSize ? null : [Pair(), Pair()];
        return points != null;

        (uint, uint) Pair() => (packet.ReadUInt32(), packet.ReadUInt32());
    }

    public static string UnionText(byte union, Func<string, string?> text) => union switch
    {
        0 => text("UIIT_STT_EGYPT_SHRINE_ENTRANCE_UNION_EMPTY") ?? "",
        1 => $"{text("UIIT_PAG_COMPANY_MERCHANT")} / {text("UIIT_PAG_COMPANY_HENTER")}",
        2 => text("UIIT_PAG_COMPANY_THIEF") ?? "",
        3 => text("UIIT_STT_EGYPT_SHRINE_ENTRANCE_UNION_ALL") ?? "",
        _ => "",
    };

    /// <param name="pattern">Of the game's texts, with a place for each of the four numbers.</param>
    /// <param name="time">One number in each byte, the first in the lowest.</param>
    public static string Schedule(string? pattern, uint time) =>
        GameTextFormat.Fill(string.IsNullOrEmpty(pattern) ? SchedulePattern : pattern, [(byte)time, (byte)(time >> 8), (byte)(time >> 16), (byte)(time >> 24)]);

    public static string Period(string? pattern, ShrineReputation row) => $"{Schedule(pattern, row.PeriodStart)} ~ {Schedule(pattern, row.NextEntry)}";

    public static string PointsText(uint points) => string.Create(CultureInfo.InvariantCulture, $"{points}pt");

    /// <summary>Where the left side's part of the bar ends, 0 to 1.</summary>
    public static float Split(uint left, uint right) => left == right ? 0.5f : Math.Clamp((float)(left / ((double)left + right)), GaugeMin, GaugeMax);

    public readonly record struct InfoAnswer(bool Ok, byte Code, ShrineReputation[] Rows)
    {
        public bool WritesMessage => !Ok && Code == UnionMemberError;
    }
}
