using System.Globalization;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The pages about wars in the guild's window: hostile guilds, the wars' state and each member's part.</summary>
sealed class GuildWarPages
{
    /// <summary>What describes the chosen war.</summary>
    static readonly int[] stateIds = [547, 535, 536, 537, 541, 542, 543, 538, 539, 540, 544, 545, 546];

    enum HostileSort { Name, Kept }

    sealed record HostileRow(UiRect Rect, PcText? Name, PcText? Level, UiRect? Mark);
    sealed record WarRow(UiRect Rect, PcText? Name);
    sealed record MemberRow(PcText? Name, PcText? Rank, PcText? Points);

    readonly WindowContext context;
    readonly ZyrGuildFeature guild;
    readonly Action changed;
    readonly UiRect? hostile;
    readonly UiRect war;
    readonly HostileRow[] hostileRows;
    readonly WarRow[] warRows;
    readonly MemberRow[] memberRows;
    readonly RowScroll hostileScroll, memberScroll;
    readonly Button? declare, end;
    readonly List<GuildWarRecord> order = new(GuildWarBook.MaxWars);
    readonly Dictionary<uint, int> ranks = [];
    HostileSort hostileSort = HostileSort.Kept;
    int sort = GuildWarRules.SortName;
    bool warShown;
    ZyrGuildWarFeature? listensTo;

    public GuildWarPages(WindowContext context, ZyrGuildFeature guild, UiRect? hostile, UiRect war, Action changed)
    {
        (this.context, this.guild, this.hostile, this.war, this.changed) = (context, guild, hostile, war, changed);
        hostileRows =
        [
            .. GuildUi.Rows(hostile, "CNIFHostileSlot", context.Scale, ChooseHostile).Select(static row => new HostileRow(row,
                GuildUi.Label(row, 127, Alignment.MiddleLeft), GuildUi.Label(row, 128, Alignment.MiddleCenter), CommunityUi.Child(row, 131))),
        ];
        warRows = [.. GuildUi.Rows(war, "CNIFGuildWarSlot", context.Scale, ChooseWar).Select(static row => new WarRow(row, GuildUi.Label(row, 518, Alignment.MiddleLeft)))];
        memberRows =
        [
            .. GuildUi.Rows(war, "CNIFContributionSlot", context.Scale).Select(static row => new MemberRow(
                GuildUi.Label(row, 503, Alignment.MiddleLeft), GuildUi.Label(row, 504, Alignment.MiddleCenter), GuildUi.Label(row, 505, Alignment.MiddleCenter))),
        ];
        hostileScroll = new(GuildUi.Scroll(hostile, 61), hostileRows.Length, changed);
        memberScroll = new(GuildUi.Scroll(war, 256), memberRows.Length, changed);
        declare = GuildUi.Button(hostile, 52, () => Feature?.OpenDeclare());
        end = GuildUi.Button(hostile, 53, () => Feature?.AskEndWar());
        GuildUi.Button(hostile, 56, () => SortHostile(HostileSort.Name));
        GuildUi.Button(hostile, 60, () => SortHostile(HostileSort.Kept));
        GuildUi.Button(war, 248, () => SortMembers(GuildWarRules.SortName));
        GuildUi.Button(war, 247, () => SortMembers(GuildWarRules.SortRank));
        GuildUi.Button(war, 63, () => SortMembers(GuildWarRules.SortPoints));
    }

    /// <summary>That of the world; the pages follow its changes.</summary>
    ZyrGuildWarFeature? Feature
    {
        get
        {
            if (listensTo == ZyrGuildWarFeature.Current)
                return listensTo;
            Detach();
            listensTo = ZyrGuildWarFeature.Current;
            listensTo?.Changed += changed;
            return listensTo;
        }
    }

    string Unlimited => context.Say("UIIT_CTL_GUILDWAR_UNLIMITED", "Unlimited");

    public void Detach()
    {
        listensTo?.Changed -= changed;
        listensTo = null;
    }

    public void WarShown(bool shown)
    {
        if (warShown == shown)
            return;
        warShown = shown;
        if (shown)
            sort = GuildWarRules.SortName;
        else
            Feature?.Book.WarChosen = 0;
    }

