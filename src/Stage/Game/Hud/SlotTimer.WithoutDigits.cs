using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The sinking shade and the seconds over a skill that cools down, for bars without the game's own digits.</summary>
sealed class SlotTimer
{
    readonly PcText label;
    int shownTenths;

    /// <param name="inset">Units that the shade stays inside of the slot.</param>
    public SlotTimer(UiRect slot, int fontSize, float inset = 0)
    {
        Shade = ZyrUi.Anchor(ZyrUi.Rect(slot, "Cooldown"), default, new(1, 0), new(inset), new(-inset, inset));
        Shade.Owner.Add<Picture>(static shade => (shade.Color, shade.TakesTouches) = (PcCoolTime.ShadeColor, false));
        label = ZyrUi.Label(slot, "", fontSize, Alignment.MiddleCenter, Vector4.One);
        label.Rect.Fill();
        (label.Bold, label.Wrap) = (true, false);
        label.Owner.Add<Outline>(static outline => outline.Color = new(0, 0, 0, 1));
    }

    public UiRect Shade { get; }

    /// <param name="left">Seconds; what lies below 0 hides both.</param>
    public void Show(double left, double total)
    {
        SetShade(left > 0 ? (float)(left / total) : 0);
        // Whole seconds, and tenths of the last one.
        var tenths = left <= 0 ? 0 : left >= 1 ? (int)Math.Ceiling(left) * 10 : (int)Math.Round(left * 10);
        if (tenths == shownTenths)
            return;
        shownTenths = tenths;
        label.Text = tenths == 0 ? "" : left >= 1 ? (tenths / 10).ToString(CultureInfo.InvariantCulture) : (tenths / 10f).ToString("0.0", CultureInfo.CurrentCulture);
    }

    /// <param name="fraction">Of the slot's height.</param>
    public void SetShade(float fraction) => Shade.AnchorMax = new(1, float.IsNaN(fraction) ? 0 : Math.Clamp(fraction, 0, 1));

    /// <summary>Seconds that a skill still cools down, by a bar's own count or by everybody's, whichever is longer.</summary>
    public static (double Left, double Total) Of(SkillInfo skill, SkillReadyTimes own, Func<SkillInfo, (double Left, double Total)?>? shared, double now)
    {
        var left = own.Left(skill, now);
        return shared?.Invoke(skill) is var (others, total) && others > left ? (others, total) : (left, SkillReadyTimes.SecondsOf(skill));
    }
}
