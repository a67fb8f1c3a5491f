using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>How others look where the server or the player wants it otherwise: in plain clothes, without glow and effects, or in the suit of a side.</summary>
public static class BrenxLooks
{
    /// <summary>The mark over somebody who fights in a red cape; the other colours follow.</summary>
    public const uint CapeEffectFirst = 0x8000002C;
    public const int Colours = 5, ColourRed = 0, ColourBlue = 2, ColourYellow = 4;

    /// <summary>Nobody wears more.</summary>
    public const int MaxPieces = 32;

    /// <summary>Suits that only tell my side from others; each cape's own colour.</summary>
    const byte SuitsOfParty = 2, SuitsOfGuild = 3, SuitsOfUnion = 4, SuitsOfCapes = 5;

    /// <summary>Effects that put a suit on, by the capes' colours.</summary>
    public static IReadOnlyList<string> SuitSets { get; } =
        ["SYSTEM_BRENX_SUIT_RED", "SYSTEM_BRENX_SUIT_GRAY", "SYSTEM_BRENX_SUIT_BLUE", "SYSTEM_BRENX_SUIT_WHITE", "SYSTEM_BRENX_SUIT_YELLOW"];

    /// <param name="PlusEffectsOff">Items don't glow by their plus.</param>
    /// <param name="Suits">0 none, 1 to 4 by sides, 5 by capes.</param>
    public readonly record struct State(bool PlainModels, bool PlusEffectsOff, bool SkillEffectsOff, byte Suits);

    /// <param name="view">The region's rules.</param>
    /// <param name="itemEffectsOff">The player's own choice, as the next.</param>
    public static State Of(in RegionViewProtocol.View view, bool itemEffectsOff, bool skillEffectsOff) =>
        new(itemEffectsOff || view.PlainModels, itemEffectsOff, skillEffectsOff || view.NoSkillEffects, view.Suits);

    /// <summary>What shows in place of an item; 0 for the item itself.</summary>
    public static uint PlainItem(RefObject? item, bool male) => item is not { Type: { Bionic: false } type } ? 0
        : RegionViewProtocol.PlainItem(type.T1, type.T2, type.T3, type.T4, item.Item?.ItemClass ?? 0, male);

    /// <summary>An item keeps its own look where the game has no plain one: nobody stands there undressed.</summary>
    /// <returns>Null when nothing looks otherwise.</returns>
    public static List<uint>? PlainEquipment(IReadOnlyList<uint>? worn, Func<uint, RefObject?>? find, bool male)
    {
        List<uint>? plain = null;
        for (var i = 0; find != null && i < Math.Min(worn?.Count ?? 0, MaxPieces); i++)
            if (worn![i] is not 0 and var id && PlainItem(find(id), male) is not 0 and var shown && shown != id && find(shown) != null)
                (plain ??= [.. worn.Take(MaxPieces)])[i] = shown;
        return plain;
    }

    /// <summary>The plus level of the worn item for which another one shows.</summary>
    public static byte PlusAt(uint id, IReadOnlyList<uint> shown, IReadOnlyList<uint> worn, Func<uint, byte> plusOf)
    {
        for (var i = 0; i < Math.Min(shown.Count, worn.Count); i++)
            if (shown[i] == id)
                return plusOf(worn[i]);
        return 0;
    }

    /// <summary>−1 for a mark that is no cape.</summary>
    public static int CapeColour(uint mark) => mark - CapeEffectFirst is < Colours and var colour ? (int)colour : -1;

    /// <returns>Null when the cape itself shows.</returns>
    public static string? SuitSet(byte suits, uint mark, bool ally) => (suits, CapeColour(mark)) switch
    {
        (0 or > SuitsOfCapes, _) or (_, < 0) => null,
        (SuitsOfCapes, var colour) => SuitSets[colour],
        (_, ColourYellow) => SuitSets[ally ? ColourBlue : ColourRed],
        _ => null,
    };

    /// <summary>Whether somebody wears the suit of my side.</summary>
    public static bool SuitAlly(byte suits, bool me, bool inMyParty, uint theirGuild, uint myGuild, bool inMyUnion) => me || suits switch
    {
        SuitsOfParty => inMyParty,
        SuitsOfGuild => theirGuild != 0 && theirGuild == myGuild,
        SuitsOfUnion => theirGuild != 0 && (theirGuild == myGuild || myGuild != 0 && inMyUnion),
        _ => false,
    };

    public static bool IsSuit(string? set) => set != null && SuitSets.Contains(set);
}
