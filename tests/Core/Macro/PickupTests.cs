namespace ZyrMobile.Tests.Core.Macro;

public sealed class PickupTests
{
    readonly MacroAutoPickup pickup = new();
    readonly Ground ground = new();

    MacroPickupStep Update(float now, bool mayStart = true) => pickup.Update(ground, mayStart, rangeMetres: 5, now);

    [Fact]
    public void TheNearestThingsInReachArePickedUpOneByOne()
    {
        // The player's own distance may be 30 but not 30.01, and with a range of 5 metres a centre
        // distance of 8 passes while 8.1 does not. Things of others and claimed ones are left out
        // too.
        ground.Things.AddRange([Item(1, 30), Item(2, 3), Item(3, 1), Item(4, 30.01f), Item(5, 2, centre: 8.1f), Item(6, 1, mine: false), Item(7, 1) with { Claimed = true }]);
        // Thing 3 would be the nearest usable one, so the first request shows that blocked things
        // are passed over.
        ground.BlockedUid = 3;

        Assert.Equal(MacroPickupStep.Idle, Update(0, mayStart: false));
        Assert.Equal(MacroPickupStep.Sent, Update(0));
        // The thing is still on the ground, so no second request goes out until Take removes it.
        Assert.Equal(MacroPickupStep.Busy, Update(1));
        ground.Take(2);
        Assert.Equal(MacroPickupStep.Sent, Update(1.1f));
        ground.Take(1);
        Assert.Equal(MacroPickupStep.Idle, Update(1.2f));
        Assert.Equal([2u, 1], ground.Asked);
    }

    [Fact]
    public void WhatCannotBePickedUpIsLeft()
    {
        ground.Things.Add(Item(1, 1));
        Assert.Equal(MacroPickupStep.Sent, Update(0));
        Assert.Equal(MacroPickupStep.Busy, Update(4.9f));
        // After 5 seconds without success the thing is given up and left alone for 30 more, so it
        // is asked for again at 35.
        Assert.Equal(MacroPickupStep.Idle, Update(5));
        Assert.Equal(MacroPickupStep.Sent, Update(35));
        // A refusal needs no waiting, and the line comes once.
        ground.RefusedAt = 35.1f;
        ground.Things.Add(Item(2, 2));
        // RefusedAt lies after the request at 35, so it is taken as its answer, and the next thing
        // follows at once instead of after 5 seconds.
        Assert.Equal(MacroPickupStep.Sent, Update(35.2f));
        ground.RefusedAt = 35.3f;
        Assert.Equal(MacroPickupStep.Idle, Update(35.4f));
        // There were three failures, the silent one at 5 and two refusals, but two lines.
        Assert.Equal([MacroAutoPickup.CannotPickLine, MacroAutoPickup.CannotPickLine], ground.Lines);
    }

    [Fact]
    public void AFullBagStillTakesGold()
    {
        ground.BagFull = true;
        ground.Things.AddRange([Item(1, 1), Item(2, 2) with { Gold = true }]);
        Assert.Equal(2u, pickup.Find(ground, 5, 0));
        // The bag is still full, so the line is not repeated. It comes again only after the bag
        // has had room in between.
        Assert.Equal(2u, pickup.Find(ground, 5, 1));
        Assert.Equal([MacroAutoPickup.FullLine], ground.Lines);
        ground.BagFull = false;
        Assert.Equal(1u, pickup.Find(ground, 5, 2));
        ground.BagFull = true;
        pickup.Find(ground, 5, 3);
        Assert.Equal(2, ground.Lines.Count);
    }

    [Fact]
    public void LootAndABusyPlayerAreWaitedFor()
    {
        pickup.Killed(0);
        // Loot may take a moment to appear, so for 1 second after a kill the step is Busy even
        // with nothing on the ground.
        Assert.Equal(MacroPickupStep.Busy, Update(0.9f));
        Assert.Equal(MacroPickupStep.Idle, Update(1));
        ground.Things.Add(Item(1, 1));
        ground.Guarded = true;
        Assert.Equal(MacroPickupStep.Busy, Update(2));
        // A guarded player is waited for 2 seconds. After that the step is Idle, so the rest of
        // the macro is not held up, and the thing is still there for later.
        Assert.Equal(MacroPickupStep.Idle, Update(4));
        ground.Guarded = false;
        Assert.Equal(MacroPickupStep.Sent, Update(4.1f));
    }

