/*
 * Turns an item, its wearer and the game tables into coloured tooltip lines. Lines and Bubbles
 * both go through Write, whose nested functions append to one shared list, so the order of their
 * calls is the order on screen. The set's lines go to a list of their own, written last. Texts
 * come from the lookup that the caller passes, mostly with English words or code names to fall
 * back on. StatsOf also gives the slot rules their maximum durability, so a change to it reaches
 * the slot marks too.
 */
using System.Globalization;
using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>The lines of an item's tooltip: about the item itself, and about its set beside it.</summary>
public sealed record ItemTooltipBubbles(List<TooltipLine> Main, List<TooltipLine> Side);

/// <summary>Writes what players read about an item.</summary>
public static class ItemTooltip
{
    /// <summary>The slot kind whose items show their options whatever they were made from.</summary>
    public const int OpenSlotKind = 188;

    const uint White = 0xFFFFFFFF, Cream = 0xFFEFDAA4, Gold = 0xFFFFD953, Blue = 0xFF6CB6FF, Green = 0xFF6CE675, Red = 0xFFFF4A4A, Grey = 0xFFC8C8C8;
    const int BothGenders = 2, FirstMastery = 11;

    /// <summary>
    /// The order here is the order of the lines. Where Least and Most are the same stat, one number
    /// is written instead of a span, and the format "0" also makes Fighting cut fractions off.
    /// </summary>
    static readonly (ItemStat Least, ItemStat Most, string Key, string Format)[] Stats =
    [
        (ItemStat.PhyAttackMin, ItemStat.PhyAttackMax, "PARAM_PA", "0"),
        (ItemStat.MagAttackMin, ItemStat.MagAttackMax, "PARAM_MA", "0"),
        (ItemStat.PhyDefense, ItemStat.PhyDefense, "PARAM_PD", "0.0"),
        (ItemStat.MagDefense, ItemStat.MagDefense, "PARAM_MD", "0.0"),
        (ItemStat.PhyAbsorb, ItemStat.PhyAbsorb, "PARAM_PR", "0.0"),
        (ItemStat.MagAbsorb, ItemStat.MagAbsorb, "PARAM_MR", "0.0"),
        (ItemStat.AttackRate, ItemStat.AttackRate, "PARAM_HR", "0"),
        (ItemStat.Parry, ItemStat.Parry, "PARAM_ER", "0"),
        (ItemStat.Block, ItemStat.Block, "PARAM_BLOCKING", "0"),
        (ItemStat.Critical, ItemStat.Critical, "PARAM_CRITICAL", "0"),
        (ItemStat.PhyReinforceMin, ItemStat.PhyReinforceMax, "PARAM_PHYSICAL_SPECIALIZE", "0.0"),
        (ItemStat.MagReinforceMin, ItemStat.MagReinforceMax, "PARAM_MAGICAL_SPECIALIZE", "0.0"),
    ];

    /// <summary>Gives the own character, as far as it is known.</summary>
    public static Func<ItemWearer?>? Me { get; set; }
    /// <summary>Looks up the texts of the running game.</summary>
    public static Func<string, string?>? ClientText { get; set; }
    /// <summary>Gives the milliseconds until an item can be used again.</summary>
    public static Func<RefObject, long>? ReuseLeftMs { get; set; }
    /// <summary>Tells which items take no advanced elixir.</summary>
    public static Func<uint, bool>? NoAdvanced { get; set; }

    /// <summary>All lines, the item's and then its set's.</summary>
    public static List<TooltipLine> Lines(
        ZyrItem? item, Func<string, string?>? text, Func<RefObject, string?>? displayName, ItemWearer? wearer,
        ItemTooltipData? data, GameData? game, Func<int, ZyrItem?>? worn = null)
    {
        // Exceptions from Write reach the caller here, unlike in Bubbles.
        var bubbles = Write(item, text, displayName, wearer, data, game, worn);
        return [.. bubbles.Main, .. bubbles.Side];
    }

    /// <summary>The same as two bubbles. An item that cannot be described says so in one line.</summary>
    public static ItemTooltipBubbles Bubbles(
        ZyrItem? item, Func<string, string?>? text, Func<RefObject, string?>? displayName, ItemWearer? wearer,
        ItemTooltipData? data, GameData? game, Func<int, ZyrItem?>? worn = null)
    {
        // A failure discards the lines written so far and leaves the side bubble empty. Exceptions
        // of kinds not listed in the filter still pass through.
        try
        {
            return Write(item, text, displayName, wearer, data, game, worn);
        }
        catch (Exception failure) when (failure is FormatException or ArgumentException or InvalidOperationException or IndexOutOfRangeException)
        {
            return new([new($"Item {item?.RefItemId}: {failure.Message}", Red)], []);
        }
    }

