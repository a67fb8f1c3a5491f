/*
 * Ties the academy's state to its windows, menus and the keeper's talk, and turns what the player
 * does there into packets. Attached registers menus, page and talk options, handing Listen each
 * registration together with its removal; Detached disposes the windows and empties the state. The
 * windows keep no copy of the registration or the pending application: they read both from here,
 * so code that alters either calls Changed to have them redrawn. An application stays pending
 * until joinSentAt is cleared, which Tick does once the waiting time is over.
 */
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The player's academy, the board on which academies look for members, and the ranking by honour.</summary>
public sealed partial class ZyrAcademyFeature : WorldFeature
{
    const string PageMenu = "#99", MatchMenu = "#102";
    /// <summary>
    /// Goes through Refuse like an error code, so an unfinished notice is reported by the same
    /// lookup as other refusals.
    /// </summary>
    const ushort NothingWritten = 0x6817;

    readonly List<MatchEntry> board = new(16);
    readonly List<HonorRank> ranking = [];
    WindowContext? windows;
    ZyrAcademyPage? page;
    ZyrAcademyMatchWindow? match;
    ZyrHonorRankingWindow? honor;

    /// <summary>When the player applied to an academy that has not answered yet, on <see cref="Clock.Real"/>.</summary>
    double? joinSentAt;
    int knownLevel;

    public Academy Academy => World.Models.Academy;

    /// <summary>What the player's academy has on the board.</summary>
    public MatchEntry? MyRegistration { get; private set; }
    public bool JoinPending => joinSentAt != null;
    public string MyName => World.Me?.Name ?? "";
    public int MyLevel => World.Me?.Level ?? 0;
    /// <summary>
    /// Compares the names exactly, unlike IsMe, which ignores case. False without an academy or
    /// while its guardian's name is null.
    /// </summary>
    public bool IAmGuardian => Academy is { Exists: true, GuardianName: { } guardian } && guardian == MyName;

    /// <summary>
    /// Made on first use. If the world gives none, the field stays null and the next caller tries
    /// again, so callers must cope with null.
    /// </summary>
    internal WindowContext? Windows => windows ??= World.Windows(key => LobbyText.Clean(World.Text(key, "")));

    public override void Tick(float deltaTime)
    {
        // With nothing pending the difference is null, and a comparison with null is false, so
        // this fires only for an application that waited too long.
        if (Clock.Real - joinSentAt > AcademyProtocol.JoinSeconds)
        {
            joinSentAt = null;
            Changed();
        }
        page?.Tick();
    }

