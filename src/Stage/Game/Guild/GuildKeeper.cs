using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>What the player does at a guild's keeper: found, raise, hand over and leave the guild, vote, and use its storage.</summary>
sealed partial class GuildKeeper
{
    readonly ZyrGuildFeature feature;
    readonly List<GpHistoryRow> history = [];
    GuildMasterListWindow? leaveList, electionList;

    /// <summary>Who was talked to last.</summary>
    uint npc;
    uint shownVote;
    (bool InGuild, bool IsMaster, bool VoteRuns, int Level) written;

    public GuildKeeper(ZyrGuildFeature feature)
    {
        this.feature = feature;
        Handlers =
        [
            (GuildKeeperProtocol.MasterLeaveResponse, OnHandedOver),
            (GuildKeeperProtocol.ReleaseResponse, OnElectionCalled),
            (GuildKeeperProtocol.VoteInfoResponse, OnVoteInfo),
            (GuildKeeperProtocol.VoteResponse, OnVoted),
            (GuildKeeperProtocol.VoteNewsOp, OnVoteNews),
            (GuildKeeperProtocol.CompensationResponse, OnCompensation),
            (GuildKeeperProtocol.GpHistoryResponse, OnGpHistory),
            (GuildKeeperProtocol.StorageOpenResponse, OnStorageOpened),
            (GuildKeeperProtocol.StorageCloseResponse, OnStorageClosed),
            (GuildKeeperProtocol.StorageDataResponse, static _ => { }),
            (GuildKeeperProtocol.StorageBegin, OnStorageBegin),
            (GuildKeeperProtocol.StorageChunk, OnStorageChunk),
            (GuildKeeperProtocol.StorageEnd, _ => OnStorageEnd()),
        ];
    }

    /// <summary>The packets that it answers alone.</summary>
    public IReadOnlyList<(ushort Opcode, Action<Packet> Handler)> Handlers { get; }

    Net.Guild Guild => feature.Guild;
    WorldServices World => feature.Services;

    /// <summary>What decides about the lines of a talk.</summary>
    (bool InGuild, bool IsMaster, bool VoteRuns, int Level) Facts =>
        Guild.Exists ? (true, feature.AmMaster, GuildKeeperProtocol.VoteRunning(Guild), Guild.Level) : default;

    public void FillTalk(TalkContext context) =>
        (context.InGuild, context.GuildMaster, context.GuildVoteRunning, context.GuildLevel) = written = Facts;

    /// <summary>The open talk offers what the guild allows now. Other news leave it alone: a new page scrolls to its top, and takes no click at once.</summary>
    public void Rewrite()
    {
        if (written != Facts && World.NpcWindow is { TalkShown: true, OpenNpcModes: { } modes } talk && modes.Contains(GuildKeeperProtocol.NpcActionStorage))
            talk.Rewrite();
    }

    public bool RunOption(ZyrEntity? keeper, byte option)
    {
        if (keeper == null)
            return false;
        npc = keeper.UniqueId;
        switch (option)
        {
            case GuildKeeperProtocol.OptionCreate:
                AskName(npc);
                return true;
            case GuildKeeperProtocol.OptionBreak:
                AskDisband();
                return true;
            case GuildKeeperProtocol.OptionLevelUp:
                feature.EnsureWindow()?.OpenLevelUp(npc);
                return true;
            case GuildKeeperProtocol.OptionMasterLeave:
                OpenLeaveList();
                return true;
            case GuildKeeperProtocol.OptionRelease:
                AskElection(npc);
                return true;
            case GuildKeeperProtocol.OptionReleaseVote:
                if (GuildKeeperProtocol.MasterVote(Guild) is { Loaded: true } known)
                    OpenElection(known);
                else if (GuildKeeperProtocol.MasterVote(Guild) is { } vote)
                    feature.Send(GuildKeeperProtocol.VoteInfo(vote.Id));
                return true;
            case GuildKeeperProtocol.OptionCompensation:
                feature.Send(GuildKeeperProtocol.Compensation(npc));
                return true;
            case GuildKeeperProtocol.OptionLeave:
                if (Guild.Exists)
                    AskLeave();
                return true;
            case GuildKeeperProtocol.OptionStorage:
                AskStorage(npc);
                return true;
            case GuildKeeperProtocol.OptionGpHistory:
                feature.Send(GuildKeeperProtocol.GpHistory(npc));
                return true;
            default:
                return false;
        }
    }

    public void Detach()
    {
        leaveList?.Dispose();
        electionList?.Dispose();
        (leaveList, electionList) = (null, null);
        (npc, shownVote) = (0, 0);
        DetachStorage();
    }

    void OpenLeaveList()
    {
        leaveList ??= feature.Windows is { } context ? new(context, GuildMasterListWindow.Kind.Leave, HandOver) : null;
        leaveList?.Open([.. from member in Guild.Members where !member.IsMaster orderby member.Id select new GuildMasterListWindow.Entry(member.Id, member.Name, 0)], 0);
    }

    /// <summary>The guild attacks or holds a fortress at war, wherever its master is.</summary>
    bool FightsForFortress
    {
        get
        {
            var book = feature.Services.Models.Fortresses;
            return book.IsWarRunning(book.MyGuildWarFortress) || book.IsWarRunning(book.FortressOfGuild(Guild.Name));
        }
    }

