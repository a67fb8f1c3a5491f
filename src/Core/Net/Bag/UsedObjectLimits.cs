using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>How often an item of a bundle can be used until the bundle is filled again. The bundle's descriptions say it in marks.</summary>
public static class UsedObjectLimits
{
    public const int MaxTokens = 64;

    /// <summary>The mark that has a count: [UIL1:code name, two more, count].</summary>
    const string Counted = "UIL1";
    const int CountField = 3, FirstText = 2, LastText = 5;

    public static readonly IReadOnlyList<string> Kinds = [Counted, "UIU1", "USU1", "USL1", "UQL1", "PSU1", "BFI1", "BFF1"];

    public static bool HasLimits(TypeId type) => type is { IsEtc: true, T3: 13, T4: 14 or 15 };

    public static bool TryCount(RefObject? bundle, string? linkedCode, out int count)
    {
        count = 0;
        if (bundle?.Item is not { } item || string.IsNullOrEmpty(linkedCode) || !HasLimits(bundle.Type))
            return false;
        for (var number = FirstText; number <= LastText; number++)
            if (InventoryProtocol.ItemParam(bundle, number) == 1 && Find(item.Desc(number), linkedCode, out count) is not 0 and var found)
                return found > 0;
        return false;
    }

    /// <returns>1 with a count, −1 for an item without one, 0 when the text doesn't name it.</returns>
    public static int Find(string? text, string code, out int count)
    {
        count = 0;
        var rest = text.AsSpan();
        for (var marks = 0; marks < MaxTokens; marks++)
        {
            var begin = rest.IndexOf('[');
            if (begin < 0)
                return 0;
            rest = rest[(begin + 1)..];
            int colon = rest.IndexOf(':'), end = rest.IndexOf(']');
            if (colon < 0 || end < colon || !Kinds.Contains(rest[..colon].Trim().ToString()))
                return 0;
            var fields = rest[(colon + 1)..end].ToString().Split(',');
            var isCounted = rest[..colon].Trim().SequenceEqual(Counted);
            if (isCounted && fields.Length <= CountField)
                return 0;
            if (fields[0].Trim() == code)
            {
                count = isCounted ? Math.Max(0, ClientSettings.Integer(fields[CountField])) : 0;
                return isCounted ? 1 : -1;
            }
            rest = rest[(end + 1)..];
        }
        return 0;
    }
}
