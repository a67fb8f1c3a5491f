/*
 * Checks how a character's look is worked out: size from the shape byte, armour sets that switch
 * to a second model, disguises, a boss that changes its form, thieves and hunters dressed as
 * players, and the colour of a glow. The lookups are small functions written in the tests, so no
 * game files are needed. The set, the boss and the glow clock keep state, and their calls must
 * stay in the order given.
 */
using KestravaSecurityApi;
using ZyrMobile.Effects;

namespace ZyrMobile.Tests.Core.Data;

public sealed class LookTests
{
    /// <summary>
    /// The heights are compared exactly, without a tolerance, so a different way of calculating
    /// them can fail here by the last bit.
    /// </summary>
    [Theory]
    [InlineData(0x24, 1.06f), InlineData(0x07, 0.94f), InlineData(BodyShape.None, 1f)]
    public void TheShapeByteGivesTheHeight(byte shape, float height) => Assert.Equal(height, BodyShape.Height(shape));

    [Fact]
    public void TheShapeByteGivesTheVolume()
    {
        List<(string Bone, float Factor)> bones = [];
        // 0x20 is the plain volume: there is nothing to do, so the answer is false and the list
        // stays empty. With force the bones are listed all the same with factor 1, which can set a
        // changed body back.
        Assert.False(BodyShape.Volume((byte)0x20, false, bones));
        Assert.Empty(bones);
        Assert.True(BodyShape.Volume((byte)0x20, false, bones, force: true));
        Assert.All(bones, static bone => Assert.Equal(1, bone.Factor));
        Assert.True(BodyShape.Volume((byte)0x70, false, bones));
        Assert.Contains(("Bip01 L UpperArm", 1.2f), bones);
        Assert.True(BodyShape.Volume((byte)0xC0, false, bones));
        Assert.Contains(("Bip01 L UpperArm", 0.92f), bones);
        // A float picks the other overload, which takes the volume itself and not the packed byte.
        Assert.True(BodyShape.Volume(1f, true, bones));
        Assert.Equal(0.9f, bones.Single(static bone => bone.Bone == "Bone01").Factor, 5);
    }

    [Fact]
    public void AWholeSetShowsItsSecondModel()
    {
        // Chest, shoulders and a ring of one set, which may be worn twice.
        var items = new[] { Armour(1, 3), Armour(2, 2), Item(3, 5, 3), Item(4, 5, 3) }.ToDictionary(static item => item.Id);
        var table = ItemSetTable.Parse(["1\t7\tSET\t\tname"]);
        table.Link(items.Values);
        // Four items but three parts: the two rings have the same kind and place and count once.
        Assert.Equal(3, table.Get(7)!.Parts);
        var state = new SetModelState(items.GetValueOrDefault, table.Get);

        // Two of three parts are no whole set. The models change only after the rings are worn as
        // well.
        state.Dress([1, 2]);
        Assert.False(state.Complete);
        state.Dress([1, 2, 3, 4]);
        Assert.True(state.Complete && state.Activated);
        Assert.Equal("second", state.ModelFor(items[1], 1));
        Assert.Equal("first", state.ModelFor(items[1], 9));
        // Taking off one piece ends the set at once, and the state reports it.
        state.Set(1, 0);
        Assert.True(state.Deactivated && !state.Complete);

        static RefObject Armour(uint id, int place) => Item(id, 1, place);
        static RefObject Item(uint id, int kind, int place) => new()
        {
            Id = id, InService = true, Type = new(0, 0, 3, 1, kind, place), ModelPath = "first", Models = ["first", "second"], Item = new() { SetId = 7 },
        };
    }

    [Fact]
    public void AnIllusionWearsTheBestThatExists()
    {
        var asked = new List<string>();
        // The id of a found item is the number of the question that found it, so the result shows
        // the order and count of the attempts.
        RefObject? Find(string code)
        {
            asked.Add(code);
            return code is "ITEM_CH_BLADE_02_A" or "ITEM_CH_M_LIGHT_04_CA_A"
                ? new() { Id = (uint)asked.Count, Type = new(0, 0, 3, 1, 6, 3) }
                : null;
        }
        // Level 30 starts at degree 4 and goes down. The blade is found at the third question, the
        // armour at the fourth and first of its own. A shield is sought down to degree 1 and left
        // out, as there is none.
        var dress = ModelChange.IllusionDress(ModelChange.RaceChina, male: true, level: 30, armour: 2, weapon: 3, helmHa: false, Find);
        Assert.Equal([3, 4], dress); // Blades of degree 4 and 3 don't exist.
        Assert.Contains("ITEM_CH_SHIELD_01_A", asked);
        Assert.Equal((1, 2, 13, 14), (ModelChange.Degree(7), ModelChange.Degree(8), ModelChange.Degree(141), ModelChange.Degree(164)));
    }