    [Fact]
    public void ArrowsAreFoundInTheBag()
    {
        var bow = new TypeId(0, 0, 3, 1, 6, 6);
        var (arrows, bolts) = (new RefObject { Type = new(0, 0, 3, 3, 4, 1) }, new RefObject { Type = new(0, 0, 3, 3, 4, 2) });

        // The bolts come first in the bag but do not fit the bow, so the slot is that of the
        // arrows.
        Assert.Equal(MacroAmmoState.InBag, MacroAmmo.State(bow, null, 0, [new(15, bolts, 5), new(20, arrows, 250)], out var slot));
        Assert.Equal(20, slot);
        Assert.Equal(MacroAmmoState.None, MacroAmmo.State(bow, bolts.Type, 5, [new(15, bolts, 5)], out _));
        // With a fitting arrow equipped the bag is not needed, and null is fine.
        Assert.Equal(MacroAmmoState.Equipped, MacroAmmo.State(bow, arrows.Type, 1, null, out _));
        Assert.False(MacroAmmo.Missing(new TypeId(0, 0, 3, 1, 6, 2), null, 0));
        Assert.True(MacroAmmo.Missing(bow, arrows.Type, 0));
    }

    [Fact]
    public void ARefusedItemIsHeldBack()
    {
        var (hold, potion) = (new MacroItemHold(), new ReuseKey(ReuseStore.Group, 1));
        Assert.True(hold.Holding(potion, 3, now: 0));
        // The 3 seconds of cooling told at 0 are remembered with a little extra: the potion is
        // still held at 3.1, though 0 is passed now, and free at 3.2.
        Assert.True(hold.Holding(potion, 0, now: 3.1f));
        Assert.False(hold.Holding(potion, 0, now: 3.2f));
        hold.Sent(potion, 10);
        hold.Refused(12.5f);
        // A refusal 2.5 seconds after the request is too late to belong to it. The one after 1
        // second does, and holds the potion for another second.
        Assert.False(hold.Holding(potion, 0, now: 12.5f));
        hold.Refused(11);
        Assert.True(hold.Holding(potion, 0, now: 11.9f));
        Assert.False(hold.Holding(potion, 0, now: 12));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhatIsNeverDrunkIsAskedForMoreSeldom(bool isAnswered)
    {
        var (hold, potion, asked) = (new MacroItemHold(), new ReuseKey(ReuseStore.Group, 1), 0);
        // Until an answer is there, nothing else is drunk for so many seconds.
        for (var now = 0f; now < 600; now += isAnswered ? 0.35f : 3)
            if (!hold.Holding(potion, 0, now))
            {
                hold.Sent(potion, now);
                asked++;
                if (isAnswered)
                    hold.Refused(now, isCooling: false);
            }
        // The waits have to grow. Asking at every step would make about 1700 requests with answers
        // and 200 without.
        Assert.InRange(asked, 15, 30);
        hold.Sent(potion, 700);
        // An accepted request clears the grown wait, so the next refusal holds the potion for
        // little more than a second at most.
        hold.Accepted();
        Assert.False(hold.Holding(potion, 0, 731));
        hold.Sent(potion, 731);
        hold.Refused(731, isCooling: false);
        Assert.False(hold.Holding(potion, 0, 732.1f));
    }

    static MacroPickupItem Item(uint uid, float distance, float centre = 8, bool mine = true) => new(uid, distance, centre, mine, false, false);

    sealed class Ground : IMacroPickupWorld
    {
        public List<MacroPickupItem> Things { get; } = [];
        public List<uint> Asked { get; } = [];
        public List<string> Lines { get; } = [];
        public uint BlockedUid { get; set; }
        /// <summary>
        /// Negative infinity lies before any request, so nothing counts as refused until a test
        /// sets a time.
        /// </summary>
        public float RefusedAt { get; set; } = float.NegativeInfinity;
        public bool PickingUp => false;
        public bool Guarded { get; set; }
        public bool BagFull { get; set; }

        public void Take(uint uid) => Things.RemoveAll(item => item.Uid == uid);
        public bool OnGround(uint uid) => Things.Exists(item => item.Uid == uid);
        public void Items(List<MacroPickupItem> into) => into.AddRange(Things);
        public bool Blocked(uint uid) => uid == BlockedUid;
        public void Line(string text) => Lines.Add(text);

        public bool Send(uint uid)
        {
            Asked.Add(uid);
            return true;
        }
    }
}
