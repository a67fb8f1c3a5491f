/*
 * Checks who stands on which side in a fortress war and what follows from it.
 * FortressWarSides.Relation combines the defenders known to a FortressBook with the player's guild
 * and union, and its result is the input for the marks of leaders and for FortressAttackRules. Two
 * further tests cover the FortressTargetBook, which keeps the structures and guards in sight with
 * their states, and the motions of a gate between two states.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Net;

public class FortressWarTests
{
    const uint Mine = 7, Union = 8, Other = 9, Defender = 10;

    static readonly TypeId gate = new(0, 1, 1, 2, 5, 3), headquarters = new(0, 1, 1, 2, 5, 5), guard = new(0, 1, 1, 2, 4, 1);

    /// <summary>
    /// Fills a book the way the game does, by a Defenders notice. The packet must be locked after
    /// writing before it can be read.
    /// </summary>
    static FortressBook BookOf(params uint[] defenders)
    {
        var notice = new Packet(FortressBook.Opcode);
        notice.WriteUInt8(FortressBook.Defenders);
        notice.WriteUInt32(1);
        notice.WriteUInt8(defenders.Length);
        notice.WriteUInt32Array(defenders);
        notice.Lock();
        var book = new FortressBook();
        Assert.True(book.Read(notice, out _));
        return book;
    }

    /// <summary>
    /// Only Union counts as a friend of the union here, whoever asks.
    /// </summary>
    static int Relation(FortressBook? book, uint theirs, uint mine = Mine, bool war = true) => FortressWarSides.Relation(book, war, mine, theirs, static guild => guild == Union);

    [Fact]
    public void WhoDefendsDecidesTheSides()
    {
        // With no book nobody is known to defend, so guild and union alone decide.
        Assert.Equal([PkContext.SameSide, PkContext.SameSide, PkContext.EnemySide], new[] { Mine, Union, Other }.Select(static guild => Relation(null, guild)));
        var attacked = BookOf(Defender);
        Assert.Equal([PkContext.SameSide, PkContext.EnemySide, PkContext.OnlyTheyDefend], new[] { Union, Other, Defender }.Select(guild => Relation(attacked, guild)));
        var defended = BookOf(Mine, Defender);
        // Once the own guild defends, the list of defenders outweighs the union: Defender is on
        // the same side, and Union, which is not in the list, is an enemy.
        Assert.Equal([PkContext.BothDefend, PkContext.BothDefend, PkContext.EnemySide], new[] { Mine, Defender, Union }.Select(guild => Relation(defended, guild)));
        Assert.Equal(PkContext.WithoutGuild, Relation(attacked, Other, mine: 0));
        // Without a war the defender is not even looked at, so the relation is NoFortressWar.
        Assert.Equal(PkContext.NoFortressWar, Relation(attacked, Defender, war: false));
    }

    /// <summary>
    /// The relation picks the family of marks, with iDefend separating Aggressive from Defensive
    /// among enemies. Post 1 has the marks ending in 2, post 2 those ending in 3.
    /// </summary>
    [Theory]
    [InlineData(PkContext.BothDefend, true, 1, FortressWarSides.Fortress2)]
    [InlineData(PkContext.EnemySide, false, 2, FortressWarSides.Aggressive3)]
    [InlineData(PkContext.EnemySide, true, 1, FortressWarSides.Defensive2)]
    [InlineData(PkContext.OnlyTheyDefend, false, 2, FortressWarSides.Defensive3)]
    [InlineData(PkContext.SameSide, false, 4, null)]
    [InlineData(PkContext.WithoutGuild, false, 1, null)]
    public void LeadersHaveTheMarkOfTheirSide(int relation, bool iDefend, byte post, string? mark) => Assert.Equal(mark, FortressWarSides.Mark(relation, iDefend, post));

    [Fact]
    public void NobodyAttacksHisOwnSide()
    {
        // What stands in the fortress is the attackers' prey, their camps are the defenders'.
        Assert.True(FortressAttackRules.StructureAttackable(true, iDefend: false, isHeadquarters: false, PkContext.WithoutGuild));
        Assert.False(FortressAttackRules.StructureAttackable(true, iDefend: true, isHeadquarters: false, PkContext.WithoutGuild));
        Assert.True(FortressAttackRules.StructureAttackable(true, iDefend: true, isHeadquarters: true, PkContext.EnemySide));
        // Not defending is not enough to attack a camp: that of the own side is spared, and only
        // the enemy relation opens it.
        Assert.False(FortressAttackRules.StructureAttackable(true, iDefend: false, isHeadquarters: true, PkContext.SameSide));
        Assert.True(FortressAttackRules.StructureAttackable(true, iDefend: false, isHeadquarters: true, PkContext.EnemySide));
        Assert.False(FortressAttackRules.StructureAttackable(false, iDefend: false, isHeadquarters: false, PkContext.NoFortressWar));

        // A guard goes by the relation alone: attackable when only the others defend, spared when
        // both do.
        Assert.True(FortressAttackRules.GuardAttackable(true, PkContext.OnlyTheyDefend));
        Assert.False(FortressAttackRules.GuardAttackable(true, PkContext.BothDefend));
    }

    [Fact]
    public void ABookFollowsTheStructuresInSight()
    {
        var book = new FortressTargetBook();
        book.Record(new() { Kind = SpawnKind.Structure, UniqueId = 5, Ref = new() { Type = gate }, StructureZone = 3 });
        book.Record(new() { Kind = SpawnKind.Guard, UniqueId = 6, Ref = new() { Type = guard }, GuildId = Other, GuildName = "Hawks" });
        book.Record(new() { Kind = SpawnKind.Structure, UniqueId = 8, Ref = new() { Type = headquarters } });
        // Only the type makes a headquarters; the gate is a structure too and is none.
        Assert.Equal([false, false, true], new uint[] { 5, 6, 8 }.Select(uid => book.Get(uid)!.Headquarters));

        // The state before is 0, as a new structure starts with it, and the book keeps the new one
        // for later questions.
        Assert.True(book.ReadStructureState(State(5, FortressAttackRules.StateOpen), out var uid, out var state, out var before));
        Assert.Equal((5u, FortressAttackRules.StateOpen, 0, FortressAttackRules.StateOpen), (uid, state, before, book.StateOf(5)));
        // Unique id 6 is a guard, and a state notice for it is refused without leaving a state
        // behind.
        Assert.False(book.ReadStructureState(State(6, FortressAttackRules.StateDestroyed), out _, out _, out _));
        Assert.Equal(0, book.StateOf(6));

        // Its id was given to somebody else.
        book.Record(new() { Kind = SpawnKind.Monster, UniqueId = 5 });
        Assert.Null(book.Get(5));

        // Kind 11 is followed by fortress, unique id and zone as four bytes each and the state as
        // a ushort. Id and state are cast to a byte, so only values up to 255 come through.
        static Packet State(uint uid, ushort state)
        {
            var notice = new Packet(FortressBook.Opcode, encrypted: false, massive: false, [11, 1, 0, 0, 0, (byte)uid, 0, 0, 0, 3, 0, 0, 0, (byte)state, 0]);
            notice.Lock();
            return notice;
        }
    }

    [Fact]
    public void AGateMovesOnlyWhenItOpensOrShuts()
    {
        Assert.True(StructureMotions.Change(0, 2, out var once, out var loop));
        Assert.Equal((StructureMotions.Opening, StructureMotions.Open), (once, loop));
        Assert.True(StructureMotions.Change(3, 1, out once, out loop));
        Assert.Equal((StructureMotions.Closing, StructureMotions.Still), (once, loop));
        // States 2 and 3 both count as open, so going from one to the other starts no motion,
        // whereas 0 to 2 and 3 to 1 do.
        Assert.False(StructureMotions.Change(3, 2, out _, out _));
    }
}
