/*
 * Checks the small action requests and answers, and the rules that choose a drop, monster or
 * enemy. Requests are compared byte by byte, and a request that makes no sense comes back as null
 * instead of a packet. The choosing methods work on plain lists of positions around the origin, so
 * most expected results follow from the x values given to At. The turn selectors differ from the
 * rest in that they remember earlier picks, which is why one selector is asked several times in a
 * row.
 */
namespace ZyrMobile.Tests.Core.Net;

public sealed class ActionProtocolTests
{
    [Fact]
    public void RequestsAreMadeOrRefused()
    {
        Assert.Equal([1, 3, 1, 9, 0, 0, 0], ActionProtocol.TraceRequest(9).Bytes());
        Assert.Equal([2], ActionProtocol.WalkRunRequest(running: true).Bytes());
        Assert.Equal([1], ActionProtocol.HelperToggle(3).Bytes());
        Assert.Equal([6], ActionProtocol.Emotion(4001).Bytes());
        Assert.Equal([9, 0, 0, 0, 11], ActionProtocol.CharmRequest(9, CosKind.AttackPet, inView: true, inState13: false).Bytes());
        // Each of these is refused with null, so a caller has to check before it sends.
        Assert.All([ActionProtocol.State(1), ActionProtocol.State(5), ActionProtocol.Emotion(4008), ActionProtocol.PvpMode(6),
            ActionProtocol.SitStandRequest(true, false), ActionProtocol.CharmRequest(9, CosKind.Mercenary, true, false)], Assert.Null);

        // The out message says why there is no request, and is 0 when there is one.
        Assert.Null(ActionProtocol.FortressReturnRequestFor(0, 0, out var message));
        Assert.Equal(ActionProtocol.NoFortress, message);
        Assert.Null(ActionProtocol.FortressReturnRequestFor(1, 1, out message));
        Assert.Equal(ActionProtocol.FortressNotYet, message);
        Assert.NotNull(ActionProtocol.FortressReturnRequestFor(1, 0, out message));
        Assert.Equal(0, message);
    }

    [Fact]
    public void AnswersAreReadOnlyWhenTheyAreMeant()
    {
        Assert.True(ActionProtocol.ReadMark(Received.Of(0xB402, 9, 0, 0, 0, 2), out var uid, out var marks));
        Assert.Equal((9u, 2), (uid, marks));
        // The second byte has to be 2 for the seconds to count. They follow the third byte as four
        // bytes, so a packet that ends after 60 is refused as well.
        Assert.True(ActionProtocol.ReadFortressReuse(Received.Of(1, 2, 5, 60, 0, 0, 0), out var seconds));
        Assert.Equal(60, seconds);
        Assert.False(ActionProtocol.ReadFortressReuse(Received.Of(1, 1, 5, 60, 0, 0, 0), out _));
        Assert.False(ActionProtocol.ReadFortressReuse(Received.Of(1, 2, 5, 60), out _));
    }

    [Fact]
    public void ADropBelongsToItsOwnerAndHisParty()
    {
        const uint me = 1, friend = 2, stranger = 3;
        // The party lookup knows only the friend, so a stranger's drop stays refused even when the
        // player is in a party.
        static PickupVerdict ByKey(uint owner, bool inParty, bool busy = false) => ActionProtocol.Pickup(owner, me, inParty, static jid => jid == friend, busy);

        Assert.Equal([PickupVerdict.Pick, PickupVerdict.Pick, PickupVerdict.NotMine, PickupVerdict.Pick, PickupVerdict.NotMine, PickupVerdict.Silent, PickupVerdict.Silent],
            [ByKey(0, false), ByKey(me, false), ByKey(friend, false), ByKey(friend, true), ByKey(stranger, true), ByKey(me, false, busy: true), ByKey(ActionProtocol.OwnerLocked, true)]);
        // A tap leaves it to the server whose party it is.
        Assert.Equal(PickupVerdict.Pick, ActionProtocol.ClickPickup(stranger, me, inParty: true));
        Assert.Equal(PickupVerdict.NotMine, ActionProtocol.ClickPickup(stranger, me, inParty: false));
    }

    [Fact]
    public void PickersFindTheNearest()
    {
        // Item 1 lies at 50, just out of reach, and the one at distance 1 has uid 0 and is passed
        // over. With only these two the answer is -1, where the monster pickers answer 0.
        GroundItem[] items = [new(1, 50, 0, 0, 0), new(0, 1, 0, 0, 0), new(2, 0, 0, 49.9f, 0), new(3, 0, 49.9f, 0, 0)];
        Assert.Equal(2, ActionProtocol.NearestItem(items, 0, 0, 0));
        Assert.Equal(-1, ActionProtocol.NearestItem(items[..2], 0, 0, 0));
        Assert.Equal(2u, ActionProtocol.NearestMonster([At(1, 5, alive: false), At(2, 20), At(3, 30)], 0, 0, 0, 70));
        // The range itself is excluded: a monster at 70 isn't found within 70.
        Assert.Equal(0u, ActionProtocol.NearestMonster([At(2, 70)], 0, 0, 0, 70));

        uint Enemy(uint selected, float distance) => ActionProtocol.EnemyUserPick([At(1, 40), At(2, 20), At(3, 30)], selected, distance, 0, 0, 0);
        // The pick goes outward from the selected enemy: 2 at 20, then 3 at 30, then 1 at 40, and
        // from the farthest back to the nearest.
        Assert.Equal((2u, 3u, 1u, 2u), (Enemy(0, 0), Enemy(2, 20), Enemy(3, 30), Enemy(1, 40)));
        // Without a list the selection stays as it was.
        Assert.Equal(9u, ActionProtocol.EnemyUserPick(null, 9, 5, 0, 0, 0));
    }

    [Fact]
    public void SelectorsGoThroughAllBeforeAnyComesAgain()
    {
        static uint[] Picks(ActionProtocol.TurnSelector selector, params NearbyMonster[] monsters) =>
            [.. Enumerable.Range(0, 5).Select(_ => selector.Pick(monsters, 0, 0, 0, 400, newRound: false))];

        var nearest = new ActionProtocol.SwitchSelector();
        // Monster 4 is out of range and 5 is dead. Once the three others have had their turn, the
        // last one is given once more before the round starts again at the nearest.
        Assert.Equal([1u, 2, 3, 3, 1], Picks(nearest, At(1, 10), At(2, 20), At(3, 30), At(4, 401), At(5, 5, alive: false)));
        Assert.Equal(1u, nearest.Pick([At(1, 10), At(2, 20)], 0, 0, 0, 400, newRound: true));
        Assert.Equal(0u, nearest.Pick(null, 0, 0, 0, 400, newRound: false));
        // Level goes before distance: 2 is farthest but highest, and of the two at level 3 the
        // nearer comes first. This selector starts over without repeating the last.
        Assert.Equal([2u, 1, 3, 2, 1], Picks(new ActionProtocol.LevelFirstSelector(), At(1, 10, level: 3), At(2, 100, level: 5), At(3, 20, level: 3)));
    }

    static NearbyMonster At(uint uid, float x, bool alive = true, int level = 1) => new(uid, x, 0, 0, alive, level);
}