    /// <summary>Whether an item's options count in a slot: always, but for shop goods outside of sets.</summary>
    public static bool OptionsInBlock(ZyrItem? item, int slotKind) =>
        slotKind == OpenSlotKind || item is not { StoreBlock: true } || item.Ref?.Item is { SetId: not 0 };

    /// <summary>The stats as the tooltip shows them, with what magic options add.</summary>
    public static ItemStats? StatsOf(ZyrItem? item, ItemTooltipData? data, int slotKind)
    {
        if (item?.Ref?.Item is not { } info)
            return null;
        // These stay 0 when the options don't count in this slot, so the stats then come from
        // variance and plus alone. With 20 percent, a durability of 80 becomes 96.
        int durability = 0, parry = 0, attackRate = 0;
        if (OptionsInBlock(item, slotKind))
            MagicOptionText.StatPercents(item.MagParams, data?.Options, out durability, out parry, out attackRate);
        return ItemStats.Compute(item.Ref.Type, info, item.Variance, item.DisplayPlus, durability, parry, attackRate);
    }

    /// <summary>Whether the tooltip of such an item counts a reuse time down.</summary>
    public static bool WriteStartsTimer15(RefObject? reference, ItemTooltipData? data) =>
        data is not null && reference?.Item is { CoolTimeMs: > 0 } && ReuseLeftMs?.Invoke(reference) > 0;

    /// <summary>What an item is for, in a sentence; null where nothing is told.</summary>
    public static string? Description(RefObject row, Func<string, string?>? text)
    {
        // Stones have in its place the name of what they give, and scrolls that of their skill.
        return row.Item?.Desc1 is { } key ? Told(key) ?? StoneOutcomeText.Gift(key, word => TipWords.Say(word, text)) ?? Told(row.NameStrId + "_TT_DESC") : null;

        // An empty text counts as missing, so that the next source in the chain gets its turn.
        string? Told(string key) => text?.Invoke(key) is { Length: > 0 } found ? found : null;
    }

