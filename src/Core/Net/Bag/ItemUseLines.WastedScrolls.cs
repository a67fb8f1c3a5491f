using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Says why a buff scroll would be wasted now.</summary>
public static class ItemUseLines
{
    public const uint VuveTimeCode = BerserkTime.VuveTimeCode, ExpUpCode = 0x70657275, SpUpCode = 0x70737075;

    /// <summary>A berserk bar that is full.</summary>
    public const int FullOrbs = StateProtocol.MaxVuve;

    public const string VuveOverlapKey = "UIIT_MSG_VUVE_FAIL_OVERLAP_1", SpeedUpOverlapKey = "UIIT_MSG_MOVE_SPEED_UP_FAIL_OVERLAP";

    const int EffectParam = 2;

    public static bool IsBuffScroll(TypeId type) => type is { IsEtc: true, T3: 3, T4: 10 };

    /// <summary>The refusal to show; null when the scroll can be used.</summary>
    /// <param name="boardHasItem">Whether the effect of an item runs already.</param>
    public static string? ScrollRefused(RefObject? row, int orbsShown, Func<uint, bool>? boardHasItem, Func<string, string?>? text)
    {
        if (row == null || !IsBuffScroll(row.Type))
            return null;
        var key = (uint)InventoryProtocol.ItemParam(row, EffectParam) switch
        {
            ExpUpCode when boardHasItem?.Invoke(row.Id) == true => SpeedUpOverlapKey,
            VuveTimeCode when orbsShown == FullOrbs => VuveOverlapKey,
            _ => null,
        };
        return key == null ? null : text?.Invoke(key) ?? "";
    }
}
