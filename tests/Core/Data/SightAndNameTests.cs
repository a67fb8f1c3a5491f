using System.Numerics;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Land;
using ZyrMobile.Tests.Core.Formats;

namespace ZyrMobile.Tests.Core.Data;

public sealed class SightAndNameTests
{
    [Fact]
    public void HiddenOnesAreSeenByWhoeverFindsTheirKind()
    {
        uint[] hide = new uint[32], mine = new uint[32], ranges = new uint[32];
        Assert.False(CharacterSight.HideLevels(0, [new() { HasHide = true, HideMask = 4, HideLevel = 3 }], hide));
        Assert.True(CharacterSight.HideLevels(6, [new() { HasHide = true, HideMask = 5, HideLevel = 3 }, new() { HasHide = true, HideMask = 1, HideLevel = 9 }], hide));
        Assert.Equal([9, 0, 3, 0], hide[..4]);

        // The highest kind decides: the ninth level of the first is never found.
        byte Sight(uint level, uint range, bool partyMember = false)
        {
            SkillStealth deco = new() { HasDetect = true, DetectMask = 4, DetectLevel = level, HasRange = range > 0, RangeKind = 1, Range = range };
            Assert.True(CharacterSight.DetectLevels([deco], false, mine, ranges));
            return CharacterSight.Sight(hide, mine, ranges, default, default, 120, partyMember);
        }
        Assert.Equal([2, 1, 2, 1, 1], new[] { Sight(2, 0), Sight(3, 0), Sight(3, 100), Sight(3, 120), Sight(2, 0, true) });
        Assert.Equal(0, CharacterSight.Sight(default, mine, ranges, default, default, 0, false));
        Assert.True(CharacterSight.Drawn(4, 2, isMe: false, iRideIt: true, scriptHidden: false));
        Assert.False(CharacterSight.Drawn(4, 0, false, false, false) || CharacterSight.Shown(0, 0, true, false));
        Assert.Throws<ArgumentException>(() => CharacterSight.DetectLevels([], true, new uint[31], ranges));
    }

    [Fact]
    public void DropsAreCalledByWhatTheyAre()
    {
        TypeId gold = new(0, 0, 3, 3, 5, 0), token = new(0, 0, 3, 3, 5, 1), goods = new(0, 0, 3, 3, 8, 1), sword = new(0, 0, 3, 1, 6, 2);
        Assert.Equal(["1500 Gold", "Coin", "Silk(*Ann)", "Sword(Ann)", "Sword"], new[]
        {
            DropVisuals.GroundName(gold, "Coin", 1500, null, null), DropVisuals.GroundName(token, "Coin", 1500, null, null),
            DropVisuals.GroundName(goods, "Silk", 1, "Ann", null), DropVisuals.GroundName(sword, "Sword", 1, "Ann", null), DropVisuals.GroundName(sword, "Sword", 1, null, null),
        });
        Assert.Equal<string?>([@"res\item\a.BSR", null, null, null], new[] { @" \item/a.BSR", ".bsr", "item/a.ddj", " " }.Select(DropVisuals.ModelPath));
        Assert.Equal([true, false, false, true], new[]
        {
            DropVisuals.NameShown(false, false, true, 299, false), DropVisuals.NameShown(false, false, true, 300, false),
            DropVisuals.NameShown(true, true, true, 0, true), DropVisuals.NameShown(false, false, false, 900, true),
        });
    }

    [Fact]
    public void DropsTakeTurnsWithTheirEffects()
    {
        Dictionary<string, int> counts = new() { ["a"] = 60, ["b"] = 50, ["gone"] = 9, ["c"] = 30, ["crowd"] = 200, ["d"] = 1 };
        var started = "";
        var turns = new DropEffectQueue<string>(item => counts[item], item => started += item);
        foreach (var item in counts.Keys)
            turns.Want(item);
        Assert.Equal("a", started);
        counts["gone"] = 0;
        turns.Ended(60);
        Assert.Equal(("abc", 80), (started, turns.Live));
        turns.Ended(80);
        Assert.Equal("abccrowd", started);
        turns.Ended(200);
        Assert.Equal(("abccrowdd", 1), (started, turns.Live));
    }

    [Fact]
    public void GuildLinesNameThePostInAWar()
    {
        Assert.Null(GuildLineRules.Text("", "Ann", "Post"));
        Assert.Equal(["[Rose]", "[Rose * (Post)]", "[Rose * Ann]", "[Rose * Ann(Post)]"], new[]
        {
            GuildLineRules.Text("Rose", null, ""), GuildLineRules.Text("Rose", null, "Post"),
            GuildLineRules.Text("Rose", "Ann", null), GuildLineRules.Text("Rose", "Ann", "Post"),
        }.Select(static line => line!));
        var icons = FortressIcons.Parse(["1\t5\t\t\t\t\t\t\t\t\t\t\ta.ddj", "1\t5\t\t\t\t\t\t\t\t\t\t\tb.ddj", "0\t6\t\t\t\t\t\t\t\t\t\t\tc.ddj", "1\t7\t\t\t\t\t\t\t\t\t\t\txxx", "1\t8"]);
        Assert.Equal((2, @"icon\a.ddj", null), (icons.Count, icons.Of(5), icons.Of(7)));
    }

