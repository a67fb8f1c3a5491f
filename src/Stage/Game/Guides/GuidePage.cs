/*
 * Lays out marked text inside a view and keeps its labels and pictures for reuse. SetText stores
 * the markup and calls Lay, which has GuidePml turn it into placed items and then shows each with
 * the next free label or picture. A change of the view's size runs Lay again with the same markup.
 * Layout works in desktop pixels, and scale is applied only when things are placed.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows a marked text with its pictures, and scrolls it. Labels and pictures serve one page after the other.</summary>
public sealed class GuidePage
{
    readonly UiRect view, content;
    readonly ScrollView scroll;
    readonly PcScrollBar? bar;
    readonly float scale;
    readonly uint color;
    /// <summary>
    /// Handed to GuidePml.Layout on every pass and read right after it.
    /// </summary>
    readonly List<PmlItem> items = new(128);
    /// <summary>
    /// Grows to the largest number a page has needed; labels left over are switched off, not
    /// destroyed.
    /// </summary>
    readonly List<PcText> texts = new(128);
    readonly List<Picture> pictures = new(4);
    string? markup;

    /// <param name="color">Of what has none in the text, as 0xAARRGGBB.</param>
    public GuidePage(UiRect view, PcScrollBar? bar, float scale, uint color)
    {
        ArgumentNullException.ThrowIfNull(view);
        (this.view, this.bar, this.scale, this.color) = (view, bar, scale, color);
        if (view.Owner.Get<Graphic>() == null)
            view.Owner.Add<Picture>(static clear => clear.Color = default);
        if (view.Owner.Get<ClipMask>() == null)
            view.Owner.Add<ClipMask>();
        // Hangs from the view's top edge and spans its width, so it grows downwards and only its
        // height is set later.
        content = ZyrUi.Rect(view, "Content");
        (content.AnchorMin, content.AnchorMax, content.Pivot, content.AnchoredPosition, content.SizeDelta) = (new(0, 1), Vector2.One, new(0, 1), default, default);
        scroll = view.Owner.Add<ScrollView>(made => made.Content = content);
        // New line breaks are needed for the new width, but the reader isn't thrown back to the
        // top.
        PcResizeWatch.On(view).Resized += () => Lay(keepPlace: true);
    }

    public void Clear() => SetText(null);

    public void SetText(string? markup)
    {
        this.markup = markup;
        Lay(keepPlace: false);
    }

    void Lay(bool keepPlace)
    {
        var size = PcLayoutBuilder.FontSize(scale);
        // Screen measures are divided by scale on the way in: a view 450 wide at scale 1.5 is laid
        // out as 300. The returned height is multiplied again below.
        var height = GuidePml.Layout(markup, (int)MathF.Round(view.Size.X / scale), color, (c, bold) => view.LetterWidth(c, size, bold) / scale, SizeOf, items);
        // Texts and pictures are counted apart, as each kind has its own store; afterwards each
        // counter is the number in use.
        var (text, picture) = (0, 0);
        foreach (var item in items)
            if (item.Kind == PmlItemKind.Text)
                Show(text++, item, size);
            else
                Show(picture++, item);
        // If an earlier page made 12 labels and this one needs 8, those at 8 to 11 are hidden, or
        // old text would remain visible.
        for (; text < texts.Count; text++)
            texts[text].Owner.ActiveSelf = false;
        for (; picture < pictures.Count; picture++)
            pictures[picture].Owner.ActiveSelf = false;
        content.SizeDelta = new(0, MathF.Round(height * scale));
        if (!keepPlace)
        {
            // Stopped first, so that a scroll still running doesn't carry the new text away from
            // the top.
            scroll.Stop();
            content.AnchoredPosition = default;
        }
        // A bar hears nothing of a page that is hidden, and a hidden bar doesn't look by itself.
        bar?.Bind(scroll);
    }

    /// <summary>
    /// Tells the layout a picture's size; false with 0 by 0 when the texture can't be had.
    /// </summary>
    static bool SizeOf(string path, out int width, out int height)
    {
        var texture = ZyrUiTextures.Get(path);
        (width, height) = (texture?.Width ?? 0, texture?.Height ?? 0);
        return texture != null;
    }

    void Show(int at, PmlItem item, int size)
    {
        // The counter rises by one per item, so it is never beyond Count and one new label is
        // enough.
        if (at == texts.Count)
            texts.Add(PcLayoutBuilder.Caption(content, "", size, Alignment.UpperLeft, default));
        var label = texts[at];
        (label.Text, label.Bold, label.Color) = (item.Text ?? "", item.Bold, HudKit.Argb(item.Color));
        // Bold letters reach a little beyond their width.
        PcLayoutBuilder.Move(label.Rect, item.X, item.Y, item.Width + 2, item.Height, scale);
        label.Owner.ActiveSelf = true;
    }

    void Show(int at, PmlItem item)
    {
        if (at == pictures.Count)
            pictures.Add(ZyrUi.Rect(content, "Picture").Owner.Add<Picture>(static made => made.TakesTouches = false));
        // Set each time, since this picture may have shown another image on the page before.
        pictures[at].Texture = ZyrUiTextures.Get(item.Image);
        PcLayoutBuilder.Move(pictures[at].Rect, item.X, item.Y, item.Width, item.Height, scale);
        pictures[at].Owner.ActiveSelf = true;
    }
}
