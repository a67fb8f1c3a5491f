using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The guild with its members, its union and its wars, each on a page.</summary>
public sealed partial class GuildWindow(WindowContext context, ZyrGuildFeature feature) : GameWindow(context)
{
    const string TabInfoOff = @"interface\guild\gil_info_tab_off.ddj", TabRelationOff = @"interface\guild\gil_relationship_tab_off.ddj",
        TabWarOff = @"interface\guild\gil_war_tab_off.ddj";

    public enum Tab { Info, Relations, War }

    readonly GuildDialogs dialogs = new(context, feature);
    UiRect page = null!;
    GuildRelationPages relations = null!;
    PcText? name, level, master, count, points, percent, notice;
    UiRect? masterRace, gauge, noticeView;
    PcEdit? noticeText;
    float gaugeWidth;
    Tab tab;

    /// <summary>What the open notice says.</summary>
    string? shownNotice;

    /// <summary>Members in the union's chat, beside the master.</summary>
    public static int MaxUnionRightHolders => GuildSettings.Current.UnionChatHoldersLimit;
    public static int UnionChatShown => GuildSettings.Current.UnionChatCount;

    Net.Guild Guild => feature.Guild;

    /// <summary>Asks at a keeper whether the guild shall rise; false without a guild.</summary>
    public bool OpenLevelUp(uint npcUid) => dialogs.OpenLevelUp(npcUid);

    public void ShowTab(Tab shown)
    {
        tab = shown;
        if (tab != Tab.Info)
            CloseRights();
        Changed();
    }

    public override void Dispose()
    {
        dialogs.Destroy();
        base.Dispose();
        relations?.Detach();
    }

    protected override string CannotShow => Context.Say("UIIT_STT_GUILDVIEW", "Guild") + ": the window cannot be shown";

    protected override PcWindow Build()
    {
        var window = PcLayoutBuilder.BuildNif(Context.Root, Load("guild.2dt"), Context.Text, Context.Scale);
        window.Root.Owner.Name = window.Name = "Guild";
        CommunityUi.DecorateFrame(window, Context.Say("UIIT_STT_GUILDVIEW", "Guild"), Context.Scale);
        return window;
    }

    protected override void Built(PcWindow window)
    {
        page = window["#47"] ?? throw new InvalidDataException("guild.2dt has no #47");
        TabButton("#72", Tab.Info, "UIIT_STT_GUILD_INFO");
        TabButton("#73", Tab.Relations, "UIIT_CTL_GUILD_RESPECT");
        TabButton("#74", Tab.War, "UIIT_CTL_WARSIT_WARSITUATION");
        Tip(window.Find("#220"), "UIIT_CTL_WK_GUILD");
        window.Find<Button>("#221")?.Clicked += feature.OpenCommunity;
        Tip(window.Find("#221"), "UIIT_STT_MIRELMALL_COMMUNITY");

        name = GuildUi.Label(page, 66, Alignment.MiddleCenter);
        name?.Bold = true;
        level = GuildUi.Label(page, 115, Alignment.MiddleCenter);
        masterRace = CommunityUi.Child(page, 150);
        master = GuildUi.Label(page, 124, Alignment.MiddleLeft);
        count = GuildUi.Label(page, 126, Alignment.MiddleRight);
        points = GuildUi.Label(page, 116, Alignment.MiddleCenter);
        percent = GuildUi.Label(page, 121, Alignment.MiddleCenter);
        gauge = CommunityUi.Child(page, 120);
        gaugeWidth = gauge?.Size.X ?? 0;
        BuildNotice();
        BuildMembers();
        BuildRights();
        relations = new(Context, feature, window.Root, Load("guild_r.2dt"), Load("guild_w.2dt"), Changed);

        void TabButton(string control, Tab shown, string tip)
        {
            window.Use(control, () => ShowTab(shown));
            Tip(window.Find(control), tip);
        }
    }

    protected override void Redraw(PcWindow window)
    {
        CommunityUi.Show(page, tab == Tab.Info);
        relations.Show(tab == Tab.Relations, tab == Tab.War);
        CommunityUi.SetTab(window.Find("#72"), TabInfoOff, tab == Tab.Info);
        CommunityUi.SetTab(window.Find("#73"), TabRelationOff, tab == Tab.Relations);
        CommunityUi.SetTab(window.Find("#74"), TabWarOff, tab == Tab.War);
        if (tab != Tab.Info)
        {
            relations.Refresh();
            return;
        }
        FillHeading();
        FillMembers();
        FillRights();
        UpdateButtons();
    }

    protected override void Closed()
    {
        dialogs.CloseAll();
        CloseRights();
        CommunityUi.Show(noticeView, false);
    }

    static List<Ui2dtControl> Load(string file) => CommunityUi.LoadNif(file) ?? throw new InvalidDataException($"{file} is missing");

    void Tip(UiRect? control, string key) => CommunityUi.HoldTip(control, Context.Text, key, Context.Scale);

