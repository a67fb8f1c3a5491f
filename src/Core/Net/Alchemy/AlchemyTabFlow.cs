using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// Runs the tabs that turn items into others: a job begins with the button, the server answers it once or piece by
/// piece, and each answer is shown with a gauge and an effect. The window draws itself anew after <see cref="Changed"/>,
/// and gauge and effect in each frame.
/// </summary>
public sealed class AlchemyTabFlow
{
    public const string SheetPrepare = @"interface\alchemy\alcm_effect_prepare.ddj", SheetSuccess = @"interface\alchemy\alcm_effect_success.ddj",
        SheetFail = @"interface\alchemy\alcm_effect_fail_1.ddj";
    public const int EffectFrames = 16, TabCount = 3;

    readonly StepTimer gaugeTimer, effectTimer;
    readonly DismantleTab dismantle;

    Job job;
    int gaugeSteps;

    public AlchemyTabFlow(AlchemyTabContext context, int current)
    {
        dismantle = new(context);
        Tabs = [new DisjointTab(context), dismantle, new ManufactureTab(context)];
        Current = current is >= 0 and < TabCount ? current : 0;
        (gaugeTimer, effectTimer) = (new(AlchemyGaugeTime.StepSeconds, StepGauge), new(AlchemyEffectTime.PictureSeconds, StepEffect));
    }

    enum Job
    {
        None,

        /// <summary>The player has left it; what becomes of it is shown no more.</summary>
        Left,

        /// <summary>He is asked whether he really wants to lose the equipment.</summary>
        Asked,

        // The server works on it: it has not answered yet, or goes on with what is left, or was asked to stop.
        Sent,
        GoesOn,
        Stopping,

        /// <summary>The server has stopped. The job ends with the effect of its last piece.</summary>
        Stopped,

        // The server is done. It counts once the gauge is full.
        Done,
        Failed,
    }

    public IReadOnlyList<AlchemyTab> Tabs { get; }
    public int Current { get; private set; }
    public AlchemyTab Tab => Tabs[Current];

    /// <summary>A job is under way.</summary>
    public bool Working => job > Job.Asked;

    /// <summary>The player is asked whether he really wants to lose the equipment.</summary>
    public bool ConfirmOpen => job == Job.Asked;

    /// <summary>0 to 1.</summary>
    public float Gauge { get; private set; }

    /// <summary>The running effect's picture, and the place that it lies over.</summary>
    public string? EffectSheet { get; private set; }
    public int EffectFrame { get; private set; }
    public int EffectSlot { get; private set; } = -1;

    // What the window does for the tabs; one that isn't set does nothing.
    public Action<Packet>? Send { get; set; }
    public Action<string>? Sound { get; set; }

    /// <summary>Tells the player a text by its key.</summary>
    public Action<string>? Line { get; set; }

    /// <summary>Asks about the equipment; the answer goes to <see cref="ConfirmAnswer"/>.</summary>
    public Action<ZyrItem>? AskDismantle { get; set; }
    public Action? Changed { get; set; }

    /// <summary>All that lay ready is worked up.</summary>
    public Action? Finished { get; set; }
    public Func<bool>? MayStart { get; set; }

    public void Enter(int tab)
    {
        if (tab is >= 0 and < TabCount)
            Current = tab;
        StopShowing();
        ShowTab();
        Changed?.Invoke();
    }

    /// <summary>The tab is left, or the window closes: what still can be stopped is.</summary>
    public void Leave()
    {
        if (job is Job.Sent or Job.GoesOn)
            Request(Tab.CancelPacket());
        job = Working || job == Job.Left ? Job.Left : Job.None;
        StopShowing();
    }

    /// <returns>0, or why the item isn't taken; −1 while nothing can be changed.</returns>
    public int Drop(ZyrItem? item, byte bagSlot)
    {
        if (Working || ConfirmOpen)
            return -1;
        var refusal = Tab.Drop(item, bagSlot);
        if (refusal == 0)
            Loaded();
        else if (ReinforceRules.MessageKey(refusal) is { } key)
            Line?.Invoke(key);
        return refusal;
    }

    public bool TakeOut(int slot)
    {
        if (Working || ConfirmOpen || (uint)slot >= (uint)Tab.Slots.Length || Tab.Slots[slot].Shape != AlchemySlotShape.Filled)
            return false;
        Tab.TakeOut(slot);
        Loaded();
        return true;
    }

