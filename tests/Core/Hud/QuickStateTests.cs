/*
 * Checks which characters get a gauge over their heads and how far it fills.
 * QuickStateRules.Decide turns a set of facts into no window, a half one or a full one; the fill
 * methods turn current and maximum values into fractions. The cases start from facts with the four
 * options on and set what matters for them.
 */
namespace ZyrMobile.Tests.Core.Hud;

/// <summary>Gauges over heads.</summary>
public sealed class QuickStateTests
{
    static readonly TypeId Mount = new(2502), Cart = new(4551), PickPet = new(8646), Wolf = new(6598);
    static readonly QuickStateFacts All = new() { SelfOption = true, CosOption = true, PartyOption = true, MonsterOption = true };

    /// <summary>
    /// Being me outranks being in my party: with SelfOption off there is no gauge, although
    /// PartyOption is on. My own mount loses its gauge while its owner rides. Selecting a monster
    /// gives it one, but selecting a stranger does not.
    /// </summary>
    public static TheoryData<string, QuickStateFacts, QuickStateWindow> Cases => new()
    {
        { "me", All with { Class = QuickStateClass.User, IsMe = true }, QuickStateWindow.Full },
        { "me, without an interface", All with { Class = QuickStateClass.User, IsMe = true, InterfaceHidden = true }, QuickStateWindow.None },
        { "me, not wanted", All with { Class = QuickStateClass.User, IsMe = true, InMyParty = true, SelfOption = false }, QuickStateWindow.None },
        { "my fighting pet", All with { Class = QuickStateClass.Cos, CosIsMine = true, CosTypeId = Wolf }, QuickStateWindow.Half },
        { "another's pet", All with { Class = QuickStateClass.Cos, CosTypeId = Wolf }, QuickStateWindow.None },
        { "my pick-up pet", All with { Class = QuickStateClass.Cos, CosIsMine = true, CosTypeId = PickPet }, QuickStateWindow.None },
        { "my cart, I walk", All with { Class = QuickStateClass.Cos, CosIsMine = true, CosTypeId = Cart, CosOwnerFound = true }, QuickStateWindow.Half },
        { "my mount, ridden", All with { Class = QuickStateClass.Cos, CosIsMine = true, CosTypeId = Mount, CosOwnerFound = true, CosOwnerRides = true }, QuickStateWindow.None },
        { "a friend", All with { Class = QuickStateClass.User, InMyParty = true }, QuickStateWindow.Full },
        { "a stranger", All with { Class = QuickStateClass.User, Selected = true }, QuickStateWindow.None },
        { "my prey", All with { Class = QuickStateClass.Monster, Selected = true }, QuickStateWindow.Half },
        { "a monster", All with { Class = QuickStateClass.Monster }, QuickStateWindow.None },
    };

    [Theory]
    [MemberData(nameof(Cases))]
    public void SomeHaveGauges(string who, QuickStateFacts facts, QuickStateWindow window)
    {
        // Passing the name as the message tells which case failed.
        Assert.True(window == QuickStateRules.Decide(facts), who);
    }

    [Fact]
    public void GaugesNeedAMaximum()
    {
        Assert.True(QuickStateRules.SelfFills(150, 100, 5, 10, out var hp, out var mp));
        Assert.Equal((1, 0.5f), (hp, mp));
        // One maximum of 0 empties both fills, although 10 of 20 would be valid alone.
        Assert.False(QuickStateRules.PartyFills(50, 0, 10, 20, out hp, out mp));
        Assert.Equal((0, 0), (hp, mp));
        Assert.True(QuickStateRules.CosFill(150, 100, out hp));
        // CosFill may exceed 1, so GaugeFill has to cap it before drawing; NaN becomes 0.
        Assert.Equal((1.5f, 1, 0), (hp, QuickStateRules.GaugeFill(hp), QuickStateRules.GaugeFill(float.NaN)));
    }
}