    void BuildNotice()
    {
        var area = CommunityUi.Child(page, 222);
        notice = GuildUi.Label(area, 117, Alignment.MiddleLeft);
        if (area != null)
            PageKit.Tap(area, ToggleNotice).Owner.Index = 0; // below the button that edits it
        editNotice = GuildUi.Button(area, 81, () => dialogs.OpenNoticeWrite(Guild.NoticeTitle, Guild.NoticeText));
        noticeView = CommunityUi.Child(page, 1200);
        noticeText = CommunityUi.Get<PcEdit>(CommunityUi.Child(noticeView, 155));
        if (noticeText != null)
            (noticeText.Lines, noticeText.Limit, noticeText.Field.IsReadOnly) = (true, GuildProtocol.NoticeTextLimit, true);
        GuildUi.Button(noticeView, 153, () => CommunityUi.Show(noticeView, false));
        CommunityUi.Show(noticeView, false);
    }

    void ToggleNotice()
    {
        if (noticeView == null || !Guild.Exists)
            return;
        noticeView.Owner.ActiveSelf = !noticeView.Owner.ActiveSelf;
        noticeView.Owner.Index = int.MaxValue;
        shownNotice = null;
        Changed();
    }

    void FillHeading()
    {
        if (!Guild.Exists)
        {
            PageKit.Set(name, feature.Text("UIIT_STT_NO_GUILD", "<No guild>"));
            foreach (var label in (ReadOnlySpan<PcText?>)[level, master, count, points, percent, notice])
                PageKit.Set(label, "");
            CommunityUi.Show(masterRace, false);
            SetGauge(0);
            return;
        }
        var (leader, needed) = (Guild.Master, GuildProtocol.GpForNextLevel(Guild.Level));
        var share = Guild.Level < GuildProtocol.MaxLevel && needed > 0 ? Guild.GatheredSp / (double)needed : 0;
        PageKit.Set(name, Guild.Name);
        PageKit.Set(level, $"Level {Guild.Level}");
        PageKit.Set(master, leader?.Name);
        CommunityUi.Show(masterRace, leader != null);
        CommunityUi.SetPicture(masterRace, GuildUi.RaceIcon(Context.Data, leader?.RefObjId ?? 0));
        PageKit.Set(count, $"{Guild.Members.Count} / {GuildProtocol.MaxMembers(Guild.Level)}");
        PageKit.Set(points, string.Create(CultureInfo.InvariantCulture, $"{Guild.GatheredSp} / {needed}"));
        PageKit.Set(percent, $"{int.CreateSaturating(share * 100)}%");
        SetGauge(share);
        PageKit.Set(notice, Guild.NoticeTitle.Length > 0 ? Guild.NoticeTitle : feature.Text("UIIT_MSG_GUILD_COMMON_NOTEXIST", "You have no notes."));
        // A text that is set begins at its top again: whoever reads it isn't to be thrown back by other news.
        if (noticeView is { Owner.ActiveSelf: true } && shownNotice != Guild.NoticeText)
            noticeText?.Text = shownNotice = Guild.NoticeText;
    }

    /// <summary>Cuts the picture; squeezed, it would look odd.</summary>
    void SetGauge(double share)
    {
        if (gauge?.Owner.Get<Picture>() is not { } picture)
            return;
        share = Math.Clamp(share, 0, 1);
        gauge!.SizeDelta = gauge.SizeDelta with { X = MathF.Round((float)share * gaugeWidth) };
        picture.Part = new(0, 0, (float)share, 1);
        picture.IsEnabled = share > 0;
    }
}

/// <summary>The small boxes of the guild's window. Each is built when it is first asked for.</summary>
public sealed class GuildDialogs(WindowContext context, ZyrGuildFeature feature)
{
    NoticeWriteBox? notice;
    GuildLevelUpBox? levelUp;
    GuildPointsBox? points;
    GuildPositionBox? position;

    public void OpenNoticeWrite(string title, string text) => (notice ??= new(context, "Guild notice", (GuildProtocol.NoticeTitleLimit, GuildProtocol.NoticeTextLimit), feature.SetNotice)).Open(title, text);

    /// <returns>False without a guild.</returns>
    public bool OpenLevelUp(uint npcUid)
    {
        if (!feature.Guild.Exists)
            return false;
        (levelUp ??= new(context, feature)).Open(npcUid);
        return levelUp.IsOpen;
    }

    public void OpenPointUp()
    {
        if (feature.Guild.Exists)
            (points ??= new(context, feature)).Open();
    }

    public void OpenPosition(GuildMember member) => (position ??= new(context, feature)).Open(member.Id);

    public void CloseAll()
    {
        foreach (var box in (ReadOnlySpan<GameWindow?>)[notice, levelUp, points, position])
            box?.Close();
    }

    public void Destroy()
    {
        foreach (var box in (ReadOnlySpan<GameWindow?>)[notice, levelUp, points, position])
            box?.Dispose();
        (notice, levelUp, points, position) = (null, null, null, null);
    }
}
