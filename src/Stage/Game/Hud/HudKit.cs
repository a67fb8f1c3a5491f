using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Builds and fills what panels of the HUD are made of. Places and sizes are HUD units from the parent's top left;
/// on the screen they are whole pixels.
/// </summary>
public sealed class HudKit(float scale, InterfaceRegistry? registry)
{
    const int SmallestFont = 12, FontStep = 2, LargestFontIndex = 3;
    const string PictureEnding = ".ddj";

    readonly List<(PcText Label, Func<Func<string, string?>, string> Text)> keyed = [];
    Func<string, string?>? texts;

    /// <summary>Canvas units of a HUD unit.</summary>
    public float Scale { get; } = scale;
    public InterfaceRegistry? Registry { get; } = registry;

    /// <summary>Takes the game's texts from now on, also for labels that are there already.</summary>
    public void UseTexts(Func<string, string?>? text)
    {
        texts = text;
        foreach (var (label, its) in keyed)
            if (!label.Gone)
                label.Text = its(Resolve);
    }

    public string? Text(string? key, string? fallback) =>
        key != null && Handlers.Ask(texts, key, null, "to give a text") is { Length: > 0 } text ? text : fallback;

    /// <summary>The game's text of a key, for those who want a plain look-up.</summary>
    public string? Resolve(string key) => Text(key, null);

    /// <summary>What the game's own layout says of a panel of the world; null when it has none of that name.</summary>
    public IfControl? Ginterface(string name) => PcLayoutBuilder.OwnSection(Registry, "ginterface.txt")?.Find(name);

    /// <summary>Keeps a label at a game text, whenever that arrives.</summary>
    public void Keyed(PcText? label, string key, string? fallback, string prefix = "") => Named(label, texts => prefix + (texts(key) ?? fallback));

    /// <summary>The same for a text that rules choose.</summary>
    /// <param name="text">Gets the game's texts by their keys.</param>
    public void Named(PcText? label, Func<Func<string, string?>, string> text)
    {
        if (!label.Lives())
            return;
        keyed.RemoveAll(static each => each.Label.Gone);
        keyed.Add((label, text));
        label.Text = text(Resolve);
    }

    /// <param name="y">Away from the anchor: down from the upper half of the parent, up from the lower one.</param>
    public UiRect Window(UiRect parent, string name, Vector2 anchor, Vector2 pivot, float x, float y, float w, float h, bool blocksTouches)
    {
        var window = ZyrUi.Rect(parent, name);
        (window.AnchorMin, window.AnchorMax, window.Pivot) = (anchor, anchor, pivot);
        window.AnchoredPosition = Snap(new Vector2(x, anchor.Y >= 0.5f ? -y : y) * Scale);
        Size(window, w, h);
        if (blocksTouches)
            window.Owner.Add<Picture>(static clear => clear.Color = default);
        return window;
    }

    /// <param name="fontIndex">0 to 3, from small to large.</param>
    public PcText Label(UiRect parent, string? text, float x, float y, float w, float h, Alignment align, Vector4 color, int fontIndex)
    {
        var label = PcLayoutBuilder.AddText(parent, text, x, y, w, h, align, color, Scale);
        label.Size = (int)MathF.Round(Scale * (SmallestFont + FontStep * Math.Clamp(fontIndex, 0, LargestFontIndex)));
        Shade(label);
        return label;
    }

    public void Move(UiRect? rect, float x, float y)
    {
        if (rect is not { Owner.Gone: false })
            return;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new(0, 1);
        rect.AnchoredPosition = Snap(new Vector2(x, -y) * Scale);
    }

    public void Place(UiRect? rect, float x, float y, float w, float h)
    {
        Move(rect, x, y);
        Size(rect, w, h);
    }

    public void Size(UiRect? rect, float w, float h)
    {
        if (rect is { Owner.Gone: false })
            rect.SizeDelta = Snap(new Vector2(w, h) * Scale);
    }

