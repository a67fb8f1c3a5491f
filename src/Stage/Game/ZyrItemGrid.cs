using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A scrolling grid of items, of which one can be marked as chosen.</summary>
public sealed class ZyrItemGrid
{
    const float Spacing = 5;

    static readonly Vector4 normal = new(0.45f, 0.38f, 0.22f, 0.8f), chosen = new(1, 0.9f, 0.3f, 1), dim = new(0.35f, 0.35f, 0.35f, 0.8f);

    readonly Func<byte, ZyrItem?> get;
    readonly UiRect content;
    readonly Dictionary<byte, View> views = [];

    /// <param name="get">The item in a slot.</param>
    /// <param name="cell">Side of a cell in units.</param>
    public ZyrItemGrid(UiRect parent, string name, Func<byte, ZyrItem?> get, int columns, float cell)
    {
        this.get = get;
        Root = ZyrUi.Rect(parent, name);
        Root.Owner.Add<Picture>(static ground => ground.Color = new(0, 0, 0, 0.35f));
        Root.Owner.Add<ClipMask>();
        content = ZyrUi.Rect(Root, "Content");
        (content.AnchorMin, content.AnchorMax, content.Pivot, content.SizeDelta) = (new(0, 1), new(1, 1), new(0.5f, 1), default);
        content.Owner.Add<GridGroup>(grid =>
            (grid.Cell, grid.Spacing, grid.Padding, grid.Columns) = (new(cell), new(Spacing), new(Spacing), columns));
        content.Owner.Add<FitContent>().Height = true;
        Root.Owner.Add<ScrollView>(scroll => scroll.Content = content);
    }

    /// <summary>Told the slot of a tapped cell.</summary>
    public event Action<byte>? Tapped;

    public UiRect Root { get; }

    /// <summary>The chosen slot; −1 for none.</summary>
    public int Selected { get; set; } = -1;

    /// <summary>Which slots show that they can't be chosen.</summary>
    public Func<byte, bool>? Dimmed { get; set; }

    public void SetSlots(IReadOnlyList<byte> slots)
    {
        if (slots.Count == views.Count && slots.All(views.ContainsKey))
            return;
        while (content.Owner.Children is [.., var last])
            last.Destroy();
        views.Clear();
        foreach (var slot in slots)
            views[slot] = Add(slot);
    }

    /// <summary>Shows what the slots hold now.</summary>
    public void Refresh()
    {
        foreach (var (slot, view) in views)
        {
            var item = get(slot);
            view.Icon.Texture = ZyrUiTextures.Get(IconFile.Of(item?.Ref?.IconPath));
            view.Icon.IsEnabled = view.Icon.Texture != null;
            view.Icon.Color = Dimmed?.Invoke(slot) == true ? dim : Vector4.One;
            view.Count.Text = item?.Ref is { SlotShowsCount: true } ? $"{item.Stack}" : "";
            view.Plus.Text = item is { Plus: > 0 } ? $"+{item.Plus}" : "";
            var isChosen = slot == Selected;
            (view.Outline.Color, view.Outline.Distance) = (isChosen ? chosen : normal, isChosen ? new(3, -3) : new(1, -1));
        }
    }

    View Add(byte slot)
    {
        var cell = ZyrUi.Rect(content, $"Slot {slot}");
        var ground = cell.Owner.Add<Picture>(static picture => picture.Color = new(0.1f, 0.1f, 0.12f, 1));
        var outline = cell.Owner.Add<Outline>();
        cell.Owner.Add<Button>(button => button.Target = ground).Clicked += () => Handlers.Run(Tapped, slot, "when an item was tapped");
        var icon = ZyrUi.Rect(cell, "Icon");
        icon.Fill(new(3));
        return new(outline, icon.Owner.Add<Picture>(static picture => picture.TakesTouches = false),
            Number(14, Alignment.LowerRight, Vector4.One, new(2, 1, 3, 2)),
            Number(13, Alignment.UpperLeft, new(1, 0.85f, 0.35f, 1), new(3, 2, 2, 2)));

        PcText Number(int size, Alignment alignment, Vector4 color, Margins margins)
        {
            var label = ZyrUi.Label(cell, "", size, alignment, color);
            label.Rect.Fill(margins);
            ZyrUi.Shade(label);
            return label;
        }
    }

    readonly record struct View(Outline Outline, Picture Icon, PcText Count, PcText Plus);
}
