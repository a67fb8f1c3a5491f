using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Mall;

/// <summary>Scroll bars as the mall has them. Desktop pixels.</summary>
static class MallScroll
{
    const string Pictures = @"interface\mall\mall_scroll_";
    const int Side = 16, ArrowHeight = 20;

    /// <param name="nextY">Of the lower arrow; the upper one lies above the bar.</param>
    /// <param name="track">How far the thumb can go.</param>
    public static PcScrollBar Make(UiRect rect, float scale, int nextY, int thumbX, int thumbWidth, int thumbHeight, int track)
    {
        var bar = PcScrollBar.CreateVertical(rect, null, scale)!;
        rect.Owner.Find("Track")?.ActiveSelf = false;
        Dress("Up", "up", 0, -ArrowHeight, Side, ArrowHeight);
        Dress("Down", "down", 0, nextY, Side, ArrowHeight);
        Dress("Thumb", "bar", thumbX, 0, thumbWidth, thumbHeight);
        bar.Layout(0, -ArrowHeight, 0, nextY, thumbX, 0, track);
        return bar;

        void Dress(string part, string picture, int x, int y, int width, int height)
        {
            if (rect.Owner.Find(part)?.Get<Button>() is not { } button)
                return;
            PcLayoutBuilder.Move((UiRect)button.Transform, x, y, width, height, scale);
            PcLayoutBuilder.ChangePicture(button, $"{Pictures}{picture}.ddj", focusStays: false);
        }
    }
}
