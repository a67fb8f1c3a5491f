using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Trade;

/// <summary>Asks how many of his points the player uses for a purchase.</summary>
sealed class PointBox(TypingBox below, Action<string> done) : TypingBox(below)
{
    const string Prefix = "GDR_ITEMMALL_USE_POINT_";

    PcEdit? field;

    /// <summary>Desktop pixels.</summary>
    public int Width { get; init; } = PackagePrice.UsePointWidth;

    /// <summary>Without it, only the button closes the box.</summary>
    public Action? OnEscape { get; init; }

    private protected override bool EnterConfirms => false;

    /// <param name="most">As many as the purchase can take.</param>
    public void Open(uint balance, ulong most = ulong.MaxValue) =>
        Show("CItemMallUsePoint", Width, PackagePrice.UsePointHeight, "", () =>
        {
            most = Math.Min(balance, most);
            var window = Section(PackagePrice.UsePointLayout, "Create");
            Tell(window, Prefix + "REMAIN_POINT", balance.ToString(CultureInfo.InvariantCulture));
            field = window.Edit(Prefix + "EDIT_USE_POINT");
            Take(field, NumPadInput.MaxDigits, NumPadKind.Quantity, 0, most, maxKey: true,
                typed => Net.MoneyBoxRules.Normalize(typed, most, 0, cutLeast: false));
            field?.Text = "0";
            field?.Focus();
            OnClick(window, Prefix + "BTN_USE", Confirm);
        });

    public override void Confirm()
    {
        var typed = field?.Text ?? "";
        Close();
        done(typed);
    }

    private protected override void Escaped() => OnEscape?.Invoke();
    private protected override void Forget() => field = null;
}