    public void FillHostile()
    {
        const int none = 135;

        var book = Feature?.Book;
        order.Clear();
        if (book != null)
            order.AddRange(hostileSort == HostileSort.Name ? book.Wars.OrderBy(static war => war.EnemyName, StringComparer.Ordinal) : book.Wars);
        hostileScroll.Fit(order.Count);
        for (var i = 0; i < hostileRows.Length; i++)
        {
            var row = hostileRows[i];
            var shown = hostileScroll.Top + i < order.Count ? order[hostileScroll.Top + i] : null;
            CommunityUi.Bar(row.Rect, shown != null && shown.WarId == book!.HostileChosen ? CommunityUi.BarSelected : CommunityUi.BarNormal, context.Scale);
            Show(shown != null, row.Name, row.Level);
            CommunityUi.Show(row.Mark, shown != null);
            PageKit.Set(row.Name, shown?.EnemyName);
            PageKit.Set(row.Level, "-");
        }

        var chosen = book?.Get(book.HostileChosen);
        GuildUi.Show(new[] { 156, 153, 159, 161 }.Select(id => CommunityUi.FindChild(hostile, id)), chosen != null);
        CommunityUi.Show(CommunityUi.FindChild(hostile, none), chosen == null);
        // Nobody tells who leads the others, and how many they are.
        var unknown = context.Say("UIIT_CTL_GUILD_DONOTKNOW", "?");
        foreach (var (id, text) in new[] { (155, chosen?.EnemyName), (148, unknown), (160, unknown) })
        {
            var label = GuildUi.Label(hostile, id, Alignment.MiddleLeft);
            Show(chosen != null, label);
            PageKit.Set(label, text);
        }
        CommunityUi.Enable(declare, Feature is { AmMaster: true });
        CommunityUi.Enable(end, Feature is { AmMaster: true, Book: { AtWar: true, Ending: false } });
    }

    public void FillWar()
    {
        const int none = 62;

        var book = Feature?.Book;
        order.Clear();
        order.AddRange(book?.Wars ?? []);
        for (var i = 0; i < warRows.Length; i++)
        {
            var shown = i < order.Count ? order[i] : null;
            CommunityUi.Bar(warRows[i].Rect, shown != null && shown.WarId == book!.WarChosen ? CommunityUi.BarSelected : CommunityUi.BarNormal, context.Scale);
            Show(shown != null, warRows[i].Name);
            PageKit.Set(warRows[i].Name, shown?.EnemyName);
        }
        var chosen = book?.Get(book.WarChosen);
        GuildUi.Show(stateIds.Select(id => CommunityUi.Find(war, id)), chosen != null);
        CommunityUi.Show(CommunityUi.Find(war, none), chosen == null);
        if (chosen != null)
        {
            Write(541, chosen.EnemyName);
            Write(542, chosen.MyPoints.ToString(CultureInfo.InvariantCulture));
            Write(543, chosen.EnemyPoints.ToString(CultureInfo.InvariantCulture));
            Write(544, GuildWarRules.PointText(chosen.Goal, Unlimited));
            Write(545, $"{GoldText.Format(chosen.Gold)} {context.Say("UIIT_STT_GOLD", "Gold")}");
            Write(546, GuildWarRules.TimeText(chosen.SecondsLeft, Unlimited));
        }
        FillMembers();

        void Write(int id, string text) => PageKit.Set(CommunityUi.Label(CommunityUi.Control(war, id), Alignment.MiddleLeft), text);
    }

    void FillMembers()
    {
        GuildWarRules.Rank(guild.Guild.Members, ranks);
        var members = GuildWarRules.Contribution(guild.Guild.Members, ranks, sort);
        memberScroll.Fit(members.Count);
        for (var i = 0; i < memberRows.Length; i++)
        {
            var (row, at) = (memberRows[i], memberScroll.Top + i);
            Show(at < members.Count, row.Name, row.Rank, row.Points);
            if (at >= members.Count)
                continue;
            PageKit.Set(row.Name, members[at].Name);
            PageKit.Set(row.Rank, GuildWarRules.RankOf(ranks, members[at]).ToString(CultureInfo.InvariantCulture));
            PageKit.Set(row.Points, members[at].Record48.ToString(CultureInfo.InvariantCulture));
        }
    }

    void ChooseHostile(int row)
    {
        if (hostileScroll.Top + row < order.Count)
            Feature?.Book.HostileChosen = order[hostileScroll.Top + row].WarId;
        changed();
    }

    void ChooseWar(int row)
    {
        if (row < order.Count)
            Feature?.Book.WarChosen = order[row].WarId;
        changed();
    }

    void SortHostile(HostileSort by)
    {
        hostileSort = by;
        changed();
    }

    void SortMembers(int by)
    {
        sort = by;
        changed();
    }

    static void Show(bool on, params ReadOnlySpan<PcText?> labels)
    {
        foreach (var label in labels)
            label?.Owner.ActiveSelf = on;
    }
}
