using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The guild's window about other guilds: the union, hostile guilds and wars.</summary>
sealed class GuildRelationPages
{
    const int Left = 11, Top = 63;
    const string TabUnionOff = @"interface\guild\gil_union_sub_tab_off.ddj", TabHostileOff = @"interface\guild\gil_hostility_sub_tab_off.ddj";

    static readonly Vector4 leaderColor = HudKit.Argb(UnionProtocol.LeaderRowArgb), rowColor = HudKit.Argb(UnionProtocol.RowArgb);

    sealed record GuildRow(UiRect Rect, PcText? Name, PcText? Level, UiRect? Mark);

    /// <summary>A guild with its master: where the leading one and the chosen one are described.</summary>
    sealed record Block(UiRect?[] Parts, PcText? Name, PcText? Master, PcText? Count, UiRect? Race);

    readonly WindowContext context;
    readonly ZyrGuildFeature feature;
    readonly Action changed;
    readonly PcWindow relations, war;
    readonly UiRect? union, hostile;
    readonly GuildRow[] rows;
    readonly RowScroll scroll;
    readonly Block leader, detail;
    readonly Button? apply, secede, expel;
    readonly List<UnionGuild> order = new(GuildProtocol.MaxUnionGuilds);
    readonly GuildWarPages warPages;
    byte sort = UnionProtocol.SortById;
    uint chosen;
    bool showsHostile;

    /// <param name="changed">Has the window drawn again.</param>
    public GuildRelationPages(WindowContext context, ZyrGuildFeature feature, UiRect root, List<Ui2dtControl> relationsFile, List<Ui2dtControl> warFile, Action changed)
    {
        (this.context, this.feature, this.changed) = (context, feature, changed);
        relations = Page(relationsFile);
        war = Page(warFile);
        (union, hostile) = (relations["#86"], relations["#2000"]);
        relations.Use("#87", () => ShowSub(hostilePage: false));
        relations.Use("#88", () => ShowSub(hostilePage: true));
        Tip(relations.Find("#87"), "UIIT_STT_GUILD_RESPECT_ALLY");
        Tip(relations.Find("#88"), "UIIT_STT_GUILD_RESPECT_WAR");
        Tip(war.Find("#87"), "UIIT_CTL_WARSIT_GUILDWAR");

        leader = new(Parts(175, 176, 177, 178), Text(158), Text(179), Text(151), CommunityUi.Child(union, 149));
        detail = new(Parts(156, 153, 159, 161), Text(155), Text(148), Text(160), CommunityUi.Child(union, 162));
        rows =
        [
            .. GuildUi.Rows(union, "CNIFAllianceSlot", context.Scale, Choose).Select(static row => new GuildRow(row,
                GuildUi.Label(row, 127, Alignment.MiddleLeft), GuildUi.Label(row, 128, Alignment.MiddleCenter), CommunityUi.Child(row, 131))),
        ];
        scroll = new(GuildUi.Scroll(union, 61), rows.Length, changed);
        apply = GuildUi.Button(union, 51, feature.InviteTargetToUnion);
        secede = GuildUi.Button(union, 52, feature.AskLeaveUnion);
        expel = GuildUi.Button(union, 53, () => feature.AskExpelFromUnion(feature.Guild.FindUnionGuild(chosen)));
        GuildUi.Button(union, 56, () => SortBy(UnionProtocol.SortByName));
        GuildUi.Button(union, 60, () => SortBy(UnionProtocol.SortByLevel));
        warPages = new(context, feature, hostile, war.Root, changed);

        PcWindow Page(List<Ui2dtControl> file)
        {
            var page = PcLayoutBuilder.BuildNif(root, file, context.Text, context.Scale);
            page.MoveTo(Left, Top);
            return page;
        }

        UiRect?[] Parts(params int[] ids) => [.. ids.Select(id => CommunityUi.FindChild(union, id))];
        PcText? Text(int id) => CommunityUi.Label(CommunityUi.Child(union, id), Alignment.MiddleLeft);
        void Tip(UiRect? control, string key) => CommunityUi.HoldTip(control, context.Text, key, context.Scale);
    }

