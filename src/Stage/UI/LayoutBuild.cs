using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>
/// Builds the controls of one window from its layout. A control that can't be built as it is written is left out or
/// drawn plainly, and named in the log once; the others stand.
/// </summary>
sealed class LayoutBuild(PcWindow window, InterfaceRegistry registry, Func<string, string?>? text)
{
    /// <summary>The most parts of parts in one window.</summary>
    const int MaxParts = 8192;

    const int MaxComplaints = 1024;
    const int RowHeight = 23; // of lists, in desktop pixels
    const int ScrollSide = 16, HorizontalTrack = 160, OptionTrack = 186;

    // Classes that need no layout file of their own.
    static readonly HashSet<string> plain = new(StringComparer.Ordinal)
    {
        "CIFStatic", "CIFButton", "CIFFrame", "CIFSubFrame", "CIFLattice", "CIFBarWnd", "CIFNormalTile", "CIFGauge",
    };

    static readonly HashSet<string> working = new(StringComparer.Ordinal)
    {
        "CIFEdit", "CIFEInputChatBox", "CIFTextBox", "CIFListCtrl", "CIFVerticalScroll", "CIFScrollManager", "CIFHScroll_Option",
        "CIFHorizontalScroll", "CIFSliderCtrl", "CIFCheckBox", "CIFRadioButton", "CIFSpinButtonCtrl", "CIFSpin_Option", "CIFComboBox",
    };

    static readonly HashSet<string> complaints = [];

    readonly float scale = window.Scale;
    readonly Dictionary<string, List<IfControl>?> partsOf = new(StringComparer.Ordinal); // null: none
    string? lastPath;
    Texture? lastTexture;
    int parts;
    bool toldNesting;

    /// <summary>Builds a section below the window's root, which gets as large as they need.</summary>
    public List<PcDrawnRows.Placed> Add(UiRect root, List<IfControl> controls)
    {
        window.Controls.EnsureCapacity(controls.Count);
        window.ById.EnsureCapacity(controls.Count);
        var placed = Add(root, controls, 0);
        var extent = Vector2.Zero;
        foreach (var control in placed)
            extent = Vector2.Max(extent, new(control.X + control.W, control.Y + control.H));
        root.SizeDelta = PcLayoutBuilder.Snap(extent * scale);
        return placed;
    }

    List<PcDrawnRows.Placed> Add(UiRect parent, List<IfControl> controls, int depth)
    {
        var placed = new List<PcDrawnRows.Placed>(controls.Count);
        Span<int> at = stackalloc int[4];
        // The first control of a list lies in front of all others, and wins a name that several have.
        for (var i = controls.Count - 1; i >= 0; i--)
        {
            var control = controls[i];
            control.Read("Rect", at);
            if (!PcLayoutBuilder.IsSane(at))
            {
                Complain(control, $"{at[2]} x {at[3]} pixels at {at[0]}, {at[1]} are beyond any screen");
                continue;
            }
            if (depth > 0 && parts++ >= MaxParts)
            {
                ComplainOnce(control, $"controls are made of more than {MaxParts} parts; the rest is left out");
                break;
            }
            var rect = ZyrUi.Rect(parent, control.Name);
            try
            {
                Build(rect, control, at, depth);
            }
            catch (Exception failure)
            {
                rect.Owner.Destroy();
                Complain(control, failure.Message);
                continue;
            }
            placed.Add(new(rect, at[0], at[1], at[2], at[3], control.Ddj));
            Register(rect, control, depth);
            if (control.StartsHidden)
                rect.Owner.ActiveSelf = false;
        }
        PcDrawnRows.Fit(placed, scale);
        return placed;
    }

    void Register(UiRect rect, IfControl control, int depth)
    {
        if (depth > 0)
        {
            if (control.Name != "")
                window.Controls.TryAdd(control.Name, rect);
            return;
        }
        if (control.Name != "")
            window.Controls[control.Name] = rect;
        if (control.Id is not 0 and var id)
            window.ById[id] = rect;
    }

