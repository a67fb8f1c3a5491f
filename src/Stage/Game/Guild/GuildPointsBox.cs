using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Takes how many of his skill points the player gives to the guild.</summary>
sealed class GuildPointsBox(WindowContext context, ZyrGuildFeature feature) : FramedBox(context, "Donate GP", 360, 240)
{
    const int MostDigits = 12;

    PcEdit? amount;

    protected override string LayoutFile => "ifguildpointup.txt";
    protected override bool Asks => true;

    uint MyPoints => feature.Services.Me?.SkillPoints ?? 0;

    protected override void Built(PcWindow window)
    {
        amount = window.Edit("GDR_GUILD_POINT_UP_EDIT");
        amount?.Limit = MostDigits;
        amount?.Numeric = true;
        ZyrNumPad.Attach(amount, null, Context.Text, Context.Scale, NumPadKind.Quantity, 0, () => MyPoints, maxKey: true);
        window.Use("GDR_GUILD_POINT_UP_BTN_OK", Confirm);
        // The layout borrowed this button's name.
        window.Use("GDR_GUILD_LEVEL_UP_BTN_CANCEL", Close);
    }

    protected override void Opened()
    {
        base.Opened();
        amount?.Text = "";
        amount?.Focus();
    }

    protected override void Redraw(PcWindow window)
    {
        window.SetText("GDR_GUILD_POINT_UP_STRING_GUILD_NAME_STA", feature.Guild.Name);
        window.SetText("GDR_GUILD_POINT_UP_STA1_NUM", MyPoints.ToString(CultureInfo.InvariantCulture));
    }

    protected override void Closed() => amount?.Blur();

    void Confirm()
    {
        if (uint.TryParse(amount?.Text.Trim(), NumberStyles.None, CultureInfo.InvariantCulture, out var points) && points > 0 && points <= MyPoints)
            feature.Pay(GuildProtocol.GiveGp(points));
        Close();
    }
}
