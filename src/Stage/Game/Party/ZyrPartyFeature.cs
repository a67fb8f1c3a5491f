using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Macro;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The player's party: what the server says of it, invitations, and its windows.</summary>
public sealed partial class ZyrPartyFeature : WorldFeature, IMacroPartyLink
{
    const string PageMenu = "#83", MatchingMenu = "#93";

    readonly PartyContext context = new();
    readonly Action togglePage, toggleMatching;
    ZyrPartyPanel? board;
    PartyPage? page;
    PartySetModeBox? modeBox;
    Stale stale;

    public ZyrPartyFeature()
    {
        (togglePage, toggleMatching) = (TogglePage, ToggleMatching);
    }

    void TogglePage()
    {
        World.MainPopup?.TogglePage(MainPopupPages.Party);
        ZyrGameGuideFeature.Trigger(EventGuideTable.KindWindow, MainPopupPages.Party);
    }

    /// <summary>What has to be drawn again in the next frame.</summary>
    [Flags]
    enum Stale : byte { Nothing, Members = 1, Matching = 2, Everything = 7 }

    /// <summary>Members came, went or changed.</summary>
    public event Action? Changed;

    public Party Party => World.Models.Party;
    public bool IAmLeader => context.AmLeader;
    public bool MayInvite => !Party.Exists || !Party.IsFull && (IAmLeader || (Party.Settings & PartyProtocol.AnyoneInvites) != 0);

    public Action<PartyMember>? SelectMember { get; set; }
    public Action<string>? Whisper { get; set; }

    /// <summary>A line among the system messages about parties.</summary>
    public Action<string>? SystemLine { get => context.SystemLine; set => context.SystemLine = value; }

    /// <summary>Title, text, yes, no, answer.</summary>
    public Action<string?, string, string?, string?, Action<bool>>? AskQuestion { get; set; }
    public ZyrInviteBox? InviteBox { get; set; }

    /// <param name="name">In its exact letters.</param>
    public bool IsMember(string? name) => !string.IsNullOrEmpty(name) && Party.Members.Exists(member => member.Name == name);

    /// <summary>The member at a place of the small board; null for none.</summary>
    public PartyMember? QuickMember(int index) => board?.MemberAt(index);

    /// <summary>Asks somebody to join my party, or to form one with me.</summary>
    /// <param name="throughCos">He was chosen by what he rides; the server says why nobody invites himself.</param>
    /// <returns>True when the invitation went out.</returns>
    public bool Invite(ZyrEntity? who, bool throughCos = false)
    {
        if (who is not { Kind: SpawnKind.Player } || who.IsMe && !throughCos)
            return false;
        var request = PartyProtocol.InviteStepFor(Party.Exists, IAmLeader, Party.Settings) switch
        {
            InviteStep.Create => PartyProtocol.Create(who.UniqueId, Party.Settings),
            InviteStep.Invite => PartyProtocol.Invite(who.UniqueId),
            _ => null,
        };
        if (request == null || !context.World.Ask(request))
            return false;
        Tell("UIIT_STT_PARTY_PROPOSAL_PENDING", "[%s]is requesting to party.", who.DisplayName);
        return true;
    }

    /// <summary>Asks whoever is selected; of a mount, its rider.</summary>
    public void InviteTarget()
    {
        if (World.Target is { Kind: SpawnKind.Cos } mount)
            Invite(mount.Rider, throughCos: true);
        else
            Invite(World.Target);
    }

    /// <summary>Closes the uppermost of the party's windows; false when none was open.</summary>
    public bool EscClose() => matching?.CloseIfOpen() ?? false;

