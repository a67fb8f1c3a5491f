/*
 * Puts drops before a PetPicker and checks which pet is sent for which one, and when a pet is free
 * again. Lies adds a drop, Pick lets a pet choose, and Answer, Stuck or ForgetPet ends its errand.
 * The clock is picker.Now, in seconds, moved by hand. Pets choose from the origin and drops lie
 * along the x axis, so the second argument of Lies is the distance. xUnit builds the class anew
 * for each test, but within a test each step rests on those before.
 */
namespace ZyrMobile.Tests.Core.Net;

/// <summary>Pets that fetch what lies on the ground.</summary>
public sealed class PetPickerTests
{
    const uint Pet = 1, Other = 2, MyJid = 7, FriendJid = 8, StrangerJid = 9;
    const PetPickup Own = PetPickup.On | PetPickup.Gold | PetPickup.Equipment | PetPickup.Others, All = Own | PetPickup.Ownerless;

    static readonly TypeId potion = new(0, 0, 3, 3, 1, 1), gold = new(0, 0, 3, 3, 5, 0), sword = new(0, 0, 3, 1, 6, 2), tradeGood = new(0, 0, 3, 3, 8, 1);

    readonly PetPicker picker = new() { Now = 100 };

    [Fact]
    public void OnlyWhatThePlayerMayTakeIsKeptInMind()
    {
        Assert.True(Lies(5, 0, gold));
        Assert.True(Lies(6, 0, potion, FriendJid));
        Assert.False(Lies(7, 0, potion, StrangerJid));
        Assert.False(Lies(8, 0, tradeGood));
        Assert.False(Lies(9, 0, new(0, 1, 1, 2, 1, 1)));
        Assert.True(picker.Peek(6, out var mine, out var claimed) && mine && !claimed);
        // Once MostDrops are kept, a new uid is turned away, while a known one still gets its new
        // position: 5 moves from 0 to 3.
        for (var uid = 1000u; picker.Count < PetPicker.MostDrops; uid--)
            Lies(uid, 900, potion);
        Assert.False(Lies(2000, 0, potion));
        Assert.True(Lies(5, 3, gold)); // a known one
        Assert.Equal(3, picker.Find(5)!.X);
    }

    [Fact]
    public void EachPetGoesForTheNearestThatItsSettingsAllow()
    {
        Lies(10, 30, potion, ownerJid: 0);
        Lies(12, 40, sword);
        Lies(11, 40, gold);
        Lies(13, 499, potion);
        Lies(14, 500, potion);
        Assert.Equal(0u, Pick(Pet, Own & ~PetPickup.On));
        // The ownerless 10 is nearer, but Own leaves it out. 12 was added before 11, so the order
        // of adding doesn't settle the tie.
        Assert.Equal(11u, Pick(Pet, Own)); // of equally near ones the first
        Assert.Equal(0u, Pick(Pet, Own)); // it is on its way
        Assert.Equal(10u, Pick(Other, All));
        picker.Answer(Pet, true, 0, 11);
        Assert.Equal(13u, Pick(Pet, Own & ~PetPickup.Equipment));
        picker.Answer(Pet, true, 0, 13);
        Assert.False(picker.TryPick(Pet, Own, default, ownerDead: true, out _, static _ => false));
        // With 12 ruled out only 14 is left, and at 500 it is just out of reach.
        Assert.False(picker.TryPick(Pet, Own, default, false, out _, static uid => uid == 12)); // its owner still falls
        Assert.Equal(12u, Pick(Pet, Own));
    }

    /// <summary>
    /// Three seconds without real progress count as stuck. The watch restarts at 102.9, when the
    /// pet is at 1.5; by 105.8 it has come to 2, too little to restart it again, and at 106 it is
    /// called back.
    /// </summary>
    [Fact]
    public void APetThatGetsNoNearerIsCalledBack()
    {
        Lies(10, 100, potion);
        Pick(Pet, Own);
        Assert.False(StuckAfter(0, 0));
        Assert.False(StuckAfter(2.9, 0.9f));
        Assert.False(StuckAfter(0, 1.5f)); // it came nearer
        Assert.False(StuckAfter(2.9, 2));
        Assert.True(StuckAfter(0.2, 2));
        Assert.True(picker.Holding(Pet, moving: true));
        Assert.False(picker.Holding(Pet, moving: false));
        picker.Answer(Pet, false, 4, 10);
        Assert.Equal(0u, Pick(Pet, Own));
        picker.Now += 30;
        Assert.Equal(10u, Pick(Pet, Own));

        // Without an answer it is free after another while, also when somebody else was faster.
        Lies(11, 100, potion);
        Assert.False(StuckAfter(0, 0));
        Assert.True(StuckAfter(3, 0));
        Assert.Equal(0u, Pick(Pet, Own));
        Assert.False(StuckAfter(3, 0));
        // Another three seconds have freed the pet, and it goes for 11 although 10, which it gave
        // up, is as near.
        Assert.Equal(11u, Pick(Pet, Own));
        Assert.False(StuckAfter(0, 0));
        picker.Remove(11);
        Lies(12, 100, potion);
        Assert.False(StuckAfter(0, 0) || StuckAfter(2.9, 0));
        // The drop is gone, yet the pet stays bound until 3.1 seconds have passed.
        Assert.Equal(0u, Pick(Pet, Own));
        Assert.False(StuckAfter(0.2, 0));
        Assert.Equal(12u, Pick(Pet, Own));

        bool StuckAfter(double seconds, float at)
        {
            picker.Now += seconds;
            return picker.Stuck(Pet, new(at, 0, 0), picking: false);
        }
    }

