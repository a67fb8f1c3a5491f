using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The popup's page about the player's academy: its guardian, assistants and apprentices, and its notice.</summary>
sealed class ZyrAcademyPage(WindowContext context, ZyrAcademyFeature feature) : IMainPopupPage
{
    const int SlotCount = 7, GuardianGrade = AcademyProtocol.GuardianGrade, FirstApprentice = 2, Left = 13, Top = 38;
    const string File = "ifapprenticeship.txt", NoFace = @"interface\party\pt_no_face.ddj", Slots = "GDR_APPRENTICESHIPSLOT_", Parts = "GDR_APPRENTICESHIP_";

    static readonly Vector4 guardianColor = HudKit.Argb(CommunityUi.GuardianName), actionColor = HudKit.Argb(CommunityUi.AcademyMine), titleColor = HudKit.Argb(CommunityUi.Beige);

    /// <summary>Where a member stands; the guardian has one of his own kind.</summary>
    sealed record Slot(UiRect? Picture, UiRect? Status, UiRect? Mark, PcText? Name, PcText? Level, PcText? LevelLabel, PcText? Rank, Button? Action)
    {
        public AcademyMember? Member { get; set; }
    }

    readonly Slot?[] slots = new Slot?[SlotCount];
    readonly NoticeWriteBox write = new(context, "Academy notice", (AcademyProtocol.NoticeTitleLimit, AcademyProtocol.NoticeTextLimit), feature.SetNotice);
    readonly AcademyJudgeBox judge = new(context, feature);
    PcWindow? members, notice, contents;
    Slot? leader;
    UiRect? crown;
    PcText? noticeTitle;
    PcTextList? noticeText;
    Button? dismiss, invite;
    float scale = 1;
    bool isShown, isChanged;

    /// <summary>What the open notice says.</summary>
    (string Title, string Text) shownNotice;

    public char PageId => MainPopupPages.Academy;
    public string TitleKey => "UIIT_CTL_TC_TRAININGCAMP";
    public string TitleFallback => "Academy";

    Academy Academy => feature.Academy;

    public void Build(UiRect frame, float builtScale)
    {
        scale = builtScale;
        members = Section("Create");
        notice = Section("NotifySubBox");
        contents = Section("NotifyContents");

        crown = members[Parts + "LEADER"];
        leader = new(members[Parts + "PICTURE"], null, members[Parts + "LEADER_RANK_MARK"], members.Text(Parts + "STATIC_NAME"), members.Text(Parts + "STATIC_LEVEL_DATA"),
            members.Text(Parts + "STATIC_LEVEL"), members.Text(Parts + "STATIC_RANK_NAME"), null);
        dismiss = members.Use(Parts + "DISSOLVE_APPRENTICESHIP_BTN", feature.AskDisband);
        if (dismiss != null)
            GuildUi.Write(CommunityUi.ButtonLabel(dismiss, scale), context.Say("UIIT_STT_PARTY_DISSOLVE", "Dismiss"), actionColor);
        invite = members.Use(Parts + "BTN_INVITE", feature.Invite);
        members.Use(Parts + "BTN_MATCH", feature.OpenMatching);
        for (var i = 0; i < SlotCount; i++)
            slots[i] = MakeSlot(members[Parts + $"SLOT_{i}"]);
        BuildNotice(notice, contents);

        PcWindow Section(string name)
        {
            var section = PcLayoutBuilder.Build(frame, context.Layouts, File, name, context.Text, scale);
            section.MoveTo(Left, Top);
            return section;
        }
    }

    public void Show()
    {
        Turn(true);
        Refresh();
    }

    public void Hide()
    {
        Turn(false);
        write.Close();
        judge.Close();
    }

    public void Changed() => isChanged = true;

    public void Tick()
    {
        if (isChanged && isShown)
            Refresh();
    }

    public void OpenJudge() => judge.Open();

