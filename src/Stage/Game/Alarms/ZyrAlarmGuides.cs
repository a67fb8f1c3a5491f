using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The column of blinking icons below the minimap that call the player to something. Each has a fixed number; features
/// add and remove their own.
/// </summary>
public sealed class ZyrAlarmGuides : Component
{
    const int LongestPeriodMs = 60_000;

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

    /// <summary>Adds an icon; one that is there only gets the new tap.</summary>
    /// <param name="glow">The picture that it blinks with.</param>
    /// <returns>False for a number that the game doesn't know, a full column or a missing picture.</returns>
    public bool Add(int guideId, string picture, string? glow, Action? tapped, int periodMs = DecorationBlink.AlarmPeriodMs)
    {
        if (Known(guideId, tapped) is { } known)
            return known;
        if (ZyrUiTextures.Get(picture) is not { } texture)
            return false;
        var icon = NewIcon(guideId, tapped);
        icon.PeriodMs = Math.Clamp(periodMs, 0, LongestPeriodMs);
        var shown = icon.Rect.Owner.Add<Picture>(shown => shown.Texture = texture);
        icon.Rect.Owner.Add<Button>(button => (button.Target, button.Transition) = (shown, Transition.None)).Clicked += icon.Tap;
        if (ZyrUiTextures.Get(glow) is { } light)
            icon.Glow = ZyrUi.Fill(ZyrUi.Rect(icon.Rect, "Glow")).Owner.Add<Picture>(glow => (glow.Texture, glow.Color, glow.TakesTouches) = (light, new(1, 1, 1, 0), false));
        Arrange();
        return true;
    }

    /// <summary>Adds an icon with the pictures of a button, which explains itself while it is held or a mouse rests on it.</summary>
    /// <returns>As <see cref="Add"/>.</returns>
    public bool AddButton(int guideId, string picture, Func<string?>? tip, Action? tapped)
    {
        if (Known(guideId, tapped) is { } known)
            return known;
        if (ZyrUiTextures.Sprite(picture) is not { } sprite)
            return false;
        var icon = NewIcon(guideId, tapped);
        var shown = icon.Rect.Owner.Add<SpritePicture>(shown => shown.Sprite = sprite);
        var button = icon.Rect.Owner.Add<Button>(button => button.Target = shown);
        PcLayoutBuilder.ShowStates(button, picture);
        button.Clicked += icon.Tap;
        ControlTip.On(icon.Rect, tip, scale, blockClick: true);
        Arrange();
        return true;
    }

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

    protected override void Update()
    {
        if (icons.Count > 0 && mapScale != ZyrMinimap.Scale)
            Arrange();
        var passed = Clock.DeltaMs;
        foreach (var icon in icons)
            icon.Blink(passed);
    }

    /// <summary>Null when the icon has yet to be made; otherwise whether there is one.</summary>
    bool? Known(int guideId, Action? tapped)
    {
        if (Find(guideId) is { } known)
        {
            known.Tapped = tapped;
            return true;
        }
        return AlarmGuideIds.IsKnown(guideId) && icons.Count < AlarmGuideIds.MaxIcons ? null : false;
    }

    Icon NewIcon(int guideId, Action? tapped)
    {
        var rect = ZyrUi.Rect((UiRect)Transform, $"Alarm {guideId}");
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta) = (Vector2.One, Vector2.One, new(0, 1), new(MathF.Round(AlarmGuideLayout.IconSize * scale)));
        var icon = new Icon(guideId, rect) { Tapped = tapped };
        icons.Add(icon);
        return icon;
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
        var size = default(Vector2);
        for (var i = 0; i < icons.Count; i++)
        {
            AlarmGuideLayout.Place(i, out var x, out var y);
            icons[i].Rect.Owner.ActiveSelf = !RegionHidden;
            icons[i].Rect.AnchoredPosition = new(MathF.Round(scale * (x - AlarmGuideLayout.ManagerRightInset)), -MathF.Round(scale * y));
            size = Vector2.Max(size, new Vector2(AlarmGuideLayout.ManagerRightInset - x, y + AlarmGuideLayout.IconSize) * scale);
        }
        ((UiRect)Transform).Hang(Vector2.One, HudKit.Snap(new(0, -mapScale * AlarmGuideLayout.ManagerTop)), RegionHidden ? default : HudKit.Snap(size));
    }

    sealed class Icon(int id, UiRect rect)
    {
        DecorationBlink blink = DecorationBlink.Start;

        public int Id => id;
        public UiRect Rect => rect;
        public int PeriodMs { get; set; }
        public Action? Tapped { get; set; }
        public Picture? Glow { get; set; }

        public void Tap() => Handlers.Run(Tapped, "when an alarm was tapped");

        public void Blink(int passedMs)
        {
            if (Glow == null)
                return;
            var before = blink.Alpha;
            blink.Step(passedMs, PeriodMs);
            if (blink.Alpha != before)
                Glow.Color = new(1, 1, 1, blink.Alpha / 255f);
        }
    }
}
