using System.Globalization;

namespace ZyrMobile.Stage.UI;

/// <summary>The numbers of a list's pages, four at a time, between two arrows. Pages count from 0; sizes are desktop pixels.</summary>
public sealed class NifPageManager
{
    const int Buttons = 4, Width = 20, Height = 14, Bracket = 4, ArrowGap = 13, ArrowSide = 13;

    static readonly Vector4 current = new(1, 0.6f, 0.3176f, 1);

    readonly UiRect? strip;
    readonly float scale;
    readonly PcText[] numbers = new PcText[Buttons];
    readonly PcText open = null!, close = null!;
    readonly Button previous = null!, next = null!;
    readonly Vector2 previousSize, nextSize;

    /// <param name="strip">What holds the numbers, in its middle.</param>
    public NifPageManager(UiRect? strip, float scale)
    {
        (this.strip, this.scale) = (strip, Math.Max(scale, 0.01f));
        if (strip == null)
            return;
        for (var i = 0; i < Buttons; i++)
        {
            var at = i;
            var rect = PcLayoutBuilder.Place(strip, $"Page {50 + i}", 0, 0, Width, Height, scale);
            var touched = rect.Owner.Add<Picture>(static clear => clear.Color = default);
            rect.Owner.Add<Button>(button => (button.Target, button.Transition) = (touched, Transition.None)).Clicked += () => Choose(First + at);
            numbers[i] = PcLayoutBuilder.AddText(rect, "", 0, 0, Width, Height, Alignment.MiddleCenter, Vector4.One, scale);
        }
        open = PcLayoutBuilder.AddText(strip, "[", 0, 0, Bracket, Height, Alignment.MiddleCenter, Vector4.One, scale);
        close = PcLayoutBuilder.AddText(strip, "]", 0, 0, Bracket, Height, Alignment.MiddleCenter, Vector4.One, scale);
        (previous, previousSize) = Arrow(@"interface\mall\mall_page_prev.ddj", () => Choose(First - 1));
        (next, nextSize) = Arrow(@"interface\mall\mall_page_next.ddj", () => Choose(First + Buttons));
        Set(0, 0);
    }

    /// <summary>The player chose another page.</summary>
    public event Action<int>? PageClicked;

    public int Page { get; private set; }
    public int Total { get; private set; }

    /// <summary>How many numbers show.</summary>
    public int Shown => Math.Clamp(Total - First, 0, Buttons);

    int First => Page / Buttons * Buttons;

    public void Set(int page, int total)
    {
        (Page, Total) = (Math.Max(0, page), Math.Max(0, total));
        if (strip is not { Owner.Gone: false })
            return;
        var (shown, size) = (Shown, strip.Size / scale);
        float left = MathF.Round((size.X - shown * Width) / 2), top = MathF.Round((size.Y - Height) / 2), right = left + shown * Width;
        for (var i = 0; i < Buttons; i++)
        {
            var button = numbers[i].Rect.ParentRect!.ParentRect!;
            button.Owner.ActiveSelf = i < shown;
            PcLayoutBuilder.Move(button, left + i * Width, top, Width, Height, scale);
            numbers[i].Text = (First + i + 1).ToString(CultureInfo.InvariantCulture);
            (numbers[i].Color, numbers[i].Bold) = First + i == Page ? (current, true) : (Vector4.One, false);
        }
        Place(open.Rect.ParentRect!, left - Bracket, new(Bracket, Height), Total > 0);
        Place(close.Rect.ParentRect!, right, new(Bracket, Height), Total > 0);
        Place((UiRect)previous.Transform, left - Bracket - ArrowGap - previousSize.X, previousSize, First > 0);
        Place((UiRect)next.Transform, right + Bracket + ArrowGap, nextSize, First + Buttons < Total);

        void Place(UiRect part, float x, Vector2 size, bool isShown)
        {
            part.Owner.ActiveSelf = isShown;
            PcLayoutBuilder.Move(part, x, top, size.X, size.Y, scale);
        }
    }

    void Choose(int page)
    {
        Set(page, Total);
        Handlers.Run(PageClicked, page, "when a page was chosen");
    }

    (Button, Vector2) Arrow(string picture, Action tapped)
    {
        var size = ZyrUiTextures.Get(picture) is { } texture ? new Vector2(texture.Width, texture.Height) : new(ArrowSide);
        var arrow = PcLayoutBuilder.PictureButton(strip!, PcLayoutBuilder.Stem(picture), picture, 0, 0, size.X, size.Y, scale);
        arrow.Clicked += tapped;
        return (arrow, size);
    }
}
