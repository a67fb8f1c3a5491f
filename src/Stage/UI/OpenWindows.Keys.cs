namespace ZyrMobile.Stage.UI;

// Escape and Enter serve one window a press: the uppermost that wants it. Whoever isn't known as an open window (a
// screen, the world) asks with Take… and gets what all windows left.
public static partial class OpenWindows
{
    // In which frame a key was taken last, or a text was submitted with it.
    static int escapeFrame = -1, enterFrame = -1, submitFrame = -1;

    // When Enter answered something last.
    static double enterGivenAt = double.MinValue;

    static int enterHolders;
    static InputField? typedIn, lastTyped;

    /// <summary>
    /// Closes the first of the windows that have a place in the world's order; false when none was open. Escape asks it
    /// after the boxes and before any other window.
    /// </summary>
    public static Func<bool>? CloseInOrder
    {
        get;
        set
        {
            field = value;
            EnsureSteps();
        }
    }

    /// <summary>Whether Escape ended the typing in a field in this frame, and so means nothing else to the world.</summary>
    public static bool EscapeEndedTyping => typedIn.Lives() && Input.Pressed(Key.Escape);

    /// <summary>Whether something comes before all windows in this frame, as a cursor does whose mode Escape ends.</summary>
    public static Func<bool>? HoldsEscape { get; set; }

    public static bool EscapeTaken => escapeFrame == Clock.Frame || ZyrNumPad.IsAnyOpen || (HoldsEscape?.Invoke() ?? false);

    /// <summary>On the desktop, whether Enter went down in this frame.</summary>
    public static bool EnterDown => IsDesktop && (Input.Pressed(Key.Enter) || Input.Pressed(Key.KeypadEnter));

    /// <summary>On the desktop, whether a box waits for Enter or it was taken in this frame.</summary>
    public static bool EnterHeld
    {
        get
        {
            if (!IsDesktop)
                return false;
            if (enterHolders > 0 || enterFrame == Clock.Frame)
                return true;
            foreach (var window in open)
                if (window.WantsEnter && !IsCovered(window))
                    return true;
            return false;
        }
    }

    /// <summary>Quick hands press twice: the second Enter is for what the first has answered, not for what shows since.</summary>
    public static bool IsSecondEnter => EnterAt - enterGivenAt < ClickGuard.Seconds;

    /// <summary>When this frame's Enter went down, which a slow frame learns late; without one, now.</summary>
    internal static double EnterAt
    {
        get
        {
            foreach (ref readonly var done in Input.Events)
                if (done is { Kind: InputKind.Key, Key: { Key: Key.Enter or Key.KeypadEnter, IsRepeat: false } })
                    return done.At;
            return Clock.UnscaledTime;
        }
    }

    static bool IsDesktop => !EngineHost.Options.Phone;

    // While a text is typed, and when it was just submitted, Enter belongs to the text.
    static bool EnterIsFree =>
        EnterDown && !IsSecondEnter && enterFrame != Clock.Frame && submitFrame != Clock.Frame && !ZyrNumPad.IsAnyOpen && !SoftKeyboardLift.AnyBoxTyping;

    /// <summary>True for the one who may act on Escape.</summary>
    public static bool TakeEscape()
    {
        if (!Input.Pressed(Key.Escape) || EscapeTaken)
            return false;
        escapeFrame = Clock.Frame;
        return true;
    }

    /// <summary>True for the one who may act on Enter; never while a text is being typed.</summary>
    public static bool TakeEnter()
    {
        if (!EnterIsFree)
            return false;
        enterFrame = Clock.Frame;
        return true;
    }

    /// <summary>Whether a text that was submitted counts: on the desktop only when its Enter is still free.</summary>
    public static bool TakeSubmit()
    {
        if (!IsDesktop)
            return true;
        if (enterFrame == Clock.Frame || IsSecondEnter || IsBelowQuestion(UiInput.Selected))
            return false;
        (enterFrame, enterGivenAt) = (Clock.Frame, Clock.UnscaledTime);
        return true;
    }

    public static void SwallowEscape() => escapeFrame = Clock.Frame;

    public static void SwallowEnter()
    {
        if (IsDesktop)
            enterFrame = Clock.Frame;
    }

    /// <summary>Says that a text was submitted: its Enter is for nobody else.</summary>
    public static void TextSubmitted() => submitFrame = Clock.Frame;

    /// <summary>Counts those who wait for Enter without being an open window.</summary>
    public static void HoldEnter(bool on) => enterHolders = Math.Max(0, enterHolders + (on ? 1 : -1));

