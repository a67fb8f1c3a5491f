/*
 * Turns the records of a control file into a window with its controls. BuildNif walks the list
 * once: the first record becomes the root and is only drawn, and each later one goes into the
 * control that its ParentId names, so a parent must come before its children. AddNif lets
 * BuildNifWorking make controls that react, such as edits and scroll bars, and falls back to
 * DrawNif for pictures, buttons and captions. Register then makes the result findable by name and
 * id, and PcDrawnRows.Fit runs last, over the controls placed.
 */
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

// Builds windows from control files (.2dt), whose records place everything in the window's own space.
public static partial class PcLayoutBuilder
{
    /// <summary>
    /// Text box line heights outside 1 to MostRowHeight give way to ListRowHeight. A control at
    /// depth MaxNifNesting takes no others into it.
    /// </summary>
    const int MostRowHeight = 1000, MaxNifNesting = 32;

    /// <summary>Name of windows whose file gives them none.</summary>
    public const string Nameless = "nif";

    /// <summary>
    /// Builds the window that the first record describes, with the others in it. Controls are named "#" and their id;
    /// those in other controls also by both, as in "#3/#5".
    /// </summary>
    public static PcWindow BuildNif(UiRect parent, IReadOnlyList<Ui2dtControl>? records, Func<string, string?>? text, float scale)
    {
        var first = records is { Count: > 0 } ? records[0] : null;
        var root = ZyrUi.Rect(parent, first is { Class: not "" } ? first.Class : Nameless);
        var window = new PcWindow { Root = root, Scale = scale };
        var layout = root.Owner.Add<BuiltLayout>(layout => layout.Scale = scale);
        root.Hang(new(0, 1), default, default);
        // Without records the caller still gets a window, whose root has no size and no controls.
        if (first == null)
            return window;
        if (IsSane(first.Width, first.Height))
            root.SizeDelta = Snap(new(first.Width * scale, first.Height * scale));

        var built = new Dictionary<int, (UiRect Rect, Ui2dtControl Record, int Depth)>();
        var placed = new List<PcDrawnRows.Placed>(records!.Count);
        foreach (var record in records)
        {
            var rect = root;
            var host = (Rect: root, Record: first, Depth: 0);
            try
            {
                // A throw in here costs one record only: the catch logs it and the loop goes on
                // with the next.
                if (!IsSane(record.X, record.Y, record.Width, record.Height))
                    throw new FormatException("it lies beyond any screen");
                if (record == first)
                    DrawNif(root, record, text, scale);
                else
                {
                    // ParentId 0, or an id not built so far, leaves the root as host. Children of
                    // a refused record thus land directly in the window, yet at their right place,
                    // because offsets are taken from whichever host is used.
                    if (record.ParentId != 0 && built.TryGetValue(record.ParentId, out var above))
                        host = above.Depth < MaxNifNesting ? above : throw new FormatException("it lies too deep in other controls");
                    rect = AddNif(host.Rect, host.Record, record, text, scale);
                    layout.Alignments[rect] = AnchorOf(record);
                    placed.Add(new(rect, record.X - host.Record.X, record.Y - host.Record.Y, record.Width, record.Height, null, record.X, record.Y));
                }
            }
            catch (Exception failure)
            {
                Log.Warning($"[ZyrMobile] 2dt control {record}: {failure.Message}");
                // The root must outlive a failed first record, since later controls hang on it.
                if (rect != root)
                    rect.Owner.Destroy();
                continue;
            }
            Register(window, record, host.Record == first ? null : host.Record, rect, isFirst: record == first);
            // A repeated id replaces the earlier entry, so children join the latest control before
            // them, while ById keeps the first. The root and the controls without a known parent
            // have depth 1.
            built[record.Id] = (rect, record, host.Depth + 1);
        }
        PcDrawnRows.Fit(placed, scale);
        return window;
    }

    /// <summary>The common path of a bar's pictures, one of which is given.</summary>
    public static string NifBarPrefix(string? picture)
    {
        // Cuts after the last underscore: "bar_left.ddj" gives "bar_". A path with another ending,
        // or without an underscore, comes back whole, and null as empty.
        if (picture == null || !picture.EndsWith(PictureEnding, StringComparison.Ordinal))
            return picture ?? "";
        var end = picture.LastIndexOf('_');
        return end < 0 ? picture : picture[..(end + 1)];
    }

    /// <summary>A record's 0xRRGGBB as a colour.</summary>
    static Vector4 RecordTextColor(uint rgb) => ZyrUi.Argb(0xFF000000 | rgb);

    /// <summary>
    /// Bits 8 to 15 of the flags say where the text stands across, bits 16 to 23 where it stands
    /// down. Flags 0x010200 give 2 and 1, hence alignment 2 + 3 * 1 = 5; Anchor limits larger
    /// numbers to 2.
    /// </summary>
    static Alignment AnchorOf(Ui2dtControl record) => Anchor((int)(record.Flags >> 8 & 255), (int)(record.Flags >> 16 & 255));

    static void Register(PcWindow window, Ui2dtControl record, Ui2dtControl? above, UiRect rect, bool isFirst)
    {
        // The name must be chosen before ById takes the id below, or every nested control would
        // look like a repeated one.
        var name = $"#{record.Id}";
        // An id that comes again in another control stands for the first one alone.
        if (above != null && window.ById.ContainsKey(record.Id))
            name = $"#{above.Id}/#{record.Id}";
        window.Controls[name] = rect;
        // Uses the file's ParentId, so children of the first record get a double name too, though
        // they come here without a control above.
        if (!isFirst && record.ParentId != 0)
            window.Controls.TryAdd($"#{record.ParentId}/#{record.Id}", rect);
        window.ById.TryAdd(record.Id, rect);
        if (!isFirst)
            rect.Owner.Name = record.Class == "" ? name : $"{name} {record.Class}";
    }