    void Build(UiRect rect, IfControl control, ReadOnlySpan<int> at, int depth)
    {
        var (kind, ddj) = (control.Class, control.Ddj);
        var isFrameSet = ddj is [.., '_'];
        Vector2 size = new(at[2], at[3]);
        if ((at[2] < 1 || at[3] < 1) && !isFrameSet && ZyrUiTextures.Get(ddj) is { } texture)
            size = new(texture.Width, texture.Height);
        PcLayoutBuilder.Place(rect, at[0], at[1], size, scale);

        if (working.Contains(kind))
        {
            if (isFrameSet)
                PcLayoutBuilder.Frame8(rect, ddj!, scale);
            BuildWorking(rect, control, kind, isFrameSet ? null : ddj);
            return;
        }
        if (isFrameSet)
            FrameSet(rect, kind, ddj!, size);
        else if (kind == "CIFButton")
            Button(rect, control, ddj);
        else if (ddj != null)
            Picture(rect, control, kind, ddj);

        var children = isFrameSet ? null : PartsOf(kind);
        if (children != null && depth == PcLayoutBuilder.MaxNesting)
        {
            ComplainOnce(control, "its parts lie too deep in other controls, or hold themselves; they are left out");
            children = null;
        }
        if (kind == "CIFSubFrame")
            PcLayoutBuilder.SubFrameTitle(rect, PcLayoutBuilder.Resolve(control.Text, text), size.X, scale);
        else if (children == null && kind is not ("CIFButton" or "CIFFrame"))
        {
            // Windows fill empty statics later.
            var shown = PcLayoutBuilder.Resolve(control.Text, text);
            if (shown != "" || kind == "CIFStatic")
                Caption(rect, control, shown);
            else if (ddj == null && !plain.Contains(kind) && registry.LayoutOfClass(kind) == null)
                Complain(control, "the class is unknown; it stays an empty place");
        }
        if (children != null)
            Add(rect, children, depth + 1);
    }

    /// <summary>What the controls of a class are made of, if of others.</summary>
    List<IfControl>? PartsOf(string kind)
    {
        if (!partsOf.TryGetValue(kind, out var parts))
            partsOf[kind] = parts = registry.LayoutOfClass(kind)?.Section("Create")?.Controls is { Count: > 0 } found ? found : null;
        return parts;
    }

    void FrameSet(UiRect rect, string kind, string prefix, Vector2 size)
    {
        if (kind == "CIFLattice")
            PcLayoutBuilder.Lattice(rect, prefix, size.X, size.Y, scale);
        else if (kind == "CIFBarWnd")
            PcLayoutBuilder.Bar3(rect, prefix, scale);
        else
            PcLayoutBuilder.Frame8(rect, prefix, scale);
    }

    void Picture(UiRect rect, IfControl control, string kind, string ddj)
    {
        // Windows are full of equal slots, whose layout holds their path once.
        if (!ReferenceEquals(ddj, lastPath))
            (lastPath, lastTexture) = (ddj, ZyrUiTextures.Get(ddj));
        if (lastTexture is not { } texture)
            Complain(control, $"there is no picture {ddj}");
        else if (kind == "CIFNormalTile")
            PcLayoutBuilder.Tile(rect, ddj, scale);
        else
            rect.Owner.Add<Picture>(picture =>
                (picture.Texture, picture.TakesTouches, picture.Part) = (texture, false, Crop(control) ?? Area.One));
    }

    void Button(UiRect rect, IfControl control, string? ddj)
    {
        var picture = rect.Owner.Add<SpritePicture>();
        var button = rect.Owner.Add<PcButton>(button => button.Target = picture);
        if (!PcLayoutBuilder.ShowStates(button, ddj) && ddj != null)
            Complain(control, $"there is no picture {ddj}");
        Caption(rect, control, PcLayoutBuilder.Resolve(control.Text, text));
    }

    void Caption(UiRect rect, IfControl control, string shown)
    {
        Span<int> inset = stackalloc int[4];
        control.Read("ClientRect", inset);
        PcLayoutBuilder.Caption(rect, shown, ZyrUi.FontSize(UiText.FontPixels(control.FontIndex), scale),
            PcLayoutBuilder.Anchor(control.HAlign, control.VAlign), ColorOf(control),
            new(inset[0] * scale, inset[3] * scale, inset[2] * scale, inset[1] * scale));
    }

