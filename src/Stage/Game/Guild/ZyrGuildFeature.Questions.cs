using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// What the player is asked before something happens to the guild: in its window, at its keeper and in its wars.
public sealed partial class ZyrGuildFeature
{
    internal const int InviteQuestion = 15;

    public void AskExpel(GuildMember member)
    {
        if (member.Name.Equals(MyName, StringComparison.OrdinalIgnoreCase))
        {
            SayError(ExpelMyself);
            return;
        }
        var name = member.Name;
        World.Ask(Fill("UIIT_MSG_GUILD_QUESTION_EXPULSION_ANYONE", "Will you ban [%s]from the guild?", name), yes =>
        {
            if (yes)
                Send(GuildProtocol.Expel(name));
        });
    }

    public void AskLeaveUnion() => AskAboutUnion(Text(UnionProtocol.SecedeTitleKey, "Secede"),
        Text(UnionProtocol.SecedeTextKey, "Will you leave the guild alliance?"), GuildProtocol.UnionLeave);

    public void AskExpelFromUnion(UnionGuild? guild)
    {
        if (guild is { Id: var id })
            AskAboutUnion(Text(UnionProtocol.ExpelTitleKey, "Expel"),
                Fill(UnionProtocol.ExpelTextKey, "Will you ban [%s]guild from the guild alliance?", guild.Name), () => GuildProtocol.UnionExpel(id));
    }

    void AskAboutUnion(string title, string text, Func<Packet> request)
    {
        if (unionQuestionOpen)
            return;
        unionQuestionOpen = true;
        World.AskSimple(title, [(text, White)], yes =>
        {
            unionQuestionOpen = false;
            if (yes)
                Send(request());
        });
    }

    /// <summary>Another player invites me, or my guild. Nobody answers for one who is out of sight.</summary>
    void OnQuestion(Packet packet)
    {
        if (packet.RemainingRead() < sizeof(byte) + sizeof(uint))
            return;
        var (type, uid) = (packet.ReadUInt8(), packet.ReadUInt32());
        if (type is not (GuildProtocol.QuestionInvite or GuildProtocol.QuestionUnionInvite)
            || World.Find(uid) is not { Kind: SpawnKind.Player, GuildName: { Length: > 0 } guild } asker)
            return;
        if (type == GuildProtocol.QuestionInvite)
        {
            World.AskLatest(InviteQuestion, Fill("UIIT_MSG_GUILD_JOIN_REQUEST", "[%s]has applied for your guild.", asker.DisplayName) + '\n'
                + Fill("UIIT_MSG_GUILD_QUESTION_JOIN", "Do you want to join [%s]guild?", guild), yes => Send(GuildProtocol.AnswerInvite(yes)));
            return;
        }
        var text = Fill(UnionProtocol.InviteTextKey, "The leader of [%s] guild proposed an alliance with you. Do you accept?", guild);
        Action<bool> answer = yes => Send(GuildProtocol.AnswerUnionInvite(yes));
        if (AskBox != null)
            AskBox(Text(UnionProtocol.InviteTitleKey, "Apply"), text, UnionProtocol.InviteBoxWidth, UnionProtocol.InviteTextShift, UnionProtocol.InviteButtonShift, answer);
        else
            World.AskLatest(UnionProtocol.InviteBox, text, answer);
    }
}

sealed partial class GuildKeeper
{
    const int NameQuestion = 17, CreateQuestion = 18, BreakQuestion = 19, LeaveQuestion = 20;

    void AskDisband() => Confirm(BreakQuestion, feature.Text("UIIT_MSG_GUILD_BREAK_CONFIRM", "Will you disband the guild?"), GuildProtocol.Disband(npc));

    void AskLeave() => Confirm(LeaveQuestion, feature.Text("UIIT_MSG_GUILD_SECESSION_CONFIRM", "Sure about leaving guild?"), GuildProtocol.Leave(npc));

    void AskHandOver(GuildMasterListWindow.Entry chosen) => AskSimple(GuildKeeperProtocol.MasterLeave(npc, chosen.Id), ($"[{chosen.Name}]", ZyrGuildFeature.NameColor),
        (feature.Text("UIIT_MSG_MLEAVE_CONFIRM", "Transfer leadership to the guild member"), ZyrGuildFeature.White));

    void AskTakeRewards(uint gold) => AskSimple(GuildKeeperProtocol.TakeCompensation(npc),
        (feature.Fill("UIIT_CTL_GUILDWAR_COMPENSATION_01", "War refundable rewards is [%d].", gold), ZyrGuildFeature.White),
        (feature.Text("UIIT_CTL_GUILDWAR_COMPENSATION_02", "Would you like to receive rewards?"), ZyrGuildFeature.White));

    void AskName(uint keeper) => World.AskText(feature.Text("UIIT_MSG_GUILD_NAME_INPUT", "Enter your guild name"), "", GuildProtocol.NameMost, numeric: false, typed =>
    {
        if (typed?.Trim() is not { Length: > 0 } name)
            return;
        World.AskNumbered(NameQuestion, feature.Fill("UIIT_MSG_GUILD_QUESTION_NAME_CONFIRM", "Will you name your guild as [%s]?", name), yes =>
        {
            if (yes)
                Confirm(CreateQuestion, feature.Fill("UIIT_MSG_GUILD_QUESTION_CREATE", "If you pay 0.5 million gold, [%s]guild will be created", name) + '\n'
                    + feature.Text("UIIT_MSG_GUILD_QUESTION_CREATE_CONFIRM", "Will you pay the required gold and create a new guild?"), GuildProtocol.Create(keeper, name));
        });
    });

    void AskElection(uint keeper) => AskSimple(GuildKeeperProtocol.Release(keeper),
        (feature.Text("UIIT_MSG_MRELEASE_CONFIRM", "For 10 minutes, you will participate in the vote to elect the leader. Will you proceed?"), ZyrGuildFeature.White));

    void Confirm(int box, string text, Packet request) => World.AskNumbered(box, text, yes =>
    {
        if (yes)
            feature.Send(request);
    });

    void AskSimple(Packet request, params (string? Text, uint Argb)[] lines) => World.AskSimple(null, lines, yes =>
    {
        if (yes)
            feature.Send(request);
    });
}

public sealed partial class ZyrGuildWarFeature
{
    /// <summary>Asks whether to propose an end of the chosen hostile guild's war.</summary>
    public void AskEndWar()
    {
        if (EndBoxOpen || Book.Get(Book.HostileChosen) is not { } war)
            return;
        var id = war.WarId;
        Action<bool> answer = null!;
        answer = yes =>
        {
            // Taken back meanwhile, it has nothing to say any more.
            if (endQuestion != answer)
                return;
            endQuestion = null;
            if (yes)
                World.Send(GuildWarProtocol.BuildEnd(id));
        };
        (endQuestion, endAsked) = (answer, id);
        World.AskSimple(Text("UIIT_STT_AGREEMENT_BOX", "Confirmation"),
        [
            (Fill("UIIT_MSG_GUILDWAR_SANCTION_ENDWAR_01", "Propose [%s]guild to end the war.", war.EnemyName), ZyrGuildFeature.White),
            (Text("UIIT_MSG_GUILDWAR_SANCTION_ENDWAR_02", "Do you propose to end the war?"), ZyrGuildFeature.White),
        ], answer);
    }
}
