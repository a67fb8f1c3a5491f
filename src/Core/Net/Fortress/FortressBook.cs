using System.Runtime.InteropServices;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What is known of the fortresses and the war for them: who holds them, who defends, and what is open when.</summary>
public sealed partial class FortressBook
{
    public const ushort Opcode = 0x385F;

    // The first byte of a notice. Those that only tell the player something are not the book's.
    public const byte List = 0, WarBegins = 2, WarEnds = 6, TaxChanged = 7, Conquered = 8, SealsReleased = 10, StructureChanged = 11, Applied = 12, ApplicationCancelled = 13,
        Structures = 15, Defenders = 16, MyGrade = 17, TaxBegins = 49, TaxEnds = 50, RequestsBegin = 51, RequestsEnd = 52;

    /// <summary>Bits of a fortress's state: it is fought for, guilds may apply for the war, taxes can be set.</summary>
    public const byte War = 1, RequestPeriod = 2, TaxPeriod = 4;

    public const int MaxFortresses = 256, MaxDefenders = 255, MaxZones = 4096, MaxNameBytes = 1024;

    /// <summary>How long after its seals are gone the heart of a fortress can't be attacked yet.</summary>
    public const uint HeartSeconds = 180;

    readonly Dictionary<uint, Fortress> fortresses = [];
    readonly HashSet<uint> defenders = [];
    readonly Dictionary<uint, ushort> zones = [];

    /// <summary>Counts the changes, for windows that show what stands here.</summary>
    public int Revision { get; private set; }

    /// <summary>The fortress that the player's guild fights for, 0 for none.</summary>
    public uint MyGuildWarFortress { get; private set; }

    /// <summary>The state bits that the last list gave to all fortresses.</summary>
    public byte ListBits { get; private set; }

    public int OwnerCount => fortresses.Values.Count(static fortress => fortress.Owner != null);
    public int DefenderCount => defenders.Count;

    /// <summary>The guild that holds a fortress; null for an unknown one, empty for one that nobody holds.</summary>
    public string? OwnerOf(uint fortress) => Find(fortress)?.Owner;

    /// <summary>The master of that guild.</summary>
    public string MasterOf(uint fortress) => Find(fortress)?.Master ?? "";

    /// <summary>What that guild has to say.</summary>
    public string NoteOf(uint fortress) => Find(fortress)?.Note ?? "";

    public byte StateOf(uint fortress) => Find(fortress)?.State ?? 0;
    public bool IsWarRunning(uint fortress) => (StateOf(fortress) & War) != 0;

    /// <summary>Seconds until attackers may enter; 0 when they may.</summary>
    public uint FirstValueOf(uint fortress) => Find(fortress)?.Enter ?? 0;

    /// <summary>Seconds until the heart may be attacked; 0 when it may.</summary>
    public uint SecondValueOf(uint fortress) => Find(fortress)?.Heart ?? 0;

    /// <summary>The fortress that a guild holds, 0 for none; the first one of several.</summary>
    /// <param name="guild">In its exact letters.</param>
    public uint FortressOfGuild(string? guild)
    {
        var first = 0u;
        if (!string.IsNullOrEmpty(guild))
            foreach (var (id, fortress) in fortresses)
                if (fortress.Owner == guild && (first == 0 || id < first))
                    first = id;
        return first;
    }

    public bool IsDefender(uint guild) => guild != 0 && defenders.Contains(guild);

    /// <summary>What has become of what stands on a place of a fortress: 0 for what it was built as.</summary>
    public ushort ZoneState(uint zone) => zones.GetValueOrDefault(zone);

    public void SetZoneState(uint zone, ushort state)
    {
        if (zones.Count < MaxZones || zones.ContainsKey(zone))
            zones[zone] = state;
    }

    /// <summary>A second has passed.</summary>
    /// <returns>Whether there was anything left to wait for.</returns>
    public bool CountDown()
    {
        var counts = false;
        foreach (var fortress in fortresses.Values)
        {
            counts |= (fortress.Enter | fortress.Heart) != 0;
            fortress.Enter -= Math.Min(fortress.Enter, 1);
            fortress.Heart -= Math.Min(fortress.Heart, 1);
        }
        return counts;
    }

    /// <summary>Forgets what concerned the player's character.</summary>
    public void ClearCharacter()
    {
        defenders.Clear();
        MyGuildWarFortress = 0;
        Revision++;
    }

    /// <summary>Forgets everything but what stands in the fortresses.</summary>
    public void Clear()
    {
        ClearCharacter();
        fortresses.Clear();
        ListBits = 0;
    }

    /// <summary>A notice about the tax; false for one about something else.</summary>
    /// <param name="rate">Percent.</param>
    public static bool TryReadTaxChange(Packet? packet, out uint fortressId, out short rate)
    {
        const int length = 7;

        (fortressId, rate) = (0, 0);
        if (packet == null || packet.RemainingRead() < length || packet.ReadUInt8() != TaxChanged)
            return false;
        (fortressId, rate) = (packet.ReadUInt32(), (short)packet.ReadUInt16());
        return true;
    }

    Fortress? Find(uint id) => fortresses.GetValueOrDefault(id);

    /// <summary>Null when there are too many already.</summary>
    Fortress? Take(uint id)
    {
        if (fortresses.Count >= MaxFortresses && !fortresses.ContainsKey(id))
            return null;
        ref var fortress = ref CollectionsMarshal.GetValueRefOrAddDefault(fortresses, id, out _);
        return fortress ??= new();
    }

    sealed class Fortress
    {
        /// <summary>A list named it: the state bits of all fortresses are only for such.</summary>
        public bool Listed { get; set; }
        public string? Owner { get; set; }
        public string Master { get; set; } = "";
        public string Note { get; set; } = "";
        public byte State { get; set; }
        public uint Enter { get; set; }
        public uint Heart { get; set; }
    }
}
