using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>One of the looks of the target window, from a layout file of its own; controls that it lacks are left out.</summary>
sealed class TargetFrame
{
    const string HpPicture = @"interface\targetwindow\tw_hp.ddj";
    const int GaugeFont = 11;

    readonly HudKit kit;
    readonly UiRect? place, gaugePlace;
    readonly Picture? picture;
    readonly Area ownPart;

    /// <param name="control">The place of the frame in the window.</param>
    /// <param name="stem">How the names of its controls begin.</param>
    public TargetFrame(PcWindow window, HudKit kit, string control, string file, string stem, string name, string gem, int barWidth)
    {
        this.kit = kit;
        place = window.Find(control);
        if (place == null)
            return;
        Controls = PcLayoutBuilder.Build(place, kit.Registry!, file, "Create", kit.Resolve, kit.Scale);
        Controls.MoveTo(0, 0);
        (picture, Stem) = (place.Owner.Get<Picture>(), stem);
        ownPart = picture?.Part ?? Area.One;
        Name = Text(name);
        Name?.Rect.ParentRect!.Owner.Add<ClipMask>(static mask => mask.SidesOnly = true);
        Gem = Controls.Find(gem);
        place.Owner.ActiveSelf = false;
        gaugePlace = Controls.Find(stem + "GAUGE_HPGAUGE");
        if (gaugePlace == null)
            return;
        if (gaugePlace.Owner.Get<Graphic>() is { } old)
            old.IsEnabled = false;
        Hp = ZyrGauge.Create(gaugePlace, HpPicture, PlayerMiniInfo.HpColor, GaugeFont * kit.Scale);
        ZyrUi.Fill((UiRect)Hp.Transform);
        Hp.Text!.IsEnabled = false;
        SizeBar(barWidth, TargetFrameRules.BarHeight);
    }

    public PcWindow? Controls { get; }
    public string Stem { get; } = "";
    public PcText? Name { get; }

    /// <summary>The level's gem, or the mark of a player's people.</summary>
    public UiRect? Gem { get; }
    public ZyrGauge? Hp { get; }

    public void Show(bool on)
    {
        if (place != null)
            place.Owner.ActiveSelf = on;
    }

    /// <summary>Gives the frame a size and its part of the picture; without one, that of the layout.</summary>
    public void Size(int width, int height, Area? part = null)
    {
        kit.Size(place, width, height);
        if (picture != null)
            picture.Part = part ?? ownPart;
    }

    public void SizeBar(int width, int height) => kit.Size(gaugePlace, width, height);

    public void ShowBar(bool on)
    {
        if (gaugePlace != null)
            gaugePlace.Owner.ActiveSelf = on;
    }

    /// <summary>The label of a control; its texts come from players and files, and hold no marks.</summary>
    public PcText? Text(string control)
    {
        var label = Controls?.Find(control)?.Owner.GetBelow<PcText>(inactiveToo: true);
        HudKit.Shade(label);
        if (label != null)
            label.RichText = false;
        return label;
    }

    public void Show(string control, bool on)
    {
        if (Controls?.Find(Stem + control) is { } found)
            found.Owner.ActiveSelf = on;
    }
}
