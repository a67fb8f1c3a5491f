using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>A box that shows one text of a list; the list drops down below it.</summary>
public sealed class PcCombo : Component
{
    public const int DefaultRows = 5, RowHeight = 13, MaxItems = 512;

    const int MaxVisibleRows = 20, MaxItemLength = 256, ArrowWidth = 20, PopupTop = 20, Inset = 4, BarEnds = 48;
    const string Frame = @"interface\ifcommon\com_blacksquare_";

    /// <summary>Above all windows.</summary>
    const int PopupOrder = 30000;

    // So far a tap beside the list still closes it.
    const float OutsideReach = 20000;

    static readonly Vector4 pickedColor = new(1, 1, 0.502f, 1), black = new(0, 0, 0, 1);

    readonly List<string> items = [];
    float scale = 1;
    int selected = -1, rows = DefaultRows, barRows;
    Button drop = null!, box = null!;
    Vector4 textColor;
    UiRect? popup;
    PcTextList list = null!;
    PcScrollBar? bar;

    /// <summary>Told the index of the newly chosen item.</summary>
    public event Action<int>? Changed;

    public PcText Label { get; private set; } = null!;

    public int Count => items.Count;

    /// <summary>Index of the chosen item; −1 for none.</summary>
    public int Selected { get => selected; set => Select(value, notify: true); }
    public string? SelectedText => selected < 0 ? null : items[selected];
    public bool IsOpen => popup is { Owner.ActiveSelf: true };

    /// <summary>How many items the list shows at once, 1 to 20.</summary>
    public int VisibleRows
    {
        get => rows;
        set
        {
            rows = Math.Clamp(value, 1, MaxVisibleRows);
            if (IsOpen)
                FillList();
        }
    }

    public bool Interactable
    {
        get => drop.Interactable;
        set
        {
            drop.Interactable = box.Interactable = value;
            if (!value)
                Close();
        }
    }

    UiRect Rect => (UiRect)Transform;
    float Width => Math.Max(ArrowWidth, Rect.Size.X / scale);

    /// <returns>The rectangle's drop list, made when it has none.</returns>
    public static PcCombo? Create(UiRect? rect, Vector4 textColor, float scale)
    {
        if (rect == null)
            return null;
        if (rect.Owner.Get<PcCombo>() is { } known)
            return known;
        var combo = rect.Owner.Add<PcCombo>();
        (combo.textColor, combo.scale) = (textColor, scale = Math.Max(scale, 0.01f));
        float width = combo.Width, height = Math.Max(1, rect.Size.Y / scale);
        var box = PcLayoutBuilder.Place(rect, "Box", 0, 0, width - ArrowWidth, height, scale);
        var ground = box.Owner.Add<Picture>(static picture => picture.Color = black);
        PcLayoutBuilder.Frame8(box, Frame, scale);
        combo.box = box.Owner.Add<Button>(button => (button.Target, button.Transition) = (ground, Transition.None));
        combo.Label = PcLayoutBuilder.AddText(rect, "", 5, 0, Math.Max(0, width - 30), height, Alignment.MiddleCenter, textColor, scale);
        combo.drop = PcLayoutBuilder.PictureButton(rect, "Drop", @"interface\ifcommon\com_qst_downarrow_button.ddj",
            width - ArrowWidth, 0, ArrowWidth, height, scale);
        combo.box.Clicked += combo.OpenOrClose;
        combo.drop.Clicked += combo.OpenOrClose;
        return combo;
    }

    public void SetSelectedWithoutNotify(int index) => Select(index, notify: false);

    /// <returns>The item's index, or −1 when the list is full.</returns>
    public int Add(string? item)
    {
        if (items.Count >= MaxItems)
            return -1;
        items.Add(Clean(item));
        if (IsOpen)
            FillList();
        return items.Count - 1;
    }

    /// <summary>Replaces all items; the choice stays where the new list still has its index.</summary>
    public void SetItems(IEnumerable<string?>? items)
    {
        this.items.Clear();
        this.items.AddRange((items ?? []).Take(MaxItems).Select(Clean));
        Select(selected, notify: false);
        if (IsOpen)
            FillList();
    }

