/*
 * Sorts a bag item into the BagUse that its use leads to, and tells when a use is refused. OfItem
 * looks at the item itself, for a cube never opened or an awakened spirit, and leaves the rest to
 * Of, which goes by the row's type, use bits and code name. The Ask values get their text and box
 * from Question. The refusal checks stand apart: Of doesn't call them, so a caller has to ask them
 * too.
 */
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What using an item of the bag leads to, and what forbids it.</summary>
public static partial class ItemUseRules
{
    /// <summary>Items with both bits ask before they are used.</summary>
    public const int AskBits = 0x81;

    public const ushort NotAllowedMessage = 6378, DeadMessage = 6281, NothingToRepairMessage = 6280, AliveResurrectMessage = 6279, BusyMessage = 6197;

    /// <summary>
    /// Of compares whole code names, so a 12/2 item that isn't listed here does nothing. The ending
    /// _DELETE then parts CrestDelete from Crest.
    /// </summary>
    public static readonly IReadOnlyList<string> Crests =
        ["ITEM_ETC_GUILD_CREST_USER", "ITEM_ETC_GUILD_CREST_DELETE", "ITEM_ETC_UNION_CREST_USER", "ITEM_ETC_UNION_CREST_DELETE"];
    public static readonly IReadOnlyList<string> SkillEditors = ["ITEM_MALL_SKILL_RESTORATION_POTION", "ITEM_QNO_RM_OLDWOMAN_2_02"];

    const byte NoFlagTeam = 255;

    public static BagUse OfItem(ZyrItem? item) =>
        item?.Ref == null ? BagUse.Nothing : MagicCubeRules.Asks(item) ? BagUse.AskCube : Of(item.Ref, item.CosState != 0);

    /// <param name="awakened">Of a devil's spirit.</param>
    public static BagUse Of(RefObject? row, bool awakened)
    {
        if (row is not { Type: { IsItem: true } type, Item: { CanUse: not 0 } item })
            return BagUse.Nothing;
        // This comes before the IsEtc test, which would otherwise settle the spirit as a plain Use
        // if its type isn't IsEtc.
        if (ItemSlotRules.IsDevilSpirit(type))
            return awakened ? BagUse.Nothing : BagUse.AskAwaken;
        if (!type.IsEtc)
            return BagUse.Use;
        // Both bits must be set: 0x81 asks, 0x80 or 0x01 alone doesn't.
        var asks = (item.CanUse & AskBits) == AskBits;
        // The first match wins, so the arms with asks must stay above the other 13 arms. A 13/9
        // item with both bits gives AskUse, and SkinChange only without them.
        return (type.T3, type.T4) switch
        {
            (12, 1) => BagUse.NotAllowed,
            (13, 8 or 12 or 15 or 16) when asks => BagUse.PickTarget,
            (13, _) when asks => BagUse.AskUse,
            (3, 3) => BagUse.ReverseReturn,
            (3, 5) => BagUse.GlobalChat,
            (3, 6) => BagUse.FortressTablet,
            (3, 7) => BagUse.FortressGuard,
            (3, 8) => BagUse.Fortress,
            (3, 9) => BagUse.FortressFlag,
            (6, 2) or (1, 10) => BagUse.FortressOnTarget,
            (1, 6) or (13, 11) => BagUse.PickTarget,
            (13, 9) => BagUse.SkinChange,
            (13, 17) => BagUse.Expansion,
            (13, _) when SkillEditors.Contains(row.CodeName) => BagUse.SkillEdit,
            (12, 2) => !Crests.Contains(row.CodeName) ? BagUse.Nothing :
                row.CodeName.EndsWith("_DELETE", StringComparison.Ordinal) ? BagUse.CrestDelete : BagUse.Crest,
            (12, 3) => BagUse.AskRecall,
            (12, 5) => BagUse.Talisman,
            (12, 7) => BagUse.AskGate,
            _ => BagUse.Use,
        };
    }

    /// <summary>Whether the game can do it.</summary>
    public static bool Ported(BagUse use) => use is > BagUse.Nothing and <= BagUse.FortressOnTarget;

    /// <summary>
    /// The ranges follow the order of BagUse; AskCube lies between them and opens no window.
    /// </summary>
    public static bool OpensWindow(BagUse use) =>
        use is BagUse.ReverseReturn or BagUse.Crest or (>= BagUse.SkinChange and <= BagUse.Fortress) or (>= BagUse.CrestDelete and <= BagUse.FortressOnTarget);

    /// <param name="barRunning">The bar that counts down to a free fight.</param>
    public static bool RefusedInFlagWar(byte myTeam, bool barRunning) => barRunning && myTeam != NoFlagTeam;

    /// <param name="repairAllCost">Null while it isn't known.</param>
    public static bool RefusedNothingToRepair(TypeId type, long? repairAllCost) => type is { IsEtc: true, T3: 13, T4: 7 } && repairAllCost == 0;

    /// <summary>
    /// Takes no state of the player, so it means something only once he is known to be dead.
    /// </summary>
    public static bool RefusedWhileDead(TypeId type) => !IsResurrectScroll(type);
    public static bool RefusedWhileAlive(TypeId type, bool dead) => !dead && IsResurrectScroll(type);
    public static bool IsResurrectScroll(TypeId type) => type is { IsEtc: true, T3: 13, T4: 6 };
}

/// <summary>What using an item of the bag leads to: a request, a question first, or a window.</summary>
public enum BagUse : byte
{
    /// <summary>
    /// Ported and OpensWindow compare these by order: a value put inside a range joins it, and one
    /// added after FortressOnTarget counts as not ported.
    /// </summary>
    Nothing, Use, AskUse, AskAwaken, AskRecall, AskGate, NotAllowed, GlobalChat, ReverseReturn, Crest, PickTarget, SkinChange,
    SkillEdit, Expansion, Talisman, Fortress, AskCube, CrestDelete, FortressGuard, FortressTablet, FortressFlag, FortressOnTarget,
}
