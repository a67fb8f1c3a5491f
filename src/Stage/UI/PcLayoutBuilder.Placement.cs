using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>
/// Builds windows in desktop pixels: x and y from the top left, y downwards. A scale says how many units such a
/// pixel has; every edge comes to stand on a whole unit.
/// </summary>
public static partial class PcLayoutBuilder
{
    const string PictureEnding = ".ddj";

    /// <summary>Height in desktop pixels of every text that names no font.</summary>
    public static readonly int BaseFontPx = UiText.FontPixels(0);

    public static UiRect Place(UiRect parent, string name, float x, float y, float w, float h, float scale)
    {
        var rect = ZyrUi.Rect(parent, name);
        Place(rect, x, y, new(w, h), scale);
        return rect;
    }

    /// <summary>Rounds edges, not sizes: what touches in desktop pixels touches at every scale.</summary>
    public static void Place(UiRect rect, float x, float y, Vector2 size, float scale) => rect.Hang(new(0, 1),
        Snap(new(x * scale, -(y * scale))),
        Snap(new((x + size.X) * scale, (y + size.Y) * scale)) - Snap(new(x * scale, y * scale)));

    public static void Move(UiRect? rect, float x, float y, float w, float h, float scale)
    {
        if (rect != null)
            Place(rect, x, y, new(w, h), scale);
    }

    /// <summary>The nearest whole units, halves to the even one.</summary>
    public static Vector2 Snap(Vector2 v) => Canvas.Round(v);

    /// <summary>The text of a key; empty when there is none.</summary>
    /// <param name="text">May hand back the key for one that it doesn't know.</param>
    public static string Resolve(string? key, Func<string, string?>? text) =>
        !string.IsNullOrEmpty(key) && text?.Invoke(key) is { } found && found != key ? found : "";

    /// <summary>The alignment that a layout means with two numbers from 0 to 2.</summary>
    public static Alignment Anchor(int h, int v) => (Alignment)(Math.Clamp(h, 0, 2) + 3 * Math.Clamp(v, 0, 2));

    /// <summary>The part of a texture between a layout's corners, which count from the top.</summary>
    public static Area UvRect(float[] uv) => new(uv[0], 1 - uv[7], uv[2] - uv[0], uv[7] - uv[1]);

    /// <summary>The controls that a layout file gives its own window.</summary>
    public static IfSection? OwnSection(InterfaceRegistry? registry, string file) => registry?.Layout(file)?.Section("Create");

    /// <summary>The picture of a ticked check box whose empty one is known.</summary>
    public static string OnPicture(InterfaceRegistry? registry, string offDdj)
    {
        var usual = OwnSection(registry, "ifcheckbox.txt")?.Find("GDR_STATIC_SELECTED")?.Ddj ?? ZyrUiTextures.If("ifcommon", "com_checkbutton_on.ddj");
        if (ZyrUiTextures.Get(offDdj) is not { } off || ZyrUiTextures.Get(usual) is not { } on || off.Width >= on.Width && off.Height >= on.Height)
            return usual;
        // A box smaller than the usual mark has one of its own.
        if (!offDdj.Contains("_off", StringComparison.OrdinalIgnoreCase))
            return usual;
        var own = offDdj.Replace("_off", "_on", StringComparison.Ordinal);
        return ZyrUiTextures.Get(own) != null ? own : usual;
    }

    /// <summary>Font size in units of ordinary text.</summary>
    public static int FontSize(float scale) => ZyrUi.FontSize(BaseFontPx, scale);

    public static PcText AddText(UiRect parent, string? text, float x, float y, float w, float h, Alignment align, Vector4 color, float scale, string name = "Text")
    {
        var label = ZyrUi.Label(Place(parent, name, x, y, w, h, scale), text, FontSize(scale), align, color);
        label.Rect.Fill();
        label.Wrap = false;
        return label;
    }

    /// <summary>A picture, in its own size when none is given; null when the game has none of that path.</summary>
    public static Picture? AddPicture(UiRect parent, string name, string? ddj, float x, float y, float w, float h, float scale)
    {
        if (ZyrUiTextures.Get(ddj) is not { } texture)
            return null;
        if (w <= 0 || h <= 0)
            (w, h) = (texture.Width, texture.Height);
        return Place(parent, name, x, y, w, h, scale).Owner.Add<Picture>(picture => (picture.Texture, picture.TakesTouches) = (texture, false));
    }

    /// <summary>A button drawn from a picture and those of its states; one without a picture can't be seen but used.</summary>
    public static Button PictureButton(UiRect parent, string name, string? ddj, float x, float y, float w, float h, float scale)
    {
        var owner = Place(parent, name, x, y, w, h, scale).Owner;
        var picture = owner.Add<SpritePicture>();
        var button = owner.Add<Button>(button => button.Target = picture);
        ShowStates(button, ddj, focusStays: false);
        return button;
    }

    /// <summary>A picture's path without its ending, from which those of its states are made.</summary>
    internal static string Stem(string ddj) => ddj.EndsWith(PictureEnding, StringComparison.OrdinalIgnoreCase) ? ddj[..^PictureEnding.Length] : ddj;
}
