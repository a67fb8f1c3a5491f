using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Lets the player choose of which great monsters he hears when they come, among those that were heard of.</summary>
/// <param name="name">Of a monster by its reference id; empty when the game files have none.</param>
public sealed class UniqueFilterWindow(WindowContext context, UniqueAlertFilter filter, Func<uint, string> name) : GameWindow(context)
{
    const int Width = 240, Height = 242, Rows = 7, ListX = 21, ListY = 46, RowY = 21, RowStep = 23, RowWidth = 182, RowHeight = 24;
    const string FrameDdj = @"interface\messagebox\msgbox2_window_", TileDdj = @"interface\ifcommon\bg_tile\com_bg_tile_b.ddj";
    const string SquareDdj = @"interface\ifcommon\com_blacksquare_", SquareTileDdj = @"interface\ifcommon\bg_tile\com_bg_tile_e.ddj";
    const string HeaderDdj = @"interface\ifcommon\com_bar02_", GilDdj = @"interface\guild\gil_shape.ddj", RowDdj = @"interface\ifcommon\com_bar01_";
    const string CheckOff = @"interface\ifcommon\com_checkbutton.ddj", CheckOn = @"interface\ifcommon\com_checkbutton_on.ddj";

    readonly Row[] rows = new Row[Rows];
    RowScroll scroll = null!;

    protected override WindowFit? Centred => WindowPlacement.BrenxFit;
    protected override long Revision => filter.Version;

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "CIFPGameSettingUniquesFilter", FrameDdj, Width, Height, "Select Uniques", scale);
        var content = PcLayoutBuilder.Place(frame.Root, "Content", 0, 0, Width, Height, scale);
        BrenxTitleUi.Tile(content, "Tile", TileDdj, 16, 40, 208, 186, scale);
        BrenxTitleUi.Frame(content, "Square", SquareDdj, 17, 42, 204, 192, scale);
        BrenxTitleUi.Tile(content, "Square tile", SquareTileDdj, 21, 46, 196, 184, scale);
        var list = PcLayoutBuilder.Place(content, "List", ListX, ListY, 196, 200, scale);
        PcLayoutBuilder.Bar3(PcLayoutBuilder.Place(list, "Header", 0, 0, 183, RowHeight, scale), HeaderDdj, scale);
        BrenxTitleUi.Picture(list, "Gil shape", GilDdj, 183, 0, 15, 24, scale);
        var bar = PcLayoutBuilder.AddScrollBar(list, Context.Layouts, "Scroll", 182, 53, 67, scale);
        bar.TakeWheel(list);
        scroll = new(bar, Rows, Changed);
        for (var i = 0; i < Rows; i++)
            rows[i] = new(this, list, i, scale);
        PcLayoutBuilder.OverFrame(frame, content);
        return frame;
    }

    protected override void Redraw(PcWindow window)
    {
        scroll.Fit(filter.Seen.Count);
        for (var i = 0; i < Rows; i++)
            rows[i].Show(scroll.Top + i is var at && at < filter.Seen.Count ? filter.Seen[at] : 0);
    }

    /// <summary>One of the monsters, with a box that is ticked while the player wants to hear of it.</summary>
    sealed class Row
    {
        readonly UniqueFilterWindow window;
        readonly Picture check;
        readonly PcText text;
        uint id;

        public Row(UniqueFilterWindow window, UiRect list, int index, float scale)
        {
            this.window = window;
            var rect = PcLayoutBuilder.Place(list, $"Row {index}", 0, RowY + RowStep * index, RowWidth, RowHeight, scale);
            PcLayoutBuilder.Bar3(rect, RowDdj, scale);
            check = BrenxTitleUi.Picture(rect, "Check", null, 8, 6, 16, 16, scale);
            text = BrenxTitleUi.Text(rect, "", Alignment.MiddleLeft, 32, 8, 148, 11, Vector4.One, scale);
            BrenxTitleUi.Touch(rect, "Touch", 8, 6, 16, 16, scale, () =>
            {
                if (id != 0)
                    window.Toggle(id);
            });
        }

        public void Show(uint shown)
        {
            id = shown;
            text.Text = id == 0 ? "" : window.NameOf(id);
            BrenxTitleUi.SetPicture(check, id == 0 ? null : window.IsChosen(id) ? CheckOn : CheckOff);
        }
    }

    bool IsChosen(uint id) => filter.In(id);
    void Toggle(uint id) => filter.Set(id, !filter.In(id));
    string NameOf(uint id) => name(id) is { Length: > 0 } known ? known : UniqueAlertFilter.FallbackName(id);
}
