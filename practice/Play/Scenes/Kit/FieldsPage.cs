/*
 * Stacks five text fields in one window, each made by Add with a different kind of text or
 * behaviour, and tells through Say what was sent or tapped. Build fills edits in the order of the
 * calls, and Step then focuses one by its index and puts up a grey board in place of a phone's
 * keyboard.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Scenes.Kit;

/// <summary>Fields to type in, with the on-screen keyboard of a phone.</summary>
public sealed class FieldsPage : KitPage
{
    readonly List<PcEdit> edits = [];
    UiRect? keyboard;

    public override string Name => "fields";
    /// <summary>
    /// One picture comes before the board of frame 40 and one after it.
    /// </summary>
    public override IReadOnlyList<int> Pictures => [30, 90];

    protected override void Build()
    {
        SoftKeyboardLift.Install();
        var window = Window("Fields", 10, 300, 300, 220);
        Add(window, 46, "Text", "Ada, שלום ที่นี่ ดี!");
        // Add has already set the text when Numeric is switched on, so "12a34" goes in while the
        // field is still an ordinary one.
        Add(window, 74, "Digits", "12a34").Numeric = true;
        Add(window, 102, "Password", "secret").Password = true;
        Add(window, 130, "Arabic", "مرحبا ที่นี่ดี Ada 12");
        var tap = Add(window, 158, "Tap", "no typing here");
        tap.TapInstead = edit => Say($"Tapped \"{edit.Text}\"");
        Text(window, "Enter sends, Escape leaves", 24, 188, 250, 12, color: Dim);
    }

    public override void Step(int frame)
    {
        // Index 3 is the "Arabic" field; a field added before it in Build would take the focus
        // instead.
        if (frame == 10)
            edits[3].FocusAtEnd();
        // The keyboard of a phone, played by a grey board.
        if (frame != 40 || !SoftKeyboard.Supported)
            return;
        // The 0.4 must match the anchor of the board below, or the reported height and the drawn
        // board would differ. With no field being typed in, the height is 0.
        SoftKeyboard.Measure = () => edits.Exists(static edit => edit.Field.IsTyping) ? Engine.Interface.Canvas.ScreenSize.Y * 0.4f : 0;
        keyboard = ZyrUi.Anchor(ZyrUi.Rect(Canvas, "Keyboard"), new(0, 0), new(1, 0.4f), default, default);
        keyboard.Owner.Add<Picture>(static board => board.Color = new(0.2f, 0.22f, 0.25f, 1));
    }

    PcEdit Add(UiRect window, float y, string name, string text)
    {
        Text(window, name, 24, y, 70, 22);
        var place = PcLayoutBuilder.Place(window, name, 96, y, 180, 22, Scale);
        // The tile lies 3 pixels inside the frame on each side: 180 - 6 = 174 and 22 - 6 = 16.
        PcLayoutBuilder.Tile(PcLayoutBuilder.Place(place, "Inside", 3, 3, 174, 16, Scale), @"interface\ifcommon\bg_tile\com_bg_tile_e.ddj", Scale);
        PcLayoutBuilder.Frame8(place, @"interface\ifcommon\com_blacksquare_", Scale);
        var edit = PcEdit.Create(place, null, [8, 0, 8, 0], 0, Alignment.MiddleLeft, Pale, Scale)!;
        edit.Text = text;
        edit.Submitted += sent => Say($"Sent \"{sent}\"");
        edits.Add(edit);
        return edit;
    }
}