    public void Show(bool relationsShown, bool warShown)
    {
        CommunityUi.Show(relations.Root, relationsShown);
        CommunityUi.Show(war.Root, warShown);
        warPages.WarShown(warShown);
    }

    /// <summary>Fills the page that shows.</summary>
    public void Refresh()
    {
        if (war.Root.Owner.ActiveSelf)
        {
            warPages.FillWar();
            return;
        }
        CommunityUi.Show(union, !showsHostile);
        CommunityUi.Show(hostile, showsHostile);
        CommunityUi.SetTab(relations.Find("#87"), TabUnionOff, !showsHostile);
        CommunityUi.SetTab(relations.Find("#88"), TabHostileOff, showsHostile);
        if (showsHostile)
            warPages.FillHostile();
        else
            FillUnion();
    }

    public void Detach() => warPages.Detach();

    void ShowSub(bool hostilePage)
    {
        showsHostile = hostilePage;
        changed();
    }

    void SortBy(byte mode)
    {
        sort = mode;
        changed();
    }

    void Choose(int row)
    {
        if (scroll.Top + row >= order.Count)
            return;
        chosen = order[scroll.Top + row].Id;
        changed();
    }

    void FillUnion()
    {
        const int notInUnion = 137, noneChosen = 136;

        var guild = feature.Guild;
        var inUnion = guild is { Exists: true, InUnion: true };
        UnionProtocol.Order(inUnion ? guild.Union : null, sort, order);
        CommunityUi.Show(CommunityUi.Child(union, notInUnion), !inUnion);
        Fill(leader, inUnion, guild.UnionMaster, guild.Union.Count, GuildProtocol.MaxUnionGuilds);
        scroll.Fit(order.Count);
        for (var i = 0; i < rows.Length; i++)
            Fill(rows[i], scroll.Top + i < order.Count ? order[scroll.Top + i] : null);

        var picked = inUnion ? guild.FindUnionGuild(chosen) : null;
        chosen = picked?.Id ?? 0;
        CommunityUi.Show(CommunityUi.Child(union, noneChosen), picked == null);
        Fill(detail, picked != null, picked, picked?.MemberCount ?? 0, GuildProtocol.MaxMembers(picked?.Level ?? 0));
        var may = UnionProtocol.Buttons(guild, feature.MyName);
        CommunityUi.Enable(apply, may.Apply);
        CommunityUi.Enable(secede, may.Secede);
        CommunityUi.Enable(expel, may.Expel);
    }

    void Fill(Block block, bool shown, UnionGuild? guild, int count, int most)
    {
        GuildUi.Show(block.Parts, shown);
        foreach (var label in (ReadOnlySpan<PcText?>)[block.Name, block.Master, block.Count])
            label?.Owner.ActiveSelf = shown;
        CommunityUi.Show(block.Race, shown);
        if (!shown)
            return;
        PageKit.Set(block.Name, guild?.Name);
        PageKit.Set(block.Master, guild?.MasterName);
        PageKit.Set(block.Count, $"{count}/{most}");
        CommunityUi.SetPicture(block.Race, GuildUi.RaceIcon(context.Data, guild?.MasterRefObjId ?? 0));
    }

    void Fill(GuildRow row, UnionGuild? guild)
    {
        CommunityUi.Bar(row.Rect, guild != null && guild.Id == chosen ? CommunityUi.BarSelected : CommunityUi.BarNormal, context.Scale);
        row.Name?.Owner.ActiveSelf = guild != null;
        row.Level?.Owner.ActiveSelf = guild != null;
        CommunityUi.Show(row.Mark, guild != null);
        if (guild == null)
            return;
        var color = guild.Id == feature.Guild.UnionMasterGuildId ? leaderColor : rowColor;
        GuildUi.Write(row.Name, guild.Name, color);
        GuildUi.Write(row.Level, feature.Fill(UnionProtocol.RowLevelKey, "Lv %d", guild.Level), color);
    }
}
