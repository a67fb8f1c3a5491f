using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// Parties that look for members: mine, the others, and joining them.
public sealed partial class ZyrPartyFeature
{
    readonly PartyMatchState match = new();
    readonly List<uint> picks = new(PartyMatchRules.AutoMaxCandidates);
    PartyMatchWindow? matching;
    PartyMatchRegisterBox? registerBox;
    PartyMatchAutoBox? autoBox;
    PartyJoinProgressBox? joiningBox;
    PartyJoinRequestBox? requestBox;
    double autoAnswerUntil;

    public PartyMatchState Matching => match;

    /// <summary>The number of my entry; 0 without one.</summary>
    public uint MatchingId => match.MyNumber;

    /// <summary>Lets in whoever asks to join right now; false when nobody does.</summary>
    public bool ConfirmJoinRequest() => requestBox?.Confirm() == true;

    bool EntryIsMine => match.Mine is { } mine && mine.Leader == context.MyName;

    void AttachMatching()
    {
        On(PartyProtocol.MatchRegisterResponse, packet => OnRegistered(packet, "UIIT_MSG_PARTYMATCH_RECORD_COMPLETE", "Party has succesfully joined the matching sysytem."));
        On(PartyProtocol.MatchModifyResponse, packet => OnRegistered(packet, "UIIT_MSG_PARTYMATCH_MODIFY_COMPLETE", "Party informations registered in party matching system have been adjusted."));
        On(PartyProtocol.MatchDeleteResponse, OnDeleted);
        On(PartyProtocol.MatchListResponse, OnPage);
        On(PartyProtocol.MatchJoinResponse, OnJoinAnswered);
        On(PartyProtocol.MatchJoin, packet => requestBox?.Open(PartyProtocol.ReadJoinRequest(packet)));
    }

    void BuildMatching()
    {
        requestBox = new(context);
        registerBox = new(context) { Hidden = RedrawMatching };
        autoBox = new(context) { Hidden = RedrawMatching, Confirmed = StartAuto };
        joiningBox = new(context) { Hidden = RedrawMatching };
        matching = new(context, match)
        {
            JoinPressed = Join, WhisperPressed = name => Whisper?.Invoke(name), AutoPressed = OpenAuto, RegisterPressed = OpenRegister, ModifyPressed = OpenModify,
            DeletePressed = DeleteEntry, AskPage = AskPage, JoiningOpen = () => joiningBox.IsOpen, RegisterOpen = () => registerBox.IsOpen, AutoOpen = () => autoBox.IsOpen,
            Hidden = () =>
            {
                registerBox.Close();
                autoBox.Close();
                joiningBox.Close();
                stale |= Stale.Members;
            },
        };
    }

    void DetachMatching()
    {
        match.StopAuto();
        matching?.Dispose();
        registerBox?.Dispose();
        autoBox?.Dispose();
        joiningBox?.Dispose();
        requestBox?.Dispose();
        (matching, registerBox, autoBox, joiningBox, requestBox) = (null, null, null, null, null);
    }

    void TickMatching()
    {
        joiningBox?.Tick();
        requestBox?.Tick();
        // Whoever has gone meanwhile never answers.
        if (match.AutoActive && Clock.Real >= autoAnswerUntil)
        {
            AskNextAuto();
            RedrawMatching();
        }
    }

    void RedrawMatching() => matching?.Changed();

    void ToggleMatching()
    {
        if (!EscClose())
            OpenMatching();
    }

    void OpenMatching()
    {
        modeBox?.Close();
        matching?.Open();
        stale |= Stale.Members;
    }

    void OpenRegister()
    {
        var refusal = match.Mine != null ? "UIIT_MSG_PARTYMATCH_RECORD_ERROR_AGAIN"
            : !Party.Exists && context.MyLevel < PartyMatchRules.RegisterLevel ? "UIIT_MSG_PARTYMATCH_JOIN_ERROR_LEVEL"
            : Party.Exists && !IAmLeader ? "UIIT_MSG_PARTYMATCH_JOIN_ERROR_PARTY"
            : Party.Exists && Party.IsFull ? "UIIT_MSG_PARTYERR_ALREADY_FULL"
            : null;
        if (refusal != null)
        {
            Tell(refusal, refusal);
            return;
        }
        registerBox?.OpenNew();
        RedrawMatching();
    }

    void OpenModify()
    {
        if (!EntryIsMine)
            return;
        registerBox?.OpenModify(match.Mine!);
        RedrawMatching();
    }

    void AskPage(byte number)
    {
        match.Asked();
        context.Send(PartyProtocol.MatchList(number));
    }