    /// <summary>Runs what belongs to a button; a failure is logged and ends only that.</summary>
    public static void Guard(Action? action) => Handlers.Run(action, "to answer a button");

    /// <summary>Whole pixels, halves to the even one.</summary>
    public static Vector2 Snap(Vector2 v) => new(MathF.Round(v.X), MathF.Round(v.Y));

    public static Vector4 Argb(uint argb) => ZyrUi.Argb(argb);

    /// <summary>The colour as tags in texts write it.</summary>
    public static string Hex(uint argb) => (argb & 0xFFFFFF).ToString("X6", CultureInfo.InvariantCulture);

    public static UiRect? Child(UiRect? parent, string name) => parent is { Owner.Gone: false } ? parent.Owner.Find(name)?.Transform as UiRect : null;

    /// <summary>Gives a label its shadow, once.</summary>
    public static void Shade(PcText? label)
    {
        if (label.Lives() && label.Owner.Get<Shadow>() == null)
            ZyrUi.Shade(label, 0.85f);
    }

    /// <summary>Shows a game picture on a control, or nothing when there is no such picture.</summary>
    /// <param name="touchable">The picture takes presses, instead of leaving them to what lies behind it.</param>
    public static Picture? SetPicture(UiRect? rect, string? ddj, bool touchable = false)
    {
        if (rect is not { Owner.Gone: false })
            return null;
        var picture = Own<Picture>(rect, "Picture");
        (picture.TakesTouches, picture.Texture) = (touchable, ZyrUiTextures.Get(ddj));
        picture.IsEnabled = picture.Texture != null;
        return picture;
    }

    /// <summary>Lays a part of a game picture over a control; null when there is no such picture.</summary>
    /// <param name="uv">The part's corners as layouts write them; fewer than 8 numbers mean all of it.</param>
    public static Picture? UvPicture(UiRect rect, string? ddj, float[]? uv)
    {
        if (ZyrUiTextures.Get(ddj) is not { } texture)
            return null;
        var frame = ZyrUi.Fill(ZyrUi.Rect(rect, "Frame")).Owner.Add<Picture>();
        (frame.Texture, frame.TakesTouches) = (texture, false);
        if (uv is { Length: >= 8 })
            frame.Part = PcLayoutBuilder.UvRect(uv);
        return frame;
    }

    /// <summary>Makes a control a button with the pictures of its states; without any it is clear and still takes taps.</summary>
    public static Button? MakeButton(UiRect? rect, string? ddj, Action? clicked)
    {
        if (rect is not { Owner.Gone: false })
            return null;
        var picture = Own<SpritePicture>(rect, "Button");
        var button = rect.Owner.Get<Button>() ?? rect.Owner.Add<Button>();
        button.Target = picture;
        if (ZyrUiTextures.Sprite(ddj) is { } sprite)
        {
            (picture.Sprite, picture.Color) = (sprite, Vector4.One);
            var name = ddj!.EndsWith(PictureEnding, StringComparison.OrdinalIgnoreCase) ? ddj[..^PictureEnding.Length] : ddj;
            var (focus, press) = (ZyrUiTextures.Sprite($"{name}_focus{PictureEnding}"), ZyrUiTextures.Sprite($"{name}_press{PictureEnding}"));
            if (focus != null || press != null)
                (button.StateSprites, button.Transition) = (new(focus, press, null, null), Transition.SpriteSwap);
        }
        else if (picture.Sprite == null)
            picture.Color = default;
        if (clicked != null)
            button.Clicked += () => Guard(clicked);
        return button;
    }

    // An object has one graphic: a control that shows something else gets a child for it.
    static T Own<T>(UiRect rect, string childName) where T : Graphic, new()
    {
        if (rect.Owner.Get<Graphic>() is { } graphic)
        {
            if (graphic is T own)
                return own;
            foreach (var child in rect.Owner.Children)
                if (child.Name == childName && child.Get<T>() is { } there)
                    return there;
            rect = ZyrUi.Fill(ZyrUi.Rect(rect, childName));
        }
        return rect.Owner.Add<T>();
    }
}
