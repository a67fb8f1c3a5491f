/*
 * Checks whom PkRules lets the player attack, and what PlayerNameColors and HoverCursorRules make
 * of other characters. The player's own side is a PkContext, new for each test, and Player builds
 * the other one. Within a test the context is changed step by step and only partly set back, so
 * the order of the lines counts, and a new case has to reckon with what is still set.
 */
using Case = ZyrMobile.Net.PlayerNameColors.Case;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>Whom one may fight, and how names and the cursor tell it.</summary>
public sealed class PkTests
{
    const byte Trader = JobSuitRules.Trader, Thief = JobSuitRules.Thief, None = JobSuitRules.None;

    readonly PkContext context = new();

    /// <summary>
    /// The defaults make somebody without job, cape or guild, so each case names only what sets it
    /// apart. The name must stay the one that context.Engaged is given.
    /// </summary>
    static PkCharacter Player(byte job = None, byte cape = 0, byte pvp = 0, string? guild = null, uint guildId = 0, bool inParty = false, string name = "Wren") =>
        new() { IsPlayer = true, Name = name, JobState = job, Cape = cape, PvpState = pvp, GuildName = guild, GuildId = guildId, InMyParty = inParty };

    [Fact]
    public void OrdinaryPlayersAreFoughtOnlyOnPurpose()
    {
        bool Attacks(PkCharacter them, bool forced = false) => PkRules.PlayerCanAttack(context, them, forced);

        Assert.Equal((false, true), (Attacks(Player()), Attacks(Player(), forced: true)));
        Assert.True(Attacks(Player(pvp: PkRules.Murderer)));
        Assert.False(PkRules.CosCanAttack(context, new() { CosType = 2 }, forced: false)); // no name, like nobody I fight with
        context.Engaged = "Wren";
        Assert.True(Attacks(Player()));
        context.Engaged = "";

        // A trader fights thieves without forcing, and hunters not even with it.
        context.Me.JobState = Trader;
        Assert.Equal((true, false), (Attacks(Player(Thief)), Attacks(Player(JobSuitRules.Hunter), forced: true)));
        context.Me.JobState = None;

        // The same cape protects even against forcing, except the free-for-all cape.
        context.Me.Cape = 1;
        Assert.Equal((false, true), (Attacks(Player(cape: 1), forced: true), Attacks(Player(cape: 2))));
        context.Me.Cape = PkRules.FreeForAllCape;
        Assert.True(Attacks(Player(cape: PkRules.FreeForAllCape)));

        // The free-for-all cape is still on, but these players wear none, so the war alone
        // decides. It is between guilds 10 and 20; 30 has no part in it.
        context.Wars.Add(new(1, 0, 0, 0, 10, 20, 0, 0), "Rooks", myGuildId: 10);
        Assert.Equal((true, false), (Attacks(Player(guild: "Rooks", guildId: 20)), Attacks(Player(guild: "Finches", guildId: 30))));
        // PvpState 2 doesn't open a team mate to attack, while being in another team is enough by
        // itself.
        context.Me.Team = 1; // a war of flags knows only its teams
        Assert.Equal((false, true), (Attacks(new() { IsPlayer = true, Team = 1, PvpState = 2 }), Attacks(new() { IsPlayer = true, Team = 2 })));
    }