    static ItemTooltipBubbles Write(
        ZyrItem? item, Func<string, string?>? text, Func<RefObject, string?>? displayName, ItemWearer? wearer,
        ItemTooltipData? data, GameData? game, Func<int, ZyrItem?>? worn)
    {
        // An unknown item gives two empty bubbles, not an error line.
        if (item?.Ref is not { } row)
            return new([], []);
        var lines = new List<TooltipLine>();
        // Slot kind 0 is never the open kind, so shop goods outside of sets show no options here,
        // and their name doesn't turn blue.
        var options = OptionsInBlock(item, 0) ? MagicOptionText.Ordered(item.MagParams, data?.Options) : [];
        // The caller's name wins, then the game's; the code name makes sure that there is one.
        var name = displayName?.Invoke(row) ?? game?.DisplayName(row) ?? row.CodeName;
        var plus = item.DisplayPlus > 0 ? $" (+{item.DisplayPlus})" : "";
        // Gold for a sealed item goes before blue for one with options.
        lines.Add(new(name + plus, row.Item?.Sealed == true ? Gold : options.Count > 0 ? Blue : White, true));

        if (row.Item is { } info)
        {
            Kind(row, info);
            if (StatsOf(item, data, 0) is { } stats)
                Fighting(item, stats);
            // RentLeft gives null for what isn't rented, which writes no line, and 0 for a rent
            // that is over, which writes a red one.
            if (ItemSlotRules.RentLeft(item, wearer?.Now ?? ItemWearer.Unknown) is { } rent)
                lines.Add(new($"{Say(CosRent.HeadingKey, "Rental period")} {CosRent.Text(rent, text)}", rent > 0 ? White : Red));
            Requirements(row, info);
            foreach (var (option, value) in options)
                lines.Add(new(MagicOptionText.Text(option, value, text), option.Negative ? Red : Blue));
            // Holes without a stone, and stones that the item table doesn't know, are passed over.
            foreach (var hole in SocketProtocol.Holes(item))
                if (hole.Stone > 0 && game?.Items?.Get((uint)hole.Stone) is { } stone)
                    lines.Add(new(displayName?.Invoke(stone) ?? game.DisplayName(stone) ?? stone.CodeName, Green));
            Elixirs(item, row);
            // These items are handed their reuse time here, which is why the cooldown line further
            // down leaves them out.
            if (DimensionGate.IsHoleItem(row.Type))
                foreach (var line in DimensionGate.ItemLines(info, text, ReuseLeftMs?.Invoke(row) ?? 0))
                    lines.Add(new(line, White));
            if (row.Type.IsCosItem)
                Pet(item);
            if (info.MaxStack > 1 && row.Type.IsEtc)
                lines.Add(new($"{item.Stack} / {info.MaxStack}", Grey));
            if (Description(row, text) is { } description)
                lines.Add(new(description, Cream));
            if (!info.CanTrade)
                lines.Add(new(Say("UIIT_MSG_STRGERR_CANNOT_BE_TRADED", "This can't be traded."), Grey));
            // Adding 999 rounds up to whole seconds: 1500 ms shows 2 and 1 ms shows 1, so a
            // running cooldown never shows 0.
            if (!DimensionGate.IsHoleItem(row.Type) && ReuseLeftMs?.Invoke(row) is > 0 and var left)
                lines.Add(new($"{Say("UIIT_STT_ITEM_FORMAT_COOLTIME", "Cooldown Time")} {(left + 999) / 1000} {Say("PARAM_SECOND", "Second")}", Grey));
            if (BrenxLookOptions.OldItemTooltip && row.Type.IsEquipment)
                OldEnding(info);
        }
        // Runs for items without item data as well; Set then returns an empty list.
        return new(lines, Set());

        // For texts with an English fallback at hand; Word leaves the fallback to TipWords.
        string Say(string key, string english) => Told(key) ?? english;
        string? Told(string key) => text?.Invoke(key) is { Length: > 0 } found ? found : null;
        string Word(string key) => TipWords.Say(key, text);

        void Pet(ZyrItem scroll)
        {
            // Without a character row for the scroll's pet there is nothing to name, so the
            // unsummoned lines take the place of all the others.
            if (game?.Characters?.Get(scroll.CosRefObjId) is not { } pet)
            {
                lines.AddRange(CosRent.UnsummonedLines(scroll, null, text));
                return;
            }
            var (title, told) = CosRent.TooltipLines(scroll, pet, text);
            if (title != null)
                lines.Add(new(title, Cream, true));
            if (told != null)
                lines.Add(new(told, White));
            // The job lines belong under the title and are left out without one.
            if (title != null)
                lines.AddRange(CosRent.JobLines(scroll, text));
        }

        void Kind(RefObject row, ItemInfo info)
        {
            if (!row.Type.IsEquipment)
                return;
            lines.Add(new($"{Say("UIIT_STT_CLASS", "Degree")} {info.Degree}", Cream));
            // By the word with which skills say what weapon they take.
            if (WeaponSetRules.IsWeapon(row.Type) && SkillTree.TooltipWeaponKey(row.Type.T4) is { } kind && Told(kind) is { } weapon)
                lines.Add(new(weapon, Cream));
            if (info.TwoHanded)
                lines.Add(new("Two-handed", Cream));
            // The old tooltip style tells the rarity at its end instead, in OldEnding.
            if (info.Sealed && !BrenxLookOptions.OldItemTooltip && TipWords.SealKey(info.ItemClass) is { } seal)
                lines.Add(new(Word(seal), Gold));
        }

        void Fighting(ZyrItem item, ItemStats stats)
        {
            foreach (var (least, most, key, format) in Stats)
            {
                float low = stats[least], high = stats[most];
                // The upper value decides, so a span that starts at 0 is still shown.
                if (high <= 0)
                    continue;
                // Whole ones are cut, as where a stone tells what it changed.
                string Number(float value) => (format == "0" ? MathF.Truncate(value) : value).ToString(format, CultureInfo.InvariantCulture);
                // The share comes from the five variance bits of the upper stat alone: 31 gives
                // 100%, 15 gives 48% and 0 gives 0%. The lower stat's own bits move its number but
                // not this percentage.
                var quality = (int)MathF.Round(ItemStats.Share(item.Variance, most) * 100);
                // An attack from 12.7 to 20.9 reads 12 ~ 20; formatting without the cut would
                // round it to 13 ~ 21. Defences keep one decimal.
                var line = $"{Word(key)} {Number(low)}{(least == most ? "" : $" ~ {Number(high)}")} (+{quality}%)";
                lines.Add(new(BrenxLookOptions.NoStatsPercent ? BrenxLookOptions.StripPercent(line) : line, White));
            }
            // Left out where nothing wears the item out, as the maximum is then infinite, and
            // where there is no durability at all.
            if (stats.Durability is > 0 and < float.PositiveInfinity)
                lines.Add(new($"{Word("PARAM_DUR")} {item.Durability} / {(int)stats.Durability}", item.Durability == 0 ? Red : White));
        }

        void Requirements(RefObject row, ItemInfo info)
        {
            var who = wearer ?? new ItemWearer();
            // Each pair gets a line and a colour of its own, while the slot rules are content with
            // one fulfilled pair of a kind. An item that can be used may therefore show a red
            // requirement.
            for (var i = 0; i < ItemInfo.RequirementCount; i++)
            {
                int type = info.ReqLevelTypes[i], level = info.ReqLevels[i];
                // A required level of 0 means that the pair asks for nothing.
                if (type == ItemInfo.CharacterLevel && level > 0)
                    Need($"{Say("PARAM_REQ_LV", "Required level")} {level}", who.Level, level);
                else if (type >= FirstMastery && level > 0)
                    Need($"{Say(game?.SkillTree?.Mastery((uint)type)?.NameKey ?? "PARAM_MASTERY", "Mastery")} {level}", who.MasteryLevel?.Invoke(type) ?? ItemWearer.Unknown, level);
            }
            if (info.ReqStr > 0)
                Need($"{Word("PARAM_STR")} {info.ReqStr}", who.Strength, info.ReqStr);
            if (info.ReqInt > 0)
                Need($"{Word("PARAM_INT")} {info.ReqInt}", who.Intellect, info.ReqInt);
            // Gender 0 is female, 2 fits both and writes no line, and anything else reads as male.
            if (row.Type.IsEquipment && info.Gender != BothGenders)
                Want(info.Gender == 0 ? "Female" : "Male", who.Gender == ItemWearer.Unknown || who.Gender == info.Gender);
            // The country is an index into the word list, so values past its end write no line.
            if (row.Type.IsEquipment && row.Country < TipWords.Countries.Length)
                Want(Word(TipWords.Countries[row.Country]), who.Country == ItemWearer.Unknown || who.Country == row.Country);
        }

        // A value that isn't known counts as met: red is kept for what the wearer surely lacks.
        void Need(string line, int has, int needed) => Want(line, has == ItemWearer.Unknown || has >= needed);

        void Want(string line, bool isMet) => lines.Add(new(line, isMet ? White : Red));

        void Elixirs(ZyrItem item, RefObject row)
        {
            if (!row.Type.IsEquipment || BrenxLookOptions.OldItemTooltip)
                return;
            // An item that takes no advanced elixir says so even if it carries a plus from one.
            if (NoAdvanced?.Invoke(row.Id) == true)
                lines.Add(new(Say(BrenxSwitches.NoAdvancedKey, BrenxSwitches.NoAdvancedText), Grey));
            else if (item.AdvancedElixirPlus > 0)
                lines.Add(new($"Advanced elixir in effect [+{item.AdvancedElixirPlus}]", Green));
        }

        void OldEnding(ItemInfo info)
        {
            var rare = BrenxLookOptions.OldRareKey(info.Rarity, info.ItemClass & 0xFF);
            // The set is looked up just for rarities that have a class line; otherwise the ending
            // names the rarity alone.
            var set = BrenxLookOptions.OldClassLine(info.Rarity) && info.SetId != 0 ? data?.Sets.Get(info.SetId) : null;
            // Checked before the spacer is added, so that no blank line is left hanging at the
            // end.
            if (rare == null && set == null)
                return;
            lines.Add(new(" ", 0));
            if (rare != null)
                lines.Add(new(BrenxLookOptions.OldLine(Say(rare, "Seal")), BrenxLookOptions.OldRareColor));
            if (set != null)
                lines.Add(new(BrenxLookOptions.OldLine(Say(set.NameStrId ?? "", set.CodeName)), BrenxLookOptions.OldClassColor));
        }

        List<TooltipLine> Set()
        {
            var side = new List<TooltipLine>();
            // Must come before Parts is read below, since linking fills the slot masks that Parts
            // counts. While the game's items are missing the call does nothing, and a later
            // tooltip tries again.
            data?.Sets.Link(game?.Items?.All);
            if (row.Item is not { SetId: not 0 } info || data?.Sets.Get(info.SetId) is not { } set)
                return side;
            // A set has one place for rings, whichever hand wears them.
            var places = 0;
            // Goes through the slots before the bag. Each piece of this set marks the bit of its
            // place, numbered as in the set's own mask, so the two counts compare.
            for (var slot = 0; slot < InventoryProtocol.FirstBagSlot; slot++)
                if (worn?.Invoke(slot)?.Ref is { } piece && SetModelState.SetOf(piece) == info.SetId && ItemSetTable.EquipSlot(piece.Type) is >= 0 and var place)
                    places |= 1 << place;
            // Two rings set the same bit 11, so a head piece, a chest piece and two rings count as
            // 3.
            var have = int.PopCount(places);
            side.Add(new($"{Say(set.NameStrId ?? "", set.CodeName)} ({have} / {set.Parts})", Green, true));
            // Index i is the bonus for i + 1 pieces. With 3 worn, indexes 0 to 2 are green and
            // later ones grey; a bonus of 0 writes no line.
            for (var i = 0; i < set.Bonuses.Length; i++)
                if (set.Bonuses[i] != 0)
                    side.Add(new($"{i + 1}: +{set.Bonuses[i]}%", have > i ? Green : Grey));
            return side;
        }
    }
}
