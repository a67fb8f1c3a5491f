/*
 * Checks how long items, skills and worn things stay blocked after use, mostly through one
 * ItemReuseDelays. Row builds a game-data row from a dotted type such as "3-1-1"; a test feeds it
 * to a handler such as OnItemUsed or OnTakenOff and reads back what is left. Times passed in are
 * seconds, while delays come back in milliseconds or as a fraction. The last two tests leave the
 * delays alone and check static rules about bundles, scrolls and avatar dresses.
 */
namespace ZyrMobile.Tests.Core.Net;

public class ItemReuseTests
{
    /// <summary>
    /// xunit creates a new instance of the class for each test, so no delay carries over from one
    /// test to another.
    /// </summary>
    readonly ItemReuseDelays delays = new();

    [Fact]
    public void EachKindOfItemHasItsDelay()
    {
        // The same type can change its key with its cool time: 3-13-6 shares group 22 at 0 ms but
        // counts per item at 5000. "RefItem 9" carries the fixed Id that Row gives. The type
        // stands in both tuples only so that a failure names the row.
        foreach (var (type, code, coolTimeMs, key) in new[]
        {
            ("3-1-1", "", 0, "Group 1"), ("3-1-1", "", 5000, "Group 1"), ("3-1-3", "", 5000, "RefItem 9"), ("3-1-8", "", 0, "RefItem 9"), ("3-2-6", "", 0, "Group 14"),
            ("1-7-2", "", 0, "Group 16"), ("3-3-2", ItemReuseDelays.AutomobCodeName, 0, "Group 17"), ("3-3-2", "", 0, "None 0"), ("3-13-6", "", 0, "Group 22"),
            ("3-13-6", "", 5000, "RefItem 9"), ("3-13-4", "", 0, "None 0"), ("3-12-3", "", 0, "Group 29"), ("3-12-1", "", 0, "Group 30"), ("3-6-1", "", 0, "Group 31"),
            ("3-6-2", "", 0, "RefItem 9"), ("1-6-2", "", 0, "RefItem 9"),
        })
            Assert.Equal((type, key), (type, ItemReuseDelays.KeyOf(Row(type, coolTimeMs, code: code)).ToString()));
    }

    [Fact]
    public void APotionHoldsItsGroupBack()
    {
        var potion = Row("3-1-1");
        // With the delay state the potion blocks for 8 s: two seconds later 6000 ms are left,
        // which is 0.75 of the whole.
        delays.OnItemUsed(potion.Type, potion, healsByPercent: true, country: 0, abnormal: PotionCooldowns.HpDelayState, now: 10);
        Assert.Equal((0.75f, 6000), (delays.SlotFraction(new() { Ref = potion }, 12), delays.GroupLeft(1, 12)));
        Assert.True(delays.QuickSlotDelay(potion, 12, out _, out var leftMs));
        Assert.Equal(6000, leftMs);

        // One that is drunk later counts from then on.
        delays.OnItemUsed(potion.Type, potion, true, 0, 0, 17);
        // Without the state the delay is 4 s. The first use would have had only 1000 ms left at
        // 17, so the later one has replaced it.
        Assert.Equal(4000, delays.GroupLeft(1, 17));
        delays.OnDied();
        Assert.False(delays.IsCooling(1, 17));
    }

    [Fact]
    public void ItemsAndSkillsOfOneKeyCoolDownTogether()
    {
        var item = Row("3-5-1", 1000, key: 7, parameter: 30);
        delays.OnItemUsed(item.Type, item, false, 0, 0, 0);
        // The cast would end at 19, but the item already holds key 7 until 30. The longer delay
        // stays, so 20 of 30 seconds are left at 10.
        delays.OnSkillCast(new SkillInfo { Id = 5, CoolTimeKey = 7, ReuseDelayMs = 9000 }, 10);
        Assert.Equal((20_000, 20 / 30f), (delays.LeftMs(ItemReuseDelays.KeyOf(item), 10), delays.SlotFraction(new() { Ref = item }, 10)));
        // Skill 6 was not cast itself; it is blocked through key 7 alone.
        Assert.True(delays.Skills.Find(new SkillInfo { Id = 6, CoolTimeKey = 7 }, null, 10, out var left, out _));
        Assert.Equal(20_000, left);
    }

