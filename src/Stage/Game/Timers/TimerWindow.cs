using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The clock left of the minimap, and what shows in the middle of the screen when it starts and ends. Nothing of it stops a click.</summary>
public sealed class TimerWindow(WorldServices world) : IDisposable
{
    // Desktop pixels.
    const float Width = 120, Height = 55, RightGap = 129, Top = 68;

    // Numbers of the layout's controls.
    const int ColonId = 3;

    const string File = "iftimerwnd.txt", CenterPictures = @"interface\gngwc\";

    static readonly int[] digitIds = [1, 2, 4, 5], centerIds = [11, 12, 13];
    static readonly string[] digitPictures = [.. Enumerable.Range(0, 10).Select(static digit => $@"interface\timer\timer_{digit}.ddj")];
    static readonly Vector4 red = new(1, 0, 0, 1);

    readonly Picture?[] digits = new Picture?[digitIds.Length];
    readonly Vector4[] plain = new Vector4[digitIds.Length + 1];
    PcWindow? window;
    Picture? colon, center;
    int drawnVersion = -1;

    /// <summary>Units of a desktop pixel: those of the minimap, so that both stay side by side.</summary>
    public static float Scale => ZyrMinimap.Scale;

    /// <summary>Also while the player hides the whole interface: the time goes on.</summary>
    public bool Shown => window is { Root.Owner: { Gone: false, ActiveSelf: true } };

    /// <summary>How far down from the screen's top the clock reaches.</summary>
    public static float Bottom(float scale) => scale * Height + ZyrMinimap.Scale * Top;

    public void SetShown(bool shown)
    {
        if (shown && window?.Root.Owner.Gone != false)
            Build();
        if (window is not { Root.Owner.Gone: false })
            return;
        window.Root.Owner.ActiveSelf = center!.Owner.ActiveSelf = shown;
        if (shown)
            window.Root.Owner.Index = center.Owner.Index = int.MaxValue;
    }

    public void Render(TimerWindowClock clock)
    {
        // The minimap has changed its size.
        if (Shown && window!.Scale != Scale)
        {
            Dispose();
            SetShown(true);
        }
        if (window == null || drawnVersion == clock.Version)
            return;
        drawnVersion = clock.Version;
        if (clock.Drawn)
        {
            Draw(0, clock.MinTens);
            Draw(1, clock.MinOnes);
            Draw(2, clock.SecTens);
            Draw(3, clock.SecOnes);
        }
        for (var i = 0; i < digits.Length; i++)
            digits[i]?.Color = clock.Red ? red : plain[i];
        colon?.Color = clock.Red ? red : plain[^1];
        DrawCenter(clock);
    }

    public void Dispose()
    {
        window?.Root.Owner.Destroy();
        center?.Owner.Destroy();
        (window, center, drawnVersion) = (null, null, -1);
    }

    void Build()
    {
        if (world.HudRoot is not { } hud || world.Ui is not { } layouts)
            return;
        var scale = Scale;
        window = PcLayoutBuilder.Build(hud, layouts, File, "Create", key => world.Text(key), scale, ground: false);
        var root = window.Root;
        root.Owner.Name = "Timer";
        (root.AnchorMin, root.AnchorMax, root.Pivot) = (Vector2.One, Vector2.One, new(0, 1));
        (root.SizeDelta, root.AnchoredPosition) = (PcLayoutBuilder.Snap(new Vector2(Width, Height) * scale), PcLayoutBuilder.Snap(new Vector2(-(Width + RightGap), -Top) * scale));
        ScreenSpace.Of(hud).Claim(ScreenPlace.Clock, root);
        for (var i = 0; i < digits.Length; i++)
            (digits[i], plain[i]) = Part(digitIds[i]);
        (colon, plain[^1]) = Part(ColonId);
        // What counts down to a start has a place of its own in the middle of the screen.
        foreach (var id in centerIds)
            window.ById.GetValueOrDefault(id)?.Owner.ActiveSelf = false;
        List<Graphic> graphics = [];
        root.Owner.CollectBelow(graphics);
        foreach (var graphic in graphics)
            graphic.TakesTouches = false;
        var middle = ZyrUi.Rect(hud, "Timer centre");
        middle.Hang(new(0.5f), default, default);
        center = middle.Owner.Add<Picture>(static picture => (picture.TakesTouches, picture.IsEnabled) = (false, false));
        drawnVersion = -1;
    }

    (Picture?, Vector4) Part(int id)
    {
        var picture = window!.GetById<Picture>(id);
        return (picture, picture?.Color ?? Vector4.One);
    }

    void Draw(int place, uint digit)
    {
        if (digits[place] is not { } picture)
            return;
        picture.IsEnabled = digit < digitPictures.Length;
        if (picture.IsEnabled)
            picture.Texture = ZyrUiTextures.Get(digitPictures[digit]);
    }

    void DrawCenter(TimerWindowClock clock)
    {
        var texture = clock.Center switch
        {
            TimerCenter.Number => ZyrUiTextures.Get($"{CenterPictures}go_0{clock.CenterNumber}.ddj"),
            TimerCenter.Go => ZyrUiTextures.Get(CenterPictures + "go.ddj"),
            TimerCenter.End => ZyrUiTextures.Get(CenterPictures + "end.ddj"),
            _ => null,
        };
        (center!.Texture, center.IsEnabled) = (texture, texture != null);
        if (texture != null)
            center.Rect.SizeDelta = PcLayoutBuilder.Snap(new Vector2(texture.Width, texture.Height) * window!.Scale);
    }
}
