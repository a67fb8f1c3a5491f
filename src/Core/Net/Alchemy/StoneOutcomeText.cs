using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// Tells what a stone changed in an item: first stats that changed beside the stone's own, which is called assimilation,
/// then the stone's own stat, then magic options.
/// </summary>
public static partial class StoneOutcomeText
{
    /// <summary>A line this long ends the account.</summary>
    public const int BufferChars = 128;

    /// <summary>Texts that take the item's name, what changed, and from which to which value.</summary>
    public const string ChangeKey = "UIIT_MSG_ALCHEMY_CHANGE_CATTR", AssimilationKey = "UIIT_MSG_ALCHEMY_ATTR_ASSIMILATION";

    /// <summary>Takes the item's name and the new option.</summary>
    public const string AppendKey = "UIIT_MSG_ALCHEMY_APPEND_ATTR";
    public const string PreventionKey = "UIIT_MSG_ALCHEMY_ASSIMILATION_PREVENTION_SUCCESS";

    const string Repair = "MATTR_REPAIR", Prevention = "MATTR_APE", PreventionStat = "PARAM_ATTR_ASSIMILATION";
    const string DurabilityStone = "NATTR_DUR", DurabilityOption = "MATTR_DUR";

    /// <summary>A copy to compare with later.</summary>
    public static ZyrItem? Snapshot(ZyrItem? item) => item?.Copy();

    /// <summary>What a stone gives; null for a name that no stone has.</summary>
    public static string? Gift(string stone, Func<string, string> word) =>
        (Array.Find(WhiteStats, stat => stat.Stone == stone)?.Name ?? MagicOptionText.Words(stone)) is { } words ? TipWords.Fill(words, word) : null;

    /// <summary>The value of an item's option; 0 without it.</summary>
    public static uint ValueOf(ZyrItem item, uint optionId)
    {
        foreach (var option in item.MagParams)
            if ((ushort)option.Type == (ushort)optionId)
                return option.Value;
        return 0;
    }

    /// <param name="stone">The option that the stone gives, or the stat.</param>
    /// <param name="into">Gets the lines.</param>
    public static void Messages(
        string? stone, ZyrItem? before, ZyrItem? after, string? itemName, string? afterName, ItemTooltipData? data, Func<string, string?>? text, List<string>? into)
    {
        if (before?.Ref == null || after?.Ref == null || into == null)
            return;
        data ??= ItemTooltipData.Empty;
        var writer = new Writer(stone ?? "", itemName ?? "", afterName ?? "", text, into);
        writer.Stats(ItemTooltip.StatsOf(before, data, 0), ItemTooltip.StatsOf(after, data, 0));
        var (had, has) = (MagicOptionText.Ordered(before.MagParams, data.Options), MagicOptionText.Ordered(after.MagParams, data.Options));
        writer.OldOptions(had, after);
        writer.NewOptions(has, had, before);
    }

    sealed class Writer(string stone, string itemName, string afterName, Func<string, string?>? text, List<string> into)
    {
        bool stopped;

        public void Stats(ItemStats? old, ItemStats? now)
        {
            string? own = null;
            foreach (var stat in WhiteStats)
            {
                if (stat.Stone == stone)
                    own = stat.Values(old, now);
                else if (stat.Changed(old, now) && !(stat.Stone == DurabilityStone && stone == DurabilityOption))
                    Tell(AssimilationKey, Fill(stat.Name), stat.Values(old, now));
            }
            if (own != null)
                Tell(ChangeKey, Fill(WhiteStats.First(stat => stat.Stone == stone).Name), own);
        }

        /// <summary>Options that the item had and that another stone changed.</summary>
        public void OldOptions(List<(MagicOption Option, uint Value)> had, ZyrItem after)
        {
            foreach (var (option, old) in had)
            {
                var now = ValueOf(after, option.Id);
                var name = option.Name.EndsWith("_SET") ? option.Name[..^"_SET".Length] : option.Name;
                if (!option.Positive || now == old || old == 0 || name == stone || option.Name == stone)
                    continue;
                if (name == Repair)
                    Tell(ChangeKey, Fill("{PARAM_REPAIR}"), FromTo((int)old - 1, (int)now - 1));
                else if (name == Prevention)
                    Emit(AlchemyProtocol.Format(Text(PreventionKey), afterName, Text(PreventionStat), Text(PreventionStat)));
                else if (Options.TryGetValue(name, out var row))
                    Tell(row.Assimilates ? AssimilationKey : ChangeKey, Fill(row.Name), row.Values(old, now, ownStone: false));
            }
        }

        /// <summary>What the stone itself gave.</summary>
        public void NewOptions(List<(MagicOption Option, uint Value)> has, List<(MagicOption Option, uint Value)> had, ZyrItem before)
        {
            var hadKind = had.Exists(each => each.Option.Name.Contains(stone));
            foreach (var (option, now) in has)
            {
                if (!option.Positive || !option.Name.Contains(stone))
                    continue;
                var old = ValueOf(before, option.Id);
                if (stone == Repair)
                {
                    if (!hadKind && now >= 2)
                        Tell(AppendKey, Fill("{PARAM_REPAIR}"));
                    else if (now != 0 && old > 1)
                        Tell(ChangeKey, Fill("{PARAM_REPAIR}"), FromTo((int)old - 1, (int)now - 1));
                }
                else if (Options.TryGetValue(stone, out var row))
                {
                    if (now != 0 && !hadKind)
                        Tell(AppendKey, Fill(row.Added ?? row.Name, now));
                    else if (old != 0)
                        Tell(ChangeKey, Fill(row.Name), row.Values(old, now, ownStone: true));
                }
            }
        }

        void Tell(string key, params ReadOnlySpan<string> what) => Emit(AlchemyProtocol.Format(Text(key), [itemName, .. what]));

        void Emit(string line)
        {
            stopped |= line.Length >= BufferChars;
            if (!stopped)
                into.Add(line);
        }

        string Text(string key) => text?.Invoke(key) ?? "";

        /// <summary>Puts texts in the place of their keys, and the value in that of "#".</summary>
        string Fill(string pattern, uint value = 0) => TipWords.Fill(pattern, Text, (int)value);
    }
}
