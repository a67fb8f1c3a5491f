/*
 * Checks the rules behind the bottom bar: experience text, saved hotkeys, quick items and skill
 * cooldowns. Hotkeys are tested both ways, as the bytes sent to the server and as changes applied
 * to a character's list.
 */
namespace ZyrMobile.Tests.Core.Hud;

public sealed class BarRuleTests
{
    /// <summary>
    /// A full bar stops at 99.99, and NaN reads as zero.
    /// </summary>
    [Theory]
    [InlineData(0.4567, "45.67 %")]
    [InlineData(1.0, "99.99 %")]
    [InlineData(double.NaN, "0.00 %")]
    public void ExperienceShowsInPercent(double fraction, string text) => Assert.Equal(text, UnderBarExp.PercentText(UnderBarExp.Percent(fraction)));

    [Fact]
    public void APlaceIsSavedAsTheServerReadsIt()
    {
        // After the leading 01 come the place, 12 or 0C, the kind, 49, and 12345 little-endian as
        // 39 30 00 00.
        Assert.Equal("01 0C 49 39 30 00 00", Convert.ToHexString(HotkeyProtocol.Save(12, HotkeyProtocol.KindSkill, 12345, 45)!.GetBytes()).Chunk(2)
            .Aggregate("", static (text, pair) => $"{text} {new string(pair)}").Trim());
        Assert.Null(HotkeyProtocol.Save(51, HotkeyProtocol.KindSkill, 1, 45));
        Assert.Null(HotkeyProtocol.Save(1, 72, 1, 45));
        // With 45 slots, 44 is the last valid inventory slot; 45 gives 0.
        Assert.Equal((44u, 0u, 0u, 4u), (HotkeyProtocol.SaveData(HotkeyProtocol.KindInventory, 44, 45), HotkeyProtocol.SaveData(HotkeyProtocol.KindInventory, 45, 45),
            HotkeyProtocol.SaveData(HotkeyProtocol.KindEquipment, 13, 45), HotkeyProtocol.SaveData(HotkeyProtocol.KindAvatar, 4, 45)));

        var me = new MyCharacter();
        // A second entry for a place replaces the first, and the empty kind removes it.
        Assert.True(HotkeyProtocol.Apply(me, 3, HotkeyProtocol.KindSkill, 1) && HotkeyProtocol.Apply(me, 3, HotkeyProtocol.KindSkill, 2));
        Assert.Equal([new(3, HotkeyProtocol.KindSkill, 2)], me.Hotkeys);
        Assert.True(HotkeyProtocol.Apply(me, 3, HotkeyProtocol.KindEmpty, 0));
        Assert.Empty(me.Hotkeys);
        Assert.True(HotkeyProtocol.IsActionData(HotkeyProtocol.ActionData(HotkeyProtocol.GroupCreated, 5)));
        Assert.False(HotkeyProtocol.IsActionData(HotkeyProtocol.ActionData(HotkeyProtocol.GroupCreated, 0)));
    }

    [Fact]
    public void QuickItemsAreReadBack()
    {
        var items = QuickItems.Parse("5, 7 ,x,8,9");
        // Spaces are trimmed, an unreadable entry becomes 0, and the fifth number is dropped.
        Assert.Equal(("5,7,0,8", 0u, false), (items.Format(), items[4], items.IsEmpty));
        Assert.True(QuickItems.Parse(new string('1', 65)).IsEmpty);
    }

    [Fact]
    public void ManySkillsCoolDownAtOnce()
    {
        var times = new SkillReadyTimes();
        for (var id = 1u; id <= 300; id++)
            times.Start(new() { Id = id, ReuseDelayMs = id < 3 ? 200 : 60_000 }, id / 1000d);
        Assert.Equal(60, times.Left(new() { Id = 300 }, 0.3), 3);
        // A delay of 200 ms is raised to half a second. Left goes by the id here, as the skill
        // passed in has no delay.
        Assert.Equal(0.5, times.Left(new() { Id = 1 }, 0.001), 3);
        times.Prune(2);
        // At time 0 skill 1 would still have time left if Prune had kept it.
        Assert.Equal((0d, true), (times.Left(new() { Id = 1 }, 0), times.Left(new() { Id = 3 }, 2) > 0));
    }
}
