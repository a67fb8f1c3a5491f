/*
 * Runs the jobs of the socket page: punching a hole, taking a stone out and putting one in. Begin
 * starts a job and its gauge. For the first two StepGauge sends the request once the gauge is
 * full, while DropStone sends an insertion as soon as the player agrees. The job thus goes from
 * Begun to Sent, and Done or Failed ends it through EndJob. The handlers share the job, State,
 * Selected and Sockets, and raise Changed when the page has to be drawn anew.
 */
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What happens on the page between a tap and the server's answer.
public sealed partial class AlchemySocketFlow
{
    void Clear()
    {
        (Equipment, EquipmentSlot, NameLine, question) = (null, 0, "", null);
        Array.Clear(Sockets);
        (MakeEnabled, RemoveEnabled) = (false, false);
        Changed?.Invoke();
    }

    // A job that the server knows of ends with its answer only.
    void Reset()
    {
        DropPick();
        gaugeTimer.Stop();
        (Gauge, question, State, HelpKey) = (0, null, Mode.Idle, HelpOf(Mode.Idle));
        // A job that has only begun has sent nothing, and with the gauge stopped it never will, so
        // it can be forgotten here. A sent one keeps its job and its effect.
        if (job == Job.Begun)
        {
            job = Job.None;
            StopEffect();
        }
        UpdateButtons();
        Changed?.Invoke();
    }

    void Load(ZyrItem item, byte bagSlot)
    {
        // Clear sets EquipmentSlot to 0, so it has to run before the new slot is stored.
        Clear();
        EquipmentSlot = bagSlot;
        Describe(item);
    }

    void Describe(ZyrItem item)
    {
        Equipment = item;
        NameLine = NameOf(item.Ref);
        if (item.DisplayPlus != 0)
            NameLine += $" + {item.DisplayPlus}";
        FillSockets(item);
        UpdateButtons();
        Changed?.Invoke();
    }

    void FillSockets(ZyrItem item)
    {
        var holes = SocketProtocol.Holes(item);
        // A hole that isn't punched and one that is punched but empty both have no stone; only
        // Punched tells them apart. The item made for a stone is just for show and isn't the
        // bag's.
        for (var i = 0; i < holes.Length; i++)
            Sockets[i] = holes[i].Stone switch
            {
                SocketHole.NotPunched => default,
                0 => new(Punched: true),
                var stone => new(true, new() { RefItemId = (uint)stone, Ref = data.Items?.Get((uint)stone) }, holes[i].Skill),
            };
    }

    /// <summary>
    /// Both buttons start as off, so they stay off during a job or without equipment.
    /// </summary>
    void UpdateButtons()
    {
        (MakeEnabled, RemoveEnabled) = (false, false);
        if (Working || Equipment == null)
            return;
        MakeEnabled = Array.Exists(Sockets, static socket => !socket.Punched) && BagHas(SocketProtocol.IsPuncher);
        RemoveEnabled = Array.Exists(Sockets, static socket => socket.Stone != null) && BagHas(SocketProtocol.IsRemover);
    }

