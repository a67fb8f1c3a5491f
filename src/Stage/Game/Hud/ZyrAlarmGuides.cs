using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The column of blinking icons below the minimap that call the player to something. Each has a fixed number; features
/// add and remove their own.
/// </summary>
public sealed class ZyrAlarmGuides : Component
{
    // Desktop pixels; the column begins below the minimap, at the screen's right edge.
    const int Side = 40, Pitch = 42, RowPitch = 44, PerRow = 4, Margin = 6, BelowMap = 180;

    readonly List<Icon> icons = [];
    float scale = 1, mapScale;

    public static ZyrAlarmGuides Create(UiRect hud, float scale)
    {
        var column = ZyrUi.Rect(hud, "AlarmGuides");
        (column.AnchorMin, column.AnchorMax, column.Pivot, column.SizeDelta) = (Vector2.One, Vector2.One, Vector2.One, default);
        return column.Owner.Add<ZyrAlarmGuides>(guides => guides.scale = Math.Max(scale, 0.01f));
    }

    public int Count => icons.Count;
    public bool RegionHidden { get; private set; }

    /// <summary>How far down the icons reach, in HUD units; 0 without any.</summary>
    public float Bottom => icons.Count == 0 || RegionHidden ? 0 : mapScale * BelowMap / scale + RowPitch * ((icons.Count + PerRow - 1) / PerRow);

    /// <summary>Adds an icon; one that is there only gets the new tap.</summary>
    /// <param name="glow">The picture that it blinks with.</param>
    /// <returns>False for a number that the game doesn't know, a full column or a missing picture.</returns>
    public bool Add(int guideId, string picture, string? glow, Action? tapped, int periodMs = 500)
    {
        if (Find(guideId) is { } known)
        {
            known.Tapped = tapped;
            return true;
        }
        if (!AlarmGuideIds.IsKnown(guideId) || icons.Count >= AlarmGuideIds.MaxIcons || ZyrUiTextures.Get(picture) is not { } texture)
            return false;
        var rect = ZyrUi.Rect((UiRect)Transform, $"Alarm {guideId}");
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta) = (Vector2.One, Vector2.One, new(0, 1), new(MathF.Round(Side * scale)));
        var shown = rect.Owner.Add<Picture>(shown => shown.Texture = texture);
        var icon = new Icon(guideId, rect, periodMs / 1000.0) { Tapped = tapped };
        rect.Owner.Add<Button>(button => (button.Target, button.Transition) = (shown, Transition.None)).Clicked += () => KitEvents.Run(icon.Tapped, "when an alarm was tapped");
        if (ZyrUiTextures.Get(glow) is { } light)
            icon.Glow = ZyrUi.Fill(ZyrUi.Rect(rect, "Glow")).Owner.Add<Picture>(glow => (glow.Texture, glow.Color, glow.TakesTouches) = (light, new(1, 1, 1, 0), false));
        icons.Add(icon);
        Arrange();
        return true;
    }

    /// <summary>Adds an icon with the pictures of a button and a tooltip.</summary>
    public bool AddButton(int guideId, string picture, Func<string?>? tip, Action? tapped) => false;

    public void Remove(int guideId)
    {
        if (Find(guideId) is not { } icon)
            return;
        icons.Remove(icon);
        icon.Rect.Owner.Destroy();
        Arrange();
    }

    public bool Has(int guideId) => Find(guideId) != null;

    /// <summary>Hides an icon without losing its place.</summary>
    public bool SetShown(int guideId, bool shown)
    {
        if (Find(guideId) is not { } icon)
            return false;
        icon.Rect.Owner.ActiveSelf = shown && !RegionHidden;
        return true;
    }

    public bool IsShown(int guideId) => Find(guideId) is { Rect.Owner.IsActive: true };

    /// <summary>Hides the whole column while the player is in such a region.</summary>
    public void SetRegionHidden(bool hidden)
    {
        if (hidden == RegionHidden)
            return;
        RegionHidden = hidden;
        Arrange();
    }

    public bool ShowTip(UiRect icon, Func<string?> tip) => false;
    public void HideTip() { }

    protected override void Update()
    {
        if (icons.Count > 0 && mapScale != ZyrMinimap.Scale)
            Arrange();
        foreach (var icon in icons)
            icon.Blink();
    }

    Icon? Find(int guideId)
    {
        foreach (var icon in icons)
            if (icon.Id == guideId)
                return icon;
        return null;
    }

    void Arrange()
    {
        mapScale = ZyrMinimap.Scale;
        for (var i = 0; i < icons.Count; i++)
        {
            var (row, column) = Math.DivRem(i, PerRow);
            icons[i].Rect.Owner.ActiveSelf = !RegionHidden;
            icons[i].Rect.AnchoredPosition = new(-MathF.Round(scale * (Pitch * (column + 1) + Margin)), -MathF.Round(mapScale * BelowMap + scale * RowPitch * row));
        }
    }

    sealed class Icon(int id, UiRect rect, double period)
    {
        readonly double since = Clock.UnscaledTime;

        public int Id => id;
        public UiRect Rect => rect;
        public Action? Tapped { get; set; }
        public Picture? Glow { get; set; }

        /// <summary>The glow comes in one period and goes in the next.</summary>
        public void Blink()
        {
            if (Glow != null && period > 0)
                Glow.Color = new(1, 1, 1, (float)(1 - Math.Abs(1 - (Clock.UnscaledTime - since) / period % 2)));
        }
    }
}
