/*
 * Draws a scene's lights, bars, pictures and texts on a canvas of its own above the topmost rect
 * of the HUD. The Add methods and SetBars put things in, and Frame must then be called with the
 * passed milliseconds to fade them, size the bars and drop what has ended. Texts stay until
 * Release or Clear. The root is inactive until something calls Show, and the ground takes input
 * only after TakeTouches. Clear empties the overlay for reuse, while Dispose also destroys it.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What a scene draws above everything: bars, colours, pictures and texts. Their sizes and strengths are in <see cref="QuestSceneLayers"/>. In script mode it also keeps touches and keys from the windows below.</summary>
sealed class QuestSceneOverlay : IDisposable
{
    const int Order = 31000, MaxLights = 16, MaxPictures = 16, MaxTexts = 64;

    readonly UiRect root, ground, lightRoot, windowRoot;
    readonly Picture top, bottom;
    readonly float scale;
    readonly List<(Picture Shown, QsLighting Light, int Elapsed)> lights = [];
    readonly List<(Picture Shown, QsTextureFade Picture, int Elapsed)> pictures = [];
    readonly Dictionary<string, PcText> texts = [];
    QsSubTitle? bars;
    int barsElapsed;

    QuestSceneOverlay(UiRect canvas, float scale)
    {
        // Zero, negative and NaN become 1, since Size divides by this.
        this.scale = scale > 0 ? scale : 1;
        root = ZyrUi.Fill(ZyrUi.Rect(canvas, "Quest scene"));
        root.Owner.Add<Canvas>(static canvas => (canvas.OwnSorting, canvas.SortingOrder) = (true, Order));
        ground = ZyrUi.Fill(ZyrUi.Rect(root, "Ground"));
        // Fully transparent, yet it keeps taking touches, unlike the lights, bars and pictures,
        // which switch that off.
        ground.Owner.Add<Picture>(static clear => clear.Color = default);
        // The Keys component sits on the same object, so touches and keys are held back together,
        // and not before TakeTouches.
        ground.Owner.ActiveSelf = false;
        ground.Owner.Add<Keys>();
        lightRoot = ZyrUi.Fill(ZyrUi.Rect(root, "Lights"));
        (top, bottom) = (Bar("Bar top", 1), Bar("Bar bottom", 0));
        windowRoot = ZyrUi.Fill(ZyrUi.Rect(root, "Windows"));
        root.Owner.ActiveSelf = false;
    }

    /// <summary>Something fades or moves.</summary>
    public bool IsBusy => lights.Count > 0 || pictures.Count > 0 || bars != null && barsElapsed < bars.DurationMs;

    /// <summary>
    /// The canvas in HUD units: 1600 wide at scale 2 is 800. Positions are worked out in these
    /// units, and Place gets the scale to turn them back.
    /// </summary>
    Vector2 Size => root.Size / scale;

    public static QuestSceneOverlay Above(UiRect hud, float scale)
    {
        var top = hud;
        // Climbs to the rect without a parent, so the overlay hangs beside the HUD's ancestors'
        // content and not inside the HUD.
        while (top.ParentRect is { } above)
            top = above;
        return new(top, scale);
    }

    /// <summary>The player only looks on.</summary>
    public void TakeTouches()
    {
        Show();
        ground.Owner.ActiveSelf = true;
    }

    /// <summary>
    /// Only notes the record and restarts its time. The height follows in the next Frame, and the
    /// root has to be made active by TakeTouches or one of the Add methods.
    /// </summary>
    public void SetBars(QsSubTitle? record)
    {
        (bars, barsElapsed) = (record, 0);
    }

    public void Add(QsLighting light)
    {
        if (lights.Count >= MaxLights)
            return;
        Show();
        // Starts with alpha 0, so nothing flashes before the first Frame sets the strength.
        var shown = ZyrUi.Fill(ZyrUi.Rect(lightRoot, "Light")).Owner.Add<Picture>(picture =>
            (picture.Color, picture.TakesTouches) = (new(light.R / 255f, light.G / 255f, light.B / 255f, 0), false));
        lights.Add((shown, light, 0));
    }

    public void Add(QsTextureFade? record)
    {
        // Loading comes last, so no texture is loaded for a record that the limit turns away.
        if (record is not { Picture.Length: > 0 } || pictures.Count >= MaxPictures || ZyrUiTextures.Load(record.Picture) is not { } texture)
            return;
        Show();
        var (x, y, width, height) = QuestSceneLayers.PictureRect(record, Size.X, Size.Y);
        var shown = PcLayoutBuilder.Place(windowRoot, "Picture " + record.Name, x, y, width, height, scale).Owner.Add<Picture>(picture =>
            (picture.Texture, picture.Color, picture.TakesTouches) = (texture, new(1, 1, 1, 0), false));
        pictures.Add((shown, record, 0));
    }

    public void Add(QsStaticCreateEx? record, Func<string, string?> text)
    {
        if (record is not { Name.Length: > 0 } || texts.Count >= MaxTexts)
            return;
        Show();
        // A text of the same name is replaced. Without this the dictionary would forget the old
        // label, which would stay on screen with nothing left to remove it.
        Release(new(record.Name));
        var (x, y) = QuestSceneLayers.TextRect(record, Size.X, Size.Y);
        var place = PcLayoutBuilder.Place(windowRoot, record.Name, x, y, record.Width, record.Height, scale);
        var label = ZyrUi.Label(place, QuestScript.ExpandText(record.Text, text), ZyrUi.FontSize(UiText.FontPixels(record.Font), scale),
            PcLayoutBuilder.Anchor(record.TextH, record.TextV), HudKit.Argb(record.Color));
        ZyrUi.Fill(label.Rect);
        texts[record.Name] = label;
    }

    public void Release(QsObjectRef? text)
    {
        // Destroys the parent, the place made in Add, and the label goes with it. Destroying the
        // label alone would leave an empty rect behind.
        if (text != null && texts.Remove(text.Name, out var label))
            label.Rect.ParentRect!.Owner.Destroy();
    }

    public void Frame(int ms)
    {
        // Added as long and then capped, because an int that wrapped to a negative value would
        // bring finished bars back.
        barsElapsed = (int)Math.Min((long)barsElapsed + ms, int.MaxValue);
        // The height comes in HUD units: 50 at scale 2 gives 100 on the canvas. At 0 the bars are
        // disabled.
        var height = QuestSceneLayers.BarHeight(bars, barsElapsed) * scale;
        foreach (var bar in (ReadOnlySpan<Picture>)[top, bottom])
            (bar.Rect.SizeDelta, bar.IsEnabled) = (new(0, height), height > 0);
        // Runs backwards, as RemoveAt moves later entries down and a forward loop would skip one.
        for (var i = lights.Count - 1; i >= 0; i--)
        {
            var (shown, light, elapsed) = lights[i];
            // One that comes, stays and goes runs twice as fast.
            elapsed += light.Mode == 3 ? 2 * ms : ms;
            // The tuple is a copy, so the new time has to be written back or the light would never
            // advance.
            lights[i] = (shown, light, elapsed);
            if (!Fade(shown, QuestSceneLayers.LightingAlpha(light, elapsed)))
                lights.RemoveAt(i);
        }
        for (var i = pictures.Count - 1; i >= 0; i--)
        {
            var (shown, picture, elapsed) = pictures[i];
            // Writes the new time back and passes the same value to the fade below.
            pictures[i] = (shown, picture, elapsed += ms);
            if (!Fade(shown, QuestSceneLayers.Fade(picture.InMs, picture.HoldMs, picture.OutMs, elapsed, staysAfter: false)))
                pictures.RemoveAt(i);
        }
    }

    public void Clear()
    {
        foreach (var (shown, _, _) in lights)
            shown.Owner.Destroy();
        // Pictures go through Remove, which also destroys their texture; lights are plain colour
        // and have none.
        foreach (var (shown, _, _) in pictures)
            Remove(shown);
        // Works on a copy of the names, since Release takes entries out of the dictionary.
        foreach (var name in texts.Keys.ToArray())
            Release(new(name));
        lights.Clear();
        pictures.Clear();
        (bars, barsElapsed, top.IsEnabled, bottom.IsEnabled) = (null, 0, false, false);
        root.Owner.ActiveSelf = ground.Owner.ActiveSelf = false;
    }

    public void Dispose()
    {
        // The canvas above may have been destroyed first, and a second call may come; both end
        // here.
        if (root.Owner.Gone)
            return;
        Clear();
        root.Owner.Destroy();
    }

    void Show() => root.Owner.ActiveSelf = true;

    /// <summary>
    /// A negative alpha means the fade is over: the picture is destroyed and false tells the caller
    /// to drop its entry. Otherwise 0 to 255 becomes 0 to 1, so 51 gives 0.2, and higher values
    /// count as 255.
    /// </summary>
    static bool Fade(Picture shown, int alpha)
    {
        if (alpha < 0)
            Remove(shown);
        else
            shown.Color = shown.Color with { W = Math.Min(alpha, 255) / 255f };
        return alpha >= 0;
    }

    static void Remove(Picture shown)
    {
        // The overlay owns the texture it loaded in Add, so it goes together with the picture.
        shown.Texture?.Destroy();
        shown.Owner.Destroy();
    }

    /// <summary>
    /// Edge 1 is the top and 0 the bottom. Anchors and pivot lie on that edge, so a greater height
    /// grows inwards, and the anchors at 0 and 1 across keep the full width with a size delta of 0.
    /// </summary>
    Picture Bar(string name, int edge)
    {
        var rect = ZyrUi.Rect(root, name);
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta) = (new(0, edge), new(1, edge), new(0.5f, edge), default);
        return rect.Owner.Add<Picture>(static bar => (bar.Color, bar.TakesTouches, bar.IsEnabled) = (new(0, 0, 0, 1), false, false));
    }

    /// <summary>Escape and Enter would else answer questions that nobody sees.</summary>
    sealed class Keys : OpenWindow
    {
        protected internal override bool TakeEscape() => true;
        protected internal override bool TakeEnter() => true;
    }
}
