using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What a player has achieved, which the server counts, and the titles that he earned by it.</summary>
public static class AchievementProtocol
{
    public const ushort Achievements = 0xAA78, Titles = 0xAA7A, UseTitle = 0x74B8;

    /// <summary>Kinds of answers. Of titles, the third and fourth tell which one is worn, and a written one's text.</summary>
    public const ushort OpList = 0, OpOne = 1, OpQuest = 2, OpRemoved = 3, OpTitleRemoved = 2, OpTitleActive = 3, OpTag = 4;

    /// <summary>The one title whose text comes from the server.</summary>
    public const uint TagTitleId = 1;

    public const int MaxEntries = 2000, MaxQuests = 64, MaxText = 128;

    /// <summary>Least seconds between two requests.</summary>
    public const double GapSeconds = 1;

    public const string LockedIcon = @"interface\ifcommon\quickparty_move_unlock.ddj";

    const int QuestBytes = 2 * sizeof(uint) + 1;

    // By type, from 1 on.
    static readonly string[] iconNames = ["all", "quest", "unique", "match", "event"];

    /// <summary>A step of an achievement.</summary>
    /// <param name="Data">How far the player has come.</param>
    public readonly record struct Quest(uint Id, uint Data, bool Done);

    public sealed class Entry(uint id)
    {
        public uint Id => id;
        public bool Done { get; set; }

        /// <summary>The player can work on it.</summary>
        public bool Active { get; set; }
        public List<Quest> Quests { get; } = [];
    }

    /// <param name="Active">The player wears it.</param>
    /// <param name="Tag">Only for <see cref="TagTitleId"/>.</param>
    public readonly record struct Title(uint Id, bool Active, string Tag);

    /// <param name="Op">Which of the others are filled.</param>
    public sealed record AchievementUpdate(ushort Op)
    {
        public List<Entry> List { get; } = [];
        public uint Id { get; init; }
        public bool Done { get; init; }
        public bool Active { get; init; }
        public Quest Quest { get; init; }
    }

    /// <param name="Op">Which of the others are filled.</param>
    public sealed record TitleUpdate(ushort Op)
    {
        public List<Title> List { get; } = [];
        public Title One { get; init; }
        public uint Id { get; init; }
        public string Tag { get; init; } = "";
    }

    /// <summary>Of a list that is cut short, what is whole counts.</summary>
    public static AchievementUpdate? ReadAchievements(Packet packet)
    {
        if (packet.RemainingRead() < sizeof(ushort))
            return null;
        var op = packet.ReadUInt16();
        switch (op)
        {
            case OpList:
                var update = new AchievementUpdate(op);
                ReadEntries(packet, update.List);
                return update;
            case OpOne when packet.RemainingRead() >= sizeof(uint) + 2:
                return new(op) { Id = packet.ReadUInt32(), Done = ReadFlag(packet), Active = ReadFlag(packet) };
            case OpQuest when packet.RemainingRead() >= sizeof(uint) + QuestBytes:
                return new(op) { Id = packet.ReadUInt32(), Quest = ReadQuest(packet) };
            case OpRemoved when packet.RemainingRead() >= sizeof(uint):
                return new(op) { Id = packet.ReadUInt32() };
            default:
                return null;
        }
    }

    /// <summary>As <see cref="ReadAchievements"/>.</summary>
    public static TitleUpdate? ReadTitles(Packet packet)
    {
        if (packet.RemainingRead() < sizeof(ushort))
            return null;
        var op = packet.ReadUInt16();
        switch (op)
        {
            case OpList when packet.RemainingRead() >= sizeof(uint):
                var update = new TitleUpdate(op);
                for (var left = packet.ReadUInt32(); left > 0 && update.List.Count < MaxEntries && TryReadTitle(packet, out var title); left--)
                    update.List.Add(title);
                return update;
            case OpOne when TryReadTitle(packet, out var one):
                return new(op) { One = one };
            case OpTitleRemoved or OpTitleActive when packet.RemainingRead() >= sizeof(uint):
                return new(op) { Id = packet.ReadUInt32() };
            case OpTag when packet.TryReadText(MaxText, out var tag):
                return new(op) { Tag = tag };
            default:
                return null;
        }
    }

    /// <param name="titleId">0 takes the title off.</param>
    public static Packet UseTitleRequest(uint titleId)
    {
        var packet = new Packet(UseTitle);
        packet.WriteUInt32(titleId);
        return packet;
    }

    /// <summary>A count as players read it: 1,234,567.</summary>
    public static string Number(long number) => number.ToString("N0", CultureInfo.InvariantCulture);

    /// <param name="format">Names the achievement, its step, how far the player has come and how far he has to.</param>
    public static string ProgressLine(string? format, string achievement, string quest, uint data, int count) =>
        GameTextFormat.FillByKind(format, [achievement, quest], [Number(data), Number(Math.Max(0, count))]);

    /// <summary>The small sign of a type; null for an unknown one.</summary>
    public static string? TypeIcon(int type, bool colored) => type < 1 || type > iconNames.Length ? null :
        $@"interface\achievements\achiev_icon_mini_{iconNames[type - 1]}{(colored ? "" : "_gray")}.ddj";

    static void ReadEntries(Packet packet, List<Entry> entries)
    {
        if (packet.RemainingRead() < sizeof(uint))
            return;
        for (var left = packet.ReadUInt32(); left > 0 && entries.Count < MaxEntries && packet.RemainingRead() >= sizeof(uint) + 2 + sizeof(ushort); left--)
        {
            var entry = new Entry(packet.ReadUInt32()) { Done = ReadFlag(packet), Active = ReadFlag(packet) };
            entries.Add(entry);
            var quests = packet.ReadUInt16();
            if (packet.RemainingRead() < quests * QuestBytes)
                return;
            for (var i = 0; i < quests; i++)
                if (ReadQuest(packet) is var quest && i < MaxQuests)
                    entry.Quests.Add(quest);
        }
    }

    static Quest ReadQuest(Packet packet) => new(packet.ReadUInt32(), packet.ReadUInt32(), ReadFlag(packet));

    static bool TryReadTitle(Packet packet, out Title title)
    {
        title = default;
        if (packet.RemainingRead() < sizeof(uint) + 1)
            return false;
        var (id, active, tag) = (packet.ReadUInt32(), ReadFlag(packet), "");
        if (id == TagTitleId && !packet.TryReadText(MaxText, out tag))
            return false;
        title = new(id, active, tag);
        return true;
    }

    static bool ReadFlag(Packet packet) => packet.ReadUInt8() == 1;
}