    public void Destroy()
    {
        write.Dispose();
        judge.Dispose();
        foreach (var section in (ReadOnlySpan<PcWindow?>)[members, notice, contents])
            section?.Root.Owner.Destroy();
    }

    void Turn(bool on)
    {
        isShown = on;
        foreach (var section in (ReadOnlySpan<PcWindow?>)[members, notice, contents])
            section?.Root.Owner.ActiveSelf = on;
    }

    Slot? MakeSlot(UiRect? rect)
    {
        if (rect == null)
            return null;
        var action = CommunityUi.Get<Button>(Part("BTN_EXITFROMAPPRENTICESHIP"));
        var slot = new Slot(Part("PICTURE"), rect.Owner.Find(Parts + "STATUS")?.Transform as UiRect, Part("STATIC_RANK_MARK"), Text("NAME"), Text("LEVEL_DATA"), Text("LEVEL"), Text("RANK_NAME"), action);
        action?.Clicked += () => feature.MemberAction(slot.Member);
        return slot;

        UiRect? Part(string name) => rect.Owner.Find(Slots + name)?.Transform as UiRect;
        PcText? Text(string name) => CommunityUi.Label(Part("STATIC_" + name), Alignment.MiddleLeft);
    }

    void BuildNotice(PcWindow line, PcWindow below)
    {
        line.Use(Parts + "NOTIFY_EDIT_BTN", () => write.Open(Academy.NoticeTitle, Academy.NoticeText));
        if (line[Parts + "NOTIFY_SUBJECT"] is { } subject)
        {
            // Behind a caption that the layout has.
            PcLayoutBuilder.AddPicture(subject, "Subject bg", @"interface\guild\gil_windo02_off.ddj", 0, 0, 358, 28, scale)?.Owner.Index = 0;
            noticeTitle = PcLayoutBuilder.AddText(subject, "", 78, 6, 252, 16, Alignment.MiddleLeft, Vector4.One, scale);
            noticeTitle.RichText = false;
            ZyrUi.KeepInside(noticeTitle);
            PageKit.Tap(subject, ToggleContents);
        }
        if (below[Parts + "NOTIFY_CONTENTS"] is not { } root)
            return;
        CommunityUi.Show(root, false);
        var text = PcLayoutBuilder.Build(root, context.Layouts, "ifguildnotifycontents.txt", "Create", context.Text, scale);
        text.MoveTo(0, 0);
        foreach (var (part, x, y, width, height) in new[]
            { ("BLACKSQUARE", 12, 12, 340, 144), ("BG_02", 16, 16, 332, 136), ("TEXT", 22, 20, 306, 128), ("BG_01", 12, 160, 340, 30) })
            PcLayoutBuilder.Move(text.Find("GDR_GUILD_NOTIFY_CON_" + part), x, y, width, height, scale);
        noticeText = text.TextList("GDR_GUILD_NOTIFY_CON_TEXT");
        if (text.Scroll("GDR_GUILD_NOTIFY_CON_SCROLL") is { } bar)
        {
            // Its arrows stand above and below, still within the frame.
            bar.Place(330, 38, 16, 76);
            bar.Bind(noticeText);
        }
        if (text.Button("GDR_GUILD_NOTIFY_CON_BUTTON") is { } close)
        {
            var size = ((UiRect)close.Transform).Size / Math.Max(scale, 0.01f);
            PcLayoutBuilder.Move((UiRect)close.Transform, 144, 163, size.X, size.Y, scale);
            close.Clicked += () => CommunityUi.Show(root, false);
        }
    }

    void ToggleContents()
    {
        if (contents?[Parts + "NOTIFY_CONTENTS"] is not { } root)
            return;
        root.Owner.ActiveSelf = !root.Owner.ActiveSelf;
        FillNotice();
    }