    public void Clear()
    {
        items.Clear();
        Select(-1, notify: false);
        Close();
    }

    public void Open()
    {
        if (!Runs || !drop.Interactable)
            return;
        popup ??= BuildPopup();
        popup.Owner.ActiveSelf = true;
        FillList();
    }

    public void Close()
    {
        if (popup is { Owner.Gone: false })
            popup.Owner.ActiveSelf = false;
    }

    protected override void Disabled() => Close();
    protected override void Destroyed() => Changed = null;

    static string Clean(string? text) => UiText.PlainMessage(text, MaxItemLength).Replace('\n', ' ');

    void OpenOrClose()
    {
        if (IsOpen)
            Close();
        else
            Open();
    }

    void Select(int index, bool notify)
    {
        if ((uint)index >= (uint)items.Count)
            index = -1;
        var changed = index != selected;
        selected = index;
        Label.Text = SelectedText ?? "";
        if (changed && notify)
            Handlers.Run(Changed, index, "when an item was chosen");
    }

    UiRect BuildPopup()
    {
        var made = PcLayoutBuilder.Place(Rect, "CNIFPopupListCtrl", 0, PopupTop, Width, 21, scale);
        made.Owner.ActiveSelf = false;
        made.Owner.Add<Popup>(list => list.Combo = this);
        made.Owner.Add<Canvas>(static canvas => (canvas.OwnSorting, canvas.SortingOrder) = (true, PopupOrder));
        var outside = ZyrUi.Rect(made, "Outside");
        outside.Fill(new(-OutsideReach));
        var clear = outside.Owner.Add<Picture>(static picture => picture.Color = default);
        outside.Owner.Add<Button>(button => (button.Target, button.Transition) = (clear, Transition.None)).Clicked += () =>
        {
            Close();
            UiInput.Uncovered();
            // The second half of a double click on its own arrow doesn't open it again.
            UiInput.DropTaps(Owner);
        };
        var body = ZyrUi.Fill(ZyrUi.Rect(made, "Body"));
        body.Owner.Add<Picture>(static picture => picture.Color = black);
        PcLayoutBuilder.Frame8(body, Frame, scale);
        list = PcLayoutBuilder.AddTextList(made, "List", Inset, Inset, Math.Max(1, Width - 2 * Inset), RowHeight, scale, Alignment.MiddleCenter, RowHeight);
        (list.MaxLines, list.DefaultColor, list.NoWrap) = (MaxItems, textColor, true);
        list.LineTapped += index =>
        {
            Select(index, notify: true);
            Close();
        };
        return made;
    }

    void FillList()
    {
        var width = Width;
        var height = Math.Clamp(items.Count, 1, rows) * RowHeight;
        var scrolls = rows < items.Count;
        PcLayoutBuilder.Move(popup, 0, PopupTop, width, height + 2 * Inset, scale);
        PcLayoutBuilder.Move((UiRect)list.Transform, Inset, Inset, Math.Max(1, width - 2 * Inset - (scrolls ? ArrowWidth : 0)), height, scale);
        list.Clear();
        for (var i = 0; i < items.Count; i++)
            list.AddLine(items[i], i == selected ? pickedColor : textColor);
        if (scrolls)
            ShowBar(width, height);
        else if (bar != null)
            bar.Owner.ActiveSelf = false;
    }

    void ShowBar(float width, int height)
    {
        if (bar != null && barRows != rows)
        {
            bar.Owner.Destroy();
            bar = null;
        }
        if (bar == null)
        {
            (bar, barRows) = (PcLayoutBuilder.AddScrollBar(popup!, null, "Scroll", width - ArrowWidth, ArrowWidth, height - BarEnds, scale), rows);
            bar.Bind(list);
        }
        bar.Owner.ActiveSelf = true;
        list.ScrollTo(Math.Max(0, selected));
    }

    /// <summary>Lets Escape close the list before its window.</summary>
    sealed class Popup : OpenWindow
    {
        public PcCombo Combo { get; set; } = null!;

        protected internal override bool TakeEscape()
        {
            Combo.Close();
            return true;
        }
    }
}
