using ZyrMobile.Data;

namespace ZyrMobile.Net;

// The towns' trade centres.
public static partial class SpecialtyTrade
{
    /// <summary>How lists call a centre; null when it isn't to be shown.</summary>
    public static string? CentreName(RefObject? npc, Func<string, string?>? text) =>
        npc is { NameStrId.Length: > 0 } && text?.Invoke(npc.NameStrId + "_T") is { Length: > 0 } name ? name : null;

    /// <summary>Which centre sells each good; of several the last.</summary>
    public static Dictionary<uint, uint> CentresOfGoods(SpecialtyTables? tables, ShopData? shops)
    {
        var centres = new Dictionary<uint, uint>();
        foreach (var (npc, code) in tables?.TradeCentres ?? [])
            foreach (var good in (shops?.For(code) ?? []).SelectMany(static tab => tab.Goods))
                if (good.Item is { } item)
                    centres[item.Id] = npc;
        return centres;
    }
}