    /// <summary>
    /// False means that the stone was turned away. True doesn't promise a request: it also stands
    /// for a socket beyond those of the item, which is passed over silently, for one not yet
    /// punched, and for a question that the player may still decline.
    /// </summary>
    bool DropStone(ZyrItem stone, byte bagSlot, int socket)
    {
        if (Equipment?.Ref is not { } equipment || socket is < 0 or >= SocketProtocol.SocketCount)
            return false;
        // A stone without known parameters fails this comparison and is refused as the wrong kind.
        if (Params?.Invoke(stone.RefItemId)?.Param(2) != (ReinforceRules.IsArmor(equipment.Type) ? ArmorStone : WeaponStone))
            return Refuse(SocketProtocol.WrongKind);
        if (Sockets[socket].Stone != null)
            return Refuse(SocketProtocol.HoleTaken);
        if (Array.Exists(Sockets, other => other.Stone?.RefItemId == stone.RefItemId))
            return Refuse(SocketProtocol.SameStone);
        if (socket >= SocketsOf(Equipment))
            return true;
        if (!Sockets[socket].Punched)
        {
            Refused?.Invoke(ServerMessages.Item, NoSuchPlace);
            return true;
        }
        AskAbout("UIIT_STT_SOCKET_IN", stone, () =>
        {
            // The player may have moved the stone since.
            if (bag.Get(bagSlot) != stone || SocketProtocol.Insert(EquipmentSlot, bagSlot, (byte)socket) is not { } request)
                return;
            // PlayEffect and Done both read Selected, so it is set first.
            Selected = socket;
            Begin(Mode.Insert, AlchemyGaugeTime.InsertMs);
            // This replaces the Begun that Begin has set, so that StepGauge only fills the gauge
            // and doesn't send a second request. The cancel button is also set after Begin, whose
            // UpdateButtons would switch it off again.
            job = Job.Sent;
            Send?.Invoke(request);
            (RemoveKey, RemoveEnabled) = (CancelText, true);
            PlayEffect(SheetInsert);
        });
        return true;
    }

    void AskAbout(string key, ZyrItem stone, Action agreed)
    {
        if (question != null || Ask == null)
            return;
        // The new object serves only as the identity of this question. Clear and Reset drop it, so
        // an answer that comes after either is ignored.
        var asked = question = new();
        Ask(AlchemyProtocol.Format(Text?.Invoke(key) is { Length: > 0 } text ? text : "%s", NameOf(stone.Ref)), yes =>
        {
            if (question != asked)
                return;
            question = null;
            if (yes)
                agreed();
            else
                Reset();
            Changed?.Invoke();
        });
    }

    void BeginPick(bool enabled, Mode mode, int cursor)
    {
        // Without CursorMode the comparison with null is false and doesn't hinder the pick.
        if (!enabled || Working || State != Mode.Idle || CursorMode?.Invoke() >= 0)
            return;
        (State, HelpKey) = (mode, HelpOf(mode));
        SetCursor?.Invoke(cursor);
        Changed?.Invoke();
    }

    void DropPick()
    {
        // Only this page's own cursors are put back; one that something else has set stays.
        if (CursorMode?.Invoke() is PunchCursor or RemoveCursor)
            SetCursor?.Invoke(NoCursor);
    }

    void Begin(Mode mode, int ms)
    {
        (State, job, gaugeMs, Gauge) = (mode, Job.Begun, ms, 0);
        gaugeTimer.Start();
        DropPick();
        UpdateButtons();
        Changed?.Invoke();
    }

    void StepGauge()
    {
        // A step adds 50 ms as a share of the whole: 50 / 400 = 0.125 for punching, about 8 steps,
        // and 50 / 2000 = 0.025 for inserting, about 40.
        Gauge += AlchemyGaugeTime.StepSeconds * 1000 / gaugeMs;
        if (Gauge < 1)
            return;
        Gauge = 1;
        gaugeTimer.Stop();
        if (job == Job.Sent)
            return;
        // Set before sending, so that an answer handled within the call isn't overwritten by it.
        job = Job.Sent;
        Send?.Invoke((State == Mode.Punch ? SocketProtocol.Punch(EquipmentSlot, (byte)Selected) : SocketProtocol.Remove(EquipmentSlot, (byte)Selected))!);
    }

