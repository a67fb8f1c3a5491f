using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Offers the items of a bundle, with a button each and one to cancel.</summary>
/// <param name="pressed">Gets the button's number.</param>
/// <param name="closed">Runs when it was closed, whichever way.</param>
public sealed class CompositeItemWindow(
    WindowContext context, uint bundle, IReadOnlyList<CompositeItemWindow.Row> rows, Action<int> pressed, Action closed) : GameWindow(context)
{
    /// <param name="Enabled">False for an item without uses left.</param>
    public readonly record struct Row(string Label, bool Enabled);

    readonly List<Button> buttons = [];
    readonly List<PcText> labels = [];

    /// <summary>The bundle's id.</summary>
    public uint Bundle => bundle;

    /// <summary>Items with a button; the next one cancels.</summary>
    public int Items => rows.Count - 1;

    /// <summary>Whether a button can be pressed.</summary>
    public bool Interactable(int row) => row >= 0 && row < buttons.Count && buttons[row].Interactable;

    /// <summary>What is left of the same items.</summary>
    public void Show(IReadOnlyList<Row> now)
    {
        for (var i = 0; i < buttons.Count; i++)
        {
            labels[i].Text = now[i].Label;
            buttons[i].Interactable = now[i].Enabled;
        }
    }

    protected override PcWindow Build()
    {
        var (scale, count) = (Context.Scale, rows.Count);
        var window = PcLayoutBuilder.MainFrame(Context.Root, "CompositeItem", CompositeItemRules.FramePicture, CompositeItemRules.Width,
            CompositeItemRules.WindowHeight(count), Context.Say(CompositeItemRules.TitleKey, "Confirmation window"), scale);
        if (Context.Layouts?.Layout(CompositeItemRules.LayoutFile) == null)
            return window;
        var inner = PcLayoutBuilder.Build(window.Root, Context.Layouts, CompositeItemRules.LayoutFile, "Create", Context.Text, scale);
        inner.MoveTo(0, 0);
        // The frame's own title and close button lie above it.
        inner.Root.Owner.Index = 0;
        Stretch(CompositeItemRules.FrameControl, CompositeItemRules.FrameHeight(count));
        Stretch(CompositeItemRules.TileControl, CompositeItemRules.TileHeight(count));
        return window;

        void Stretch(string control, int height)
        {
            if (inner.Find(control) is { } rect)
                rect.SizeDelta = rect.SizeDelta with { Y = MathF.Round(height * scale) };
        }
    }

    protected override void Built(PcWindow window)
    {
        for (var i = 0; i < rows.Count; i++)
        {
            var row = i;
            var button = PcLayoutBuilder.PictureButton(window.Root, $"Button {CompositeItemRules.FirstButtonId + i}", CompositeItemRules.ButtonPicture,
                CompositeItemRules.ButtonX, CompositeItemRules.ButtonTop(i), CompositeItemRules.ButtonWidth, CompositeItemRules.ButtonHeight, Context.Scale);
            labels.Add(PcLayoutBuilder.AddText((UiRect)button.Transform, "", 0, 0, CompositeItemRules.ButtonWidth, CompositeItemRules.ButtonHeight,
                Alignment.MiddleCenter, System.Numerics.Vector4.One, Context.Scale));
            button.Clicked += () => HudKit.Guard(() => pressed(row));
            buttons.Add(button);
        }
        Show(rows);
    }

    protected override void Closed() => closed();
}
