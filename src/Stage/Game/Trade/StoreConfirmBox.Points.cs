using System.Globalization;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Game.Trade;

public sealed partial class StoreConfirmBox
{
    /// <summary>Asks how many of his points the player uses for a purchase.</summary>
    sealed class PointBox(AmountBox below, Action<string> done) : AmountBox(below)
    {
        const string Prefix = "GDR_ITEMMALL_USE_POINT_";

        UI.PcEdit? field;

        private protected override bool EnterConfirms => false;

        public void Open(uint balance) =>
            Show("CItemMallUsePoint", PackagePrice.UsePointWidth, PackagePrice.UsePointHeight, "", () =>
            {
                var window = Section(PackagePrice.UsePointLayout, "Create");
                if (window.Edit(Prefix + "REMAIN_POINT") is { } remaining)
                    (remaining.Text, remaining.Interactable) = (balance.ToString(CultureInfo.InvariantCulture), false);
                field = window.Edit(Prefix + "EDIT_USE_POINT");
                Take(field, NumPadInput.MaxDigits, NumPadKind.Quantity, 0, balance, maxKey: true,
                    typed => Net.MoneyBoxRules.Normalize(typed, balance, 0, cutLeast: false));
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

        private protected override void Forget() => field = null;
    }
}