    /// <summary>
    /// The last value is in seconds, and a negative one means that the drop is forgotten. For 30
    /// the clock goes from 100 to 101, 129.9 and 130.1, so the two later picks fall just before and
    /// just after the end.
    /// </summary>
    [Theory]
    [InlineData(PetPicker.NotYet, 10, true, 5)]
    [InlineData(0x1804, 10, false, 30)]
    [InlineData(0x1804, 0, false, 30)] // it doesn't name the drop
    [InlineData(0x1802, 10, false, -1)] // nobody gets it
    public void ARefusalKeepsTheDropAside(ushort error, uint item, bool waits, int aside)
    {
        Lies(10, 1, potion);
        Pick(Pet, Own);
        picker.Answer(Pet, false, error, item);
        Assert.Equal(waits, picker.Holding(Pet, false));
        picker.Now += 1;
        Assert.False(picker.Holding(Pet, false));
        Assert.Equal(aside < 0, picker.Find(10) == null);
        picker.Now += aside - 1.1;
        Assert.Equal(0u, Pick(Pet, Own));
        picker.Now += 0.2;
        Assert.Equal(aside < 0 ? 0u : 10u, Pick(Pet, Own));
    }

    /// <summary>
    /// ForgetPet frees the pet but not its drop, so the second pick is 11. The answer about 10 must
    /// not end the errand to 11.
    /// </summary>
    [Fact]
    public void ALateAnswerLeavesThePetOnItsWay()
    {
        Lies(10, 1, potion);
        Lies(11, 2, potion);
        Pick(Pet, Own);
        picker.ForgetPet(Pet);
        Assert.Equal(11u, Pick(Pet, Own));
        picker.Answer(Pet, true, 0, 10);
        Lies(12, 3, potion);
        Assert.Equal(0u, Pick(Pet, Own));
        picker.Answer(Pet, true, 0, 11);
        Assert.Equal(12u, Pick(Pet, Own));
    }

    /// <summary>
    /// PickNow beats distance: 12 is fetched from 999 away, farther than TryPick reaches, before 11
    /// at 10. Skip keeps 10 out altogether.
    /// </summary>
    [Fact]
    public void AFilterCanPutSomeFirst()
    {
        Lies(10, 5, potion);
        Lies(11, 10, sword);
        Lies(12, 999, gold);
        Lies(13, 1, potion, ownerJid: 0);
        var verdicts = new Dictionary<uint, BrenxPetFilter.Verdict>
        {
            [10] = BrenxPetFilter.Verdict.Skip, [11] = BrenxPetFilter.Verdict.Pick, [12] = BrenxPetFilter.Verdict.PickNow, [13] = BrenxPetFilter.Verdict.Pick,
        };
        Assert.Equal(12u, Filtered(Pet, false));
        Assert.Equal(13u, Filtered(Other, true));
        picker.ForgetPet(Pet);
        Assert.Equal(11u, Filtered(Pet, false)); // 12 is still taken
        picker.ForgetPet(Pet);
        Assert.Equal(0u, Filtered(Pet, false)); // which frees what nobody is on his way to
        Assert.Equal(12u, Filtered(Pet, false));
        // 13 keeps its claim, since Other is still on its way to it.
        Assert.True(picker.Peek(13, out _, out var claimed) && claimed);

        uint Filtered(uint pet, bool ownerless)
        {
            picker.TryPickBrenx(pet, default, false, ownerless, (uid, _) => verdicts[uid], out var item, static _ => false);
            return item;
        }
    }

    bool Lies(uint uid, float away, TypeId type, uint ownerJid = MyJid) =>
        picker.Add(uid, type, ownerJid, new(away, 0, 0), MyJid, partyShares: true, static jid => jid == FriendJid, refId: 3);

    uint Pick(uint pet, PetPickup settings)
    {
        picker.TryPick(pet, settings, default, ownerDead: false, out var item, static _ => false);
        return item;
    }
}
