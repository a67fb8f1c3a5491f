/*
 * Reads the answer to a selection into a TalkSelection: who was selected, what state he is in and
 * what he offers. ReadTalkOptions checks the result byte and hands the rest to ReadSelection,
 * which takes the fields in the order they were sent and leaves modes, gate values, trade progress
 * and destinations to helpers. No field names itself, so the kind, gate code, fortress, trader
 * flag and the modes already read decide what comes next; a wrong argument shifts everything after
 * it. Readers check the length before they read and answer false when bytes are lacking.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// The answer to a selection, which tells what somebody offers.
public static partial class NpcProtocol
{
    public const int MaxTalkOptions = 64, MaxDestinationKeyBytes = 256;

    /// <summary>Services with a value of their own in the answer.</summary>
    public const byte ModeTradeProgress = 12, ModeXmasEventText = 19, ModeGateDestinations = 28, ModeWithValue = 31, ModeArena = 33;

    const string DesertHunterGate = "STORE_DESERT_MERCHANT_HUNTER_GATE", DesertThiefGate = "STORE_DESERT_THIEF_GATE", SethGate = "INS_TEMPLE_SETH_TELEPORT";
    /// <summary>
    /// LeastAnswer is the result byte and the unique id, 5 bytes. PlaceBytes is a region and three
    /// coordinates, 2 + 12 = 14 bytes.
    /// </summary>
    const int LeastAnswer = 1 + sizeof(uint), MaxDestinations = 64, PlaceBytes = sizeof(ushort) + 3 * sizeof(int);
    const byte PlaysNoState = 4, NoTradeYet = 0;

    /// <summary>
    /// The order of the arms matters: Character takes what Player and Npc leave of T1 1, so T2 2
    /// with T3 1 is a Character, while T3 2 is an Npc.
    /// </summary>
    public static SelectKind KindOf(TypeId type) => type switch
    {
        { Bionic: true, T1: 1, T2: 1 } => SelectKind.Player,
        { Bionic: true, T1: 1, T2: 2, T3: 2 } => SelectKind.Npc,
        { Bionic: true, T1: 1 } => SelectKind.Character,
        { Bionic: false, T1: 4, T2: 1 } => SelectKind.Gate,
        _ => SelectKind.Other,
    };

    /// <summary>What the talk's window is called; null for those who don't change it.</summary>
    public static string? WindowTitle(bool npcOrGate, string? nameText) => npcOrGate ? nameText ?? "" : null;

    /// <param name="gateCode">Code name of the selected object: some gates tell more than others.</param>
    /// <param name="fortressId">The fortress that taxes it, 0 for none.</param>
    /// <param name="trader">Whether the player is a trader; null when that isn't known.</param>
    /// <returns>False for a refusal and for an answer that is cut short; the selection is then empty.</returns>
    public static bool ReadTalkOptions(Packet? packet, SelectKind kind, string? gateCode, uint fortressId, bool? trader, TalkSelection into)
    {
        ArgumentNullException.ThrowIfNull(into);
        into.Clear();
        // An answer under 5 bytes fails before anything is read, so a short refusal and a cut
        // answer look the same to the caller.
        if (packet != null && packet.RemainingRead() >= LeastAnswer && packet.ReadUInt8() == 1 && ReadSelection(packet, kind, gateCode, fortressId, trader, into))
            return true;
        // ReadSelection fills the selection as it goes; without this second clearing, a failure
        // halfway would leave half an answer behind.
        into.Clear();
        return false;
    }

    /// <summary>Only who it is and what he offers.</summary>
    public static bool ReadTalkOptions(Packet? packet, SelectKind kind, string? gateCode, out uint uid, List<byte> modes)
    {
        ArgumentNullException.ThrowIfNull(modes);
        modes.Clear();
        var selection = new TalkSelection();
        // Fortress 0 means that no tax is read, and an unknown trader leaves it to the remaining
        // bytes whether trade progress follows.
        var understood = ReadTalkOptions(packet, kind, gateCode, 0, null, selection);
        uid = selection.UniqueId;
        modes.AddRange(selection.Modes);
        return understood;
    }

    static bool ReadSelection(Packet packet, SelectKind kind, string? gateCode, uint fortressId, bool? trader, TalkSelection into)
    {
        into.UniqueId = packet.ReadUInt32();
        if (kind is SelectKind.Character or SelectKind.Npc)
        {
            if (!Has(1))
                return false;
            // Only the lowest bit tells whether hit points follow: 3 brings them, 2 doesn't.
            into.HasHp = (packet.ReadUInt8() & 1) != 0;
            if (into.HasHp && !Has(sizeof(uint)))
                return false;
            into.Hp = into.HasHp ? packet.ReadUInt32() : 0;
        }
        // A gate's own values stand before its modes, so they must be read first. Other has no
        // list of modes at all.
        if (kind == SelectKind.Gate && !ReadGateValues(packet, gateCode, into) || kind != SelectKind.Other && !ReadModes(packet, into.Modes))
            return false;
        if (kind == SelectKind.Player)
        {
            if (!Has(1))
                return false;
            (into.HasPlayerState, into.PlayerState) = (true, packet.ReadUInt8());
            // State 4 ends the player's part; any other state has one more byte.
            if (into.PlayerState != PlaysNoState)
            {
                if (!Has(1))
                    return false;
                into.PlayerStateValue = packet.ReadUInt8();
            }
        }
        if (into.Modes.Contains(ModeWithValue))
        {
            if (!Has(sizeof(ushort)))
                return false;
            (into.HasMode31Value, into.Mode31Value) = (true, packet.ReadUInt16());
        }
        if (kind == SelectKind.Npc)
        {
            if (!Has(1))
                return false;
            (into.HasFlagWar, into.FlagWar) = (true, packet.ReadUInt8());
            if (into.Modes.Contains(ModeArena))
            {
                if (!Has(sizeof(ushort)))
                    return false;
                (into.HasArena, into.Arena) = (true, packet.ReadUInt16());
            }
        }
        // The packet doesn't say whether a tax follows; the caller's fortress decides it, and its
        // id is copied from the argument.
        if (fortressId != 0)
        {
            if (!Has(sizeof(ushort)))
                return false;
            (into.HasTax, into.FortressId, into.TaxRate) = (true, fortressId, (short)packet.ReadUInt16());
        }
        // Trade progress has to be read last, because with an unknown trader the end of the packet
        // stands for "not a trader".
        return (kind != SelectKind.Npc || !into.Modes.Contains(ModeTradeProgress) || ReadTradeProgress(packet, trader, into))
            && (kind != SelectKind.Gate || !into.Modes.Contains(ModeGateDestinations) || ReadDestinations(packet, into.Destinations));

        bool Has(int bytes) => packet.RemainingRead() >= bytes;
    }

    static bool ReadModes(Packet packet, List<byte> modes)
    {
        if (packet.RemainingRead() < 1)
            return false;
        var count = packet.ReadUInt8();
        // Each mode is one byte, so the count can be held against what is left. 64 passes, 65
        // fails, and 0 is a valid empty list.
        if (count > MaxTalkOptions || count > packet.RemainingRead())
            return false;
        modes.AddRange(packet.ReadUInt8Array(count));
        return true;
    }

    static bool ReadGateValues(Packet packet, string? gateCode, TalkSelection into)
    {
        // The sizes must match the reads in the switch below, which don't check again. Other
        // gates, and a null code, need nothing.
        var needed = gateCode switch
        {
            GateTeleportRules.TombGateCodeName => 1,
            DesertHunterGate or DesertThiefGate => 2 * sizeof(ushort),
            SethGate => 2,
            _ => 0,
        };
        if (packet.RemainingRead() < needed)
            return false;
        switch (gateCode)
        {
            case GateTeleportRules.TombGateCodeName:
                (into.HasTombGateValue, into.TombGateValue) = (true, packet.ReadUInt8());
                break;
            case DesertHunterGate or DesertThiefGate:
                (into.HasDesertValues, into.DesertValue1, into.DesertValue2) = (true, packet.ReadUInt16(), packet.ReadUInt16());
                break;
            case SethGate:
                (into.HasSethEntrance, into.SethEntrance1, into.SethEntrance2) = (true, packet.ReadUInt8(), packet.ReadUInt8());
                break;
        }
        return true;
    }

    // Only traders are told. Whether the player is one may be unknown: then the end of the answer tells it.
    static bool ReadTradeProgress(Packet packet, bool? trader, TalkSelection into)
    {
        // Success without progress: HasTradeProgress isn't set here. A known trader with no bytes
        // left fails at the next check instead.
        if (trader == false || trader == null && packet.RemainingRead() == 0)
            return true;
        if (packet.RemainingRead() < 1)
            return false;
        (into.HasTradeProgress, into.TradeState) = (true, packet.ReadUInt8());
        // Only state 0 is followed by two counts, the allowed one first: bytes 0, 5, 2 give
        // TradeAllowed 5 and TradeDone 2.
        if (into.TradeState != NoTradeYet)
            return true;
        if (packet.RemainingRead() < 2)
            return false;
        (into.TradeAllowed, into.TradeDone) = (packet.ReadUInt8(), packet.ReadUInt8());
        return true;
    }

    static bool ReadDestinations(Packet packet, List<GateDestination> destinations)
    {
        if (packet.RemainingRead() < 1)
            return false;
        var count = packet.ReadUInt8();
        if (count > MaxDestinations)
            return false;
        for (var i = 0; i < count; i++)
        {
            if (packet.RemainingRead() < 1)
                return false;
            var kind = packet.ReadUInt8();
            // A kind that is neither Place nor Named has no further bytes and stays in the list
            // with an empty key and zero position.
            var destination = new GateDestination(kind, "", 0, 0, 0, 0);
            if (kind == GateDestination.Place)
            {
                if (packet.RemainingRead() < PlaceBytes)
                    return false;
                destination = new(kind, "", packet.ReadUInt16(), packet.ReadInt32(), packet.ReadInt32(), packet.ReadInt32());
            }
            else if (kind == GateDestination.Named)
            {
                if (!packet.TryReadText(MaxDestinationKeyBytes, out var key))
                    return false;
                destination = destination with { TextKey = key };
            }
            destinations.Add(destination);
        }
        return true;
    }
}
