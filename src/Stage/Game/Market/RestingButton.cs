using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Market;

/// <summary>The button of a search that can't be made again at once: it says in how many seconds it can, and takes a press until then.</summary>
sealed class RestingButton
{
    readonly Button button;
    readonly PacedRequest search;
    readonly PcText caption;

    /// <summary>Lies over the button while that rests, and takes the clicks.</summary>
    readonly Button early;

    string? text;

    public RestingButton(Button button, float scale, PacedRequest search, Action pressed)
    {
        (this.button, this.search, caption) = (button, search, CommunityUi.ButtonLabel(button, scale));
        button.Clicked += pressed;
        early = PageKit.Tap((UiRect)button.Transform, pressed);
    }

    public void Refresh()
    {
        var seconds = search.Rests;
        text ??= caption.Text;
        early.Owner.ActiveSelf = seconds > 0;
        button.Interactable = seconds == 0;
        // A bare number reads like that of what was found.
        caption.Text = seconds == 0 ? text : search.Follows ? $"Search in {seconds} s" : $"Again in {seconds} s";
    }
}