    [Fact]
    public void MidnightIsTheLastHourOfTheDay()
    {
        bool At(int hour) => VisualChangeTable.HourMatches(20, 4, hour);
        Assert.Equal([true, true, true, true, false, false], new[] { At(22), At(24), At(0), At(2), At(5), At(12) });
        Assert.True(VisualChangeTable.HourMatches(0, 24, 12));
        Assert.False(VisualChangeTable.HourMatches(8, 17, 0));
        Assert.True(VisualChangeTable.HourMatches(0, 5, 3) && !VisualChangeTable.HourMatches(0, 5, 12));
    }

    [Fact]
    public void BuildsTakeWhatAFrameHasLeft()
    {
        const double target = 1000 / 60.0;
        Assert.Equal([8.33, 4, 4, 16, 8], new[]
        {
            ModelBuildBudget.Ms(target, 17, 3, 2, true), ModelBuildBudget.Ms(target, 17, 10, 2, true), ModelBuildBudget.Ms(target, 18.5, 3, 2, true),
            ModelBuildBudget.Ms(1000 / 30.0, 30, 0, 0, false), ModelBuildBudget.Ms(double.NaN, 1, 0, 0, false),
        }.Select(static ms => Math.Round(ms, 2)));
        Assert.Equal((40, 142.5, 20), (ModelBuildBudget.Smooth(-1, 40), ModelBuildBudget.Smooth(20, 5000), ModelBuildBudget.Smooth(20, double.NaN)));
    }

    [Fact]
    public void HeadsSinkEvenly()
    {
        var head = HeightLerp.At(1, 1);
        head.Aim(0.5f);
        Assert.True(head.Tick(0.25f));
        Assert.Equal(0.875f, head.Value);
        Assert.True(head.Tick(0.75f));
        Assert.Equal((0.5f, false), (head.Value, head.Tick(1)));
    }

    [Fact]
    public void BodiesLeanAsTheGroundDoes()
    {
        // The second region rises eastwards by one in ten.
        var meadow = new Meadow(new Placement(Names.MapObjects.Bridge, new(1200, 0, 600), 0));
        var world = meadow.World();
        var terrain = new MapTerrain();
        for (var i = 0; i < terrain.Heights.Length; i++)
            terrain.Heights[i] = i % 97 * 2;
        Assert.True(world.Locate(2500, 58, 500, out var at));
        Assert.True(GroundLean.GroundNormal(world, at, terrain, 1920, 0, 58, out var normal));
        Assert.InRange(Vector3.Distance(normal, Vector3.Normalize(new(-0.1f, 1, 0))), 0, 0.001f);
        Assert.True(world.Locate(1200, 8, 670, out at) && at.Object >= 0);
        Assert.True(GroundLean.GroundNormal(world, at, terrain, 0, 0, 8, out var deck));
        Assert.True(deck is { Y: > 0.9f, Z: > 0.05f } && MathF.Abs(deck.X) < 0.001f);

        // Facing uphill its front rises; a body that doesn't roll stays level across.
        var lean = new GroundLeanFrame(100u << 24, isMount: false);
        for (var frame = 0; frame < 12; frame++)
            lean.Update(0.05f, new(Math.Min(frame, 2), 0, 0), -MathF.PI / 2, true, false, _ => normal);
        Assert.Equal((0.0995f, 0f), (MathF.Round(lean.Forward.Y, 4), MathF.Round(lean.Right.Y, 4)));
        lean.Update(0.05f, new(2, 0, 0), 0, false, false, _ => normal);
        Assert.Equal((0f, 1f), (MathF.Round(lean.Forward.X, 4), MathF.Round(lean.Forward.Z, 4)));
        lean.Rest();
        Assert.False(lean.IsLeaning);
    }

    [Fact]
    public void SkewedAxesAreTurnsAndAScale()
    {
        Vector3 right = new(1, 0.2f, 0), up = new(0.1f, 0.9f, 0.3f), forward = new(0, -0.4f, 1.2f);
        Assert.True(GroundLean.Split(right, up, forward, out var outer, out var scale, out var inner));
        foreach (var (axis, image) in new[] { (Vector3.UnitX, right), (Vector3.UnitY, up), (Vector3.UnitZ, forward) })
            Assert.InRange(Vector3.Distance(Vector3.Transform(Vector3.Transform(axis, inner) * scale, outer), image), 0, 0.0001f);
        Assert.False(GroundLean.Split(right, up, right, out _, out _, out _) || GroundLean.Split(-right, up, forward, out _, out _, out _));
        Assert.True(GroundLean.Split(Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, out _, out scale, out _) && scale == Vector3.One);
    }
}
