using ZyrMobile.Data;

namespace ZyrMobile.Net;

// From the button to the result.
public sealed partial class ReinforceFlow
{
    (byte Slot, ZyrItem Before, string? Stone) sent;
    bool sentImmortal;

    /// <summary>The last request may still be answered. Whoever laid something here again meanwhile would risk it twice.</summary>
    bool isOwed;

    /// <summary>The equipment of the last request as it was then, once: the server may change it before it answers.</summary>
    /// <param name="stone">The option that the request's stone gives; null for anything else.</param>
    public ZyrItem? TakeSent(byte slot, out string? stone)
    {
        var (of, before, option) = sent;
        (isOwed, stone) = (false, null);
        if (of == 0 || of != slot)
            return null;
        (sent, stone) = (default, option);
        return before;
    }

    /// <summary>Begins a fuse, after a question where one is due, or cancels the running one.</summary>
    public void Button()
    {
        if (!ButtonEnabled || clock() - sentAt < DoubleTapSeconds)
            return;
        Pressed?.Invoke();
        if (Working)
            SendCancel();
        else if (MayStart?.Invoke() != false && items[Target] is { Ref: not null } target && items[Material] is { Ref: { } material })
        {
            if (AskImmortal != null && AlchemySettings.NeedsConfirm(target, items[Material], Rules?.OptionName, out var nextPlus))
                Ask(answer => AskImmortal(target, nextPlus, answer), refused: null);
            else if (AskAdvanced != null && ReinforceRules.IsAdvancedElixir(material.Type))
                Ask(answer => AskAdvanced(target, answer), refused: ClearAll);
            else
                Fuse();
        }
        Changed?.Invoke();
    }

    /// <summary>The server has answered; the bag gets the changed item after this.</summary>
    public void OnAnswer(AlchemyAnswer answer, bool stones)
    {
        isOwed = false;
        switch (answer.Kind)
        {
            case AlchemyAnswerKind.Error when stones:
                if (answer.ErrorCode == AlchemyProtocol.CodeFuseFailed && !Keeps)
                    Take(Material);
                ShowResult(success: false, destroyed: false);
                break;
            case AlchemyAnswerKind.Result:
                if (items[Target] != null && places[Target] == answer.Slot)
                {
                    if (answer.Item is { } changed)
                        items[Target] = changed;
                    else if (bag.Get(answer.Slot) == null)
                        Take(Target);
                }
                ShowResult(answer.Success, answer.Destroyed);
                break;
            case AlchemyAnswerKind.Error or AlchemyAnswerKind.Cancelled:
                request = answer.Kind == AlchemyAnswerKind.Cancelled ? Request.Cancelled : Request.Refused;
                EndUnfused();
                break;
        }
        Changed?.Invoke();
    }

    void Ask(Action<Action<bool>> ask, Action? refused)
    {
        var asked = question = new();
        ask(yes =>
        {
            if (question != asked)
                return;
            question = null;
            if (yes)
                Fuse();
            else
                refused?.Invoke();
            Changed?.Invoke();
        });
    }

    void Fuse()
    {
        // He may have died while he was asked.
        if (MayStart?.Invoke() == false || items[Target] is not { Ref: not null } target || items[Material] is not { Ref: { } row } material ||
            !ReinforceRules.RequestOf(row.Type, out var opcode, out var kind) || AlchemyProtocol.Fuse(opcode, kind, [.. places.Where(static place => place != 0)]) is not { } packet)
            return;
        Send?.Invoke(packet);
        (sentOpcode, sentAt, isOwed, sentImmortal) = (opcode, clock(), true, AlchemySettings.HasImmortal(target, Rules?.OptionName));
        sent = (places[Target], StoneOutcomeText.Snapshot(target)!, opcode == AlchemyProtocol.StoneRequest && Rules?.Params?.Invoke(material.RefItemId) is { } parameters ? parameters.Desc(1) ?? "" : null);
        (request, gaugeSteps, Gauge) = (Request.Sent, 0, 0);
        gaugeTimer.Start();
        Play(Shown.Preparation, AlchemyTabFlow.SheetPrepare);
        Sound?.Invoke(InterfaceSounds.Alchemy);
    }

    void SendCancel()
    {
        if (request != Request.Sent || AlchemyProtocol.Cancel(sentOpcode) is not { } cancel)
            return;
        request = Request.Cancelling;
        Send?.Invoke(cancel);
    }

    void ShowResult(bool success, bool destroyed)
    {
        // What he has laid here anew meanwhile belongs to no request.
        if (request != Request.Over)
            request = Request.Answered;
        Play(destroyed ? Shown.Breakage : Shown.Result, success ? AlchemyTabFlow.SheetSuccess : AlchemyTabFlow.SheetFail);
        Sound?.Invoke(success ? InterfaceSounds.AlchemySuccess : InterfaceSounds.AlchemyFailure);
    }

    void Play(Shown what, string sheet)
    {
        (shown, EffectSheet, EffectFrame) = (what, sheet, 0);
        effectTimer.Start();
    }

    void Stop()
    {
        gaugeTimer.Stop();
        StopEffect();
        (request, question) = (Request.Over, null);
    }

    void StopEffect()
    {
        (shown, EffectSheet, EffectFrame) = (Shown.Nothing, null, 0);
        effectTimer.Stop();
    }

    void StepGauge()
    {
        Gauge = Math.Min(gaugeSteps++ * AlchemyGaugeTime.StepSeconds / GaugeSeconds, 1);
        if (Gauge < 1)
            return;
        gaugeTimer.Stop();
        EndUnfused();
        Changed?.Invoke();
    }

    // A refused or cancelled request keeps its gauge until that is full.
    void EndUnfused()
    {
        if (Working || AwaitsAnswer || ResultShown)
            return;
        StopEffect();
        var isCancelled = request == Request.Cancelled;
        request = Request.Over;
        if (isCancelled)
            ClearAll();
    }

    void StepEffect()
    {
        EffectFrame = (EffectFrame + 1) % AlchemyTabFlow.EffectFrames;
        if (EffectFrame == 0 && !ResultShown)
            Sound?.Invoke(InterfaceSounds.Alchemy);
        else if (EffectFrame == 0)
            StopEffect();
        else if (EffectFrame == ClearFrame && ResultShown)
            ClearMaterials();
        else
            return;
        Changed?.Invoke();
    }

    void ClearMaterials()
    {
        if (HasMore)
            return;
        Take(Material);
        Take(Powder);
        request = Request.Over;
    }

    bool IsLive(int slot) => items[slot] is { } item && bag.Get(places[slot]) == item;
}
