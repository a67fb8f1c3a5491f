/*
 * Holds what the server's answer to a selection told about one object: its modes, optional values
 * and, for gates, destinations. Each optional group has a Has flag beside it, because 0 can be a
 * real value; read the flag first, as NpcTravelProtocol does for the flag war and the arena. An
 * instance can be reused: Clear and CopyFrom overwrite it in place, and its two lists stay the
 * same objects throughout.
 */
namespace ZyrMobile.Net;

/// <summary>What the server tells about an object that the player selected. A value counts only while its flag is set.</summary>
public sealed class TalkSelection
{
    /// <summary>
    /// Only the starting capacity; the list grows when an object offers more.
    /// </summary>
    const int UsualModes = 8;

    public uint UniqueId { get; set; }

    /// <summary>What the object offers, in the server's order.</summary>
    public List<byte> Modes { get; } = new(UsualModes);

    public bool HasHp { get; set; }
    public uint Hp { get; set; }
    public bool HasTombGateValue { get; set; }
    public byte TombGateValue { get; set; }
    public bool HasDesertValues { get; set; }
    public ushort DesertValue1 { get; set; }
    public ushort DesertValue2 { get; set; }
    public bool HasSethEntrance { get; set; }
    public byte SethEntrance1 { get; set; }
    public byte SethEntrance2 { get; set; }
    public bool HasPlayerState { get; set; }
    public byte PlayerState { get; set; }
    public byte PlayerStateValue { get; set; }
    public bool HasMode31Value { get; set; }
    public ushort Mode31Value { get; set; }
    public bool HasFlagWar { get; set; }
    /// <summary>
    /// NpcTravelProtocol.FlagWarOffer takes 1 as an offer to join and 2 as one to leave; other
    /// values offer nothing, and neither does an object whose modes include the arena.
    /// </summary>
    public byte FlagWar { get; set; }
    public bool HasArena { get; set; }
    /// <summary>
    /// A set of bits, taken apart by NpcTravelProtocol.ShowsArena: the lowest four are the kind of
    /// fight, the next four the rules to choose from, and 0x8000 means already registered, which
    /// turns the kind into ArenaCancel. 0x0032 gives kind 2 (guild) and rules 0x30; 0 offers no
    /// fight.
    /// </summary>
    public ushort Arena { get; set; }
    public bool HasTax { get; set; }

    /// <summary>The fortress that takes the tax.</summary>
    public uint FortressId { get; set; }

    /// <summary>Percent.</summary>
    public short TaxRate { get; set; }
    public bool HasTradeProgress { get; set; }
    public byte TradeState { get; set; }
    public byte TradeAllowed { get; set; }
    public byte TradeDone { get; set; }

    /// <summary>Where a gate leads.</summary>
    public List<GateDestination> Destinations { get; } = [];

    /// <summary>
    /// Copies a fresh object over this one, so every value that CopyFrom covers returns to its
    /// default without a second list of fields to maintain. Whoever holds Modes or Destinations
    /// sees them become empty.
    /// </summary>
    public void Clear() => CopyFrom(new());

    /// <summary>Takes over all values, with lists of its own.</summary>
    public void CopyFrom(TalkSelection other)
    {
        ArgumentNullException.ThrowIfNull(other);
        // Copying onto itself must stop here: the Clear calls below would empty the very lists
        // that are then to be read.
        if (other == this)
            return;
        // A new property needs its place here. Left out, it would be missing from copies and,
        // since Clear works through this method, would keep the value of the object selected
        // before.
        UniqueId = other.UniqueId;
        (HasHp, Hp) = (other.HasHp, other.Hp);
        (HasTombGateValue, TombGateValue) = (other.HasTombGateValue, other.TombGateValue);
        (HasDesertValues, DesertValue1, DesertValue2) = (other.HasDesertValues, other.DesertValue1, other.DesertValue2);
        (HasSethEntrance, SethEntrance1, SethEntrance2) = (other.HasSethEntrance, other.SethEntrance1, other.SethEntrance2);
        (HasPlayerState, PlayerState, PlayerStateValue) = (other.HasPlayerState, other.PlayerState, other.PlayerStateValue);
        (HasMode31Value, Mode31Value) = (other.HasMode31Value, other.Mode31Value);
        (HasFlagWar, FlagWar) = (other.HasFlagWar, other.FlagWar);
        (HasArena, Arena) = (other.HasArena, other.Arena);
        (HasTax, FortressId, TaxRate) = (other.HasTax, other.FortressId, other.TaxRate);
        (HasTradeProgress, TradeState, TradeAllowed, TradeDone) = (other.HasTradeProgress, other.TradeState, other.TradeAllowed, other.TradeDone);
        // The lists have no setters, so they are emptied and refilled. Later changes to the other
        // object's lists don't reach these.
        Modes.Clear();
        Modes.AddRange(other.Modes);
        Destinations.Clear();
        Destinations.AddRange(other.Destinations);
    }
}