    void HandOver(int row, GuildMasterListWindow.Entry chosen)
    {
        if (FightsForFortress)
        {
            feature.Say("UIIT_MSG_FORT_POSITION_GRANT_FAIL_07",
                "It is not allowed to entrust the position of the guild chief to any other guild member during the fortress war.");
            return;
        }
        leaveList!.Close();
        if (Guild.Find(chosen.Id) is not { IsMaster: false })
            feature.Say("UIIT_MSG_MLEAVEERR_USERNOTEXIST", "The name of that character is not listed in the game.");
        else if (npc != 0)
            AskHandOver(chosen);
    }

    void OnHandedOver(Packet packet)
    {
        if (!GuildKeeperProtocol.TryReadResult(packet, out var ok, out var error))
            return;
        if (!ok)
        {
            feature.SayError(error);
            return;
        }
        Rewrite();
        World.NoteBox(feature.Text("UIIT_MSG_MLEAVE_SUCCESS", "Leadership has been successfully transferred."));
    }

    void OnElectionCalled(Packet packet)
    {
        if (!GuildKeeperProtocol.TryReadResult(packet, out var ok, out var error))
            return;
        if (ok)
            World.NoteBox(feature.Text("UIIT_MSG_MRELEASE_VOTING", "The voting for the leader has just started."));
        else if (error == GuildKeeperProtocol.ErrorNotVoteTime)
            World.NoteBox(feature.Text("UIIT_MSG_MRELEASEERR_NOTVOTETIME", "Elections cannot be called during this period."));
        else
            feature.SayError(error);
    }

    void OnVoteInfo(Packet packet)
    {
        if (!GuildKeeperProtocol.TryReadVoteInfo(packet, Guild, out var ok, out _, out var error))
            return;
        if (!ok)
            VoteRefused(error);
        else if (GuildKeeperProtocol.MasterVote(Guild) is { } vote)
            OpenElection(vote);
    }

    void OnVoted(Packet packet)
    {
        if (GuildKeeperProtocol.TryReadResult(packet, out var ok, out var error) && !ok)
            VoteRefused(error);
    }

    void VoteRefused(ushort error)
    {
        if (error == GuildKeeperProtocol.VoteErrorNotVoting)
            feature.Say("UIIT_MSG_MRELEASEERR_NOTVOTING", "");
    }

    void OpenElection(GuildRelation vote)
    {
        electionList ??= feature.Windows is { } context ? new(context, GuildMasterListWindow.Kind.Election, SendVote) : null;
        shownVote = vote.Id;
        electionList?.Open(Candidates(vote), GuildKeeperProtocol.MinutesLeft(vote.Value));
    }

    List<GuildMasterListWindow.Entry> Candidates(GuildRelation vote) =>
        [.. from candidate in vote.Candidates select new GuildMasterListWindow.Entry(candidate.MemberId, Guild.Find(candidate.MemberId)?.Name ?? "", candidate.Votes)];

    void SendVote(int row, GuildMasterListWindow.Entry chosen)
    {
        if (row <= GuildKeeperProtocol.MaxRows && npc != 0)
            feature.Send(GuildKeeperProtocol.Vote(npc, shownVote, (byte)row));
        electionList!.Close();
    }

    void OnVoteNews(Packet packet)
    {
        const byte cancelled = 2;

        if (!GuildKeeperProtocol.TryReadVoteNews(packet, Guild, out var news))
            return;
        switch (news.Kind)
        {
            case GuildKeeperProtocol.VoteNews.Started:
                Rewrite();
                break;
            case GuildKeeperProtocol.VoteNews.Ended:
                if (news.Result == cancelled)
                    World.NoteBox(feature.Text("UIIT_MSG_MRELEASE_BROKEN", "The election of the leader has been cancelled due to inability to satisfy requirements."));
                else if (news.Result == GuildKeeperProtocol.VoteNews.Elected)
                    World.NoteBox(feature.Fill("UIIT_MSG_MRELEASE_BEELETED", "[%s] Guild's new Guildmaster is now [%s]", Guild.Name, Guild.Find(news.NewMasterId)?.Name ?? ""));
                Rewrite();
                electionList?.Close();
                break;
            default:
                if (news.VoteId == shownVote && Guild.FindRelation(shownVote) is { } vote)
                    electionList?.Update(Candidates(vote), GuildKeeperProtocol.MinutesLeft(vote.Value));
                break;
        }
    }

    void OnCompensation(Packet packet)
    {
        if (!GuildKeeperProtocol.TryReadCompensation(packet, out var ok, out var gold, out var error))
            return;
        if (ok && npc != 0)
            AskTakeRewards(gold);
        else if (error == GuildKeeperProtocol.ErrorNoCompensation)
            World.NoteBox(feature.Text("UIIT_CTL_GUILDWAR_NOTCOMPENSATION", "No refundable rewards."));
        else if (!ok)
            feature.SayError(error);
    }

    void OnGpHistory(Packet packet)
    {
        if (!GuildKeeperProtocol.TryReadGpHistory(packet, history, out var ok, out var error))
            return;
        if (!ok)
            feature.SayError(error);
        else
            ZyrFortressFeature.Current?.ShowGpHistory(history);
    }
}
