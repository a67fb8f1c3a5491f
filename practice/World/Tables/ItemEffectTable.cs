using ZyrMobile.Data;
using ZyrMobile.IO;

namespace ZyrMobile.Practice.Tables;

/// <summary>What shows on somebody who puts a thing on, takes it off or uses it, where it is more than its kind would show.</summary>
static class ItemEffectTable
{
    const string SpiritWakes = "ITEM_SPIRIT_WAKES", SpiritGoes = "ITEM_SPIRIT_GOES", CapeTurns = "ITEM_CAPE_TURNS", HornCalls = "ITEM_HORN_CALLS";

    /// <summary>The sets that the table names, with what they show.</summary>
    public static readonly (string Set, string Effect)[] Sets =
    [
        (SpiritWakes, Names.Effects.Sparks), (SpiritGoes, Names.Effects.Dust), (CapeTurns, Names.Effects.Leaves), (HornCalls, Names.Effects.Breath),
    ];

    static readonly (uint Item, ItemMoment When, string Set)[] rows =
    [
        (Names.Objects.HearthSpirit, ItemMoment.PutOn, SpiritWakes), (Names.Objects.HearthSpirit, ItemMoment.TakenOff, SpiritGoes), (Names.Objects.HearthSpirit, ItemMoment.RanOut, SpiritGoes),
        (Names.Objects.Cape, ItemMoment.PutOn, CapeTurns), (Names.Objects.Horn, ItemMoment.Used, HornCalls),
    ];

    public static void Write(PracticeFolder folder)
    {
        folder.WriteText("Media", RefObjectTable.TextDataDir + "itemeffect.txt",
            TableRow.File(rows.Select(row => new TableRow(8).Set(1, ObjectTables.ItemKinds[row.Item].Code).Set(6, (int)row.When, row.Set))));
    }
}