    public bool IsMe(AcademyMember? member) => member != null && member.Name.Equals(MyName, StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// An object that is not found, or whose country is neither 0 nor 1, gives an empty text, which
    /// callers can test by its length.
    /// </summary>
    public string RaceText(uint model) => World.Data?.GetObject(model)?.Country switch
    {
        0 => Text("UIIT_CTL_PARTYMATCH_AUTOMATCH_RACE_CH", ""),
        1 => Text("UIIT_CTL_PARTYMATCH_AUTOMATCH_RACE_EU", ""),
        _ => "",
    };

    public string? FaceIcon(uint model) => IconFile.Of(World.Data?.GetObject(model)?.IconPath);

    public void TogglePage()
    {
        // Only the page depends on this switch; the guide is told in either case.
        if (NoAcademy.AcademyPageOpens)
            World.MainPopup?.TogglePage(MainPopupPages.Academy);
        ZyrGameGuideFeature.AcademyWindowShown();
    }

    public void ToggleMatching()
    {
        if (match is { IsOpen: true })
            match.Close();
        else
            OpenMatching();
    }

    public void OpenMatching()
    {
        if (NoAcademy.On || Windows is not { } context)
            return;
        match ??= new(context, this);
        // Read before Open, so that the first page is requested only when the window really goes
        // from closed to open. Calling this on an open board leaves the player on his page.
        var wasOpen = match.IsOpen;
        match.Open();
        if (!wasOpen && match.IsOpen)
            RequestMatchPage(0);
    }

    /// <summary>
    /// The number travels as one byte and is clamped to fit: -1 becomes 0 and 300 becomes 255.
    /// </summary>
    public void RequestMatchPage(int number) => World.Send(AcademyProtocol.RequestPage(byte.CreateSaturating(number)));

    public void Join(MatchEntry? entry)
    {
        // One application at a time: while one is pending, further calls do nothing.
        if (entry == null || JoinPending)
            return;
        World.Send(AcademyProtocol.Join(entry.Id));
        // Set before Changed, because the redraw reads JoinPending to disable the join button.
        joinSentAt = Clock.Real;
        Say("UIIT_PAG_PARTYMATCH_JOINREQUEST", "Join request sent");
        Changed();
    }

    public void Whisper(string? name)
    {
        if (!MyName.Equals(name, StringComparison.OrdinalIgnoreCase))
            World.WhisperTo(name);
    }

    /// <returns>False when it could not be sent, which the player was told.</returns>
    public bool Register(bool change, byte type, string title)
    {
        // The checks run in this order and stop at the first that fails, so the player gets one
        // message. Each role is tested only when it is the one being sought.
        if (title.Length == 0)
            Say("UIIT_STT_TC_MACHING_TITLE_ERROR", "Title of Academy registration has not been entered.");
        else if (type == AcademyProtocol.TypeApprentice && Academy.IsFull(AcademyProtocol.RoleApprentice))
            World.Warn(Text("UIIT_MSG_TC_ERROR_STUDENT_COUNT_OVER", "You have exceeded maximum number of Apprentice."));
        else if (type == AcademyProtocol.TypeAssistant && Academy.IsFull(AcademyProtocol.RoleAssistant))
            World.Warn(Text("UIIT_MSG_TC_ERROR_SECOND_GUARDIAN_COUNT_OVER", "You have exceeded maximum number of Assistants Guardian."));
        else
        {
            // Cuts the title to the limit here too, whatever the caller let through.
            if (title.Length > AcademyProtocol.MatchTitleLimit)
                title = title[..AcademyProtocol.MatchTitleLimit];
            // A new registration carries id 0; a change carries the id of the one on the board, or
            // 0 if there is none.
            World.Send(AcademyProtocol.Register(change, change ? MyRegistration?.Id ?? 0 : 0, Academy.Id, type, title));
            return true;
        }
        return false;
    }

    public void DeleteRegistration()
    {
        if (MyRegistration is { } mine)
            World.Send(AcademyProtocol.DeleteRegistration(mine.Id));
    }

    /// <summary>Invites the selected player.</summary>
    public void Invite()
    {
        // Only the guardian invites, and only with another player selected; otherwise nothing
        // happens and nothing is said.
        if (!IAmGuardian || World.Target is not { Kind: SpawnKind.Player, IsMe: false } target)
            return;
        // The notice depends on the result, so the player is not told of a request when Ask
        // returns false.
        if (World.Ask(AcademyProtocol.Invite(target.UniqueId)))
            Say("UIIT_STT_TC_PROPOSAL_PENDING", "Request for Academy registration to [%s] is in process.", target.DisplayName);
    }

    /// <returns>False when something is missing, which the player was told.</returns>
    public bool SetNotice(string title, string text)
    {
        // Both parts are required; one empty part is enough to refuse.
        if (title.Length == 0 || text.Length == 0)
        {
            Refuse(NothingWritten);
            return false;
        }
        World.Send(AcademyProtocol.SetNotice(title, text));
        return true;
    }

    public void Graduate(int rating) => World.Send(AcademyProtocol.Graduate(rating));

    /// <summary>What an academies' keeper offers was chosen; false for anything else.</summary>
    public bool RunOption(ZyrEntity? npc, byte option)
    {
        if (npc == null)
            return false;
        // True means the option was taken up here, not that anything came of it: establishing
        // returns true as soon as the question is put, even if the player then says no.
        switch (option)
        {
            case AcademyKeeperProtocol.OptionHonorRanking:
                World.Send(AcademyKeeperProtocol.HonorRanking(npc.UniqueId));
                return true;
            case AcademyKeeperProtocol.OptionEstablish:
                AskEstablish(npc.UniqueId);
                return true;
            default:
                return false;
        }
    }

    /// <summary>
    /// Text looks up and cleans, Fill puts the arguments into that, and Say shows the outcome as a
    /// notice. With the fallback "Still ban [%s]?" the name takes the place of %s.
    /// </summary>
    internal string Text(string key, string fallback) => LobbyText.Clean(World.Text(key, fallback));
    internal string Fill(string key, string fallback, params object?[] arguments) => LobbyText.Format(Text(key, fallback), arguments);
    internal void Say(string key, string fallback, params object?[] arguments) => World.Notice(Fill(key, fallback, arguments));
    internal void SystemChat(string text) => World.SystemLine(text, SystemLineKind.Party);

    protected override void Attached()
    {
        Handle();
        knownLevel = MyLevel;
        // Kept in variables so that unregistering passes the very delegates that were registered.
        Action togglePage = TogglePage, toggleMatching = ToggleMatching;
        Listen(() => World.RegisterMenu(PageMenu, togglePage), () => World.UnregisterMenu(PageMenu, togglePage));
        Listen(() => World.RegisterMenu(MatchMenu, toggleMatching), () => World.UnregisterMenu(MatchMenu, toggleMatching));
        if (World.NpcWindow is { } talk)
        {
            Listen(() => talk.AcademyOption = RunOption, () => talk.AcademyOption = null);
            Listen(() => talk.FillContext += FillTalk, () => talk.FillContext -= FillTalk);
        }
        // The page needs both the popup and a window context. Without either it stays null, which
        // is why it is reached through ?. elsewhere.
        if (World.MainPopup is { } popup && Windows is { } context)
        {
            page = new(context, this);
            Listen(() => popup.RegisterPage(page), () => popup.UnregisterPage(MainPopupPages.Academy));
        }
        GuideBeginner();
    }

    protected override void Detached()
    {
        World.AlarmGuides?.Remove(AlarmGuideIds.EventGuideSecond);
        // The windows are disposed before the fields are emptied below. Emptying the context as
        // well makes the next use ask the world for a new one, and a pending application is
        // forgotten.
        match?.Dispose();
        honor?.Dispose();
        page?.Destroy();
        (match, honor, page, windows, joinSentAt, MyRegistration) = (null, null, null, null, null, null);
        Academy.Clear();
    }

    void Changed()
    {
        // Either may be null, since the board is made only when first opened.
        page?.Changed();
        match?.Changed();
    }

    void FillTalk(TalkContext context) =>
        (context.InAcademy, context.AcademyGuardian, context.AcademyOff) = (Academy.Exists, IAmGuardian, NoAcademy.KeeperOptionsOff);

    void Refuse(ushort code)
    {
        // A code without a message key is passed over in silence.
        if (AcademyProtocol.ErrorKey(code) != null)
            World.Notice(AcademyProtocol.ErrorMessage(code, key => World.Text(key, "")));
    }

    void OpenFromIcon()
    {
        ZyrGameGuideFeature.Trigger(EventGuideTable.KindOther, EventGuideTable.OtherGuardianIcon);
        // The icon only opens. A board that is already open is left as it is, where ToggleMatching
        // would close it.
        if (match is not { IsOpen: true })
            OpenMatching();
    }

    /// <summary>Shows beginners without an academy the way to one, and nobody else.</summary>
    void GuideBeginner()
    {
        if (World.AlarmGuides is not { } guides)
            return;
        var (picture, glow) = AlarmGuidePictures.EventGuideSecond;
        // Can be called again at any time. It takes the icon away once the conditions no longer
        // hold, and while the icon is there Has prevents a second one. The sound plays only when
        // Add succeeded.
        if (!NoAcademy.GuardianGuideShown(MyLevel, Academy.Exists))
            guides.Remove(AlarmGuideIds.EventGuideSecond);
        else if (!guides.Has(AlarmGuideIds.EventGuideSecond) && guides.Add(AlarmGuideIds.EventGuideSecond, picture, glow, OpenFromIcon))
            Audio.ZyrAudio.PlayUi(InterfaceSounds.Quest);
    }
}