    static UiRect AddNif(UiRect host, Ui2dtControl origin, Ui2dtControl record, Func<string, string?>? text, float scale)
    {
        // Records count from the window's space, so the host's corner is taken off: x 120 in a
        // host at 100 becomes 20. The name "#" only lasts until Register sets the real one.
        var rect = Place(host, "#", record.X - origin.X, record.Y - origin.Y, record.Width, record.Height, scale);
        if (!BuildNifWorking(rect, record, text, scale))
            DrawNif(rect, record, text, scale);
        return rect;
    }

    /// <summary>
    /// False means that nothing was added to the rectangle, so that DrawNif can fill it.
    /// </summary>
    static bool BuildNifWorking(UiRect rect, Ui2dtControl record, Func<string, string?>? text, float scale)
    {
        var color = RecordTextColor(record.TextColor);
        // Null instead of an empty path lets the usual pictures below step in.
        var picture = record.Picture2 == "" ? null : record.Picture2;
        switch (record.Kind)
        {
            case Ui2dtKind.Edit:
                PcEdit.Create(rect, picture, null, record.FontIndex, Alignment.MiddleLeft, color, scale);
                return true;
            case Ui2dtKind.TextBox:
                var rowHeight = record.LineHeight is >= 1 and <= MostRowHeight ? record.LineHeight : ListRowHeight;
                var list = PcTextList.Create(rect, record.FontIndex, Alignment.UpperLeft, scale, rowHeight)!;
                list.DefaultColor = color;
                if (Resolve(record.TextKey, text) is not "" and var shown)
                    list.SetText(shown, color);
                return true;
            case Ui2dtKind.CheckBox:
                var stem = picture ?? @"interface\ifcommon\com_checkbutton02_on.ddj";
                // Keeps everything up to the last underscore, so "com_checkbutton02_on.ddj" leads
                // to both "com_checkbutton02_off.ddj" and "com_checkbutton02_on.ddj".
                stem = stem[..(stem.LastIndexOf('_') is >= 0 and var end ? end + 1 : stem.Length)];
                PcCheck.Create(rect, $"{stem}off{PictureEnding}", $"{stem}on{PictureEnding}", scale)!.FitMark();
                return true;
            case Ui2dtKind.Combo:
                PcCombo.Create(rect, color, scale);
                return true;
            case Ui2dtKind.Scroll:
                PcScrollBar.CreateVertical(rect, null, scale);
                return true;
            case Ui2dtKind.Slider:
                PcScrollBar.CreateNifSlider(rect, picture ?? @"interface\recovery\re_selectbar.ddj", scale);
                return true;
            case Ui2dtKind.SpinButton:
                PcSpin.Create(rect, null, picture, pageNumbers: true, color, scale);
                return true;
            default:
                return false;
        }
    }

    static void DrawNif(UiRect rect, Ui2dtControl record, Func<string, string?>? text, float scale)
    {
        var picture = record.Picture != "" ? record.Picture : record.Picture2;
        // A path that ends in an underscore is the common start of several pictures, not a picture
        // itself.
        var isFrameSet = picture is [.., '_'];
        switch (record.Kind)
        {
            case Ui2dtKind.Tile:
                Tile(rect, picture, scale);
                break;
            case Ui2dtKind.Button or Ui2dtKind.Tab:
                // Buttons and tabs prefer the second picture, the other kinds handled by the
                // default case the first.
                NifButton(rect, record.Picture2 != "" ? record.Picture2 : picture);
                break;
            case Ui2dtKind.BarStatic:
                if (record.Picture2 != "")
                    Bar3(rect, NifBarPrefix(record.Picture2), scale);
                break;
            // A lattice with a single picture falls through to the default case and is drawn as a
            // plain one.
            case Ui2dtKind.Lattice when isFrameSet:
                Lattice(rect, picture, record.Width, record.Height, scale);
                break;
            default:
                if (isFrameSet)
                    Frame8(rect, picture, scale);
                else
                    NifPicture(rect, picture, record.Uv);
                break;
        }
        var shown = Resolve(record.TextKey, text);
        // Windows fill empty statics later.
        if (shown != "" || record.Kind is Ui2dtKind.BarStatic or Ui2dtKind.Static)
            Caption(rect, shown, FontSize(scale), AnchorOf(record), RecordTextColor(record.TextColor));
    }

    static void NifPicture(UiRect rect, string picture, float[] uv)
    {
        if (ZyrUiTextures.Get(picture) is not { } texture)
            return;
        // Of the corner values, 0 is left, 1 top, 2 right and 7 bottom, the same ones that UvRect
        // reads; it also turns them to count from below.
        var isWhole = uv[0] == 0 && uv[1] == 0 && uv[2] == 1 && uv[7] == 1;
        rect.Owner.Add<Picture>(shown => (shown.Texture, shown.TakesTouches, shown.Part) = (texture, false, isWhole ? Area.One : UvRect(uv)));
    }

    static void NifButton(UiRect rect, string picture)
    {
        var shown = rect.Owner.Add<SpritePicture>();
        var button = rect.Owner.Add<PcButton>(button => button.Target = shown);
        rect.Owner.Add<PcNifButton>();
        // Needs the button's target set above, which ShowStates casts. "_on" serves as the pressed
        // picture only where there is no "_press".
        ShowStates(button, picture, otherPress: "_on");
    }
}
