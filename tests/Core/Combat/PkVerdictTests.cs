/*
 * Checks whether a wish to attack a player or a pet is carried out, dropped silently or answered
 * with a message, and how long a fight with a player lasts. PkRules decides from a PkContext and
 * the target's PkCharacter. PkEngagement keeps the name of the current opponent in the same
 * context and clears it when time runs out or he dies. The tests change context and murderer as
 * they go, so later lines depend on earlier ones, but xUnit gives each case fresh ones.
 */
namespace ZyrMobile.Tests.Core.Combat;

/// <summary>What becomes of a wish to attack players and their pets.</summary>
public sealed class PkVerdictTests
{
    /// <summary>
    /// Level 19 is too low for the attacks below; the pet test raises it to 20, so that level plays
    /// no part there.
    /// </summary>
    readonly PkContext context = new() { Level = 19 };
    readonly PkCharacter murderer = new() { IsPlayer = true, Name = "Wren", PvpState = PkRules.Murderer };

    [Fact]
    public void BeginnersNeedACapeOrAWar()
    {
        // An unforced wish against an ordinary player is dropped before the level is looked at.
        // The murderer gets as far as the level and its message.
        Assert.Equal(PkVerdict.Silent, PkRules.AttackPlayer(context, new() { IsPlayer = true }, forced: false));
        Assert.Equal(PkVerdict.LevelTooLow, PkRules.AttackPlayer(context, murderer, forced: false));
        context.Wars.Add(new(1, 0, 0, 0, 10, 20, 0, 0), "Rooks", myGuildId: 10);
        // The war lifts the level limit for a plain attack, but not for a double click, which
        // takes a cape as well.
        Assert.Equal(PkVerdict.Attack, PkRules.AttackPlayer(context, murderer, forced: false));
        Assert.False(PkRules.DoubleClickPlayer(context, murderer, forced: false));
        context.Me.Cape = 1;
        Assert.True(PkRules.DoubleClickPlayer(context, murderer, forced: false));
        // Neither war nor cape helps the pet: its attack still fails on the owner's level.
        Assert.Equal(PkVerdict.LevelTooLow, PkRules.PetAttackPlayer(context, murderer, forced: false));
        murderer.InMyParty = true;
        // Party members are spared even when the attack is forced.
        Assert.Equal(PkVerdict.Silent, PkRules.AttackPlayer(context, murderer, forced: true));
    }

    [Theory]
    [InlineData(2, true, true, PkVerdict.PartyMemberCos)]
    [InlineData(2, true, false, PkVerdict.Silent)]
    [InlineData(7, true, true, PkVerdict.Silent)]
    [InlineData(6, true, false, PkVerdict.CapturedMonster)]
    [InlineData(6, false, false, PkVerdict.CapturedMonster)]
    [InlineData(4, false, true, PkVerdict.Silent)]
    [InlineData(2, false, true, PkVerdict.Attack)]
    public void PetsAreSparedByKindAndOwner(int kind, bool ofParty, bool forced, PkVerdict verdict)
    {
        context.Level = 20;
        var pet = new PkCharacter { CosType = kind, Owner = new() { IsPlayer = true, InMyParty = ofParty } };
        // For kind 2 in the party, only a forced wish earns the message; unforced it is silent.
        // Kind 6 gives its message regardless of party, and kinds 4 and 7 stay silent even when
        // forced.
        Assert.Equal(verdict, PkRules.AttackCos(context, pet, mine: false, forced));
        Assert.Equal(PkVerdict.Silent, PkRules.AttackCos(context, pet, mine: true, forced));
    }

    [Fact]
    public void AFightWithAPlayerLapses()
    {
        // The target 7 isn't a player according to the lookup, so the first player among the hits,
        // 8, is taken.
        Assert.Equal(8u, PkEngagement.CastPlayer(7, [new() { TargetUid = 7 }, new() { TargetUid = 8 }], uid => uid == 8));
        Assert.False(PkEngagement.Engage(context, offensive: false, "Wren"));
        Assert.True(PkEngagement.Engage(context, offensive: true, "Wren"));
        // The name alone isn't enough: the first Wren isn't a player and is passed over.
        Assert.Same(murderer, PkEngagement.FindEngaged(context, [new() { Name = "Wren" }, murderer]));
        // Ticks add up: 19 and 1 make the 20 at which the fight lapses.
        Assert.False(PkEngagement.Tick(context, 19));
        Assert.True(PkEngagement.Tick(context, 1));
        Assert.Equal("", context.Engaged);

        PkEngagement.Engage(context, offensive: true, "Wren");
        context.Wars.Add(new(1, 0, 0, 0, 10, 20, 0, 0), "Rooks", myGuildId: 10);
        murderer.GuildName = "Rooks";
        var pet = new PkCharacter { OwnerUid = 5 };
        // The pet carries no guild itself. Its owner, found through uid 5, belongs to the Rooks,
        // the guild at war.
        Assert.True(PkEngagement.CancelsOnWarEnd(context, inBattleStance: true, pet, uid => uid == 5 ? murderer : null));
        // An NPC of the same name doesn't end the fight; the player's death does, and after it the
        // end of the war has nothing to cancel.
        Assert.False(PkEngagement.Died(context, "Wren", isNpc: true));
        Assert.True(PkEngagement.Died(context, "Wren", isNpc: false));
        Assert.False(PkEngagement.CancelsOnWarEnd(context, inBattleStance: true, murderer, null));
    }
}