    void Join(PartyMatchEntry entry)
    {
        if (!context.Send(PartyProtocol.MatchJoinRequest(entry.Number)))
            return;
        var mark = entry.IsJobPurpose ? JobSuitRules.NameMark : "";
        joiningBox?.Open(mark + context.MyName, mark + entry.Leader);
        RedrawMatching();
    }

    void OpenAuto()
    {
        if (match.Mine != null || Party.Exists || context.MyLevel < 1 || matching is not { Shown.Count: > 0 })
            return;
        autoBox?.Open();
        RedrawMatching();
    }

    void StartAuto(byte purpose, byte race, byte settings)
    {
        PartyMatchRules.AutoCandidates(matching?.Shown ?? [], purpose, race, settings, context.MyLevel, picks);
        if (match.StartAuto(picks))
            AskNextAuto();
        else
            Tell("UIIT_MSG_PARTYMATCH_PSEARCH_NORESULT", "No parties found matching your search.");
        RedrawMatching();
    }

    void AskNextAuto()
    {
        if (match.NextAuto() is not 0 and var next && context.Send(PartyProtocol.MatchJoinRequest(next)))
        {
            autoAnswerUntil = Clock.Real + PartyJoinRequestBox.AnswerSeconds + PartyMatchRules.AnswerTravels;
            Tell("UIIT_MSG_PARTYMATCH_AUTO_PROGRESS", "Automatic party matching is in progress.");
            return;
        }
        match.StopAuto();
        Tell("UIIT_MSG_PARTYMATCH_AUTO_FAILURE", "Auto match failed.");
    }

    void OnRegistered(Packet packet, string key, string fallback)
    {
        if (PartyProtocol.ReadMatchRegistered(packet, out var error) is not { } entry)
        {
            context.Refused(error);
            return;
        }
        (entry.Leader, entry.Race, entry.Members) = (context.MyName, context.MyCountry, (byte)Math.Max(Party.Members.Count, 1));
        match.Mine = entry;
        context.Warning(context.Text(key, fallback));
        stale = Stale.Everything;
    }

    void OnDeleted(Packet packet)
    {
        var isFull = match.DeletedBecauseFull;
        match.DeletedBecauseFull = false;
        if (!PartyProtocol.ReadMatchDeleted(packet, out var number, out var error))
        {
            context.Refused(error);
            return;
        }
        if (MatchingId == number)
            match.Mine = null;
        else if (match.HasPage)
            match.Remove(number);
        else
            AskPage(match.Page);
        context.Warning(isFull
            ? context.Text("UIIT_MSG_PARTYMATCH_DELETE_COMPLETE2", "The party will be removed from the party matching because it cannot accommodate any more party members.")
            : context.Text("UIIT_MSG_PARTYMATCH_DELETE_COMPLETE", "The party has been removed from the party matching system."));
        stale = Stale.Everything;
    }

    void OnPage(Packet packet)
    {
        if (PartyProtocol.ReadMatchPage(packet, out var error) is not { } arrived)
        {
            context.Refused(error);
            return;
        }
        match.Take(arrived, context.MatchOwner);
        matching?.PageArrived();
        stale |= Stale.Members;
    }

    void OnJoinAnswered(Packet packet)
    {
        var isAnswer = PartyProtocol.ReadMatchJoinResult(packet, out var code);
        if (!isAnswer)
            context.Refused(code);
        else if (code == PartyProtocol.JoinAccepted)
        {
            context.Warning(context.Text("UIIT_MSG_PARTYMATCH_JOIN_COMPLETE_MASTER", "Member has joined the party."));
            match.StopAuto();
        }
        else if (code == PartyProtocol.JoinRefused)
            Tell("UIIT_MSG_PARTYERR_CREATE_PARTY_REFUSED", "The request for the party denied.");
        else if (code == PartyProtocol.JoinNoReply)
            Tell("UIIT_MSG_PARTYMATCH_JOIN_NOREPLY", "No reply given in appropriate time. Party admission is cancelled.");
        if (match.AutoActive)
            AskNextAuto();
        joiningBox?.Close();
        RedrawMatching();
    }

    /// <summary>My entry follows what happens to the party.</summary>
    void KeepMyEntry(PartyChange change, bool isMe, string? name)
    {
        if (!Party.Exists || change == PartyChange.Left && isMe)
            match.Mine = null;
        if (match.Mine is not { } mine)
            return;
        mine.Members = (byte)Party.Members.Count;
        if (change == PartyChange.NewLeader)
            mine.Leader = name ?? mine.Leader;
        if (change == PartyChange.Joined && Party.IsFull && string.Equals(mine.Leader, context.MyName, StringComparison.OrdinalIgnoreCase)
            && World.ClientSettings?.GetInt(PartyMatchMembersProtocol.KeepFormSetting, 0) != 1 && context.Send(PartyProtocol.MatchDelete(mine.Number)))
            match.DeletedBecauseFull = true;
    }
}
