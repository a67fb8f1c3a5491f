using System.Globalization;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Game;

public sealed partial class StatusBox
{
    /// <summary>Its sign is red at so many percent and below.</summary>
    const int LowBattery = 20;

    void RefreshBattery()
    {
        var left = Device.Battery;
        batteryGroup.Owner.ActiveSelf = left != null;
        if (left is not { } known)
            return;
        var percent = (int)MathF.Round(known.Level * 100);
        var isLow = percent <= LowBattery && !known.Charges;
        var text = string.Create(CultureInfo.InvariantCulture, $"{percent}%");
        if (batteryText.Text != text)
            batteryText.Text = text;
        batteryText.Color = HudKit.Argb(isLow ? Bad : White);
        // Pixels hold red in their lowest byte.
        battery.Texture = StatusPictures.Battery(percent, known.Charges, Swap(known.Charges ? Good : isLow ? Bad : White));

        static uint Swap(uint argb) => argb & 0xFF00FF00 | (argb & 0xFF) << 16 | argb >> 16 & 0xFF;
    }
}
