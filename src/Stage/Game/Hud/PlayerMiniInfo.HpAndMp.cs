using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The bars of HP and MP, and the numbers on them.
public sealed partial class PlayerMiniInfo
{
    /// <summary>Of bars whose pictures the game lacks.</summary>
    public static readonly Vector4 HpColor = new(0.78f, 0.12f, 0.1f, 1), MpColor = new(0.12f, 0.3f, 0.85f, 1);

    public void SetVitals(long hp, long maxHp, long mp, long maxMp)
    {
        Write(hpText, hp, maxHp, ref this.hp, ref this.maxHp);
        Write(mpText, mp, maxMp, ref this.mp, ref this.maxMp);

        static void Write(PcText? label, long value, long max, ref long shown, ref long shownMax)
        {
            if (value == shown && max == shownMax)
                return;
            (shown, shownMax) = (value, max);
            label?.Write(HudRules.GaugeText(value, max, stackalloc char[HudRules.LongestGaugeText]));
        }
    }

    (ZyrGauge, PcText?) Gauge(string name, float y, Vector4 color)
    {
        var place = controls.Find("GDR_PMI_GAUGE_" + name) ?? PcLayoutBuilder.Place(Root, name, 79, y, 124, 12, kit.Scale);
        // The layout draws a full bar there.
        place.Owner.Get<Picture>()?.IsEnabled = false;
        var gauge = ZyrGauge.Create(place, $"{Pictures}pmi_{name.ToLowerInvariant()}.ddj", color, NumberSize * kit.Scale);
        ZyrUi.Fill((UiRect)gauge.Transform);
        var text = controls.Find("GDR_PMI_TXT_" + name)?.Owner.GetBelow<PcText>(inactiveToo: true);
        HudKit.Shade(text);
        // Huge numbers shrink to the gauge.
        text?.SmallestSize = text.Size / 2;
        gauge.Text!.IsEnabled = text == null;
        return (gauge, text);
    }
}