    void FillNotice()
    {
        if (noticeText == null)
            return;
        noticeText.Clear();
        shownNotice = (Academy.NoticeTitle, Academy.NoticeText);
        if (Academy is { NoticeTitle: "", NoticeText: "" })
        {
            noticeText.AddLine(context.Say("UIIT_MSG_GUILD_COMMON_NOTEXIST", "You have no notes."));
            return;
        }
        noticeText.AddLine(Academy.NoticeTitle, titleColor);
        foreach (var line in Academy.NoticeText.ReplaceLineEndings("\n").Split('\n'))
            noticeText.AddLine(line);
    }

    void Refresh()
    {
        isChanged = false;
        CommunityUi.Enable(dismiss, feature.IAmGuardian);
        CommunityUi.Enable(invite, feature.IAmGuardian || !Academy.Exists);
        PageKit.Set(noticeTitle, Academy.NoticeTitle);
        // It begins at its top again: whoever reads it isn't to be thrown back by other news.
        if (noticeText is { Owner.IsActive: true } && shownNotice != (Academy.NoticeTitle, Academy.NoticeText))
            FillNotice();

        var guardian = Academy is { Exists: true, GuardianName: { } name } ? Academy.FindByName(name) : null;
        CommunityUi.Show(crown, guardian != null);
        Fill(leader, guardian);
        if (guardian != null)
        {
            CommunityUi.ShowControl(leader!.Rank, guardian.Grade == GuardianGrade);
            CommunityUi.SetPicture(leader.Mark, AcademyKeeperProtocol.HonorPicture(Academy.HonorLevel));
            GuildUi.Write(leader.Name, guardian.Name, guardianColor);
        }
        foreach (var slot in slots)
            slot?.Member = null;
        Place(AcademyProtocol.RoleAssistant, 0, FirstApprentice);
        Place(AcademyProtocol.RoleApprentice, FirstApprentice, SlotCount);
        foreach (var slot in slots)
            Fill(slot, slot?.Member);
    }

    void Place(byte role, int first, int end)
    {
        foreach (var member in Academy.Members)
            if (member.Role == role && first < end)
                slots[first++]?.Member = member;
    }

    void Fill(Slot? slot, AcademyMember? member)
    {
        if (slot == null)
            return;
        foreach (var part in (ReadOnlySpan<UiRect?>)[slot.Picture, slot.Mark])
            CommunityUi.Show(part, member != null);
        foreach (var label in (ReadOnlySpan<PcText?>)[slot.Name, slot.Level, slot.LevelLabel, slot.Rank])
            CommunityUi.ShowControl(label, member != null);
        CommunityUi.Show(slot.Status, member is { Offline: true });
        var action = member == null ? null : ActionKey(member);
        slot.Action?.Owner.ActiveSelf = action != null;
        if (member == null)
            return;
        CommunityUi.SetPicture(slot.Picture, member.Offline ? NoFace : feature.FaceIcon(member.RefObjId));
        CommunityUi.SetPicture(slot.Status, NoFace);
        CommunityUi.SetPicture(slot.Mark, $@"interface\ifcommon\com_icon_level_{member.Grade}.ddj");
        GuildUi.Write(slot.Name, member.Name, Vector4.One);
        PageKit.Set(slot.Level, $"{member.Field88}({member.Level})");
        PageKit.Set(slot.Rank, AcademyProtocol.GradeKey(member.Grade) is { } grade ? context.Say(grade, "") : "");
        if (action != null && slot.Action != null)
            GuildUi.Write(CommunityUi.ButtonLabel(slot.Action, scale), context.Say(action, ""), actionColor);
    }

    /// <summary>Text of what the player may do with a member; null for nothing.</summary>
    string? ActionKey(AcademyMember member)
    {
        const string graduate = "UIIT_CTL_TC_GRADUATION";

        if (feature.IAmGuardian)
            return AcademyProtocol.CanForceGraduate(member) ? graduate : "UIIT_CTL_BAN_PARTY";
        return !feature.IsMe(member) ? null : AcademyProtocol.CanGraduate(member) ? graduate : "UIIT_CTL_LEAVE_PARTY";
    }
}