    [Fact]
    public void NamesTellWhomOneMayFight()
    {
        const uint before = 0xFF123456;
        (uint, Case) Color(PkCharacter them, bool isMe = false, byte mySuit = 0, bool defends = false) =>
            (PlayerNameColors.Of(context, them, isMe, mySuit, arena: false, defends, before, out var reason), reason);

        Assert.Equal((PlayerNameColors.White, Case.White), Color(Player()));
        Assert.Equal((PlayerNameColors.Party, Case.Party), Color(Player(inParty: true)));
        Assert.Equal((PlayerNameColors.Gm, Case.Gm), Color(Player(name: "[GM]", inParty: true)));
        context.Me.JobState = Trader;
        Assert.Equal((PlayerNameColors.Red, Case.Hostile), Color(Player(Thief), mySuit: Trader));
        context.Me.JobState = None;
        Assert.Equal((PlayerNameColors.Purple, Case.Murder), Color(Player(pvp: PkRules.Offender)));
        Assert.Equal((PlayerNameColors.Red, Case.Murderer), Color(Player(pvp: PkRules.Murderer), isMe: true));

        context.Me.Cape = 3;
        Assert.Equal((PlayerNameColors.Red, Case.Hostile), Color(Player(cape: 2)));
        // The common cape hides the offence, which gave purple without it. In a party the old
        // colour stays.
        Assert.Equal((PlayerNameColors.White, Case.White), Color(Player(cape: 3, pvp: PkRules.Offender)));
        Assert.Equal((before, Case.Keep), Color(Player(cape: 3, pvp: PkRules.Offender, inParty: true)));

        // The enemy side is blue, or red to those who defend, both as Case.Fortress. A party
        // member keeps the party colour, with a case of its own.
        context.Me.GuildId = 10;
        context.FortressWarHere = true;
        context.FortressRelation = static _ => PkContext.EnemySide;
        Assert.Equal((PlayerNameColors.FortressBlue, Case.Fortress), Color(Player(guild: "Rooks", guildId: 20)));
        Assert.Equal((PlayerNameColors.Red, Case.Fortress), Color(Player(guild: "Rooks", guildId: 20), defends: true));
        Assert.Equal((PlayerNameColors.Party, Case.FortressParty), Color(Player(guild: "Rooks", guildId: 20, inParty: true)));
    }

    [Fact]
    public void BeginningAndEndOfAWarChangeColours()
    {
        // The lists are raw updates with the kind first. 28 is enough alone, while 25 needs more:
        // a 1 in the fourth byte counts, one in the sixth doesn't. An empty update is no error.
        Assert.True(PlayerNameColors.RecolorsOnGuildUpdate([28]));
        Assert.True(PlayerNameColors.RecolorsOnGuildUpdate([25, 0, 0, 1, 0]));
        Assert.False(PlayerNameColors.RecolorsOnGuildUpdate([25, 0, 0, 0, 0, 1]));
        Assert.False(PlayerNameColors.RecolorsOnGuildUpdate([25, 1, 0, 0]));
        Assert.False(PlayerNameColors.RecolorsOnGuildUpdate([]));
    }

    [Fact]
    public void TheCursorTellsWhatATapWouldDo()
    {
        Assert.Equal(HoverCursorRules.Stall, HoverCursorRules.Player(context, Player(), stallOpen: true, forced: false));
        // An attackable player shows as a target even with his stall open, but not when he is in
        // my party.
        Assert.Equal(HoverCursorRules.PkTarget, HoverCursorRules.Player(context, Player(pvp: 2), stallOpen: true, forced: false));
        Assert.Equal(HoverCursorRules.Arrow, HoverCursorRules.Player(context, Player(pvp: 2, inParty: true), false, false));
        context.Me.Team = 1;
        Assert.Equal(HoverCursorRules.Hostile, HoverCursorRules.Player(context, Player(), false, false));

        // The types differ only in the last number, and Seen answers in the order thieves,
        // hunters, wolf, event_. The wolf is a target in all three cases; a trader adds the
        // thieves, a thief the hunters.
        TypeId thieves = new(0, 1, 1, 2, 1, 2), hunters = new(0, 1, 1, 2, 1, 3), wolf = new(0, 1, 1, 2, 1, 1), event_ = new(0, 1, 1, 2, 1, 5);
        int[] Seen(byte job) => [.. new[] { thieves, hunters, wolf, event_ }.Select(type => HoverCursorRules.Monster(job, type))];
        const int no = HoverCursorRules.Arrow, yes = HoverCursorRules.Hostile;
        Assert.Equal([yes, no, yes, no], Seen(Trader));
        Assert.Equal([no, yes, yes, no], Seen(Thief));
        Assert.Equal([no, no, yes, no], Seen(None));

        // Each further case changes only the fields in its with. Without Headquarters the cursor
        // falls back to the arrow and the structure is unhovered.
        var enemyHall = new HoverCursorRules.StructureInputs(true, 100, 10, false, Headquarters: true, PkContext.EnemySide, State: 1);
        Assert.Equal((yes, false), (HoverCursorRules.Structure(enemyHall, out var unhovered), unhovered));
        Assert.Equal((no, true), (HoverCursorRules.Structure(enemyHall with { Headquarters = false }, out unhovered), unhovered));
        Assert.Equal(HoverCursorRules.Keep, HoverCursorRules.Structure(enemyHall with { MyGuild = 0, State = 0 }, out _));
    }
}
