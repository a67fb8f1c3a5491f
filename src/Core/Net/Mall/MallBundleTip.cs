/*
 * Builds the lines of a tooltip for a shop package: title, contents, description if there is one,
 * races and prices. Lines runs its local functions in that order, and they all append to one list,
 * so the order of the calls is the order on screen. PriceLines stands apart and gives plain texts,
 * which Lines colours. Texts and names come from two lookups handed in by the caller, both read
 * through MallRules.TextOf.
 */
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Explains a package of several items. A text that is missing leaves its line empty.</summary>
public static class MallBundleTip
{
    public const uint White = 0xFFFFFFFF, Heading = 0xFFECDB9C, Seal = 0xFFFFD953, OtherRace = 0xFFFF4A4A;

    const string Sign = @"interface\ifcommon\com_itemsign.ddj";
    /// <summary>Room for the sign before the title.</summary>
    const string TitleIndent = "     ";
    /// <summary>The country of what everybody may use.</summary>
    const int Everybody = 3;

    /// <summary>
    /// The order here is the order of the price lines. A way to pay that is not in this table is
    /// not shown, even if the package has it.
    /// </summary>
    static readonly (int Device, string Label, string Unit)[] prices =
    [
        (MallRules.DeviceGold, "UIIT_STT_PRICE", "UIIT_STT_GOLD"),
        (MallRules.DeviceMirel, "UIIT_STT_MIRELMALL_MIREL", "UIIT_STT_ROLL_OF_CLOTH"),
        (MallRules.DeviceGiftMirel, "UIIT_CTL_MIREL_INQUIRY_GIFT_MIREL", "UIIT_STT_ROLL_OF_CLOTH"),
        (MallRules.DeviceGuildPoint, "UIIT_STT_GUILD_POINT", "UIIT_STT_GUILD_POINT_GP"),
        (MallRules.DevicePoint, "UIIT_MSG_GUILDWAR_POINTBAR", "UIIT_STT_MIRELMALL_P_POINT"),
        (MallRules.DeviceHonorPoint, "UIIT_STT_TC_HONOR_POINT", "UIIT_STT_MIRELMALL_P_POINT"),
    ];

    /// <param name="myRace">The country of the player's character.</param>
    public static List<TooltipLine> Lines(MallPackage? package, Func<string, string?>? text, Func<string, string?>? name, int myRace)
    {
        List<TooltipLine> lines = [];
        if (package == null)
            return lines;
        lines.Add(new(TitleIndent + Name(package.NameKey), White, true, Sign));
        Gap();
        Title("UIIT_STT_PACKAGE_ELEMENT");
        AddContents();
        // Without a description its gap and heading are left out too, so no empty section appears.
        if (Name(package.DescKey) is { Length: > 0 } description)
        {
            Gap();
            Title("UIIT_STT_PACKAGE_EXPLAIN");
            lines.Add(new(description, White));
        }
        Gap();
        AddRaces();
        lines.Add(new($"<{Text("UIIT_STT_PRICE")}>", Heading, true));
        lines.AddRange(PriceLines(package, text).Select(static line => new TooltipLine(line, White)));
        return lines;

        string Text(string key) => MallRules.TextOf(text, key);
        string Name(string key) => MallRules.TextOf(name, key);
        // A blank line is a space, not an empty text.
        void Gap() => lines.Add(new(" ", White));
        void Title(string key) => lines.Add(new(Text(key), Heading, true));

        void AddContents()
        {
            var unit = Text("UIIT_STT_UNIT");
            // Entries without an item row are left out, and equal items become one line, in order
            // of id and not of the package.
            var kinds = package.Items.Where(static item => item.Item != null).GroupBy(static item => item.Item!.Id).OrderBy(static kind => kind.Key);
            foreach (var (place, kind) in kinds.Index())
            {
                // The first entry speaks for its kind: its amount is shown even if others of the
                // same item hold another.
                var item = kind.First();
                var row = item.Item!;
                // Only an etc item with Data other than 0 shows that number; anything else counts
                // as 1. Three entries of such an item with 50 each read "(50" and then "3", each
                // followed by the unit.
                var amount = row.Type.IsEtc && item.Data != 0 ? item.Data : 1;
                lines.Add(new($"{place + 1}. {Name(row.NameStrId)}({amount}{unit}) {kind.Count()}{unit}", White));
                // Seal lines need a sealed item with a grade above 0 in the lowest byte of
                // ItemClass. Etc items that show an amount get none.
                if (row.Item is not { Sealed: true } info || (info.ItemClass & 0xFF) is not (> 0 and var grade) || row.Type.IsEtc && item.Data != 0)
                    continue;
                // Grades run through all seals before the class rises. With three seals, grades 1
                // to 3 would give class 1 and grade 7 would give (7 - 1) / 3 + 1 = 3.
                lines.Add(new($"{(grade - 1) / TipWords.Seals.Length + 1}{Text("UIIT_STT_CLASS")}", Seal));
                lines.Add(new(Text(TipWords.SealKey(grade)!), Seal));
            }
        }

        void AddRaces()
        {
            // Holds the race written last, so that a run of items for one race gives one line. As
            // it starts empty, a race without text adds no line at the beginning.
            var last = "";
            foreach (var item in package.Items)
            {
                // Skips entries without an item row and items that everybody may use, so a package
                // without limits has no race lines.
                if (item.Item is not { Country: not Everybody and var country })
                    continue;
                // A country beyond the table gives an empty text instead of an index error.
                var race = country < TipWords.Countries.Length ? Text(TipWords.Countries[country]) : "";
                if (race == last)
                    continue;
                lines.Add(new(race, country == myRace ? White : OtherRace));
                last = race;
            }
        }
    }

    /// <summary>One line for each way to pay.</summary>
    public static List<string> PriceLines(MallPackage? package, Func<string, string?>? text) =>
        [.. prices.Where(price => package?.HasDevice(price.Device) == true).Select(price =>
            $"{MallRules.TextOf(text, price.Label)} : {MallRules.Number(package!.CostOf(price.Device))}{(price.Device == MallRules.DeviceMirel ? " " : "")}{MallRules.TextOf(text, price.Unit)}")];
}
