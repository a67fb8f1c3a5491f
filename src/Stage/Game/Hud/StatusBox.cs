using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Time, battery, network, frame rate and answer time in the lower left corner. Sizes are units of the big controls.</summary>
public sealed partial class StatusBox : Component
{
    const float Height = 30, Bottom = 14, MiddleX = 202.5f, FontSize = 17, Gap = 9, BatteryGap = 3, PadX = 8;
    const int LeastFont = 9, SmallFont = 8;
    const double RefreshEvery = 0.5;
    const int Unknown = -1;

    const uint White = uint.MaxValue, Good = 0xFF7DDE5A, Fair = 0xFFFFD24A, Bad = 0xFFFF6B5A;

    readonly List<PcText> labels = [];
    UiRect batteryGroup = null!;
    Picture battery = null!, network = null!;
    PcText clock = null!, batteryText = null!, fps = null!, ping = null!;
    float unit = 1;
    double nextRefresh;

    /// <summary>Height that the box takes from the screen's bottom, in canvas units.</summary>
    public float Top => (Height + Bottom) * unit;

    public static StatusBox Create(UiRect hud)
    {
        var rect = ZyrUi.Rect(hud, "StatusBox");
        rect.Owner.Index = 0;
        var box = rect.Owner.Add<StatusBox>();
        box.Build(rect);
        box.Resize(1);
        box.countedSince = Clock.UnscaledTime;
        box.Refresh(Clock.UnscaledTime);
        return box;
    }

    /// <param name="unit">Canvas units of one unit of the big controls.</param>
    public void Resize(float unit)
    {
        this.unit = unit = unit > 0 && float.IsFinite(unit) ? unit : 1;
        var font = (int)MathF.Round(FontSize * unit);
        foreach (var label in labels)
            label.Size = font < LeastFont ? SmallFont : font;
        var row = Owner.Get<HorizontalGroup>()!;
        (row.Spacing, row.Padding) = (Gap * unit, new(MathF.Round(PadX * unit), 0, MathF.Round(PadX * unit), 0));
        batteryGroup.Owner.Get<HorizontalGroup>()!.Spacing = BatteryGap * unit;
        SizePicture(battery, StatusPictures.BatteryWidth, StatusPictures.BatteryHeight);
        if (network.Texture is { } sign)
            SizePicture(network, sign.Width, sign.Height);
        var rect = (UiRect)Transform;
        (rect.AnchoredPosition, rect.SizeDelta) = (new Vector2(MiddleX, Bottom) * unit, rect.SizeDelta with { Y = Height * unit });
    }

    protected override void Update()
    {
        var now = Clock.UnscaledTime;
        frames++;
        if (!isServerPing && address != null)
            echo.Step(now, address);
        if (now >= nextRefresh)
            Refresh(now);
    }

    protected override void Destroyed() => echo.Dispose();

    void Build(UiRect rect)
    {
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.Zero, Vector2.Zero, new(0.5f, 0));
        Owner.Add<Picture>(static ground => (ground.Color, ground.TakesTouches) = (new(0, 0, 0, 0.45f), false));
        Owner.Add<HorizontalGroup>(static row => row.Alignment = Alignment.MiddleCenter);
        Owner.Add<FitContent>().Width = true;
        clock = Label(rect);
        batteryGroup = ZyrUi.Rect(rect, "Battery");
        batteryGroup.Owner.Add<HorizontalGroup>(static row => row.Alignment = Alignment.MiddleLeft);
        battery = Sign(batteryGroup, "Battery icon");
        batteryText = Label(batteryGroup);
        network = Sign(rect, "Network icon");
        Label(rect).Text = "|";
        (fps, ping) = (Label(rect), Label(rect));
        (fps.Text, ping.Text) = ("-- FPS", "-- ms");
    }

    PcText Label(UiRect parent)
    {
        var label = ZyrUi.Rect(parent, "Label").Owner.Add<PcText>(static made =>
            (made.Font, made.Alignment, made.Wrap, made.TakesTouches) = (ZyrUi.Font, Alignment.MiddleLeft, false, false));
        ZyrUi.Shade(label, 0.8f);
        labels.Add(label);
        return label;
    }

    static Picture Sign(UiRect parent, string name)
    {
        var rect = ZyrUi.Rect(parent, name);
        rect.Owner.Add<LayoutElement>();
        return rect.Owner.Add<Picture>(static picture => picture.TakesTouches = false);
    }

    void SizePicture(Picture picture, float width, float height)
    {
        var element = picture.Owner.Get<LayoutElement>()!;
        (element.PreferredWidth, element.PreferredHeight) = (width * unit, height * unit);
    }

    void Refresh(double now)
    {
        nextRefresh = now + RefreshEvery;
        RefreshClock();
        RefreshBattery();
        RefreshNetwork();
        RefreshFps(now);
        RefreshPing(now);
    }

    void RefreshNetwork()
    {
        var way = Device.Reachability;
        var sign = way == Reachability.Carrier ? StatusPictures.Bars : StatusPictures.Arcs;
        if (network.Texture != sign)
        {
            network.Texture = sign;
            SizePicture(network, sign.Width, sign.Height);
        }
        network.Color = HudKit.Argb(way == Reachability.None ? Bad : White);
    }
}
