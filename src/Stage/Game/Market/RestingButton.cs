using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Market;

/// <summary>A button that can't be used again at once, and says in how many seconds it can.</summary>
sealed class RestingButton(Button button, float scale)
{
    readonly PcText caption = CommunityUi.ButtonLabel(button, scale);
    string? text;

    // A bare number reads like that of what was found.
    /// <param name="seconds">0 once it can be used.</param>
    /// <param name="follows">The player has pressed it meanwhile, and his search comes then.</param>
    public void Show(int seconds, bool follows = false)
    {
        text ??= caption.Text;
        button.Interactable = seconds == 0;
        caption.Text = seconds == 0 ? text : follows ? OwnTexts.Filled($"Search in {seconds} s") : OwnTexts.Filled($"Again in {seconds} s");
    }
}
