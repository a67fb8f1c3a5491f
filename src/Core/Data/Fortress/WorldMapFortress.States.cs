using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>What stands on such a place.</summary>
public sealed class FortressStructure
{
    public uint RefObjId { get; set; }
    public uint MaxHp { get; set; }
    public uint Hp { get; set; }

    /// <summary>Before the last list of all.</summary>
    public uint PrevHp { get; set; }

    /// <summary>Bit 0: it lies in ruins.</summary>
    public ushort State { get; set; }

    /// <summary>Whose it is, for those that don't belong to the fortress.</summary>
    public string Guild { get; set; } = "";
}

// What is known of the structures on those places.
public sealed partial class WorldMapFortress
{
    public const ushort FortressOpcode = FortressBook.Opcode, ManageOpcode = 0xB05E;
    public const int MaxStructures = 4096, MaxNameBytes = 1024;
    public const int PictureIcon = 0, PictureDamaged = 1, PictureDestroyed = 2;

    const byte StructureState = 11, StructureList = 15;
    const byte Upgraded = 11, Repaired = 12, Destroyed = 23, Accepted = 1;
    const ushort InRuins = 1;

    readonly Dictionary<uint, FortressStructure> states = [];

    /// <summary>What nobody has told anything of; never changed.</summary>
    public static FortressStructure Empty { get; } = new();

    public int StructureCount => states.Count;

    /// <summary>Counts the changes, for windows that show what stands here.</summary>
    public int Revision { get; private set; }

    /// <summary>Takes the places that were read elsewhere; what is known of structures stays.</summary>
    public void AdoptZones(WorldMapFortress? read)
    {
        if (read != null)
            (byWorld, ZoneCount, Revision) = (read.byWorld, read.ZoneCount, Revision + 1);
    }

    public FortressStructure StateOf(uint zone) => states.GetValueOrDefault(zone, Empty);

    /// <summary>Null when too many are known.</summary>
    public FortressStructure? Take(uint zone)
    {
        if (!states.TryGetValue(zone, out var state) && states.Count < MaxStructures)
            states[zone] = state = new();
        return state;
    }

    /// <summary>Counts what the server tells of the strength of structures: only what differs from one time to the next is an attack.</summary>
    public int StrengthNews { get; private set; }

    /// <summary>A structure was upgraded.</summary>
    public void Became(uint zone, uint refObjId)
    {
        Take(zone)?.RefObjId = refObjId;
        Revision++;
    }

    /// <summary>Reads a notice about structures.</summary>
    /// <param name="maxHpOf">By the structure's object.</param>
    /// <returns>Whether maps have to be drawn again.</returns>
    public bool ReadFortress(Packet? packet, Func<uint, uint>? maxHpOf)
    {
        if (packet == null || packet.RemainingRead() == 0)
            return false;
        var kind = packet.ReadUInt8();
        var changed = kind switch { StructureState => ReadState(packet), StructureList => ReadList(packet, maxHpOf), _ => false };
        Revision += changed ? 1 : 0;
        StrengthNews += changed && kind == StructureList ? 1 : 0;
        return changed;
    }

    /// <summary>Reads the answer to whoever builds, repairs or tears down.</summary>
    public bool ReadFortressManage(Packet? packet)
    {
        const int kindAndResult = 2, upgrade = 9, repair = 12;
        if (packet == null || packet.RemainingRead() < kindAndResult)
            return false;
        var (kind, result, left) = (packet.ReadUInt8(), packet.ReadUInt8(), packet.RemainingRead());
        if (result != Accepted)
            return false;
        Revision++;
        switch (kind)
        {
            case Upgraded:
                return left >= upgrade;
            case Destroyed when left >= sizeof(uint):
                Take(packet.ReadUInt32())?.Hp = 0;
                return true;
            case Repaired when left >= repair:
                packet.ReadUInt32();
                var (zone, hp) = (packet.ReadUInt32(), packet.ReadUInt32());
                Take(zone)?.Hp = hp;
                StrengthNews++;
                return true;
            default:
                return false;
        }
    }

    public static int PictureOf(uint hp, uint maxHp) => hp == maxHp ? PictureIcon : hp == 0 ? PictureDestroyed : PictureDamaged;

    /// <summary>It is losing strength.</summary>
    public static bool Blinks(FortressStructure? state) => state is { Hp: > 0 } && state.Hp < state.PrevHp && state.Hp < state.MaxHp;

    /// <summary>Whether the player's guild or union holds the fortress.</summary>
    public static bool OwnerSide(string? occupier, string? myGuild, IEnumerable<string>? union) =>
        !string.IsNullOrEmpty(occupier) && (occupier == myGuild || union?.Contains(occupier) == true);

    /// <summary>The path of an icon's other look, such as "_d.ddj" for ruins.</summary>
    public static string? VariantPath(string? icon, string suffix) => icon is { Length: > 4 } ? icon[..^4] + suffix : null;

    bool ReadState(Packet packet)
    {
        const int length = 14;
        if (packet.RemainingRead() < length)
            return false;
        packet.ReadUInt64();
        var (zone, state) = (packet.ReadUInt32(), packet.ReadUInt16());
        if (Take(zone) is not { } structure)
            return false;
        structure.State = state;
        if ((state & InRuins) == 0)
            return false;
        structure.Hp = 0;
        return true;
    }

    // A short packet changes nothing.
    bool ReadList(Packet packet, Func<uint, uint>? maxHpOf)
    {
        const int head = 5, entry = 15;
        if (packet.RemainingRead() < head)
            return false;
        packet.ReadUInt32();
        var told = new (uint Zone, uint RefObjId, uint Hp, ushort State, string Guild)[packet.ReadUInt8()];
        for (var i = 0; i < told.Length; i++)
        {
            if (packet.RemainingRead() < (told.Length - i) * entry)
                return false;
            told[i] = (packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt16(), "");
            if (packet.ReadUInt8() == 0)
                continue;
            if (ReadName(packet) is not { } guild)
                return false;
            told[i].Guild = guild;
        }
        foreach (var state in states.Values)
            (state.PrevHp, state.Hp) = (state.Hp, 0);
        foreach (var (zone, refObjId, hp, state, guild) in told)
            if (Take(zone) is { } structure)
                (structure.RefObjId, structure.MaxHp, structure.Hp, structure.State, structure.Guild) = (refObjId, maxHpOf?.Invoke(refObjId) ?? 0, hp, state, guild);
        return true;
    }

    static string? ReadName(Packet packet) =>
        packet.RemainingRead() < sizeof(ushort) || packet.ReadUInt16() is var length && (length > MaxNameBytes || packet.RemainingRead() < length) ? null : packet.ReadText(length);
}
