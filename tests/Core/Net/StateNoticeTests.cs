/*
 * Feeds hand-built packets to the readers of vitals, selections, guild tags and job states, and
 * checks the rules for names and hit points that build on them. Numbers in the bodies are
 * little-endian, and optional fields are announced by a mask or depend on the kind of target. A
 * field that was not sent comes back as null, so that it cannot be taken for zero, and a body that
 * ends too early either throws or makes the reader return false.
 */
namespace ZyrMobile.Tests.Core.Net;

/// <summary>How the server tells of those in sight: their life, their fights, their guilds and jobs.</summary>
public sealed class StateNoticeTests
{
    static readonly TypeId Wolf = new(0, 1, 1, 2, 3, 3), Mercenary = new(0, 1, 1, 2, 3, 5), Cart = new(0, 1, 1, 2, 3, 2);

    [Fact]
    public void VitalsCarryOnlyWhatChanged()
    {
        // After the id and the 16-bit 0x401 comes a mask whose bits say which values follow. Mask
        // 15 brings all four, with Hgp taking only two bytes where the others take four; mask 2
        // brings Mp alone.
        var all = CombatProtocol.ReadVitals(Received.Of(0x3057, 7, 0, 0, 0, 1, 4, 15, 50, 0, 0, 0, 60, 0, 0, 0, 70, 0, 80, 0, 0, 0));
        Assert.Equal(new(7, 0x401, Hp: 50, Mp: 60, Hgp: 70, Abnormal: 80), all);
        Assert.Equal(new(7, 1, null, 60, null, null), CombatProtocol.ReadVitals(Received.Of(0x3057, 7, 0, 0, 0, 1, 0, 2, 60, 0, 0, 0)));
        // ReadVitals has no failure result: a body cut inside a value ends in an exception, which
        // the caller has to expect.
        Assert.Throws<EndOfStreamException>(() => CombatProtocol.ReadVitals(Received.Of(0x3057, 7, 0, 0, 0, 1, 0, 2, 60)));
    }

    [Fact]
    public void TheAnswerToASelectionTellsTheHpOfAllButPlayers()
    {
        byte[] wolf = [1, 7, 0, 0, 0, 1, 50, 0, 0, 0];
        Assert.Equal(new(true, 0, 7, 50), CombatProtocol.ReadSelect(Received.Of(0xB045, wolf), targetIsPlayer: false));
        // The same bytes give null for a player, so the caller must know the kind of target before
        // it reads.
        Assert.Equal(new(true, 0, 7, null), CombatProtocol.ReadSelect(Received.Of(0xB045, wolf), targetIsPlayer: true));
        Assert.Equal(new(false, 0x6007, 0, null), CombatProtocol.ReadSelect(Received.Of(0xB045, 2, 7, 0x60), targetIsPlayer: false));
        Assert.Equal([1, 4, 9, 0, 0, 0, 1, 7, 0, 0, 0], CombatProtocol.UseSkill(9, 7).Bytes());
        // Target 0 means no target: the byte before the id becomes 0 and the id is left out
        // altogether.
        Assert.Equal([1, 4, 9, 0, 0, 0, 0], CombatProtocol.UseSkill(9, 0).Bytes());
    }

    [Fact]
    public void TheLineWithAGuildTellsItsWars()
    {
        const uint rooks = 20;

        // The name is preceded by its length in 16 bits. The last two bytes are the post, 2, and
        // the flag, 0.
        byte[] tag = [7, 0, 0, 0, 20, 0, 0, 0, 5, 0, .. "Rooks"u8, 0, 0, .. new byte[12], 2, 0];
        Assert.True(PkRules.TryReadGuildTag(Received.Of(PkRules.GuildTag, tag), out _, out var guild, out var name, out var post, out var flag));
        Assert.Equal((rooks, "Rooks", 2, (byte?)0), (guild, name, post, flag));
        // Ten zero bytes are a complete tag without a guild: two ids and an empty name. The flag
        // is then null, which differs from the 0 read above.
        Assert.True(PkRules.TryReadGuildTag(Received.Of(PkRules.GuildTag, new byte[10]), out _, out _, out name, out _, out flag));
        Assert.Equal(("", null), (name, flag));
        Assert.False(PkRules.TryReadGuildTag(Received.Of(PkRules.GuildTag, tag[..^1]), out _, out _, out _, out _, out _));
    }

    [Fact]
    public void AJobSuitChangesNames()
    {
        // Bit 1 of the mask announces the job and bit 2 the Pvp state, so with mask 2 the single
        // byte that follows is Pvp and the job stays null. Mask 3 with one byte is refused.
        Assert.True(JobSuitRules.TryReadStateUpdate(Received.Of(0x30CA, 7, 0, 0, 0, 3, 2, 1), out var update));
        Assert.Equal(new(7, Job: 2, Pvp: 1), update);
        Assert.True(JobSuitRules.TryReadStateUpdate(Received.Of(0x30CA, 7, 0, 0, 0, 2, 1), out update));
        Assert.Equal(new(7, null, 1), update);
        Assert.False(JobSuitRules.TryReadStateUpdate(Received.Of(0x30CA, 7, 0, 0, 0, 3, 2), out _));

        Assert.Equal(("Wren", "*Wren"), (JobSuitRules.NameLabel("Wren", JobSuitRules.None), JobSuitRules.NameLabel("Wren", JobSuitRules.Thief)));
        // The form of the owner's line depends on the type of the creature, brackets for the
        // mercenary and a star for the cart; without an owner it is empty.
        Assert.Equal(("[Wren]", "*Wren", ""), (CosOwner.Line("Wren", 1, Mercenary), CosOwner.Line("Wren", 1, Cart), CosOwner.Line(null, 1, Cart)));
        Assert.Equal(("< Fang >", null), (JobSuitRules.CosTag("Fang", Wolf), JobSuitRules.CosTag("Cart", Cart)));
        Assert.Equal(("No name", "Cart", "Guard"), (JobSuitRules.CosName("", JobSuitRules.None, Wolf, "KEY", null, "Wolf"),
            JobSuitRules.CosName(null, JobSuitRules.None, Cart, "KEY", null, "Cart"), JobSuitRules.CosName(null, JobSuitRules.None, Mercenary, "KEY", null, "Guard")));
        Assert.Null(JobSuitRules.CosRenamed("Fang", JobSuitRules.Trader, null));
    }

    [Fact]
    public void GreatMonstersHaveManyTimesTheHp()
    {
        // The second flag switches the multiplying on. Of 100 it makes 2000, and 20,000 when the
        // last argument is 1 instead of 0.
        Assert.Equal((100u, 2000u, 20_000u), (TargetHp.Max(100, false, 4, 1), TargetHp.Max(100, true, 4, 0), TargetHp.Max(100, true, 4, 1)));
        // A product that does not fit into 32 bits stops at the largest value instead of wrapping
        // round to a small one.
        Assert.Equal(uint.MaxValue, TargetHp.Max(1_000_000_000, true, 5, 1));
    }
}
