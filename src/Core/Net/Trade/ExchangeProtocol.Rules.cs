using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What may be offered.
public static partial class ExchangeProtocol
{
    /// <summary>Somebody without a job suit.</summary>
    public const byte NoJobSuit = JobSuitRules.None;

    public const ushort ErrorNothingToTrade = 6179, ErrorUseWhileTrading = 6197, ErrorCannotTrade = 6202, ErrorSpiritInUse = 6394;

    const int MostWorn = 64;

    /// <summary>Why an item can't change hands; 0 when it can. Stalls keep to the same rule.</summary>
    public static ushort OfferRefusal(ZyrItem? item, long useTimeLeftMs) =>
        item?.Ref is not { Item.CanTrade: true } row ? ErrorCannotTrade
        : useTimeLeftMs > 0 && item.CosState == 1 && IsDevilSpirit(row.Type) ? ErrorSpiritInUse
        : (ushort)0;

    public static bool IsDevilSpirit(TypeId type) => ItemSlotRules.IsDevilSpirit(type);

    /// <summary>Which job suit is among the things that somebody wears.</summary>
    /// <param name="typeOf">By an item's id.</param>
    public static byte JobState(IEnumerable<uint>? equipment, Func<uint, TypeId?>? typeOf)
    {
        if (equipment == null || typeOf == null)
            return NoJobSuit;
        foreach (var id in equipment.Take(MostWorn))
            if (typeOf(id) is { } type && JobSuitRules.IsSuit(type))
                return JobSuitRules.FromSuit(type);
        return NoJobSuit;
    }

    /// <summary>Equal gold on both sides is nothing.</summary>
    public static bool HasSomethingToTrade(ExchangeSide? mine, ExchangeSide? partner) =>
        mine != null && partner != null && (mine.Items.Count > 0 || partner.Items.Count > 0 || mine.Gold != partner.Gold);

    public static string Text(Func<string, string?>? text, string key, string fallback)
    {
        try
        {
            return text?.Invoke(key) is { Length: > 0 } found ? found : fallback;
        }
        catch (Exception)
        {
            return fallback;
        }
    }

    /// <summary>Puts names into a text of the game. They are taken as they are, whatever characters they have.</summary>
    public static string Fill(string format, string? first, string? second) => GameTextFormat.Fill(format, [first ?? "", second ?? ""]);
}
