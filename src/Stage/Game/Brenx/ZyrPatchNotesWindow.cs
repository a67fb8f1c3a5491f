using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The server's notes on a sheet of paper.</summary>
public sealed class ZyrPatchNotesWindow(WindowContext context, PatchNotesBook book) : GameWindow(context)
{
    public const int Width = 376, Height = 384;

    const int LineHeight = 23;
    const string Guide = @"interface\guide\gd_";

    static readonly Vector4 ink = new(0, 0, 0, 1);

    PcText title = null!;
    PcTextList text = null!;

    protected override WindowFit? Centred => WindowPlacement.BrenxFit;

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "Patch notes", null, Width, Height, "", scale);
        var body = PcLayoutBuilder.Place(frame.Root, "Body", 0, 0, Width, Height, scale);
        PcLayoutBuilder.AddPicture(body, "Paper", Guide + "paper.ddj", 0, 0, Width, Height, scale);
        PcLayoutBuilder.AddPicture(body, "Title bar", @"interface\quest\qst_subwindow_title.ddj", 21, 31, 336, 28, scale);
        text = PcLayoutBuilder.AddTextList(body, "Text", 30, 74, 290, 247, scale, Alignment.UpperLeft, LineHeight);
        text.DefaultColor = ink;
        text.MaxLines = PatchNotesProtocol.MaxLines;
        PcLayoutBuilder.AddPicture(body, "Scroll line", Guide + "scroll_line.ddj", 336, 77, 12, 244, scale);
        var scroll = PcLayoutBuilder.AddScrollBar(body, Context.Layouts, "Scroll", 334, 90, 210, scale);
        ZyrQuestDetailWindow.Dress((UiRect)scroll.Transform);
        scroll.Bind(text);

        // The strip to drag by, the title and the close button stand on the paper.
        title = frame.Text("Title")!;
        var caption = frame["Title"]!;
        PcLayoutBuilder.Move(caption, 36, 40, 306, PcLayoutBuilder.TitleBoxHeight, scale);
        PcLayoutBuilder.Move(frame["Drag"], 0, 0, Width, 60, scale);
        PcLayoutBuilder.Move(frame["Close"], 330, 38, 16, 16, scale);
        foreach (var part in new[] { frame["Drag"], caption, frame["Close"] })
            part!.Owner.Index = int.MaxValue;
        return frame;
    }

    protected override void Redraw(PcWindow window)
    {
        title.Text = book.Title;
        text.Clear();
        foreach (var line in PatchNotesProtocol.Lines(book.Text))
            text.AddLine(line);
        text.ScrollTo(0);
    }
}
