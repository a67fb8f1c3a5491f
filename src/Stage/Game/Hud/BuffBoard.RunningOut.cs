/*
 * Runs the board's clock. Each frame, Tick lets RunOut advance fades and drop countdowns that are
 * over; four times a second at most it also renews gauges, play times and the open tip. Buffs
 * whose end the server doesn't report are ended here by EndPseudoState, which tells the outside
 * through EntryGone.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What an icon shows while its time runs out, and what goes by itself at the end.
public sealed partial class BuffBoard
{
    const double StepSeconds = 0.25;
    /// <summary>
    /// The most play time that one step may charge, in milliseconds.
    /// </summary>
    const int LongestPlayMs = 60_000;

    /// <summary>
    /// playedUntil is the moment up to which play time was charged; below 0 means not begun.
    /// </summary>
    double nextStep, playedUntil = -1;

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.BuffBoard);
        var now = Clock.Real;
        // Outside the quarter-second step, because the flash of a fading icon needs finer timing.
        RunOut(now);
        if (now < nextStep)
            return;
        nextStep = now + StepSeconds;
        if (left != BrenxLookOptions.BuffBoardX)
            LayOut();
        RunPlayTimes(now);
        foreach (var icon in upper)
            ShowTime(icon, now);
        foreach (var icon in lower)
            ShowTime(icon, now);
        WriteTime(now, force: false);
    }

    void RunOut(double now)
    {
        var isPseudoStateOver = false;
        // Backwards, so that dropping an icon doesn't make the loop skip its neighbour.
        for (var i = upper.Count - 1; i >= 0; i--)
        {
            var icon = upper[i];
            if (icon.IsFading)
                StepFade(icon, now);
            else if (BuffBoardRules.GoesAtItsEnd(icon.Kind) && icon.Ends > 0 && now >= icon.Ends)
                Drop(icon);
            else if (icon.IsBuff)
                isPseudoStateOver |= BuffTooltip.PseudoStateRunsOut(icon.Buff.SkillId, icon.TotalMs, icon.LeftMs(now) ?? 0);
        }
        // Only after the loop, since this searches both rows, drops icons and calls outside
        // handlers.
        if (isPseudoStateOver)
            EndPseudoState();
    }

    // The server tells nothing of their end. One stands in both rows.
    void EndPseudoState()
    {
        // The upper icon goes with a flash, the lower one at once. Fading icons don't match, so an
        // end is not told twice.
        if (upper.Find(IsOwnPseudoState) is { } above)
        {
            Fade(above);
            Tell(above, inUpper: true);
        }
        if (lower.Find(IsOwnPseudoState) is { } below)
        {
            Drop(below);
            Tell(below, inUpper: false);
        }

        static bool IsOwnPseudoState(BoardIcon icon) =>
            icon is { IsBuff: true, IsFading: false } && BuffTooltip.PseudoStateGoes(icon.Buff.SkillId, icon.Buff.Token);

        void Tell(BoardIcon icon, bool inUpper) => Handlers.Run(() => EntryGone?.Invoke(icon.Key, inUpper), "after a buff ran out");
    }

    void Fade(BoardIcon icon)
    {
        (icon.IsFading, icon.FadeBegan, icon.FadeFrame) = (true, Clock.Real, 0);
        icon.View.ShowFade(0);
        RefillTip(icon);
    }

    void StepFade(BoardIcon icon, double now)
    {
        var frame = BuffFade.FrameAt(now - icon.FadeBegan);
        // The picture is touched only when the frame number moves on.
        if (BuffFade.Done(frame))
            Drop(icon);
        else if (frame != icon.FadeFrame)
            icon.View.ShowFade(icon.FadeFrame = frame);
    }

    static void ShowTime(BoardIcon icon, double now)
    {
        if (!icon.IsFading)
            icon.View.SetTime(icon.Ends > 0 ? HudRules.BuffFraction(icon.Ends - now, icon.Total) : 1);
    }

    void RunPlayTimes(double now)
    {
        // Only whole milliseconds are charged and the rest carries over: after 0.2504 seconds, 250
        // are passed on and 0.0004 seconds stay for the next step. The first call just sets the
        // start.
        var passed = playedUntil < 0 ? 0 : (uint)((now - playedUntil) * 1000);
        playedUntil = playedUntil < 0 ? now : playedUntil + passed / 1000d;
        if (passed == 0)
            return;
        bool? fights = null;
        foreach (var icon in upper)
            if (icon is { Kind: BoardTimers.TimedItem, Item: { } item })
            {
                // Asked at most once a step, and not at all without a timed item.
                fights ??= Handlers.Ask(Fighting, false, "to tell whether the player fights");
                // After a gap of five minutes only 60,000 ms are charged; playedUntil has moved on
                // regardless, so the rest is not made up later.
                icon.View.SetPlayTime(BoardItems.RunPlayTime(item, Math.Min(passed, LongestPlayMs), fights.Value, icon.View.PlayTime));
            }
    }
}