    [Fact]
    public void ASpawnTellsIntoWhatAPlayerIsChanged()
    {
        var player = new RefObject { Type = new(0, 1, 1, 1, 0, 0) };
        RefObject? Lookup(uint id) => id == 5 ? player : new();
        // Four spawns in a row, each read where the last one ended. The first is a 0 for no
        // change. The second is object 9, which is no player and ends after its id. The third is
        // player 5 with scale 0x22 and two items. The last one claims 200 items and has none.
        var packet = new Packet(0x3015, false, false, [0, 1, 9, 0, 0, 0, 1, 5, 0, 0, 0, 0x22, 2, 1, 0, 0, 0, 2, 0, 0, 0, 1, 5, 0, 0, 0, 0, 200]);
        packet.Lock();
        Assert.Null(ModelChange.ReadSpawn(packet, Lookup));
        Assert.Equal(9u, ModelChange.ReadSpawn(packet, Lookup)!.RefObjId);
        var changed = ModelChange.ReadSpawn(packet, Lookup)!;
        Assert.Equal((0x22, 2), (changed.Scale, changed.Items.Count));
        Assert.Throws<EndOfStreamException>(() => ModelChange.ReadSpawn(packet, Lookup));
    }

    [Fact]
    public void ABossChangesItsFormWhenItsTimeHasCome()
    {
        var boss = new ModelChange.BossForm();
        // With true the change has to wait for the end of the effect, so the first Tick does
        // nothing.
        boss.ActionStarted(ModelChange.ActBefore, 1, true, 6);
        Assert.False(boss.Tick(out _));
        boss.DecoEnded(ModelChange.ActBefore);
        Assert.True(boss.Tick(out var replay));
        Assert.Equal((2, false), (boss.Form, replay));
        // With false there is nothing to wait for. The change comes at the next Tick, asks for a
        // replay and is reported once.
        boss.ActionStarted(ModelChange.ActAfter, 1, false, 0);
        Assert.True(boss.Tick(out replay) && replay);
        Assert.False(boss.Tick(out _));
    }

    [Fact]
    public void ThievesLookLikePlayersWithoutArmour()
    {
        var body = new RefObject { Id = 50, Gender = 1 };
        // Of the three bodies offered only 50 exists. The weapon kind, 7, comes from the monster's
        // default skill. An item's id is the length of its code, which is why the suit is compared
        // with a length further down.
        PlayerLook.Look? Build(int kind, byte country) => PlayerLook.Build(
            new() { Type = new(0, 1, 1, 2, 1, kind), Country = country, Level = 59, DefaultSkills = [8] }, 4,
            static _ => [40, 50, 60], id => id == 50 ? body : null, static _ => new() { CastWeapon1 = 7 },
            static code => new() { Id = (uint)code.Length, CodeName = code, Type = new(0, 0, 3, 1, 6, 7) }, static _ => 0, helmHa: false);

        var (thief, hunter) = (Build(2, 1)!, Build(3, 1)!);
        Assert.Equal((50u, 7, -1, 2), (thief.BodyRef, thief.Weapon, thief.Armour, thief.Dress.Count)); // Sword and shield.
        Assert.Equal((3, 8), (hunter.Armour, hunter.Dress.Count));
        Assert.Equal((uint)"ITEM_EU_M_TRADE_THIEF_03".Length, thief.Suit);
        Assert.Null(Build(1, 1)); // A common monster.
        Assert.Null(Build(2, 2)); // Of neither race.
    }

    [Fact]
    public void AGlowSwingsBetweenItsColours()
    {
        var row = new ItemGlowRow(1, 0.01f, 0, "glow", 0, 0, 0, 0, 0, 1, 0.5f, 0, 1000, false);
        var clock = new GlowClock();
        var seen = new List<(float, float)>();
        // The colour takes 1,000 ms to its peak and then returns. After 250 ms it is at a quarter,
        // 63 of 255 with the rest cut off; after 1,250 ms it is back at three quarters, 191. Green
        // runs at half of that.
        foreach (var ms in new[] { 250, 750, 250 })
        {
            clock.Step(ms, row);
            seen.Add((clock.R, clock.G));
        }
        Assert.Equal([(63 / 255f, 31 / 255f), (1f, 127 / 255f), (191 / 255f, 95 / 255f)], seen);
        Assert.Equal(0.625f, clock.U, 4);
        Assert.Equal((8, 0), (GlowClock.ObjectMs(16, 0.5f), GlowClock.ObjectMs(16, 0)));
    }
}
