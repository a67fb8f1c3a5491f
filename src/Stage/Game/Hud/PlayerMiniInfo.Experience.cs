using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The bar of experience, and the number on it.
public sealed partial class PlayerMiniInfo
{
    const string ExpPicture = @"interface\underbar\ub_new_exp_bar.ddj";
    const int ExpTextSize = 8;

    static readonly Vector4 expColor = new(82 / 255f, 132 / 255f, 44 / 255f, 1);

    // The part of its picture that a full row shows.
    static readonly Area expPart = new(0, 0.375f, 1, 0.625f);

    float percentShown = -1;

    /// <param name="fraction">Of the way to the next level.</param>
    public void SetExp(double fraction)
    {
        var percent = UnderBarExp.Percent(fraction);
        if (percent == percentShown)
            return;
        percentShown = percent;
        exp.SetFraction((float)Math.Clamp(fraction, 0, 1));
        exp.Text!.Text = UnderBarExp.PercentText(percent);
    }

    ZyrGauge MakeExpGauge()
    {
        var row = kit.Window(Root, "Exp gauge", new(0, 1), new(0, 1), 79, 57, 124, 9, blocksTouches: false);
        var gauge = ZyrGauge.Create(row, ExpPicture, expColor, ExpTextSize * kit.Scale);
        ZyrUi.Fill((UiRect)gauge.Transform);
        gauge.UvBase = expPart;
        gauge.SetFraction(0);
        return gauge;
    }
}
