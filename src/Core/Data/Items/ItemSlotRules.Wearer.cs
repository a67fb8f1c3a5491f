/*
 * Decides whether a wearer can use an item and which mark its slot gets. Failures runs the checks
 * and gathers the failed ones as bits; CanUse asks whether that leaves nothing, and SlotMark turns
 * the bits into a mark. What isn't known of the wearer, a negative number or a missing delegate,
 * passes its check instead of failing it. FortressUsable stands apart: it judges fortress goods by
 * the state of the fortress, and Failures doesn't call it.
 */
namespace ZyrMobile.Data;

// Whether the player can use what lies in a slot.
public static partial class ItemSlotRules
{
    // The checks of an item.
    public const int FlagValid = 1, FlagEquipment = 2, FlagDurability = 4, FlagStrength = 8, FlagIntellect = 16, FlagLevel = 32;
    public const int FlagGender = 64, FlagGarmentMix = 128, FlagMastery = 256, FlagRace = 512, FlagFortressHammer = 1024, FlagRent = 2048, All = -1;

    public const string ManualBarricade = "ITEM_FORT_MANUAL_BARRICADE", ManualBattleCamp = "ITEM_FORT_MANUAL_BATTLECAMP";
    public const string BadgeLockGroup = "avatar_special_armlet";

    const int AnyGender = 2, AnyCountry = 3, FirstMastery = 11, ArmourSlots = 6, AuthorityParam = 5;

    /// <summary>What the slot warns of.</summary>
    public static ItemSlotMark SlotMark(ZyrItem? item, ItemWearer wearer, ItemTooltipData? data)
    {
        // Failures answers All for an item without a row; such items stop here, so a result below
        // holds just the bits of checks that failed.
        if (item is not { IsEmpty: false, Ref.Type.IsEquipment: true })
            return ItemSlotMark.None;
        // The patterns compare the whole value, so Broken needs durability or rent to be the sole
        // failure. Both together give 4 + 2048 = 2052, which falls through to Disabled.
        return Failures(item, wearer, All, data, out var wearsOut) switch
        {
            FlagDurability or FlagRent => ItemSlotMark.Broken,
            not 0 => ItemSlotMark.Disabled,
            _ => wearsOut && EquipStateRules.StateOf(item) == EquipState.Worn ? ItemSlotMark.Warning : ItemSlotMark.None,
        };
    }

    /// <param name="flags">Which checks count; −1 for all.</param>
    public static bool CanUse(ZyrItem? item, ItemWearer? wearer, int flags, ItemTooltipData? data) =>
        Failures(item, wearer ?? new(), flags, data, out _) == 0;

    /// <summary>
    /// An unknown, negative level makes AnyPairOk skip the pair, so the item passes.
    /// </summary>
    public static bool LevelOk(ItemInfo item, int level) =>
        AnyPairOk(item, static type => type == ItemInfo.CharacterLevel, _ => level);

    /// <summary>Masteries of unknown level don't count.</summary>
    public static bool MasteryOk(ItemInfo item, Func<int, int>? masteryLevel) =>
        masteryLevel == null || AnyPairOk(item, static type => type >= FirstMastery, masteryLevel);

    /// <summary>Garments and other armour aren't worn together.</summary>
    public static bool GarmentMixOk(TypeId type, Func<int, ZyrItem?>? worn)
    {
        if (worn == null || !IsArmourKind(type))
            return true;
        // Slots 0 to 5 hold the armour. Third levels 1 and 9 are garments and go together; a worn
        // 2 refuses a 1.
        for (var slot = 0; slot < ArmourSlots; slot++)
            if (worn(slot)?.Ref?.Type is { } other && IsArmourKind(other) && IsGarment(other) != IsGarment(type))
                return false;
        return true;
    }

    /// <param name="flags">1 authority, 2 region, 4 war; −1 for all.</param>
    public static bool FortressUsable(ZyrItem item, FortressState? state, int flags)
    {
        const int authorityFlag = 1, regionFlag = 2, warFlag = 4, regionParam = 2, warParam = 3;

        // Kinds outside this list have no fortress rules and pass, as everything does while the
        // state is unknown.
        if (state == null || item.Ref is not { Type: { IsEtc: true } type } row || (type.T3, type.T4) is not ((3, 6 or 7 or 8 or 9 or 11) or (6, 2) or (1, 10)))
            return true;
        var needed = Param(row, AuthorityParam);
        // One shared bit in the low byte is enough: needed 6 with authority 4 leaves 4 and passes,
        // with authority 1 leaves 0 and is refused. A needed value of 0 asks for nothing.
        if ((flags & authorityFlag) != 0 && needed != 0 && state.MemberAuthority is { } authority && (authority & needed & 0xFF) == 0 ||
            (flags & regionFlag) != 0 && Refuses(Param(row, regionParam), state.InFortressRegion) ||
            (flags & warFlag) != 0 && Refuses(Param(row, warParam), state.MyFortressWarRunning))
            return false;
        // Defenders are refused the battle camp manual and others the barricade manual, whatever
        // flags says.
        return type is not { T3: 3, T4: 8 } || state.MyGuildDefends is not { } defends || row.CodeName != (defends ? ManualBattleCamp : ManualBarricade);

        // Bit 0 wants it to be so, bit 1 wants the opposite.
        static bool Refuses(int wanted, bool? isSo) => isSo is { } so && (wanted & (so ? 2 : 1)) != 0;
    }

