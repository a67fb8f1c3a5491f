using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What each member may do. The master changes it, the others look.
public sealed partial class GuildWindow
{
    const int FirstCheckId = 105;

    static readonly uint[] rightBits = [GuildProtocol.RightJoin, GuildProtocol.RightExpel, GuildProtocol.RightUnion, GuildProtocol.RightStorage, GuildProtocol.RightNotice];

    sealed record RightsRow(UiRect Rect, PcText? Name, UiRect? Race, PcCheck?[] Checks);

    readonly List<GuildMember> rightsMembers = [];

    /// <summary>What the master has ticked and not yet confirmed, by member.</summary>
    readonly Dictionary<uint, uint> edited = [];
    UiRect? rights, unionChat;
    RightsRow[] rightsRows = [];
    RowScroll rightsScroll = null!;

    bool RightsShown => rights is { Owner.ActiveSelf: true };

    void BuildRights()
    {
        rights = CommunityUi.Child(page, 1000);
        rightsRows =
        [
            .. GuildUi.Rows(rights, "CNIFGuildGrantPowSlot", Context.Scale).Select(static row => new RightsRow(row,
                CommunityUi.Label(CommunityUi.Child(row, 68), Alignment.MiddleLeft), CommunityUi.Child(row, 231),
                [.. rightBits.Select((_, i) => CommunityUi.Get<PcCheck>(CommunityUi.Child(row, FirstCheckId + i)))])),
        ];
        for (var i = 0; i < rightsRows.Length; i++)
            for (var right = 0; right < rightBits.Length; right++)
            {
                var (row, bit) = (i, rightBits[right]);
                rightsRows[i].Checks[right]?.Changed += on => Tick(row, bit, on);
            }
        rightsScroll = new(GuildUi.Scroll(rights, 97), rightsRows.Length, Changed);
        GuildUi.Button(rights, 151, ConfirmRights);
        GuildUi.Button(rights, 152, CloseRights);
        unionChat = CommunityUi.Child(rights, 93);
        ControlTip.Tap(unionChat, UnionChatTip, Context.Scale);
        // It stands in the list's place.
        if (rights != null && CommunityUi.Child(page, 85) is { } place)
            rights.AnchoredPosition = place.AnchoredPosition;
        CommunityUi.Show(rights, false);
    }

    void OpenRights()
    {
        if (rights == null || !Guild.Exists)
            return;
        edited.Clear();
        rightsScroll.ToStart();
        rights.Owner.ActiveSelf = true;
        rights.Owner.Index = int.MaxValue;
        GuildUi.Show(listParts, false);
        Changed();
    }

    void CloseRights()
    {
        if (!RightsShown)
            return;
        if (ControlTip.Control == unionChat)
            ControlTip.Hide();
        CommunityUi.Show(rights, false);
        GuildUi.Show(listParts, true);
        Changed();
    }

    void FillRights()
    {
        if (!RightsShown)
            return;
        var count = rightsMembers.Count;
        rightsMembers.Clear();
        rightsMembers.AddRange(Guild.Members.Where(static member => !member.IsMaster).Take(MostMembers).OrderBy(static member => member.Name, StringComparer.Ordinal));
        // Who comes or goes moves the others, and nobody is to get a right of his neighbour's.
        if (count > 0 && count != rightsMembers.Count)
            foreach (var row in rightsRows)
                ClickGuard.Over(row.Rect);
        rightsScroll.Fit(rightsMembers.Count);
        for (var i = 0; i < rightsRows.Length; i++)
        {
            var row = rightsRows[i];
            var member = MemberIn(i);
            row.Name?.Owner.ActiveSelf = member != null;
            CommunityUi.Show(row.Race, member != null);
            if (member != null)
            {
                GuildUi.Write(row.Name, member.Name, Vector4.One);
                CommunityUi.SetPicture(row.Race, GuildUi.RaceIcon(Context.Data, member.RefObjId));
            }
            for (var right = 0; right < rightBits.Length; right++)
                if (row.Checks[right] is { } check)
                {
                    check.Owner.ActiveSelf = member != null;
                    check.Interactable = member != null && feature.AmMaster;
                    check.SetWithoutNotify(member != null && (RightsOf(member) & rightBits[right]) != 0);
                }
        }
        ControlTip.Refresh(unionChat, UnionChatTip());
    }

    GuildMember? MemberIn(int row) => rightsScroll.Top + row < rightsMembers.Count ? rightsMembers[rightsScroll.Top + row] : null;
    uint RightsOf(GuildMember member) => edited.GetValueOrDefault(member.Id, member.Permissions);

    /// <summary>As it would be after confirming.</summary>
    int UnionChatHolders() => rightsMembers.Count(member => (RightsOf(member) & GuildProtocol.RightUnion) != 0);

    string UnionChatTip() =>
        feature.Fill("UIIT_MSG_GUILD_UNION_CHAT_TOOLTIP", "Number of union chatting people %d/%d", UnionChatHolders() + 1, UnionChatShown);

    void Tick(int row, uint right, bool on)
    {
        Changed();
        if (!feature.AmMaster || MemberIn(row) is not { } member || (on && right == GuildProtocol.RightUnion && UnionChatHolders() >= MaxUnionRightHolders))
            return;
        edited[member.Id] = on ? RightsOf(member) | right : RightsOf(member) & ~right;
    }

    void ConfirmRights()
    {
        if (feature.AmMaster)
        {
            var changes = rightsMembers.Where(member => RightsOf(member) != member.Permissions).Select(member => (member.Id, RightsOf(member))).ToArray();
            if (changes.Length > 0)
                Context.Send(GuildProtocol.SetPermissions(changes));
        }
        CloseRights();
    }
}
