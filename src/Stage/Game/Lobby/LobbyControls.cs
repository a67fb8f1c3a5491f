using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Makes the controls of the lobby's layouts show and do something. What isn't there is left alone.</summary>
public static class LobbyControls
{
    /// <summary>The control's text, made when it has none. One that is too tall runs on below.</summary>
    public static PcText LabelOf(UiRect control)
    {
        var label = control.Owner.GetBelow<PcText>(inactiveToo: true);
        if (label == null)
        {
            label = ZyrUi.Label(control, "", PcLayoutBuilder.FontSize(1), Alignment.UpperLeft, Vector4.One);
            label.Rect.Fill();
            label.Owner.Get<LayoutElement>()!.Ignore = true;
        }
        (label.RichText, label.CutsHeight) = (false, false);
        return label;
    }

    public static void Paragraph(PcWindow? window, string name, string? text)
    {
        if (window?[name] is { } control)
            Paragraph(control, text);
    }

    /// <summary>Shows a text that may be longer than a line.</summary>
    public static void Paragraph(UiRect? control, string? text)
    {
        if (control == null)
            return;
        if (control.Owner.Has<PcTextList>(out var list))
        {
            list.SetText(text, list.DefaultColor);
            return;
        }
        var label = LabelOf(control);
        (label.Wrap, label.Text) = (true, text ?? "");
    }

    /// <param name="limit">Most characters.</param>
    public static InputField? Edit(UiRect? control, int limit, bool password)
    {
        var edit = control?.Owner.Get<PcEdit>() ?? PcEdit.Create(control, null, null, 0, Alignment.MiddleLeft, Vector4.One, 1);
        if (edit == null)
            return null;
        (edit.Limit, edit.Password) = (Math.Max(limit, 1), password);
        return edit.Field;
    }

    /// <summary>Shows the left part of a gauge's picture.</summary>
    /// <param name="fraction">0 to 1 of the width that the gauge had at first.</param>
    public static void Gauge(UiRect? control, float fraction)
    {
        if (control == null || !control.Owner.Has<Picture>(out var picture))
            return;
        var full = control.Owner.Get<LobbyGaugeWidth>() ?? control.Owner.Add<LobbyGaugeWidth>(gauge => gauge.Width = control.Size.X);
        fraction = float.IsNaN(fraction) ? 0 : Math.Clamp(fraction, 0, 1);
        control.Size = control.Size with { X = MathF.Round(fraction * full.Width) };
        (picture.Part, picture.IsEnabled) = (new(0, 0, fraction, 1), fraction > 0);
    }

    public static Button? Click(PcWindow? window, string name, Action? onClick)
    {
        var button = window?.Button(name);
        if (button != null && onClick != null)
            button.Clicked += onClick;
        return button;
    }

    /// <summary>Gives a button another picture, with those of its states.</summary>
    public static void SetButtonPicture(Button? button, string? ddj)
    {
        if (ZyrUiTextures.Sprite(ddj) != null)
            PcLayoutBuilder.ChangePicture(button, ddj, focusStays: true);
    }

    /// <summary>Darkens what lies behind a control; touches pass through.</summary>
    public static Graphic Black(UiRect control, float alpha)
    {
        var picture = control.Owner.Get<Graphic>() ?? control.Owner.Add<Picture>();
        (picture.Color, picture.TakesTouches) = (new(0, 0, 0, Math.Clamp(alpha, 0, 1)), false);
        return picture;
    }

    public static void ClearChildren(UiRect? control)
    {
        while (control?.Owner.Children is [.., var last])
            last.Destroy();
    }

    public static PcText Line(UiRect parent, string? text, Alignment align, float x, float y, float w, float h, Vector4 color, float scale)
    {
        var label = PcLayoutBuilder.AddText(parent, text, x, y, w, h, align, color, scale);
        label.RichText = false;
        return label;
    }
}

/// <summary>How wide a full gauge is, in units.</summary>
public sealed class LobbyGaugeWidth : Component
{
    public float Width { get; set; }
}
