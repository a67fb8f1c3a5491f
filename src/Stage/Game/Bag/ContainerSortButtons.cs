/*
 * Puts buttons on a container's window, each of which runs a job as a chain of moves. Begin takes
 * the popup from the host and listens to its ticks and answers; OnTick sends the next move through
 * Step once nothing is awaited and the gap has passed, and OnAnswer only clears the wait. Stop
 * ends every job: it unsubscribes, forgets the popup and brings the buttons back.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The buttons that tidy a storage or the bag of a pet: one move, its answer, the next. They hide meanwhile.</summary>
public sealed class ContainerSortButtons(ContainerSort.Kind kind, IContainerSortHost host, WindowContext context)
{
    /// <summary>
    /// The gap is measured from the shared time of the last move, so jobs in different windows keep
    /// it between them as well.
    /// </summary>
    const double GapSeconds = 0.1, AnswerSeconds = 5;
    const int MostMoves = 512;
    const uint LineColor = SystemMessageRules.ColorSystem;

    // Of all windows together.
    static double lastSent = double.MinValue;

    readonly List<SceneObject> buttons = [];
    readonly List<ZyrItem?> items = new(256);
    ContainerSort.Button? job;
    ZyrMainPopup? bag;
    /// <summary>
    /// The second flag is true from sending a move until its answer.
    /// </summary>
    bool isWanted = true, waits;
    int moves;

    public bool Running => job != null;

    /// <summary>Makes those that the server allows.</summary>
    /// <returns>False for none.</returns>
    public bool Make(UiRect parent, ClientSettings? settings)
    {
        // May be called again with other settings: a running job ends first, then the old buttons
        // go before new ones are made.
        Stop();
        foreach (var old in buttons)
            old.Destroy();
        buttons.Clear();
        foreach (var button in ContainerSort.Allowed(kind, settings))
            Make(parent, button);
        return buttons.Count > 0;
    }

    /// <summary>Not on every page of a window.</summary>
    public void Show(bool shown)
    {
        // Set before anything else, because Stop also ends in ShowButtons, which reads it.
        isWanted = shown;
        if (shown)
            ShowButtons();
        else
            Stop();
    }

    /// <summary>Ends without a word.</summary>
    public void Stop()
    {
        // An idle call skips this and only refreshes the buttons.
        if (bag != null)
        {
            bag.MoveAnswered -= OnAnswer;
            bag.Ticked -= OnTick;
        }
        (job, bag, waits) = (null, null, false);
        ShowButtons();
    }

    void Make(UiRect parent, ContainerSort.Button button)
    {
        // Without its plain picture a button is left out; the other two states fall back to it.
        if (InState("") is not { } sprite)
            return;
        var rect = PcLayoutBuilder.Place(parent, $"Auto {button.Job}", button.X, button.Y, ContainerSort.ButtonWidth, ContainerSort.ButtonHeight, context.Scale);
        var shown = rect.Owner.Add<SpritePicture>(shown => shown.Sprite = sprite);
        rect.Owner.Add<Button>(made => (made.Target, made.StateSprites, made.Transition) =
            (shown, new(InState("_focus") ?? sprite, InState("_press") ?? sprite, null, null), Transition.SpriteSwap))
            .Clicked += () => Begin(button);
        ControlTip.On(rect, () => context.Say(button.Tooltip.Key, button.Tooltip.English), context.Scale, blockClick: false);
        buttons.Add(rect.Owner);

        // The job's name in lower case is part of the path: Sort with "_focus" ends in
        // autosort_focus.ddj.
        Sprite? InState(string state) => HudSprites.Get($"ZyrDll/SortButtons/vzyrguard_auto{button.Job.ToString().ToLowerInvariant()}{state}.ddj");
    }

    void Begin(ContainerSort.Button wanted)
    {
        if (Running || !host.SortLive || host.SortBag is not { } popup)
            return;
        (job, bag, moves) = (wanted, popup, 0);
        bag.MoveAnswered += OnAnswer;
        bag.Ticked += OnTick;
        ShowButtons();
        Tell(wanted.Started);
        // Tries the first move at once. If another window has just sent one, a later tick does it.
        // The job may already be over when this returns, if there was nothing to move.
        OnTick();
    }

    void OnTick()
    {
        // Checked before all else, so a host that is no longer live ends the job even while an
        // answer is awaited.
        if (!host.SortLive)
            Stop();
        else if (waits && Clock.Real - lastSent > AnswerSeconds)
        {
            Log.Warning($"[ZyrMobile] bRenx {kind} {job!.Job}: no answer to the move, stopped");
            Stop();
        }
        else if (!waits && Clock.Real - lastSent >= GapSeconds)
            Step();
    }

    // Each step looks at the container anew.
    void OnAnswer(ItemAction answer)
    {
        // The next move isn't sent from here but from a later tick, which keeps the gap. An answer
        // that doesn't belong to this container ends the job.
        if (ContainerSort.IsAnswerFor(kind, answer))
            waits = false;
        else
            Stop();
    }

    void Step()
    {
        var (step, request) = Next();
        if (step == MoveAllStep.Move && request != null && moves < MostMoves)
        {
            (waits, lastSent) = (true, Clock.Real);
            moves++;
            // Sent only after the wait is noted, so an answer arriving during the call would still
            // clear it.
            context.Send(request);
            return;
        }
        if (moves >= MostMoves)
            Log.Warning($"[ZyrMobile] bRenx {kind}: {moves} moves, stopped");
        // Told before Stop, which drops both the job and the popup that the line needs. A job cut
        // off by the limit is only logged.
        if (step != MoveAllStep.Move)
            Tell(step == MoveAllStep.Full ? ContainerSort.MoveFull : job!.Ended);
        Stop();
    }

    (MoveAllStep, Packet?) Next()
    {
        // The host works out these moves itself; the other two jobs are worked out from the slots
        // it fills in.
        if (job!.Job == ContainerSort.Job.Move)
            return (host.NextMoveAll(out var request), request);
        items.Clear();
        host.FillSortSlots(items);
        // Indexes count from 0 here, and the host turns the found move into its own request.
        return (job.Job == ContainerSort.Job.Sort ? BagSort.NextStack(items, out var move, 0) : BagSort.NextOrder(items, out move, 0))
            ? (MoveAllStep.Move, host.SortMove(move))
            : (MoveAllStep.Done, null);
    }

    /// <summary>
    /// The count of moves goes into the text, and is 0 for the starting line.
    /// </summary>
    void Tell((string Key, string English) line) => bag?.ColoredLine?.Invoke(GameTextFormat.Fill(context.Say(line.Key, line.English), [moves]), LineColor);

    void ShowButtons()
    {
        // Buttons may have been destroyed along with their window, so those are passed over.
        foreach (var button in buttons)
            if (!button.Gone)
                button.ActiveSelf = isWanted && !Running;
    }
}