    void BuildWorking(UiRect rect, IfControl control, string kind, string? picture)
    {
        var color = ColorOf(control);
        switch (kind)
        {
            case "CIFEdit" or "CIFEInputChatBox":
                PcEdit.Create(rect, picture, control.ClientRect, control.FontIndex, PcLayoutBuilder.Anchor(control.HAlign, 1), color, scale, Crop(control))!
                    .Limit = kind == "CIFEdit" ? PcEdit.DefaultLimit : PcEdit.ChatLimit;
                break;
            case "CIFTextBox" or "CIFListCtrl":
                var list = PcTextList.Create(rect, control.FontIndex, PcLayoutBuilder.Anchor(control.HAlign, control.VAlign == 0 ? 0 : 1), scale, RowHeight)!;
                list.DefaultColor = color;
                if (PcLayoutBuilder.Resolve(control.Text, text) is not "" and var shown)
                    list.SetText(shown, color);
                break;
            case "CIFVerticalScroll":
                PcScrollBar.CreateVertical(rect, Own("ifverticalscroll.txt"), scale);
                break;
            case "CIFScrollManager":
                var size = rect.SizeDelta / Math.Max(scale, 0.01f);
                PcScrollBar.CreateVertical(PcLayoutBuilder.Place(rect, "GDR_VSCROLL", size.X - ScrollSide, ScrollSide, ScrollSide,
                    Math.Max(size.Y - 3 * ScrollSide, 0), scale), Own("ifverticalscroll.txt"), scale);
                break;
            case "CIFHorizontalScroll":
                var layout = Own("ifhorizontalscroll.txt");
                var track = layout?.Find("GDR_IFHS_BTN_SCROLLTHUMB")?.Rect is { } thumb && layout.Find("GDR_IFHS_BTN_SCROLLRIGHT")?.Rect is { } right
                    ? Math.Max(0, right[0] - thumb[0] - thumb[2])
                    : HorizontalTrack;
                PcScrollBar.CreateHorizontal(rect, layout, track, scale);
                break;
            case "CIFHScroll_Option":
                PcScrollBar.CreateHorizontal(rect, Own("ifhscroll_option.txt"), OptionTrack, scale);
                break;
            case "CIFSliderCtrl":
                PcScrollBar.CreateSlider(rect, picture, Own("ifsliderctrl.txt"), scale, Crop(control));
                break;
            case "CIFCheckBox":
                var off = control.Ddj ?? PcLayoutBuilder.CheckPicture;
                PcCheck.Create(rect, off, PcLayoutBuilder.OnPicture(registry, off), scale);
                break;
            case "CIFRadioButton":
                PcCheck.Create(rect, control.Ddj, control.Ddj is { } own ? PcLayoutBuilder.OnPicture(registry, own) : null, scale)!
                    .AddLabel(PcLayoutBuilder.Resolve(control.Text, text), color, scale);
                break;
            case "CIFSpinButtonCtrl":
                PcSpin.Create(rect, Own("ifspincontrol.txt"), @"interface\store\str_slot_02.ddj", pageNumbers: true, color, scale);
                break;
            case "CIFSpin_Option":
                PcSpin.Create(rect, Own("ifspin_option.txt"), picture, pageNumbers: false, color, scale, Crop(control));
                break;
            case "CIFComboBox":
                PcCombo.Create(rect, color, scale);
                break;
        }
    }

    IfSection? Own(string file) => PcLayoutBuilder.OwnSection(registry, file);

    static Vector4 ColorOf(IfControl control)
    {
        Span<int> argb = stackalloc int[4];
        control.Read("FontColor", argb, fallback: 255);
        return PcLayoutBuilder.Color(argb);
    }

    static Area? Crop(IfControl control) => control.HasUvCrop ? PcLayoutBuilder.UvRect(control.Uv) : null;

    /// <summary>Controls that hold themselves would fill the log.</summary>
    void ComplainOnce(IfControl control, string what)
    {
        if (!toldNesting)
            Complain(control, what);
        toldNesting = true;
    }

    static void Complain(IfControl control, string what)
    {
        var line = $"[ZyrMobile] layout control {control.Name} ({control.Class}): {what}";
        if (complaints.Count < MaxComplaints && complaints.Add(line))
            Log.Warning(line);
    }
}
