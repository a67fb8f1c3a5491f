using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Each place shows the key that presses it, where there are keys.
public sealed partial class CombatPanel
{
    const int KeyFont = 17, LeastKeyFont = 9;
    const float KeyInset = 5;

    readonly List<PcText> keySigns = [];

    /// <summary>The player may have bound others.</summary>
    public void ShowKeys()
    {
        for (var i = 0; i < keySigns.Count; i++)
            keySigns[i].Text = OptionSet.KeyName(i < SkillCount ? OptionSet.FirstSkillKey + (uint)i : ZyrOptions.Current.Keys[(int)KeyAction.FirstItem + i - SkillCount]);
    }

    void MakeKeySigns()
    {
        if (!ZyrPlatform.IsDesktop)
            return;
        foreach (var place in (IEnumerable<UiRect>)[.. skills.Select(static slot => slot.Frame), .. items.Select(static slot => slot.Rect)])
        {
            var sign = ZyrUi.Label(place, "", KeyFont, Alignment.LowerRight, Vector4.One);
            (sign.Bold, sign.TakesTouches) = (true, false);
            sign.Owner.Add<Outline>(static outline => outline.Color = new(0, 0, 0, 1));
            keySigns.Add(sign);
        }
        ShowKeys();
    }

    void ResizeKeySigns()
    {
        foreach (var sign in keySigns)
        {
            sign.Size = Math.Max(LeastKeyFont, (int)MathF.Round(KeyFont * unit));
            sign.Rect.Fill();
            sign.Rect.SizeDelta = new(-2 * KeyInset * unit);
        }
    }
}
