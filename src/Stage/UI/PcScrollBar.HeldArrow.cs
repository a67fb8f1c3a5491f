namespace ZyrMobile.Stage.UI;

// An arrow that is held goes on moving the value.
public sealed partial class PcScrollBar
{
    /// <summary>Seconds until a held arrow repeats, and from then on between two steps.</summary>
    public const float RepeatDelay = 0.4f, RepeatEvery = 0.08f;

    double nextRepeat;

    void RepeatHeldArrow()
    {
        var isLess = IsHeld(lessHold, less);
        if (!isLess && !IsHeld(moreHold, more))
        {
            nextRepeat = 0;
            return;
        }
        var now = Clock.UnscaledTime;
        if (nextRepeat <= 0)
            nextRepeat = now + RepeatDelay;
        if (now < nextRepeat)
            return;
        nextRepeat = now + RepeatEvery;
        Changed(Model.StepBy(isLess ? -1 : 1));

        static bool IsHeld(PcHoldButton? hold, Button? button) => hold is { Held: true } && button!.Interactable;
    }
}
