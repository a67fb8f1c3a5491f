using System.Globalization;

namespace ZyrMobile.Data;

/// <summary>What a package costs, as tooltips say it and as the box shows it in which one buys.</summary>
public static class PackagePrice
{
    /// <summary>Desktop pixels of the box and of one of its price rows.</summary>
    public const int BoxRowWidth = 327, BoxRowHeight = 22;

    public const string PointButtonSection = "PointButton", PointButtonName = "GDR_ITEMMALL_CONFIRM_BTN_CONFIRM_POINT";
    public const string UsePointLayout = "ifitemmallusepoint.txt";
    public const int UsePointWidth = 233, UsePointHeight = 177;

    const int FirstRowY = 80, NarrowRowHeight = 20;
    const string Cloth = "UIIT_STT_ROLL_OF_CLOTH", Points = "UIIT_STT_MIRELMALL_P_POINT", Pieces = "UIIT_STT_UNIT";

    // By the bits of a payment.
    static readonly (string Tooltip, string Box, string Unit)[] keys =
    [
        ("UIIT_STT_PRICE", "UIIT_CTL_WARENETWORK_RESULT_PRICE", "UIIT_STT_GOLD"),
        ("UIIT_STT_MIRELMALL_MIREL", "UIIT_STT_MIRELMALL_MIREL", Cloth),
        ("UIIT_CTL_MIREL_INQUIRY_GET_MIREL", "UIIT_CTL_MIREL_INQUIRY_GIFT_MIREL", Cloth),
        ("UIIT_STT_GUILD_POINT", "UIIT_STT_GUILD_POINT", "UIIT_STT_GUILD_POINT_GP"),
        ("UIIT_MSG_GUILDWAR_POINTBAR", "UIIT_CTL_MIREL_INQUIRY_POINT", Points),
        ("UIIT_STT_TC_HONOR_POINT", "UIIT_STT_TC_HONOR_POINT", Points),
        ("SN_ITEM_ETC_SD_TOKEN_01", "SN_ITEM_ETC_SD_TOKEN_01", Pieces),
        ("SN_ITEM_ETC_SD_TOKEN_02", "SN_ITEM_ETC_SD_TOKEN_02", Pieces),
        ("SN_ITEM_ETC_SD_TOKEN_03", "SN_ITEM_ETC_SD_TOKEN_03", Pieces),
        ("SN_ITEM_ETC_SD_TOKEN_04", "SN_ITEM_ETC_SD_TOKEN_04", Pieces),
        ("SN_ITEM_ETC_ARENA_COIN", "UIIT_MSG_ARENA_HONORMEDAL", Pieces),
    ];

    /// <summary>One line for each way to pay.</summary>
    /// <param name="goldTax">Turns an amount of gold into the one to show.</param>
    public static List<string> Lines(PackagePayment? payment, Func<string, string?>? text, Func<ulong, ulong>? goldTax)
    {
        List<string> lines = [];
        foreach (var bit in Accepted(payment))
        {
            var amount = bit == PackagePayment.GoldBit ? BoxGoldUnit(payment, goldTax) : payment!.CostAt(bit);
            var space = bit == PackagePayment.MirelBit ? " " : "";
            lines.Add(string.Create(CultureInfo.InvariantCulture, $"{Lookup(text, keys[bit].Tooltip)} : {amount}{space}{Lookup(text, keys[bit].Unit)}"));
        }
        return lines;
    }

    public static List<TooltipLine> TooltipLines(PackagePayment? payment, Func<string, string?>? text, Func<ulong, ulong>? goldTax)
    {
        List<TooltipLine> lines = [.. Lines(payment, text, goldTax).Select(static line => new TooltipLine(line, uint.MaxValue))];
        if (payment?.Has(PackagePayment.GoldBit) == true)
            lines[0] = TooltipGoldPrice.Apply(lines[0].Text, -1, text);
        return lines;
    }

    /// <summary>The key itself where there is no text.</summary>
    public static string Lookup(Func<string, string?>? text, string key)
    {
        try
        {
            return text?.Invoke(key) ?? key;
        }
        catch (Exception)
        {
            return key;
        }
    }

    /// <param name="growth">By how much they make the box higher.</param>
    public static List<BoxRow> BoxRows(PackagePayment? payment, out int growth)
    {
        growth = 0;
        List<BoxRow> rows = [];
        var y = FirstRowY;
        foreach (var bit in Accepted(payment))
        {
            y += bit == PackagePayment.GoldBit ? NarrowRowHeight : BoxRowHeight;
            growth += bit == PackagePayment.GiftMirelBit ? NarrowRowHeight : BoxRowHeight;
            rows.Add(new(bit, y, keys[bit].Box, keys[bit].Unit));
        }
        return rows;
    }

    public static ulong BoxGoldUnit(PackagePayment? payment, Func<ulong, ulong>? goldTax)
    {
        var cost = payment?.CostAt(PackagePayment.GoldBit) ?? 0;
        return goldTax?.Invoke(cost) ?? cost;
    }

    public static ulong BoxPointValue(PackagePayment? payment) =>
        payment?.Has(PackagePayment.PointBit) == true ? payment.CostAt(PackagePayment.PointBit) : 0;

    public static ulong BoxValue(PackagePayment? payment, int bit, ulong goldUnit, int count, bool opening) =>
        BoxValue(payment, bit, goldUnit, count, opening, BoxPointValue(payment));

    /// <param name="opening">The box just opened: what only counts once then shows its cost alone.</param>
    /// <param name="pointValue">Points that pay a part of the mirel.</param>
    public static ulong BoxValue(PackagePayment? payment, int bit, ulong goldUnit, int count, bool opening, ulong pointValue)
    {
        if (payment == null || (uint)bit >= PackagePayment.Bits)
            return 0;
        var number = (ulong)Math.Clamp(count, 0, ushort.MaxValue);
        var cost = payment.CostAt(bit);
        if (bit == PackagePayment.GoldBit)
            return number * goldUnit;
        if (opening)
            return bit < PackagePayment.PointBit ? number * cost : cost;
        return bit switch
        {
            PackagePayment.PointBit => pointValue,
            PackagePayment.MirelBit => number * cost - Math.Min(pointValue, number * cost),
            _ => number * cost,
        };
    }

    /// <summary>How many of the typed points a purchase takes; false when it takes none at all.</summary>
    public static bool BoxPointsUsed(PackagePayment? payment, int count, string? typed, out ulong used)
    {
        used = 0;
        if (payment?.Has(PackagePayment.PointBit) != true)
            return false;
        var most = (ulong)Math.Clamp(count, 0, ushort.MaxValue) * payment.CostAt(PackagePayment.MirelBit);
        used = Math.Min(most, (ulong)Math.Max(0, ClientSettings.Integer(typed ?? "")));
        return true;
    }

    public static string BoxText(int bit, ulong value, bool opening) => opening && bit == PackagePayment.ArenaCoinBit
        ? unchecked((int)value).ToString(CultureInfo.InvariantCulture)
        : value.ToString(CultureInfo.InvariantCulture);

    static IEnumerable<int> Accepted(PackagePayment? payment) => Enumerable.Range(0, PackagePayment.Bits).Where(bit => payment?.Has(bit) == true);

    /// <summary>A line of the box with the price in one currency.</summary>
    /// <param name="Y">Desktop pixels from the box's top.</param>
    public readonly record struct BoxRow(int Bit, int Y, string LabelKey, string UnitKey);
}
