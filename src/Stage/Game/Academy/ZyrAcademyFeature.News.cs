/*
 * Turns the server's academy packets into changes of the player's academy, his entry on the
 * matching board and the windows that show them. Handle connects each opcode with its handler, and
 * AcademyOn stands between them to drop packets where academies don't count. A handler reads its
 * packet first, then either passes an error to Refuse or takes over the data and tells the player.
 * Most changes to the academy and its members come in through OnUpdate, which refreshes the views
 * once its case is done.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// What the server answers and tells. Nothing of it counts where the server has no academies.
public sealed partial class ZyrAcademyFeature
{
    static readonly ushort[] plainAnswers =
    [
        AcademyProtocol.DisbandResponse, AcademyProtocol.InviteResponse, AcademyProtocol.BanResponse, AcademyProtocol.LeaveResponse,
        AcademyProtocol.GraduateResponse, AcademyProtocol.GraduateMemberResponse,
    ];

    void Handle()
    {
        // For these answers only a refusal matters. A success changes nothing here: members who
        // come or go are handled in OnUpdate.
        foreach (var opcode in plainAnswers)
            AcademyOn(opcode, packet => Succeeded(packet));
        AcademyOn(AcademyProtocol.Info, OnInfo);
        AcademyOn(AcademyProtocol.Update, OnUpdate);
        AcademyOn(AcademyProtocol.NoticeResponse, packet =>
        {
            if (Succeeded(packet))
                Say("UIIT_MSG_TC_COMMON_KNOW_REMIND_UPDATE", "The Academy notice has been updated.");
        });
        AcademyOn(AcademyProtocol.MatchRegisterResponse, packet => OnRegistered(packet, isNew: true));
        AcademyOn(AcademyProtocol.MatchModifyResponse, packet => OnRegistered(packet, isNew: false));
        AcademyOn(AcademyProtocol.MatchDeleteResponse, OnRegistrationDeleted);
        AcademyOn(AcademyProtocol.MatchPageResponse, OnBoardPage);
        AcademyOn(AcademyProtocol.MatchJoinResponse, OnJoinResult);
        AcademyOn(AcademyProtocol.MatchJoin, OnJoinRequest);
        AcademyOn(AcademyKeeperProtocol.EstablishResponse, OnEstablished);
        AcademyOn(AcademyKeeperProtocol.HonorRankingResponse, OnRanking);
        Observe(SimpleQuestionProtocol.Opcode, OnQuestion);
        // Experience comes far more often than a level, so the beginner's guide is looked at only
        // when the level differs from the one last seen.
        Observe(ExpProtocol.Update, _ =>
        {
            if (MyLevel == knownLevel)
                return;
            knownLevel = MyLevel;
            GuideBeginner();
        });
    }

    /// <summary>
    /// Drops is asked for each packet as it arrives, not once when the handler is connected, so its
    /// answer may change in between.
    /// </summary>
    void AcademyOn(ushort opcode, Action<Packet> handler) => On(opcode, packet =>
    {
        if (!NoAcademy.Drops(opcode))
            handler(packet);
    });

    void OpenPage()
    {
        World.MainPopup?.OpenPage(MainPopupPages.Academy);
        ZyrGameGuideFeature.AcademyWindowShown();
    }

    bool Succeeded(Packet packet)
    {
        // Only a result that could be read is refused aloud; a broken packet brings no message.
        if (AcademyProtocol.TryReadResult(packet, out var ok, out var error) && !ok)
            Refuse(error);
        return ok;
    }

    void OnInfo(Packet packet)
    {
        // Read into a new object, so that a broken packet leaves the present academy as it was.
        var told = new Academy();
        if (!AcademyProtocol.TryReadInfo(packet, told))
            Log.Warning("[ZyrMobile] broken academy 0x3C81");
        else
            Enter(told);
    }

    void OnEstablished(Packet packet)
    {
        var founded = new Academy();
        if (!AcademyKeeperProtocol.TryReadEstablished(packet, founded, out var ok, out var error))
            Log.Warning("[ZyrMobile] broken academy establishment 0xB470");
        else if (!ok)
            Refuse(error);
        else
        {
            // The academy must be taken over before the windows are rewritten and opened, since
            // they would otherwise show the state from before.
            Enter(founded);
            World.NpcWindow?.RewriteMain();
            OpenPage();
            Say("UIIT_MSG_TC_OPEN_SUCCESS", "An Academy has been established.");
        }
    }

    void Enter(Academy academy)
    {
        Academy.Take(academy);
        GuideBeginner();
        Changed();
    }

    /// <summary>The player belongs to it no more, and neither does what it has on the board.</summary>
    void Part(string key, string fallback)
    {
        // The views aren't refreshed here: OnUpdate does so after its switch.
        Academy.Clear();
        MyRegistration = null;
        GuideBeginner();
        Say(key, fallback);
    }

    void OnUpdate(Packet packet)
    {
        if (!AcademyProtocol.TryReadUpdate(packet, out var update))
            return;
        // Null when the id isn't in the list. The cases that need a member ask for one in their
        // guard, so news about an unknown member matches no case and changes nothing.
        var member = Academy.Find(update!.MemberId);
        switch (update.Kind)
        {
            case AcademyProtocol.KindDisbanded:
                Part("UIIT_STT_TC_DISSOLUTION_SUCCESS", "Academy has been disbanded.");
                break;
            case AcademyProtocol.KindJoined:
                OnMemberJoined(update.Member!);
                break;
            case AcademyProtocol.KindLeft when member != null:
                OnMemberLeft(member, update.Sub);
                break;
            case AcademyProtocol.KindGraduated when member != null && update.Sub < 2:
                OnMemberGraduated(member);
                break;
            case AcademyProtocol.KindMember when member != null:
                OnMemberChanged(member, update);
                break;
            case AcademyProtocol.KindNotice:
                (Academy.NoticeTitle, Academy.NoticeText) = (update.Title, update.Text);
                Say("UIIT_MSG_TC_COMMON_KNOW_REMIND_UPDATE", "The Academy notice has been updated.");
                break;
            // The same kind carries two outcomes: with an academy the player has joined it,
            // without one the next case shows the error. The guarded case has to stay in front.
            case AcademyProtocol.KindInfo when update.Academy is { } joined:
                Enter(joined);
                OpenPage();
                Say("UIIT_STT_TC_JOIN_ANNOUNCE", "Joined Academy.");
                break;
            case AcademyProtocol.KindInfo:
                Refuse(update.Error);
                break;
            case AcademyProtocol.KindMemberData when member != null:
                // Only name of the object, world and position are taken over; level, role and the
                // rest of the known member stay.
                var place = update.Member!;
                (member.ObjectName, member.WorldId, member.Region, member.X, member.Y, member.Z) =
                    (place.ObjectName, place.WorldId, place.Region, place.X, place.Y, place.Z);
                break;
        }
        Changed();
    }

    void OnMemberJoined(AcademyMember member)
    {
        // A member already listed, or one beyond the limit, isn't added, so repeated news makes no
        // second entry. The message below is said in either case.
        if (Academy.Exists && Academy.Find(member.Id) == null && Academy.Members.Count < AcademyProtocol.MaxMembers)
        {
            Academy.Members.Add(member);
            Academy.NoteGuardian(member);
        }
        Say("UIIT_MSG_TC_MACHING_JOINING_MEMBER", "[%s] has been added to the Academy.", member.Name);
    }

    void OnMemberLeft(AcademyMember member, byte how)
    {
        var isBanned = how == AcademyProtocol.LeftBanned;
        // Ways outside the known range are ignored before anything is removed or said.
        if (how is 0 or > AcademyProtocol.LeftQuietly)
            return;
        if (IsMe(member))
        {
            if (isBanned)
                Part("UIIT_MSG_TC_EXPULSION_RESULT_ANNOUNCE", "You have been banned from the Academy.");
            else if (how == AcademyProtocol.LeftSelf)
                Part("UIIT_STT_TC_OUT_TRAININGCAMP_ANNOUNCE", "You have left the Academy.");
            return;
        }
        // Any other way takes the member off the list without a message.
        if (isBanned)
            Say("UIIT_MSG_TC_EXPULSION_RESULT", "[%s] has been banned from the Academy.", member.Name);
        else if (how == AcademyProtocol.LeftSelf)
            Say("UIIT_STT_TC_OUT_TRAININGCAMP_OTHER_USER", "[%s] has left the Academy.", member.Name);
        Academy.Members.Remove(member);
    }

    void OnMemberGraduated(AcademyMember member)
    {
        // The player's own graduation ends his whole academy here; that of another only shortens
        // the list.
        if (IsMe(member))
        {
            Part("UIIT_STT_TC_GRADUATION_CONGRATULATIONS", "Congratulations for graduating.");
            return;
        }
        Say("UIIT_STT_TC_GRADUATION_ANNOUNCE", "[%s] has graduated.", member.Name);
        Academy.Members.Remove(member);
    }

    void OnMemberChanged(AcademyMember member, AcademyUpdate change)
    {
        switch (change.Sub)
        {
            case AcademyProtocol.MemberState:
                // Noted before it is overwritten, so that a state told twice is announced once: a
                // member already offline who is told offline again brings no message.
                var wasOffline = member.Offline;
                member.Offline = change.Value == 1;
                // The player himself sees the notice instead of a message about his own login, and
                // only if it has a title.
                if (IsMe(member) && !member.Offline && Academy.NoticeTitle.Length > 0)
                    Say("UIIT_STT_TC_COMMON_KNOW", "Academy Notice \"%s\"", Academy.NoticeTitle);
                else if (!IsMe(member) && wasOffline != member.Offline)
                    TellState(member);
                break;
            case AcademyProtocol.MemberLevel:
                member.Level = (byte)change.Value;
                break;
            case AcademyProtocol.MemberHonorPoints:
                member.HonorPoints = change.Value;
                break;
            case AcademyProtocol.MemberField88:
                member.Field88 = (byte)change.Value;
                break;
            case AcademyProtocol.MemberModel:
                member.RefObjId = change.Value;
                break;
        }
        // Worked out after the switch, because the level it depends on may just have changed.
        member.Grade = AcademyProtocol.Grade(member.Role, member.Level, member.Grade);
        Academy.NoteGuardian(member);
    }

    void TellState(AcademyMember member)
    {
        // A role without a key leaves its place in the message empty.
        var role = AcademyProtocol.RoleKey(member.Role) is { } key ? Text(key, "") : "";
        if (member.Offline)
            Say("UIIT_MSG_TC_DISCONNECT2", "%s [%s] has logged out of the game.", role, member.Name);
        else
            Say("UIIT_MSG_TC_CONNECT2", "%s [%s] has logged on to the game.", role, member.Name);
    }

    void OnRegistered(Packet packet, bool isNew)
    {
        if (!AcademyProtocol.TryReadRegistered(packet, isNew, out var ok, out var mine, out var error))
            return;
        if (!ok)
        {
            Refuse(error);
            return;
        }
        // The answer's entry replaces the one held, for a new registration as for a modified one,
        // before the matching window is told to look at it.
        MyRegistration = mine;
        World.Warn(isNew ? Text("UIIT_STT_TC_MACHING_ENTRY", "Academy has been registered to the matching system.")
            : Text("UIIT_STT_TC_MACHING_CORRECT", "Matching registration has been modified."));
        match?.RegistrationChanged();
    }

    void OnRegistrationDeleted(Packet packet)
    {
        if (!AcademyProtocol.TryReadDeleted(packet, out var ok, out var id, out var error))
            return;
        if (!ok)
        {
            Refuse(error);
            return;
        }
        // The deleted entry may be another one: if the player's has id 12 and 15 is deleted, his
        // stays. The window is told in both cases.
        if (MyRegistration?.Id == id)
            MyRegistration = null;
        match?.EntryDeleted(id);
        World.Warn(Text("UIIT_STT_TC_MACHING_DELETE", "Academy that has been registered to the matching system has been deleted."));
    }

    void OnBoardPage(Packet packet)
    {
        if (!AcademyProtocol.TryReadPage(packet, board, out var ok, out var number, out var pages, out var error))
        {
            Log.Warning("[ZyrMobile] broken matching page 0xB47D");
            return;
        }
        if (!ok)
        {
            Refuse(error);
            return;
        }
        // The player's entry is found by his name, in any case of letters. A page without it
        // proves nothing, as it may stand on another page, so the known one is kept.
        MyRegistration = board.FindLast(entry => entry.Name.Equals(MyName, StringComparison.OrdinalIgnoreCase)) ?? MyRegistration;
        match?.SetPage(number, pages, board);
    }

    void OnJoinResult(Packet packet)
    {
        const byte cancelled = 0, taken = 1, noReply = 2;

        if (!AcademyProtocol.TryReadJoinResult(packet, out var ok, out var outcome, out var error))
            return;
        // Any answer that can be read ends the wait for the request, whether it was refused,
        // cancelled, accepted or left without reply.
        joinSentAt = null;
        Changed();
        if (!ok)
            Refuse(error);
        else if (outcome == cancelled)
            SystemChat(Text("UIIT_MSG_TC_JOIN_CANCEL", "Request has been cancelled."));
        else if (outcome == noReply)
            SystemChat(Text("UIIT_MSG_TC_JOIN_NOREPLY", "Reply time has passed, thus registration has been cancelled."));
        else if (outcome == taken)
            World.Warn(Text("UIIT_STT_TC_MACHING_COMPLETE", "Registration has been completed."));
    }

    /// <summary>
    /// Equal levels are written once: 40 and 40 give "40", while 38 and 40 give "38(40)".
    /// </summary>
    internal static string LevelText(byte first, byte second) => first == second ? $"{second}" : $"{first}({second})";

    void OnRanking(Packet packet)
    {
        // The ranking is filled even when there are no windows to show it. The window is made at
        // the first ranking and used again for later ones.
        if (!AcademyKeeperProtocol.TryReadHonorRanking(packet, ranking, out var ok, out var error))
            Log.Warning("[ZyrMobile] broken honor ranking 0xB478");
        else if (!ok)
            Refuse(error);
        else if (Windows is { } context)
            (honor ??= new(context)).Open(ranking);
    }
}
