using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>The devil's spirit, an avatar piece that works for a limited time.</summary>
public static class DevilSpirit
{
    /// <summary>Slot kinds that an extension may be used on.</summary>
    public const int BagKind = 70, AvatarKind = 78;

    const int SpiritThirdLevel = 14;
    // Any other-item of third level 13 and fourth level 16, whether cash or not.
    static readonly TypeId Extension = new(0, 0, 3, 3, 13, 16);

    public static bool IsSpirit(ZyrItem? item) => item?.Ref?.Type is { IsEquipment: true, T3: SpiritThirdLevel };
    public static bool IsExtension(TypeId type) => IsExtensionWord(type.Value);
    public static bool IsExtensionWord(ushort type) => (type & ~1) == Extension.Value;

    /// <summary>Sets the time left and starts or stops the timer.</summary>
    /// <returns>Whether a running timer stopped.</returns>
    public static bool SetTime(ZyrItem item, long milliseconds)
    {
        var ran = item.UseTimeRunning;
        item.UseTimeLeftMs = milliseconds;
        item.UseTimeRunning = milliseconds > 0;
        return ran && milliseconds <= 0;
    }

    public static bool Renew(ZyrItem? spirit)
    {
        if (spirit is null)
            return false;
        spirit.CosState = 1;
        spirit.UseTimeBase = double.NaN;
        return true;
    }

    /// <summary>Counts the time down; true when a spirit's time just ran out.</summary>
    /// <param name="now">Seconds.</param>
    public static bool Tick(ZyrItem? item, double now)
    {
        if (item is not { UseTimeRunning: true } || !IsSpirit(item))
            return false;
        if (double.IsNaN(item.UseTimeBase))
            item.UseTimeBase = now;
        var passed = (long)((now - item.UseTimeBase) * 1000);
        if (passed <= 0)
            return false;
        item.UseTimeBase += passed / 1000.0;
        return SetTime(item, Math.Max(0, item.UseTimeLeftMs - passed));
    }

    /// <summary>Where an extension is used: 0 a spirit in the bag, 1 a worn one, 2 nowhere.</summary>
    public static byte PickTarget(ZyrItem extension, ZyrItem? target, int targetKind, int targetSlot)
    {
        if (!IsSpirit(target))
            return 2;
        if (targetKind != BagKind)
            return targetKind == AvatarKind ? (byte)1 : (byte)2;
        if (targetSlot < InventoryProtocol.FirstBagSlot)
            return 2;
        extension.UseTargetIndex = targetSlot - InventoryProtocol.FirstBagSlot;
        return 0;
    }
}