    [Fact]
    public void AJobSuitIsLockedAgainEachTimeItIsTakenOff()
    {
        var suit = Row("1-7-1");
        delays.OnTakenOff(suit.Type, 0);
        // Pruning at 700 must keep group 16 although its 600 s have run out, because HasGroup
        // still has to answer true with 0 ms left. Only OnReset forgets it.
        delays.Prune(700);
        Assert.Equal((true, 0), (delays.HasGroup(16, 700), delays.GroupLeft(16, 700)));
        delays.OnTakenOff(suit.Type, 700);
        Assert.Equal(600_000, delays.GroupLeft(16, 700));
        delays.OnReset();
        Assert.False(delays.HasGroup(16, 700));
    }

    [Fact]
    public void TheServerRemembersDelays()
    {
        var own = Row("3-5-1", 60_000);
        var skill = new SkillInfo { Id = 5, ReuseDelayMs = 8000 };
        // Little-endian records after a count: items 9 (0x2710 = 10000 ms) and 8 (1 ms), then one
        // skill, 5 (0x0FA0 = 4000 ms). The lookup doesn't know item 8, so two of the three are
        // taken.
        var saved = Received.Of(ItemReuseDelays.SavedDelays, 2, 9, 0, 0, 0, 0x10, 0x27, 0, 0, 8, 0, 0, 0, 1, 0, 0, 0, 1, 5, 0, 0, 0, 0xA0, 0x0F, 0, 0);
        Assert.Equal(2, delays.OnSavedDelays(saved, id => id == 9 ? own : null, id => id == 5 ? skill : null, 0));
        Assert.Equal(10_000, delays.LeftMs(ItemReuseDelays.KeyOf(own), 0));
        Assert.Equal(0.5f, delays.Skills.Fraction(skill, null, 0));

        // A message with 5 as its second byte is refused and leaves group 30 as the one with 4 has
        // set it.
        Assert.True(delays.OnWarpState(Received.Of(ItemReuseDelays.WarpState, 2, 4, 0xA0, 0x86, 1, 0), 0));
        Assert.False(delays.OnWarpState(Received.Of(ItemReuseDelays.WarpState, 2, 5, 1, 0, 0, 0), 0));
        Assert.Equal(ItemReuseDelays.MaxMs, delays.GroupLeft(30, 0));
    }

    [Fact]
    public void ABundleSaysHowOftenItsItemsCanBeUsed()
    {
        var bundle = Row("3-13-14");
        bundle.Item!.Params[2] = 1;
        bundle.Item.Desc3 = "[UIL1:ITEM_A, 1, 2, 300], [UIU1:ITEM_B,7]";
        Assert.Equal((true, 300), (UsedObjectLimits.TryCount(bundle, "ITEM_A", out var count), count));
        // An entry with a 7 behind the name gives -1, a name that isn't listed gives 0, and so
        // does an entry without a number.
        Assert.Equal((-1, 0), (UsedObjectLimits.Find(bundle.Item.Desc3, "ITEM_B", out _), UsedObjectLimits.Find(bundle.Item.Desc3, "ITEM_C", out _)));
        Assert.Equal(0, UsedObjectLimits.Find("[NEW1:X], [UIU1:ITEM_B]", "ITEM_B", out _));
    }

    [Fact]
    public void RefusesWhatWouldBeWasted()
    {
        var scroll = Row("3-3-10", parameter: 0);
        scroll.Item!.Params[1] = (int)ItemUseLines.VuveTimeCode;
        Assert.Equal([null, "full"], new[] { 4, 5 }.Select(orbs => ItemUseLines.ScrollRefused(scroll, orbs, null, static _ => "full")));

        TypeId dress = Row("1-13-2").Type, attachment = Row("1-13-3").Type;
        // The callback tells which kinds are worn. An attachment needs a dress (kind 2), yet an
        // attachment already worn (kind 3) is reported first, even when the dress is missing too.
        Assert.Equal((AvatarDropLines.DressFirstKey, null, AvatarDropLines.SlotTakenKey, null),
            (AvatarDropLines.Refusal(attachment, static _ => false), AvatarDropLines.Refusal(attachment, static kind => kind == 2),
             AvatarDropLines.Refusal(attachment, static kind => kind == 3), AvatarDropLines.Refusal(dress, static _ => false)));
    }

    /// <summary>
    /// The type needs three numbers, as fewer would fail on the index. Id is 9 for all rows, so two
    /// rows without a shared key or group still count as the same item.
    /// </summary>
    static RefObject Row(string type, int coolTimeMs = 0, byte key = 0, int parameter = 0, string code = "")
    {
        int[] parts = [.. type.Split('-').Select(int.Parse)];
        var item = new ItemInfo { CoolTimeMs = coolTimeMs, CoolTimeKey = key };
        item.Params[0] = parameter;
        return new() { Id = 9, CodeName = code, Type = new(0, 0, 3, parts[0], parts[1], parts[2]), Item = item };
    }
}