    public static bool IsDevilSpirit(TypeId type) => type is { IsEquipment: true, T3: 14 };
    public static bool IsArmourKind(TypeId type) => type is { IsEquipment: true, T3: 1 or 2 or 3 or 9 or 10 or 11 };
    public static bool IsGarment(TypeId type) => type is { IsEquipment: true, T3: 1 or 9 };
    public static bool IsFortressHammer(TypeId type) => type is { IsEquipment: true, T3: 6, T4: 16 };

    /// <summary>Whether the slot shows that the item takes no magic options.</summary>
    public static bool LocksBadge(RefObject? row, MagicOptionGroups groups) => groups.Get(row?.Item?.Desc1)?.Contains(BadgeLockGroup) == true;

    /// <summary>The checks that an item doesn't pass.</summary>
    static int Failures(ZyrItem? item, ItemWearer wearer, int flags, ItemTooltipData? data, out bool wearsOut)
    {
        wearsOut = false;
        // Without a row no check can run, so every bit is set, even those that flags leaves out.
        if (item?.Ref is not { } row)
            return All;
        var failed = 0;
        Check(FlagValid, !item.IsEmpty);
        Check(FlagEquipment, row.Type.IsEquipment);
        if (row.Item is { } info)
        {
            // The maximum is cut to whole points, so one below 1 counts as an item that doesn't
            // wear out. Without FlagDurability the stats aren't computed and wearsOut stays false.
            wearsOut = (flags & FlagDurability) != 0 && ItemTooltip.StatsOf(item, data, 0) is { } stats && (int)stats.Durability != 0;
            Check(FlagDurability, !wearsOut || item.Durability != 0);
            Check(FlagStrength, wearer.Strength < 0 || wearer.Strength >= info.ReqStr);
            Check(FlagIntellect, wearer.Intellect < 0 || wearer.Intellect >= info.ReqInt);
            Check(FlagLevel, LevelOk(info, wearer.Level));
            Check(FlagMastery, MasteryOk(info, wearer.MasteryLevel));
            Check(FlagGender, wearer.Gender < 0 || info.Gender == AnyGender || wearer.Gender == info.Gender);
        }
        Check(FlagGarmentMix, GarmentMixOk(row.Type, wearer.Worn));
        Check(FlagRace, wearer.Country < 0 || row.Country == AnyCountry || wearer.Country == row.Country);
        // The fortress lends its hammers: no rent counts for them.
        if ((flags & FlagFortressHammer) != 0 && IsFortressHammer(row.Type) && wearer.Fortress?.MemberAuthority is { } authority)
            Check(FlagFortressHammer, (authority & Param(row, AuthorityParam) & 0xFF) != 0);
        else
            Check(FlagRent, RentState(item, wearer.Now) is 1 or 3);
        return failed;

        // A failure outside flags adds no bit, so callers see just the checks they asked for.
        void Check(int flag, bool passed) => failed |= passed ? 0 : flag & flags;
    }

    /// <summary>One fulfilled requirement of a kind is enough; without any known one there is none.</summary>
    static bool AnyPairOk(ItemInfo item, Func<int, bool> counts, Func<int, int> levelOf)
    {
        // Set once a pair counts and its level is known. If it stays false, nothing could be
        // judged and the item passes.
        var any = false;
        for (var pair = 0; pair < ItemInfo.RequirementCount; pair++)
        {
            if (!counts(item.ReqLevelTypes[pair]) || levelOf(item.ReqLevelTypes[pair]) is not (>= 0 and var level))
                continue;
            // With pairs asking for 20 and 40, levels 25 and 10 pass on the first pair; levels 10
            // and 10 fail both.
            if (level >= item.ReqLevels[pair])
                return true;
            any = true;
        }
        return !any;
    }

    /// <summary>
    /// Numbers start at 1; a missing item or a number past the end gives 0, which callers read as
    /// no demand or no shared bit.
    /// </summary>
    static int Param(RefObject row, int number) => row.Item?.Params is { } values && number <= values.Length ? values[number - 1] : 0;
}
