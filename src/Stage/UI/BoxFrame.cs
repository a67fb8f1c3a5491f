using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>What all boxes have: a ground, a frame, a title and a strip to drag them by. All sizes are desktop pixels.</summary>
sealed class BoxFrame
{
    public const string LayoutFile = "ifmessagebox.txt";

    const int GroundInset = 2 * MessageBoxLayout.TileX, GroundAround = 56, TitleInset = 21;

    public static readonly Vector4 Pale = new(254 / 255f, 251 / 255f, 216 / 255f, 1);

    readonly UiRect ground, titleRoom, drag;
    readonly float scale;

    /// <param name="pictures">The common path of the frame's pictures.</param>
    public BoxFrame(UiRect box, InterfaceRegistry? ui, float scale, string pictures = FramedBox.FramePictures)
    {
        (Box, this.scale) = (box, scale);
        // What lies behind the box must not feel touches on it.
        box.Owner.Add<Picture>(static clear => clear.Color = default);
        ground = PcLayoutBuilder.Place(box, "GDR_MSGBOX_BG", 0, 0, 1, 1, scale);
        PcLayoutBuilder.Tile(ground, PcLayoutBuilder.OwnSection(ui, LayoutFile)?.Find("GDR_MSGBOX_BG")?.Ddj ?? PcLayoutBuilder.GroundTile, scale);
        PcLayoutBuilder.Frame8(ZyrUi.Fill(ZyrUi.Rect(box, "Frame")), pictures, scale);
        Title = PcLayoutBuilder.AddText(box, "", 0, 0, 0, 0, Alignment.UpperCenter, Vector4.One, scale);
        titleRoom = Title.Rect.ParentRect!;
        titleRoom.Owner.Name = "Title";
        drag = PcLayoutBuilder.Place(box, "Drag", 0, 0, 0, 0, scale);
        drag.Owner.Add<Picture>(static clear => clear.Color = default);
        drag.Owner.Add<PcDragArea>().Window = box;
    }

    public UiRect Box { get; }
    public PcText Title { get; }

    /// <summary>The colour of a control's texts in the boxes' layout; white without it.</summary>
    public static Vector4 ColorOf(IfControl? control) => control == null ? Vector4.One : PcLayoutBuilder.Color(control.FontColor);

    public void Resize(float width, float height)
    {
        Box.SizeDelta = PcLayoutBuilder.Snap(new(width * scale, height * scale));
        PcLayoutBuilder.Move(ground, MessageBoxLayout.TileX, MessageBoxLayout.TileY, width - GroundInset, height - GroundAround, scale);
        PcLayoutBuilder.Move(titleRoom, MessageBoxLayout.TitleX, MessageBoxLayout.TitleY, width - TitleInset, MessageBoxLayout.TitleHeight, scale);
        PcLayoutBuilder.Move(drag, MessageBoxLayout.TitleX, 0, width - TitleInset, MessageBoxLayout.DragHeight, scale);
    }

    /// <summary>A text button that looks as a control of the boxes' layout.</summary>
    public FrameButton Button(UiRect parent, IfSection? layout, string name, Action pressed)
    {
        var button = PcLayoutBuilder.TextButton(parent, "", 0, 0, MessageBoxLayout.ButtonWidth, MessageBoxLayout.ButtonHeight, scale, pressed);
        button.Owner.Name = name;
        var label = button.Owner.GetBelow<PcText>(inactiveToo: true)!;
        label.Color = layout?.Find(name) is { } control ? ColorOf(control) : Pale;
        return new(button, label, scale);
    }
}

sealed record FrameButton(Button Button, PcText Label, float Scale)
{
    public void Move(int x, int y) =>
        PcLayoutBuilder.Move((UiRect)Button.Transform, x, y, MessageBoxLayout.ButtonWidth, MessageBoxLayout.ButtonHeight, Scale);
}
