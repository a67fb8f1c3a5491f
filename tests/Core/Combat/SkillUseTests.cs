/*
 * Checks the way from a wish to use a skill to what is sent, shown or moved. Decide runs
 * SkillUseRules with the player's state, the target and the PK context, and the answer is a send,
 * a message, a teleport or silence. Other tests cover the bytes of the request, where teleports
 * and dashes end, the yaw told by the server and the link counts. The context belongs to one test
 * at a time, because xUnit builds the class anew for each.
 */
using System.Numerics;
using ZyrMobile.Tests.Core.Formats;
using ZyrMobile.Tests.Core.Net;

namespace ZyrMobile.Tests.Core.Combat;

/// <summary>What becomes of a wish to use a skill.</summary>
public sealed class SkillUseTests
{
    const uint Me = 1, Them = 8;
    const ushort OnSomebody = SkillUseRules.TargetRequired | SkillUseRules.TypeCreature;

    static readonly SkillInfo
        Slash = new() { Id = 9, Activity = 1, TargetColumns = OnSomebody | 0x80, Params = [0, SkillParams.Code("att"), 4] },
        Mend = new() { Id = 10, Activity = 1, TargetColumns = OnSomebody | 0x20 },
        Leap = new() { Id = 11, Activity = 1, TargetColumns = SkillUseRules.TargetRequired, Params = [0, SkillParams.Code("tele"), 1, 300] };

    readonly PkContext context = new();

    /// <summary>
    /// Whatever state a test passes in, the player's id is set to Me here, so a test names only
    /// what differs from the default.
    /// </summary>
    SkillDecision Decide(SkillInfo skill, SkillTargetKind kind = SkillTargetKind.Other, PkCharacter? target = null, uint selected = Them, SkillUser me = default) =>
        SkillUseRules.Decide(skill, me with { MyUid = Me }, context, kind, target, selected, forced: false);

    [Fact]
    public void ThePlayersOwnStateCountsFirst()
    {
        Assert.Equal(SkillDecision.Send(true, Them), Decide(Slash));
        // When several reasons apply, the order decides: the body state comes before the cooldown,
        // and the cooldown before riding.
        Assert.Equal(SkillDecision.Message(0x3020), Decide(Slash, me: new() { BodyState = 2, CoolingDown = true }));
        Assert.Equal(SkillDecision.Message(0x3005), Decide(Slash, me: new() { CoolingDown = true, Riding = true }));
        Assert.Equal(SkillDecision.Message(0x3021), Decide(Slash, me: new() { Riding = true }));
        // Activity is left at 0 here, and such a skill does nothing without a word.
        Assert.Equal(SkillDecision.Silent, Decide(new() { TargetColumns = OnSomebody }));
        Assert.Equal(SkillDecision.Message(0x3011), Decide(Slash, SkillTargetKind.None, selected: 0));
        // A skill that may also aim at the ground falls back to the player when nothing is
        // selected.
        Assert.Equal(SkillDecision.Send(true, Me), Decide(new() { Activity = 1, TargetColumns = OnSomebody | SkillUseRules.TypeLand }, selected: 0));
        Assert.Equal(SkillDecision.Teleport(Me), Decide(Leap));
    }

    [Fact]
    public void BlowsAndHelpGoToTheRightPlayers()
    {
        PkCharacter Player(byte pvp = 0, byte cape = 0, bool inParty = false) => new() { IsPlayer = true, Name = "Wren", PvpState = pvp, Cape = cape, InMyParty = inParty };
        SkillDecision On(SkillInfo skill, PkCharacter? who) => Decide(skill, SkillTargetKind.Player, who);

        // Nothing is forced, so a blow at a player without a PK state is dropped silently.
        Assert.Equal(SkillDecision.Silent, On(Slash, Player()));
        Assert.Equal(SkillDecision.Send(true, Them), On(Slash, Player(PkRules.Murderer)));
        Assert.Equal(SkillDecision.Message(0x3022), On(Slash, Player(PkRules.Murderer, inParty: true)));
        // A target of kind Player whose character is not known is left alone.
        Assert.Equal(SkillDecision.Silent, On(Slash, null));

        Assert.Equal(SkillDecision.Send(true, Them), On(Mend, Player()));
        Assert.Equal(SkillDecision.Message(0x3006), On(Mend, Player(cape: 1)));
        Assert.Equal(SkillDecision.Message(0x3006), On(Mend, Player(PkRules.Murderer)));
        Assert.Equal(SkillDecision.Send(true, Them), On(Mend, Player(PkRules.Murderer, inParty: true)));
        // This changes the shared context, so it comes last. Helping oneself works even as a
        // murderer outside a party.
        context.Me.PvpState = PkRules.Murderer;
        Assert.Equal(SkillDecision.Send(true, Them), On(Mend, context.Me));
    }

