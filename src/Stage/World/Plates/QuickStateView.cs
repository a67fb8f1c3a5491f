/*
 * Builds a gauge window from the game's own layout and hangs it on a nameplate. Build either
 * returns a view with every gauge its window needs or leaves nothing behind, so the other methods
 * need no checks for health. NameplateView keeps one view per kind of window, hides the one not
 * wanted, then calls Show, Set and Place on the other.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.World;

/// <summary>Small gauges over a head: health, in a full window mana too.</summary>
public sealed class QuickStateView
{
    readonly UiRect root;
    readonly CosGauge hp;
    readonly CosGauge? mp;

    QuickStateView(UiRect root, CosGauge hp, CosGauge? mp) => (this.root, this.hp, this.mp) = (root, hp, mp);

    /// <summary>Null when the game files lack the window or its pictures.</summary>
    /// <param name="scale">Units of a desktop pixel.</param>
    public static QuickStateView? Build(UiRect? parent, InterfaceRegistry? registry, QuickStateWindow window, float scale)
    {
        if (parent == null || registry == null || window == QuickStateWindow.None)
            return null;
        var isFull = window == QuickStateWindow.Full;
        var built = PcLayoutBuilder.Build(parent, registry, FileOf(window), "Create", null, scale, ground: false);
        var hp = Gauge(built, QuickStateRules.HpGaugeId, QuickStateRules.HpPicture);
        var mp = isFull ? Gauge(built, QuickStateRules.MpGaugeId, QuickStateRules.MpPicture) : null;
        // A missing mana gauge counts as failure only in a full window; in a half one it is null
        // by design. The half-built window must go, or it would stay under the parent without a
        // view to hide it.
        if (hp == null || isFull && mp == null)
        {
            built.Root.Owner.Destroy();
            return null;
        }
        // Inactive labels are collected too, so none can turn up later.
        List<PcText> labels = [];
        built.Root.Owner.CollectBelow(labels, inactiveToo: true);
        foreach (var label in labels)
            label.Owner.Destroy();
        // Anchored to the parent's bottom middle but held by its own top left corner: Place relies
        // on both.
        built.Root.AnchorMin = built.Root.AnchorMax = new(0.5f, 0);
        built.Root.Pivot = new(0, 1);
        built.Root.SizeDelta = Canvas.Round(new Vector2(QuickStateRules.Width, QuickStateRules.HeightOf(window)) * scale);
        return new(built.Root, hp, mp);
    }

    public static string FileOf(QuickStateWindow window) => window == QuickStateWindow.Full ? QuickStateRules.FullFile : QuickStateRules.HalfFile;

    public void Show(bool on) => root.Owner.ActiveSelf = on;

    /// <param name="hpFill">0 to 1, as <paramref name="mpFill"/>.</param>
    public void Set(float hpFill, float mpFill)
    {
        hp.Set(hpFill);
        // Mana is ignored in a half window.
        mp?.Set(mpFill);
    }

    /// <param name="lineHeight">Of a name, in units.</param>
    /// <param name="hasUpperLine">A second line stands over the name.</param>
    public void Place(float lineHeight, bool hasUpperLine, float scale) => root.AnchoredPosition =
        Canvas.Round(new(-QuickStateRules.Width / 2 * scale, lineHeight / 2 + QuickStateRules.TopOverName(hasUpperLine) * scale));

    static CosGauge? Gauge(PcWindow window, int id, string ddj)
    {
        if (!window.ById.TryGetValue(id, out var control))
            return null;
        var picture = control.Owner.Get<Picture>() ?? control.Owner.Add<Picture>(static made => made.TakesTouches = false);
        picture.Texture = ZyrUiTextures.Get(ddj);
        return CosGauge.Of(control);
    }
}
