using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Small pieces that the pages and boxes of the character share.</summary>
public static partial class PageKit
{
    const string SelectPicture = @"interface\ifcommon\com_item_select.ddj";
    const float LeastScale = 0.01f;

    /// <summary>Adds a picture over a whole rectangle, hidden until it shows something.</summary>
    public static Picture Picture(UiRect parent, string name) =>
        ZyrUi.Fill(ZyrUi.Rect(parent, name)).Owner.Add<Picture>(static picture => (picture.TakesTouches, picture.IsEnabled) = (false, false));

    /// <summary>Shows a game picture, or nothing when there is none.</summary>
    public static void Show(Picture? picture, string? path)
    {
        if (!picture.Lives())
            return;
        picture.Texture = ZyrUiTextures.Get(path);
        picture.IsEnabled = picture.Texture != null;
    }

    /// <summary>Adds an invisible button over a control.</summary>
    public static Button Tap(UiRect rect, Action? tapped)
    {
        var area = ZyrUi.Fill(ZyrUi.Rect(rect, "Tap")).Owner;
        var clear = area.Add<Picture>(static clear => clear.Color = default);
        var button = area.Add<Button>(button => (button.Target, button.Transition) = (clear, Transition.None));
        if (tapped != null)
            button.Clicked += () => Handlers.Run(tapped, "to answer a tap on a page");
        return button;
    }

    /// <summary>Lets an icon be dragged onto the quick bar.</summary>
    /// <param name="entry">What the bar gets; null when nothing may be dragged now.</param>
    public static void DragToBar(Button? tap, Picture? icon, Func<(byte Kind, uint Data)?>? entry)
    {
        if (tap.Lives())
            IconDragHandle.ToBar(tap.Transform as UiRect, icon, entry);
    }

    /// <summary>Adds the glow of a selected row, hidden.</summary>
    public static Picture[] SelectGlow(UiRect rect)
    {
        // Twice, since one alone is hardly seen.
        Picture[] glow = [Picture(rect, "Select"), Picture(rect, "Select")];
        foreach (var picture in glow)
            picture.Texture = ZyrUiTextures.Get(SelectPicture);
        return glow;
    }

    public static void Glow(Picture[]? glow, bool on)
    {
        foreach (var picture in glow ?? [])
            if (picture.Lives())
                picture.IsEnabled = on && picture.Texture != null;
    }

    /// <summary>Fills the place holders of a game text.</summary>
    public static string Printf(string? format, params ReadOnlySpan<object?> args) => GameTextFormat.Fill(format, args.ToArray());

    /// <summary>Height that a text wants, in desktop pixels.</summary>
    public static float Height(Label? label, float scale) =>
        label.Lives() ? MathF.Ceiling(label.PreferredHeight / Math.Max(scale, LeastScale)) : 0;

    public static void Set(Label? label, string? text)
    {
        if (label.Lives() && label.Text != (text ?? ""))
            label.Text = text ?? "";
    }
}
