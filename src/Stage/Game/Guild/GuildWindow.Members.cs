using System.Globalization;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The members, and what the player may do with them.
public sealed partial class GuildWindow
{
    const int MostMembers = GuildProtocol.MaxEntries;
    const string ContactOn = @"interface\guild\gil_contact_on.ddj", ContactOff = @"interface\guild\gil_contact_off.ddj";

    enum Sort { Name, Level, Class, Contribution }

    /// <summary>What stands in the place of the name.</summary>
    enum Column { Name, Title, Position }

    sealed record MemberRow(UiRect Rect, PcText? Name, PcText? Level, PcText? Grade, PcText? Gp, UiRect? Contact, UiRect? Race);

    readonly List<GuildMember> order = [];
    MemberRow[] rows = [];
    RowScroll scroll = null!;
    PcText? header;
    UiRect?[] listParts = [];
    Button? join, authority, expel, title, position, editNotice, donate;
    Sort sort;
    Column column;
    uint selected;
    bool ownTitleOnly;

    GuildMember? SelectedMember => selected == 0 ? null : Guild.Find(selected);

    void BuildMembers()
    {
        rows =
        [
            .. GuildUi.Rows(page, "CNIFGuildUserSlot", Context.Scale, Select).Select(static row => new MemberRow(row,
                Label(row, 68), Label(row, 69), Label(row, 70), Label(row, 71), CommunityUi.Child(row, 64), CommunityUi.Child(row, 231))),
        ];
        scroll = new(GuildUi.Scroll(page, 21), rows.Length, Changed);
        header = Label(page, 400);
        foreach (var (id, by) in new[] { (400, Sort.Name), (401, Sort.Level), (402, Sort.Class), (403, Sort.Contribution) })
            GuildUi.Button(page, id, () =>
            {
                sort = by;
                Changed();
            });
        GuildUi.Button(page, 23, () =>
        {
            column = column == Column.Position ? Column.Name : column + 1;
            Changed();
        });
        listParts = [.. new[] { 86, 23, 21, 22, 400, 401, 402, 403 }.Select(id => CommunityUi.FindChild(page, id)), .. rows.Select(static row => row.Rect)];
        join = GuildUi.Button(page, 37, feature.InviteTarget);
        authority = GuildUi.Button(page, 38, OpenRights);
        expel = GuildUi.Button(page, 39, () => WithMember(feature.AskExpel));
        title = GuildUi.Button(page, 40, () => WithMember(AskTitle));
        position = GuildUi.Button(page, 41, () => WithMember(dialogs.OpenPosition));
        donate = GuildUi.Button(page, 250, dialogs.OpenPointUp);
        Tip(CommunityUi.Child(page, 250), "UIIT_MSG_GUILD_SP_GP_TOOLTIP");

        static PcText? Label(UiRect row, int id) => CommunityUi.Label(CommunityUi.Child(row, id), Alignment.MiddleCenter);
    }

    void Select(int row)
    {
        if (scroll.Top + row >= order.Count)
            return;
        selected = order[scroll.Top + row].Id;
        Changed();
    }

    void WithMember(Action<GuildMember> act)
    {
        if (SelectedMember is { } member)
            act(member);
    }

    void AskTitle(GuildMember member)
    {
        if (ownTitleOnly && member != feature.Me)
            feature.Warning(feature.Text(GuildSettings.OtherGrantNameKey));
        else
            feature.AskGrantName(member);
    }

    void FillMembers()
    {
        PageKit.Set(header, column switch
        {
            Column.Name => feature.Text("UIIT_STT_GUILDSMAN", "Member"),
            Column.Title => feature.Text("UIIT_STT_TITLE", "Title"),
            _ => feature.Text("UIIT_STT_GUILD_POSITION", "Position"),
        });
        SortMembers();
        scroll.Fit(order.Count);
        for (var i = 0; i < rows.Length; i++)
            Fill(rows[i], scroll.Top + i < order.Count ? order[scroll.Top + i] : null);
    }

    void SortMembers()
    {
        order.Clear();
        var members = Guild.Members.Take(MostMembers);
        order.AddRange(sort switch
        {
            Sort.Contribution => members.OrderByDescending(static member => member.Contribution),
            Sort.Class => members.OrderBy(static member => member.Class),
            Sort.Level => members.OrderByDescending(static member => member.Level),
            _ => members.OrderBy(Shown, StringComparer.Ordinal),
        });
    }

    string Shown(GuildMember member) => column switch
    {
        Column.Name => member.Name,
        Column.Title => member.GrantName,
        _ => feature.PositionText(member.SiegePosition),
    };

    void Fill(MemberRow row, GuildMember? member)
    {
        CommunityUi.Bar(row.Rect, member != null && member.Id == selected ? CommunityUi.BarSelected : CommunityUi.BarNormal, Context.Scale);
        CommunityUi.Show(row.Contact, member != null);
        CommunityUi.Show(row.Race, member != null);
        foreach (var label in (ReadOnlySpan<PcText?>)[row.Name, row.Level, row.Grade, row.Gp])
            label?.Owner.ActiveSelf = member != null;
        if (member == null)
            return;
        CommunityUi.SetPicture(row.Contact, member.Online ? ContactOn : ContactOff);
        CommunityUi.SetPicture(row.Race, GuildUi.RaceIcon(Context.Data, member.RefObjId));
        var color = GuildUi.MemberColor(member.IsMaster, member.Online);
        GuildUi.Write(row.Name, Shown(member), color);
        GuildUi.Write(row.Level, member.Level.ToString(CultureInfo.InvariantCulture), color);
        GuildUi.Write(row.Grade, feature.Text(GuildProtocol.ClassKey(member.Class)), color);
        GuildUi.Write(row.Gp, member.Contribution.ToString(CultureInfo.InvariantCulture), color);
    }

    void UpdateButtons()
    {
        var rights = feature.Me?.Permissions ?? 0;
        var (listed, master, settings) = (!RightsShown && Guild.Exists, feature.AmMaster, GuildSettings.Current);
        foreach (var button in (ReadOnlySpan<Button?>)[join, authority, expel, title, position])
            button?.Owner.ActiveSelf = !RightsShown;
        ownTitleOnly = !master && settings.MembersOwnGrantName;
        CommunityUi.Enable(join, listed && (rights & GuildProtocol.RightJoin) != 0);
        CommunityUi.Enable(expel, listed && (rights & GuildProtocol.RightExpel) != 0);
        CommunityUi.Enable(authority, listed);
        CommunityUi.Enable(title, listed && Guild.Level >= settings.GrantNameLevel && (master || settings.MembersOwnGrantName));
        CommunityUi.Enable(position, listed && master);
        CommunityUi.Enable(editNotice, listed && (rights & GuildProtocol.RightNotice) != 0);
        CommunityUi.Enable(donate, Guild.Exists);
        if (authority != null)
            PageKit.Set(CommunityUi.ButtonLabel(authority, Context.Scale), master
                ? feature.Text("UIIT_CTL_GUILD_UNION_CHAT_GRANT", "Give authority")
                : feature.Text("UIIT_CTL_GUILD_UNION_CHAT_CONFIRM", "Check authority"));
    }
}
