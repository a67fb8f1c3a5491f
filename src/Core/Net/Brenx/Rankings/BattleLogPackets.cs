using System.Diagnostics.CodeAnalysis;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <param name="Type">The side: 0 for none, <see cref="BattleLogPackets.ThiefType"/>, any other for the hunters.</param>
public readonly record struct BattleLogRow(byte Type, string Name, uint Points);

/// <summary>The score of an event. Without sides, it has neither scores nor types.</summary>
public sealed class BattleLogData
{
    public uint Left { get; init; }
    public uint Right { get; init; }

    /// <summary>Rows that the server told of, which may be more than there are.</summary>
    public int Count { get; init; }

    /// <summary>Always <see cref="BattleLogPackets.TopRows"/>.</summary>
    public required BattleLogRow[] Rows { get; init; }
    public uint OwnRank { get; init; }
    public byte OwnType { get; init; }
    public string OwnName { get; init; } = "";
    public uint OwnPoints { get; init; }
}

/// <summary>Who leads in an event: each for himself, or two sides against each other in a league or a team fight.</summary>
public static class BattleLogPackets
{
    public const ushort SoloShow = 0xAA04, SoloData = 0xAA05, LeagueShow = 0xAA09, LeagueData = 0xAA0A, TeamShow = 0xAA86, TeamData = 0xAA87;
    public const byte ThiefType = 2;
    public const int TopRows = 5, MaxName = 64;

    public const string NameTitleKey = "BRENX_SOLO_BATTLELOG_NAME_DEFAULT", PointsTitleKey = "BRENX_SOLO_BATTLELOG_POINTS_DEFAULT", NoneKey = "BRENX_SOLO_BATTLELOG_NONE";

    const int ScoreDigits = 4;

    /// <param name="nameTitle">As <see cref="TitleKey"/> takes it.</param>
    public static bool TryReadSoloShow(Packet packet, out bool show, out string nameTitle, out string pointsTitle)
    {
        (nameTitle, pointsTitle) = ("", "");
        if (!TryReadSideShow(packet, out show))
            return false;
        if (!show || packet.TryReadPlayerText(RankingPackets.MaxText, out nameTitle) && packet.TryReadPlayerText(RankingPackets.MaxText, out pointsTitle))
            return true;
        (show, nameTitle) = (false, "");
        return false;
    }

    public static bool TryReadSideShow(Packet packet, out bool show)
    {
        var isThere = packet.RemainingRead() >= 1;
        show = isThere && packet.ReadUInt8() == 1;
        return isThere;
    }

    public static bool TryReadSolo(Packet packet, [NotNullWhen(true)] out BattleLogData? data) => TryRead(packet, sides: false, out data);
    public static bool TryReadSide(Packet packet, [NotNullWhen(true)] out BattleLogData? data) => TryRead(packet, sides: true, out data);

    /// <summary>A title of capital letters only is the key of a text. Null when the title stands for itself.</summary>
    public static string? TitleKey(string title, string defaultKey) =>
        title == "" ? defaultKey : title.AsSpan().ContainsAnyExceptInRange('A', 'Z') ? null : title;

    /// <summary>Of higher scores, the last four digits show.</summary>
    public static int DigitCount(uint value) => value switch { < 10 => 1, < 100 => 2, < 1000 => 3, _ => ScoreDigits };

    /// <param name="place">From the ones on.</param>
    /// <returns>-1 past the number's length.</returns>
    public static int LeftDigit(uint value, int place)
    {
        if ((uint)place >= DigitCount(value))
            return -1;
        for (; place > 0; place--)
            value /= 10;
        return (int)(value % 10);
    }

    /// <param name="index">From the highest digit on.</param>
    /// <returns>As <see cref="LeftDigit"/>.</returns>
    public static int RightDigit(uint value, int index) => index < 0 ? -1 : LeftDigit(value, DigitCount(value) - 1 - index);

    static bool TryRead(Packet packet, bool sides, [NotNullWhen(true)] out BattleLogData? data)
    {
        data = null;
        if (packet.RemainingRead() < (sides ? 2 * sizeof(uint) : 0) + 1)
            return false;
        var (left, right) = sides ? (packet.ReadUInt32(), packet.ReadUInt32()) : default;
        int count = packet.ReadUInt8();
        var rows = new BattleLogRow[TopRows];
        Array.Fill(rows, new(0, "", 0));
        for (var i = 0; i < Math.Min(count, TopRows); i++)
            if (!TryReadType(packet, sides, out var type) || !TryReadScore(packet, out var name, out var points))
                return false;
            else
                rows[i] = new(type, name, points);
        if (packet.RemainingRead() < sizeof(uint))
            return false;
        var rank = packet.ReadUInt32();
        if (!TryReadType(packet, sides, out var ownType) || !TryReadScore(packet, out var ownName, out var ownPoints))
            return false;
        data = new() { Left = left, Right = right, Count = count, Rows = rows, OwnRank = rank, OwnType = ownType, OwnName = ownName, OwnPoints = ownPoints };
        return true;
    }

    static bool TryReadType(Packet packet, bool sides, out byte type)
    {
        type = 0;
        if (!sides)
            return true;
        if (packet.RemainingRead() < 1)
            return false;
        type = packet.ReadUInt8();
        return true;
    }

    static bool TryReadScore(Packet packet, out string name, out uint points)
    {
        points = 0;
        if (!packet.TryReadPlayerText(MaxName, out name) || packet.RemainingRead() < sizeof(uint))
            return false;
        points = packet.ReadUInt32();
        return true;
    }
}