    /// <summary>Begins the job, or cancels the one that runs.</summary>
    public void Button()
    {
        if (ConfirmOpen || !Tab.ButtonEnabled)
            return;
        if (Working)
            Cancel();
        else if (MayStart?.Invoke() == false)
            return;
        else if (Tab == dismantle)
        {
            (job, Tab.ButtonEnabled) = (Job.Asked, false);
            AskDismantle?.Invoke(dismantle.Equipment!);
        }
        else
            Begin();
        Changed?.Invoke();
    }

    public void ConfirmAnswer(bool yes)
    {
        if (!ConfirmOpen)
            return;
        if (yes)
            Begin();
        else
            End();
        Changed?.Invoke();
    }

    public void OnAnswer(AlchemyTabAnswer answer)
    {
        switch (answer.Kind)
        {
            // The server may go on with a job that looked done.
            case AlchemyTabAnswerKind.Success or AlchemyTabAnswerKind.Error when job is not (Job.Left or Job.Asked):
                Answered(answer.Kind == AlchemyTabAnswerKind.Success, answer.Value);
                break;
            case AlchemyTabAnswerKind.Cancelled:
                Line?.Invoke("UIIT_MSG_ALCHEMY_CANCELED_COMPOUND");
                if (!Working)
                    return;
                job = Job.Stopped;
                if (effectTimer.Runs)
                    return;
                End();
                Changed?.Invoke();
                break;
        }
    }

    /// <summary>Something in the bag changed: items that left it leave the tab.</summary>
    public void BagChanged()
    {
        Tab.Follow();
        if (Working || ConfirmOpen)
            return;
        Tab.Next();
        Tab.ButtonEnabled = Tab.CanStart;
        Changed?.Invoke();
    }

    public void Tick(float deltaTime)
    {
        effectTimer.Tick(deltaTime);
        gaugeTimer.Tick(deltaTime);
    }

    void ShowTab()
    {
        Tab.Show();
        Gauge = 0;
    }

    void Loaded()
    {
        (Tab.ButtonEnabled, Gauge) = (Tab.CanStart, 0);
        Changed?.Invoke();
    }

    void Begin()
    {
        Gauge = 0;
        // The items may have left the bag meanwhile.
        if (Tab.Request() is not { } request)
        {
            End();
            return;
        }
        job = Job.Sent;
        Send?.Invoke(request);
    }

    void Cancel()
    {
        Tab.ButtonEnabled = false;
        if (job is not (Job.Sent or Job.GoesOn))
            return;
        Request(Tab.CancelPacket());
        // Between two pieces nothing is shown that one would have to wait for.
        if (job == Job.GoesOn && EffectSheet == null)
            End();
        else
            job = Job.Stopping;
    }

    void End()
    {
        job = Job.None;
        ShowTab();
    }

    void Request(Packet? packet)
    {
        if (packet != null)
            Send?.Invoke(packet);
    }

    void Answered(bool success, uint value)
    {
        if (success)
        {
            Sound?.Invoke(InterfaceSounds.Alchemy);
            Tab.Succeeded(value);
        }
        else
            Tab.Failed();
        if (!success || !Tab.More)
            job = success ? Job.Done : Job.Failed;
        else if (job is not (Job.Stopping or Job.Stopped))
            job = Job.GoesOn;
        (EffectSheet, EffectSlot, EffectFrame, gaugeSteps) = (success ? SheetPrepare : SheetFail, Tab.EffectSlot, 0, 0);
        effectTimer.Start();
        gaugeTimer.Start();
        Changed?.Invoke();
    }

    void StopShowing()
    {
        (EffectSheet, EffectFrame) = (null, 0);
        effectTimer.Stop();
        gaugeTimer.Stop();
    }

    void StepEffect()
    {
        EffectFrame = (EffectFrame + 1) % EffectFrames;
        if (EffectFrame != 0)
            return;
        if (EffectSheet == SheetPrepare)
        {
            EffectSheet = SheetSuccess;
            Sound?.Invoke(InterfaceSounds.AlchemySuccess);
            return;
        }
        if (job == Job.Stopped)
            End();
        EffectSheet = null;
        effectTimer.Stop();
        Changed?.Invoke();
    }

    // What the server did counts once the gauge is full. The effect runs longer.
    void StepGauge()
    {
        Gauge = Math.Min(gaugeSteps++ * AlchemyGaugeTime.StepSeconds / AlchemyGaugeTime.PieceSeconds, 1);
        if (Gauge < 1)
            return;
        gaugeTimer.Stop();
        if (job == Job.Failed)
            End();
        else
        {
            if (job == Job.Done)
                job = Job.None;
            Tab.Next();
            if (!Working && !Tab.CanStart)
                Finished?.Invoke();
        }
        Tab.ButtonEnabled = Tab.CanStart && job is not (Job.Stopping or Job.Stopped);
        Changed?.Invoke();
    }
}
