/*
 * Checks parties and duels on a practice server from the point of view of a second player. In the
 * first test bo's Party is built from the packets he receives while ada invites, removes and
 * leaves. In the second, a bystander watches the neighbour rise after a duel whose winner has
 * left. Both have a local helper that reads on until the awaited state is told.
 */
using KestravaSecurityApi;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Tests.Core.Files;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>Two players and the neighbour in a party of the practice village.</summary>
public sealed class PracticePartyTests(PracticeFiles practice) : IClassFixture<PracticeFiles>
{
    [Fact]
    public async Task PlayersInviteEachOtherAndPart()
    {
        using var servers = new PracticeServers();
        using var ada = await Visitor.Enter(servers, practice, "a");
        using var bo = await Visitor.Enter(servers, practice, "b");
        await ada.Meet(one => one.UniqueId == bo.Uid);

        ada.Send(PartyProtocol.Create(bo.Uid, PartyProtocol.ExpShared));
        var question = ServerQuestion.Read(await bo.Receive(PartyProtocol.Question));
        // The question must carry the uid of the one who asks and the kind of sharing she chose.
        Assert.Equal(new ServerQuestion(PartyProtocol.QuestionNewParty, ada.Uid, PartyProtocol.ExpShared), question);
        bo.Send(PartyProtocol.AnswerParty(question.Type, accept: true));
        // The id she gets here is her number as a member, which bo's list uses for the leader
        // below; it is not her uid.
        Assert.True(PartyProtocol.ReadMemberResult(await ada.Receive(PartyProtocol.CreateResponse), out var adasId, out _));
        var party = new Party();
        Assert.True(PartyProtocol.ReadInfo(await bo.Receive(PartyProtocol.Info), party));
        // Two members, ada leading, and her life full: 1 is the whole of it.
        Assert.Equal((2, adasId, 1f), (party.Members.Count, party.LeaderId, party.Leader!.HpFraction));

        var sorrel = await ada.Meet(one => one.Name == Names.People.Neighbour);
        ada.Send(PartyProtocol.Invite(sorrel.UniqueId));
        await Change(PartyChange.Joined);
        Assert.Equal(3, party.Members.Count);
        ada.Send(PartyProtocol.Kick(sorrel.UniqueId));
        await Change(PartyChange.Left);
        ada.Send(PartyProtocol.Leave());
        // The neighbour is out already, so bo would be alone once ada leaves. That ends the party
        // instead of shrinking it.
        await Change(PartyChange.Dismissed);
        Assert.False(party.Exists);

        // Every update on the way is applied, not just the awaited one, or bo's party would miss
        // changes.
        async Task Change(PartyChange kind)
        {
            PartyUpdate update;
            do
                PartyProtocol.Apply(update = PartyProtocol.ReadUpdate(await bo.Receive(PartyProtocol.Update)), party, bo.Me.Name);
            while (update.Kind != kind);
        }
    }

    [Fact]
    public async Task WhoeverLostADuelRisesAlsoWhenTheWinnerHasGone()
    {
        using var servers = new PracticeServers();
        // Enters first and stays to the end, as somebody must see the neighbour rise when ada is
        // gone.
        using var other = await Visitor.Enter(servers, practice, "b");
        var sorrel = (await other.Meet(static one => one.Name == Names.People.Neighbour)).UniqueId;
        // The block ends ada's visit as soon as the duel is over.
        using (var ada = await Visitor.Enter(servers, practice, "a"))
        {
            ada.Send(ChatProtocol.Say(ChatType.Private, 1, "duel", Names.People.Neighbour));
            // The attack waits until the neighbour wears the cape, the sign that the duel has
            // begun.
            await Wears(ada, isCape: true);
            ada.Send(CombatProtocol.Attack(sorrel));
            // Both take theirs off once one of them has fallen.
            var isOver = Wears(ada, isCape: false);
            // The wait runs beside this loop, which refreshes the servers every 50 milliseconds
            // until it is done. Awaiting it at once would leave them without these calls.
            while (!isOver.IsCompleted)
            {
                servers.Refresh();
                await Task.Delay(50);
            }
        }
        const byte life = 0, lives = 1;
        // The last two bytes of the neighbour's state are compared: 0 and 1 mean risen, and other
        // states are read past.
        while ((await other.Receive(PkRules.State, sorrel)).GetBytes() is not [.., life, lives])
        {
        }

        async Task Wears(Visitor who, bool isCape)
        {
            // Passes over packets that cannot be read, belong to others or show the wrong state.
            // Any cape but 0 counts as worn: with 3 and isCape true both sides are true, and the
            // loop ends.
            while (!PkRules.TryReadPvpMode(await who.Receive(PkRules.PvpMode), out var uid, out var cape) || uid != sorrel || cape != 0 != isCape)
            {
            }
        }
    }
}