    public static void ResetKeys()
    {
        (enterHolders, escapeFrame, enterFrame, submitFrame, enterGivenAt, typedIn, lastTyped) = (0, -1, -1, -1, double.MinValue, null, null);
        open.RemoveAll(static window => !window.Lives());
    }

    static void GiveKeys()
    {
        if (Input.Pressed(Key.Escape) && !EscapeTaken && GiveEscape())
            escapeFrame = Clock.Frame;
        if (EnterIsFree && GiveEnter())
            enterFrame = Clock.Frame;
    }

    static bool GiveEscape()
    {
        if (open.Count == 0 && CloseInOrder == null)
            return false;
        var orderAsked = false;
        foreach (var window in Sorted())
        {
            // Escape ended the typing in a field, and means no more than that field's window; unless a question covers that.
            var isOther = typedIn.Lives() && !IsIn(typedIn.Owner, window.Owner);
            if (!window.Runs || window.IsGuarded || isOther && window is not CoverBox)
                continue;
            if (!window.Asks && !orderAsked)
            {
                orderAsked = true;
                if (CloseNextInOrder())
                    return true;
                if (!window.Runs)
                    continue;
            }
            if (isOther && IsDesktop)
                typedIn!.ResumeTyping();
            if (Handlers.Ask(static window => window.TakeEscape(), window, true, "to answer the Escape key"))
                return true;
        }
        return !orderAsked && CloseNextInOrder();
    }

    static bool CloseNextInOrder() =>
        !typedIn.Lives() && Handlers.Ask(CloseInOrder, false, "to close the first of the world's windows");

    static bool GiveEnter()
    {
        if (open.Count == 0)
            return false;
        foreach (var window in Sorted())
            if (window.Runs && !window.IsUnread && !IsCovered(window, byUnread: false) && Handlers.Ask(static window => window.TakeEnter(), window, true, "to answer the Enter key"))
            {
                enterGivenAt = Clock.UnscaledTime;
                return true;
            }
            // What it covers gets no key; one that it doesn't want itself opens the chat.
            else if (window is CoverBox { Runs: true })
                return window.WantsEnter;
        return false;
    }

    /// <summary>Whether another window hides a part of it: nobody answers what he doesn't see.</summary>
    /// <param name="byUnread">What has only just come over it counts, too, though he may be answering what he saw before.</param>
    static bool IsCovered(OpenWindow window, bool byUnread = true)
    {
        if (window.ShownRect is not { } shown)
            return false;
        foreach (var other in open)
            if (other.Runs && (byUnread || !other.IsUnread) && !IsIn(other.Owner, window.Owner) && !IsIn(window.Owner, other.Owner) && Canvas.CompareDepth(other.Owner, window.Owner) > 0 &&
                other.ShownRect?.ScreenArea.Overlap(shown.ScreenArea) is { Width: > 0, Height: > 0 })
                return true;
        return false;
    }

    /// <summary>Whoever writes reads no question meanwhile: his next Enter begins another line.</summary>
    static bool IsWriting(OpenWindow window)
    {
        if (UiInput.Selected?.Get<InputField>() is { IsTyping: true, Text.Length: > 0 } or { IsComposing: true })
            return true;
        // A box that covers everything has kept his Enter from the chat, which he may not have noticed yet.
        if (window is CoverBox)
            foreach (ref readonly var done in Input.Events)
                if (done is { Kind: InputKind.Key, Key: { Key: not (Key.Enter or Key.KeypadEnter), IsRepeat: false } })
                    return true;
        return false;
    }

    /// <summary>A question has come over the field: whoever answers that with Enter hasn't finished what he types.</summary>
    static bool IsBelowQuestion(SceneObject? field) => field != null && Uppermost is CoverBox above && !IsIn(field, above.Owner);

    static void NoteTyping()
    {
        typedIn = UiInput.Selected?.Get<InputField>() is { IsTyping: true } field ? field : null;
        lastTyped = typedIn ?? (lastTyped.Lives() ? lastTyped : null);
        // A button that he slid off, an Enter that came too soon, a box that was hidden for a while: he still types for the box that asks.
        if (typedIn == null && IsDesktop && UiInput.HandlerAbove<IKeepsTyping>(lastTyped?.Owner) is { } box && Uppermost?.Owner == box &&
            (UiInput.Selected is { } pressed ? IsIn(pressed, box) && (pressed == lastTyped!.Owner || pressed.Get<InputField>() == null) : box.Get<CoverBox>() != null))
            lastTyped!.ResumeTyping();
    }
}
