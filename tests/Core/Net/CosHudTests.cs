/*
 * Checks what the pet HUD is fed: the packet that tells a skill's remaining time, the store that
 * counts such times down, and the command bar's width, icon and key help for a kind of pet. The
 * milliseconds read from the packet go straight into the store, and the clock is passed in as
 * seconds.
 */
namespace ZyrMobile.Tests.Core.Net;

/// <summary>What the HUD shows of pets, and how long their skills last.</summary>
public sealed class CosHudTests
{
    [Fact]
    public void TheTimesOfAPetsSkillsRunDown()
    {
        var told = Received.Of(BuffProtocol.RemainTime, 8, 7, 0, 0, 0, 9, 0, 0, 0, 0x88, 0x13, 0, 0);
        Assert.True(PetBuffViewerRules.TryReadSkillTime(told, out var pet, out var token, out var ms));
        Assert.Equal((7u, 9u, 5000), (pet, token, ms));
        Assert.False(PetBuffViewerRules.TryReadSkillTime(Received.Of(BuffProtocol.RemainTime, 8, 7, 0), out _, out _, out _));

        var times = new PetSkillTimes();
        times.Set(20, ms, now: 100);
        times.Set(20, -1, now: 100);
        times.Set(10, 999, now: 100);
        // Skill 20 keeps its 5 seconds because the later -1 is ignored; 999 ms makes no whole
        // second.
        Assert.Equal((5, 3, 0, 0), (times.SecondsOf(20, 100.9), times.SecondsOf(20, 102), times.SecondsOf(20, 900), times.SecondsOf(10, 100)));
        // Skill 10 is still held at zero and comes first, so removing it leaves skill 20 with 5 -
        // 1 = 4.
        Assert.True(times.RemoveFirst() && times.TryFirst(101, out var first) && first == 4);
        for (var skill = 100u; skill < 200; skill++)
            times.Set(skill, 1000, now: 100);
        Assert.Equal(PetSkillTimes.MaxEntries, times.Count);
    }

    [Theory]
    [InlineData(CosKind.Horse, 98, CosCommand.Ride, @"icon\action\cos_cmd_disembark.ddj", "DISMOUNT (Home)")]
    [InlineData(CosKind.PickPet, 129, CosCommand.Ride, @"icon\action\cos_cmd_embark_disable.ddj", "MOUNT (Home)")]
    [InlineData(CosKind.AttackPet, 191, CosCommand.AiMode, @"icon\action\cos_cmd_aggressive.ddj", "AI_ATTACKER (PgDn)")]
    [InlineData(CosKind.Mercenary, 34, CosCommand.Terminate, @"icon\action\cos_cmd_ai_destruction.ddj", "UNSUMMON (PgUp)")]
    public void EachKindHasItsOrders(CosKind kind, int width, CosCommand command, string icon, string help)
    {
        var pet = new CosInfo { Kind = kind, Settings = CosInfo.Attacker };
        Assert.Contains(command, CosCommandBar.Commands(kind));
        // Riding is true for each case, yet the pick pet still shows a disabled mount icon.
        Assert.Equal((width, icon), (CosCommandBar.Width(kind), CosCommandBar.Icon(command, pet, riding: true)));
        Assert.Equal(help, CosCommandBar.Help(command, pet, riding: true, new OptionSet().Keys, static key => key["UIIT_STT_TOGGLE_CONTENTS_MENU_COS_".Length..] + " (%s)"));
    }
}