    void Done(byte action, byte slot, ZyrItem item)
    {
        if (!Working)
            return;
        switch (action)
        {
            case SocketProtocol.ActionInsert:
                var hole = SocketProtocol.Holes(item)[Selected];
                Sound?.Invoke(InterfaceSounds.StoneIn);
                Tell("UIIT_MSG_SOCKET_ALCHEMY_SUCCESS", NameOf(data.Items?.Get((uint)hole.Stone)), SkillLevel?.Invoke(hole.Skill) ?? 0);
                StopEffect();
                break;
            case SocketProtocol.ActionRemove:
                Sound?.Invoke(InterfaceSounds.StoneOut);
                Tell("UIIT_MSG_SOCKET_DELETE_SUCCESS", NameOf(data.Items?.Get(stoneOut)));
                // Another item may hold a stone with the same skill, and then the skill isn't
                // reported as gone.
                if (!AnyItemLends(skillOut))
                    SkillGone?.Invoke(skillOut);
                break;
            case SocketProtocol.ActionPunch:
                Sound?.Invoke(InterfaceSounds.HolePunched);
                break;
        }
        // Clear empties Equipment, so this is noted before it. If the page was cleared while the
        // job ran, the result is still told but the item isn't loaded again.
        var stays = Equipment != null;
        // The job has to end before Load, as UpdateButtons leaves both buttons off while one is
        // running.
        EndJob();
        HelpKey = HelpOf(action == SocketProtocol.ActionInsert ? Mode.Insert : Mode.Idle);
        Clear();
        if (stays)
            Load(item, slot);
    }

    void Failed()
    {
        if (!Working)
            return;
        EndJob();
        StopEffect();
        // The sockets are drawn again from the item as it stands, since a failure brings no new
        // one.
        if (Equipment != null)
            FillSockets(Equipment);
        UpdateButtons();
        Changed?.Invoke();
    }

    /// <summary>
    /// This leaves the effect alone: Failed stops it at once, as Done does for an insertion, while
    /// otherwise StepEffect lets it play out.
    /// </summary>
    void EndJob()
    {
        gaugeTimer.Stop();
        (State, job, Gauge, RemoveKey) = (Mode.Idle, Job.None, 0, RemoveText);
    }

    void PlayEffect(string sheet)
    {
        (EffectSheet, EffectFrame, EffectSocket) = (sheet, 0, Selected);
        effectTimer.Start();
    }

    void StopEffect()
    {
        (EffectSheet, EffectFrame) = (null, 0);
        effectTimer.Stop();
    }

    // It goes round while a job runs, and then to its end.
    void StepEffect()
    {
        EffectFrame = (EffectFrame + 1) % EffectFrames;
        if (EffectFrame == EffectFrames - 1 && !Working)
            StopEffect();
    }

    /// <summary>
    /// Unlike AnyItemLends, this looks only at the places of the bag, so worn things don't count.
    /// </summary>
    bool BagHas(Func<TypeId, bool> test)
    {
        foreach (var slot in bag.BagSlots)
            if (bag.Get(slot)?.Ref is { } row && test(row.Type))
                return true;
        return false;
    }

    bool AnyItemLends(ushort skill)
    {
        // What is worn lends, too.
        foreach (var (_, item) in bag.Slots)
            if (Array.Exists(SocketProtocol.Holes(item), hole => hole.Stone != SocketHole.NotPunched && hole.Skill == skill))
                return true;
        return false;
    }

    bool IsTooSimple(RefObject row) => ReinforceRules.Degree(row) < (MinimumDegree?.Invoke() ?? BrenxSwitches.SocketMinimumDegree(null));
    bool CanHaveSockets(ZyrItem item, RefObject row) => (ReinforceRules.IsWeapon(row.Type) || ReinforceRules.IsArmor(row.Type)) && SocketsOf(item) != 0;
    /// <summary>
    /// Without SocketCount the number is 0, and CanHaveSockets then turns every item down.
    /// </summary>
    int SocketsOf(ZyrItem item) => SocketCount?.Invoke(item.RefItemId) ?? 0;
    string NameOf(RefObject? row) => data.DisplayName(row) ?? "";
    string Say(string key) => Text?.Invoke(key) ?? "";
    void Tell(string key, params object?[] arguments) => Line?.Invoke(AlchemyProtocol.Format(Say(key), arguments));

    bool Refuse(ushort code)
    {
        Refused?.Invoke(SocketProtocol.MessageType, code);
        return false;
    }
}