    [Fact]
    public void RequestsNameAnObjectOrAPlace()
    {
        // After 1 and 4 come the skill id in four bytes, a 1 for an object, and the object's id,
        // written even when it is 0.
        Assert.Equal([1, 4, 9, 0, 0, 0, 1, 0, 0, 0, 0], SkillUseRules.Request(9, true, 0).Bytes());
        // A 2 marks a place: the region in two bytes, then three whole numbers. Fractions are cut
        // towards zero, so 2.9 becomes 2 and -1.9 becomes -1, and NaN becomes the lowest int.
        Assert.Equal([1, 4, 9, 0, 0, 0, 2, 3, 1, 2, 0, 0, 0, 0xFF, 0xFF, 0xFF, 0xFF, 0, 0, 0, 0x80],
            SkillUseRules.PointRequest(9, 0x103, 2.9f, -1.9f, float.NaN).Bytes());
    }

    [Fact]
    public void TeleportsLeadAsFarAsTheyReach()
    {
        Assert.Equal((TeleportAim.Dashes, 300), (TeleportAim.AnswerFlag(Leap.Params, out var range), range));
        // The wish lies 400 away and the skill reaches 300, so the point is drawn in along the
        // same line.
        Assert.True(TeleportAim.ServerPoint(default, new(0, 0, 400), range, out var point));
        Assert.Equal(new Vector3(0, 0, 300), point);
        // The direction is brought to length 1 and followed for 500: 3 - 500 is -497. Without a
        // direction there is no point.
        Assert.True(TeleportAim.FallbackTarget(new(1, 2, 3), 0, -2, out point));
        Assert.Equal(new Vector3(1, 2, -497), point);
        Assert.False(TeleportAim.FallbackTarget(default, 0, 0, out _));

        var since = 15f;
        Assert.True(TeleportAim.AfterimageDue(ref since, 20, 10, goesOn: true));
        // The surplus is carried over to the next image instead of being set to 0.
        Assert.Equal(5, since);
    }

    [Fact]
    public void TeleportsAndDashesStopAtAWall()
    {
        var world = new Meadow().World();
        Assert.True(world.Locate(1700, 0, 600, out var free));
        // CollisionWalk and DashStep move the position they are given, so each trial gets its own
        // copy of the start.
        var (walker, dasher) = (free, free);
        // 12 units take 3 steps, which fits steps of 5; the walk below covers 50 to 150 units in
        // 10 to 30.
        Assert.Equal(3, TeleportAim.CollisionWalk(world, ref free, 1688, 600));
        Assert.Equal(1688, free.X, 0.01f);
        Assert.InRange(TeleportAim.CollisionWalk(world, ref walker, 1900, 600), 10, 30);
        Assert.InRange(walker.X, 1750, 1850);

        // The way is 10 long. The first call covers 8 and goes on, the second covers the last 2
        // and reports the end.
        Assert.True(TeleportAim.DashStep(world, ref dasher, new(1690, 0, 600), 8, player: true));
        Assert.False(TeleportAim.DashStep(world, ref dasher, new(1690, 0, 600), 8, player: true));
        Assert.Equal(1690, dasher.X, 0.01f);
    }

    /// <summary>
    /// The yaw is the angle plus a quarter turn, brought into one positive turn: -pi gives -pi / 2,
    /// which becomes 3 * pi / 2.
    /// </summary>
    [Theory]
    [InlineData(-MathF.PI / 2, 0)]
    [InlineData(0, MathF.PI / 2)]
    [InlineData(-MathF.PI, 3 * MathF.PI / 2)]
    public void TheServerTurnsCasters(float angle, float yaw)
    {
        Assert.True(FitpTurn.TryYaw(angle, out var turned));
        Assert.Equal(yaw, turned, 0.00001f);
        Assert.False(FitpTurn.TryYaw(2_000_000, out _) || FitpTurn.TryYaw(float.NaN, out _));
    }

    [Fact]
    public void LinksAreCountedBySkill()
    {
        var links = new SkillLinkCounts();
        links.Traced(9, 3, 1);
        // With 1 of 3 links traced, a later one gets 3 - 1 = 2 and a first one gets 1. Skill 10
        // has none traced and gets the full 3, and a limit of 0 gives -1.
        Assert.Equal((1, 2, 3, -1), (links.SlotNumber(9, 3, first: true), links.SlotNumber(9, 3, first: false), links.SlotNumber(10, 3, true), links.SlotNumber(10, 0, true)));
        links.ResetCounts();
        Assert.Equal(3, links.SlotNumber(9, 3, first: false));
        links.Recount(9, 0);
        Assert.False(links.Has(9));
    }
}
