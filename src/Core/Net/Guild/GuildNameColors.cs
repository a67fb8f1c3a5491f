/*
 * Keeps one colour per guild name, shared by all who hold it. People and fortresses are holders:
 * each counts once in its guild's entry, and the entry goes with its last holder. Set and
 * HoldForFortress count up through Hold; Remove and the fortress releases count down through
 * Release. A colour is picked when an entry is made, so after a change of union or war Recolor
 * must be called.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>
/// Colours of the guild lines above people. Every guild that somebody in sight or a fortress belongs to has one; it stays
/// until <see cref="Recolor"/>.
/// </summary>
public sealed class GuildNameColors
{
    public const uint Union = 0xFFA0FE68, AtWar = 0xFFFF0000, Other = 0xFF66B9FF, Mine = 0xFFFEAD2E;

    /// <summary>Most people, and most fortresses.</summary>
    public const int MaxHolders = 4096;

    sealed class Entry
    {
        public int Count;
        public uint Color;
    }

    /// <summary>
    /// An entry's Count is the number of people and fortresses that name its guild. Names that
    /// differ in case are different guilds here.
    /// </summary>
    readonly Dictionary<string, Entry> entries = new(StringComparer.Ordinal);
    readonly Dictionary<uint, string> holders = [], fortresses = [];
    /// <summary>
    /// Filled and used by Prune alone, so that holders isn't changed while it is walked through.
    /// </summary>
    readonly List<uint> gone = [];

    /// <summary>
    /// Asked only when an entry is new or recoloured; unset counts as no.
    /// </summary>
    public Func<string, bool>? IsUnion { get; set; }
    public Func<string, bool>? IsAtWar { get; set; }

    public int EntryCount => entries.Count;
    public int HolderCount => holders.Count;
    public int FortressHolderCount => fortresses.Count;

    /// <summary>
    /// Union goes before war when both are true.
    /// </summary>
    public uint Pick(string guild) =>
        IsUnion?.Invoke(guild) == true ? Union
        : IsAtWar?.Invoke(guild) == true ? AtWar
        : Other;

    /// <summary>Notes whose guild somebody shows; the colour for it, or null without one.</summary>
    public uint? Set(uint uid, string? guild, bool isMe)
    {
        if (string.IsNullOrEmpty(guild))
        {
            Remove(uid);
            return null;
        }
        var before = holders.GetValueOrDefault(uid);
        // When full, a newcomer still gets a colour but isn't noted, so ColorOf knows nothing of
        // him. People already noted can go on changing guilds.
        if (before == null && holders.Count >= MaxHolders)
            return Pick(guild);
        // Hold comes before Release: for the same guild the count goes from 1 to 2 and back. The
        // other way round the entry would vanish at 0 and lose its colour.
        var entry = Hold(guild);
        holders[uid] = guild;
        if (before != null)
            Release(before);
        // The entry is shared, so the whole guild turns to this colour.
        if (isMe)
            entry.Color = Mine;
        return entry.Color;
    }

    public void Remove(uint uid)
    {
        if (holders.Remove(uid, out var guild))
            Release(guild);
    }

    public uint? ColorOf(uint uid) => ColorOfGuild(GuildOf(uid));
    public uint? ColorOfGuild(string? guild) => guild != null && entries.TryGetValue(guild, out var entry) ? entry.Color : null;
    public string? GuildOf(uint uid) => holders.GetValueOrDefault(uid);

    /// <summary>Forgets whoever is not there any more.</summary>
    public void Prune(Func<uint, bool>? alive)
    {
        if (alive == null)
            return;
        gone.Clear();
        foreach (var (uid, _) in holders)
            if (!alive(uid))
                gone.Add(uid);
        foreach (var uid in gone)
            Remove(uid);
    }

    public void Recolor(uint myUid)
    {
        foreach (var (guild, entry) in entries)
            entry.Color = Pick(guild);
        // Must follow the loop, which has just overwritten the player's own colour. The entry
        // exists, as each holder counts in one.
        if (GuildOf(myUid) is { } mine)
            entries[mine].Color = Mine;
    }

    public void CopyHolders(List<uint>? into)
    {
        into?.Clear();
        into?.AddRange(holders.Keys);
    }

    public void Clear()
    {
        entries.Clear();
        holders.Clear();
        fortresses.Clear();
    }

    public void HoldForFortress(uint fortress, string? guild)
    {
        // Counts only when the fortress was not noted before; to change its guild, release it
        // first.
        if (!string.IsNullOrEmpty(guild) && fortresses.Count < MaxHolders && fortresses.TryAdd(fortress, guild))
            Hold(guild);
    }

    public void ReleaseFortress(uint fortress)
    {
        if (fortresses.Remove(fortress, out var guild))
            Release(guild);
    }

    public void ReleaseFortresses()
    {
        foreach (var (_, guild) in fortresses)
            Release(guild);
        fortresses.Clear();
    }

    /// <summary>Reads which guilds hold fortresses; nothing of a notice that is cut short.</summary>
    /// <param name="kind">0 for all of them, 8 for one.</param>
    public static bool ReadOccupiers(Packet? packet, List<(uint Fortress, string Guild)>? into, out byte kind)
    {
        const byte all = 0, one = 8;
        const int trailer = 5;

        // An empty packet gives 255, which is neither kind.
        kind = packet?.RemainingRead() > 0 ? packet.ReadUInt8() : byte.MaxValue;
        if (into == null || kind is not (all or one))
            return false;
        var read = new KeepReader(packet);
        var found = new (uint, string)[kind == all ? read.Count(sizeof(uint)) : 1];
        for (var i = 0; i < found.Length && !read.Missed; i++)
        {
            found[i] = (read.U32(), read.Text());
            read.Skip(kind == all ? sizeof(uint) : 0);
            read.Text();
            read.Text();
            if (kind == one)
            {
                read.Skip(16);
                continue;
            }
            read.Skip(12);
            // Two optional fields: a byte of 1 means that four more bytes follow.
            for (var optional = 0; optional < 2; optional++)
                if (read.U8() == 1)
                    read.Skip(sizeof(uint));
        }
        if (kind == all)
            read.Fits(trailer);
        // The caller's list is added to, not cleared, and only once everything was read.
        if (!read.Missed)
            into.AddRange(found);
        return !read.Missed;
    }

    /// <summary>Whether a change of the guild may change colours.</summary>
    public static bool RecoloursOnUpdate(ReadOnlySpan<byte> body) =>
        body is [GuildProtocol.KindJoined or GuildProtocol.KindLeft or GuildProtocol.KindUnionJoined or GuildProtocol.KindUnionLeft
            or GuildWarProtocol.KindEnded or GuildWarProtocol.KindRenamed, ..]
        || (body is [GuildWarProtocol.KindBegan, _, _, _, _, ..] && BitConverter.ToUInt32(body[1..]) != 0);

    Entry Hold(string guild)
    {
        if (!entries.TryGetValue(guild, out var entry))
            entries[guild] = entry = new() { Color = Pick(guild) };
        entry.Count++;
        return entry;
    }

    void Release(string guild)
    {
        if (entries.TryGetValue(guild, out var entry) && --entry.Count <= 0)
            entries.Remove(guild);
    }
}
