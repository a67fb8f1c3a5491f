using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

public static partial class PcLayoutBuilder
{
    /// <summary>How deep controls may be made of other controls.</summary>
    public const int MaxNesting = 4;

    /// <summary>No real control lies further out, or is larger, in desktop pixels.</summary>
    const int FarthestPixel = 32_767;

    /// <summary>Builds one section of a layout file. What is missing stays empty; the window's root always exists.</summary>
    /// <param name="text">Gives the texts of keys.</param>
    /// <param name="scale">Units of a desktop pixel.</param>
    /// <param name="ground">
    /// Whether clicks beside the controls end here, as on a window. Inside of a window they do so anyway; what covers the
    /// whole screen lets them through.
    /// </param>
    public static PcWindow Build(UiRect parent, InterfaceRegistry registry, string? file, string? section, Func<string, string?>? text, float scale,
        bool ground = true)
    {
        var root = ZyrUi.Rect(parent, file == null ? "window" : Path.GetFileNameWithoutExtension(file.Replace('\\', '/')));
        root.Hang(new(0, 1), default, default);
        var window = new PcWindow { Root = root, Scale = scale, Name = $"{root.Owner.Name} ({section})" };
        root.Owner.Add<BuiltLayout>(layout => layout.Scale = scale);
        if (ground && !StopsTouches(parent))
            root.Owner.Add<Picture>(static clear => clear.Color = default);
        if (registry.Layout(file)?.Section(section) is not { Controls: { Count: > 0 } controls })
            return window;
        var placed = new LayoutBuild(window, registry, text).Add(root, controls);
        PcDrawnRows.FitSections(parent, file!, placed, scale);
        return window;
    }

    static bool StopsTouches(UiRect from)
    {
        for (var rect = from; rect != null; rect = rect.ParentRect)
            if (rect.Owner.Get<Graphic>() is { TakesTouches: true })
                return true;
        return false;
    }

    /// <summary>Shows a button's picture and, where the game has them, those of its states.</summary>
    /// <param name="focusStays">A tapped button goes on looking focused until another one is.</param>
    /// <returns>False without a picture: the button can't be seen but used.</returns>
    internal static bool ShowStates(Button button, string? ddj, bool focusStays = true, string otherPress = "_press")
    {
        var picture = (SpritePicture)button.Target!;
        picture.Sprite = ZyrUiTextures.Sprite(ddj);
        if (picture.Sprite == null)
        {
            picture.Color = default;
            return false;
        }
        // The layout may have had no picture.
        if (picture.Color == default)
            picture.Color = Vector4.One;
        var stem = Stem(ddj!);
        var states = new StateSprites(State("_focus"), State("_press") ?? State(otherPress), null, State("_disable"));
        if (states != default)
            (button.StateSprites, button.Transition) = (states with { Selected = focusStays ? states.Highlighted : picture.Sprite }, Transition.SpriteSwap);
        return true;

        Sprite? State(string state) => ZyrUiTextures.Sprite(stem + state + PictureEnding);
    }

    /// <summary>Gives a built button another picture and those of its states, or none.</summary>
    internal static void ChangePicture(Button? button, string? ddj, bool focusStays)
    {
        if (button?.Target is not SpritePicture picture)
            return;
        (button.Transition, button.StateSprites, picture.Color) = (Transition.None, default, Vector4.One);
        ShowStates(button, ddj, focusStays);
    }

    /// <summary>Refuses places that only damaged files have: their sizes would ask for any amount of work.</summary>
    internal static bool IsSane(params ReadOnlySpan<int> place) => !place.ContainsAnyExceptInRange(-FarthestPixel, FarthestPixel);

    /// <summary>The colour that a layout gives as alpha, red, green and blue.</summary>
    internal static Vector4 Color(ReadOnlySpan<int> argb) => new Vector4(argb[1] & 255, argb[2] & 255, argb[3] & 255, argb[0] & 255) / 255;

    /// <summary>A caption over a whole control.</summary>
    internal static PcText Caption(UiRect control, string shown, int size, Alignment alignment, Vector4 color, Margins inset = default)
    {
        // No layout group ever places it, so it needs less than other labels.
        var rect = ZyrUi.Rect(control, "Label");
        rect.Fill(inset);
        return rect.Owner.Add<PcText>(label => (label.Font, label.Text, label.Size, label.Alignment, label.Color, label.Wrap, label.TakesTouches) =
            (ZyrUi.Font, shown, size, alignment, color, false, false));
    }
}