    public override void Tick(float deltaTime)
    {
        if (stale != Stale.Nothing)
            Refresh();
        TickMatching();
        board?.Tick();
        // It belongs to the page, also when the whole popup closes.
        if (World.MainPopup is not { IsOpen: true, CurrentPage: MainPopupPages.Party })
            modeBox?.Close();
    }

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.PartyMatching, EscClose));
        context.World = World;
        ZyrMacroFeature.PartyLink = this;
        (SelectMember, Whisper, InviteBox) = (World.SelectMember, World.WhisperTo, World.InviteBox);
        if (World.MessageBox is { } box)
            AskQuestion = (title, text, yes, no, answer) => box.Ask(title, text, yes, no, answer);
        Listen(() => World.InviteSink = uid => Invite(World.Find(uid)), () => World.InviteSink = null);
        Listen(() => World.MayInviteSource = () => MayInvite, () => World.MayInviteSource = null);
        Changed += () => World.MyPanel?.SetLeader(IAmLeader);
        Listen(() => World.QuickMember = QuickMember, () => World.QuickMember = null);
        Keep(World.OnAction(ActionProtocol.Party, InviteTarget));
        if (!Party.Exists)
            Party.Settings = context.DefaultSettings;
        Listen(() => World.Teleported += OnTeleported, () => World.Teleported -= OnTeleported);
        On(PartyProtocol.CreateResponse, packet => OnMember(packet, tellsTimeout: true));
        On(PartyProtocol.JoinResponse, packet => OnMember(packet, tellsTimeout: false));
        On(PartyProtocol.InviteResponse, packet =>
        {
            if (!ServerResult.Read(packet, out var error))
                context.Refused(error);
        });
        On(PartyProtocol.Info, OnInfo);
        On(PartyProtocol.Update, OnUpdate);
        Observe(PartyProtocol.Question, OnQuestion);
        Observe(PartyProtocol.Distributed, OnDistributed);
        Observe(CombatProtocol.Vitals, _ => page?.RefreshMyBars());
        Observe(CombatProtocol.Stats, _ => page?.RefreshMyBars());
        Observe(ExpProtocol.Update, _ =>
        {
            if (PartyProtocol.SetMyLevel(Party, context.MyName, (byte)Math.Clamp(context.MyLevel, 0, byte.MaxValue)))
                stale |= Stale.Members;
        });
        AttachMatching();
        World.PartySharesItemsSource = () => Party.Exists && (Party.Settings & PartyProtocol.ItemsShared) != 0;
        World.PartyHasJidSource = id => Party.Find(id) != null;
        if (World is { HudRoot: not null, Ui: not null })
            BuildWindows();
        World.RegisterMenu(PageMenu, togglePage);
        World.RegisterMenu(MatchingMenu, toggleMatching);
        stale = Stale.Everything;
    }

    protected override void Detached()
    {
        (World.PartySharesItemsSource, World.PartyHasJidSource) = (null, null);
        ZyrMacroFeature.PartyLink = null;
        World.UnregisterMenu(PageMenu, togglePage);
        World.UnregisterMenu(MatchingMenu, toggleMatching);
        if (page != null)
            World.MainPopup?.UnregisterPage(page.PageId);
        page?.Destroy();
        modeBox?.Dispose();
        DetachMatching();
        board?.Destroy();
        (page, modeBox, board) = (null, null, null);
        (Changed, SelectMember, Whisper, AskQuestion, InviteBox, SystemLine) = (null, null, null, null, null, null);
        Party.Clear();
        context.World = new();
    }

    void BuildWindows()
    {
        board = new(context, member => SelectMember?.Invoke(member));
        board.Reordered += () => page?.Refresh();
        modeBox = new(context);
        modeBox.Confirmed += () => stale = Stale.Everything;
        BuildMatching();
        if (World.MainPopup is not { } popup)
            return;
        var made = new PartyPage(context)
        {
            InviteTarget = InviteTarget, OpenMatching = OpenMatching, MyHp = () => MyBar(hp: true), MyMp = () => MyBar(hp: false),
            HasMatchEntry = () => match.Mine != null || matching is { Stands: true },
            OpenSetMode = () =>
            {
                if (matching is not { IsOpen: true })
                    modeBox.Open();
            },
        };
        popup.RegisterPage(made);
        page = made;
    }

    /// <summary>How full my bar is; negative while nobody knows.</summary>
    float MyBar(bool hp)
    {
        World.MyVitals(out var hpNow, out var maxHp, out var mpNow, out var maxMp);
        var (now, most) = hp ? (hpNow, maxHp) : (mpNow, maxMp);
        return most == 0 ? -1 : Math.Min((float)now / most, 1);
    }

    void Refresh()
    {
        var was = stale;
        stale = Stale.Nothing;
        board?.Refresh();
        page?.Refresh();
        if (was.HasFlag(Stale.Matching))
            matching?.Changed();
        if (was == Stale.Everything)
            Handlers.Run(Changed, "after the party changed");
    }

    void OnTeleported()
    {
        stale = Stale.Everything;
        // The server lists the members anew.
        Party.Members.Clear();
        Party.Settings = context.DefaultSettings;
    }

    void OnMember(Packet packet, bool tellsTimeout)
    {
        if (PartyProtocol.ReadMemberResult(packet, out var me, out var error))
            Party.MyMemberId = me;
        else if (error != 0 && (tellsTimeout || error != PartyProtocol.ErrorInvitationTimedOut))
            context.Refused(error);
    }

    void OnInfo(Packet packet)
    {
        if (PartyProtocol.ReadInfo(packet, Party))
        {
            Party.JobParty = context.JobState != JobSuitRules.None;
            board?.Lock();
        }
        if (Party.MyMemberId == 0)
            Party.MyMemberId = Party.FindByName(context.MyName)?.Id ?? 0;
        match.Mine?.Members = (byte)Math.Max(Party.Members.Count, 1);
        // Whoever has a party looks for no other.
        if (Party.Exists)
        {
            match.StopAuto();
            autoBox?.Close();
        }
        stale = Stale.Everything;
    }

    void OnDistributed(Packet packet)
    {
        if (World.Data is not { } data || ExpMessages.ReadDistribution(packet, data) is not { } share)
            return;
        var isMine = Party.MyMemberId != 0 && Party.MyMemberId == share.MemberId;
        if (ExpMessages.DistributionLine(share, isMine, Party.Find(share.MemberId)?.Name, data.DisplayName, context.Resolve) is { } line)
            World.SystemLine(line.Text, line.Type);
    }

    void Tell(string key, string fallback, string? name = null) => context.System(PageKit.Printf(context.Text(key, fallback), name));
}
