/*
 * Checks how SkillTimeline takes a cast through phases 0, 1 and 2, and the small rules for turning
 * the caster. Script builds the events, PhaseClip gives the motion lengths and hit times, and Log,
 * as the sink, writes down what the timeline reports. A test starts a cast, advances or releases
 * it, and then compares the text from Take. Take also empties the log, so each comparison covers
 * what came since the last one.
 */
namespace ZyrMobile.Tests.Core.Combat;

/// <summary>How a cast goes through its phases, and how its caster turns.</summary>
public sealed class SkillTimelineTests
{
    sealed class Log : ISkillTimelineSink
    {
        readonly List<string> lines = [];

        public void OnPhase(int phase, bool hasMotion) => lines.Add($"{phase}{(hasMotion ? "+" : "-")}");
        /// <summary>
        /// Written as phase.hit:damage, where damage numbers the damaging events through the whole
        /// script from 0, and -1 marks an event without damage.
        /// </summary>
        public void OnEvent(int phase, int eventIndex, SkillEventList list, int damageEvent) => lines.Add($"{phase}.{eventIndex}:{damageEvent}");
        public void OnFinished() => lines.Add("end");

        public string Take()
        {
            var told = string.Join(' ', lines);
            lines.Clear();
            return told;
        }
    }

    readonly Log log = new();

    static SkillScript Script(params (int Phase, int Hit, bool Damage)[] rows) =>
        SkillScript.Build([.. rows.Select(row => new SkillEffectRow { Phase = row.Phase, HitIndex = row.Hit, DamageEvent = row.Damage })]);

    [Fact]
    public void WithoutMotionsAllPassesAtOnce()
    {
        var cast = new SkillTimeline(Script((0, 0, false), (1, 0, true), (2, 0, true), (2, 1, true)), null);
        cast.Start(log);
        // Hit 1 of phase 2 is not reported, since without a motion there is no time for it.
        Assert.Equal("0- 0.0:-1 1- 1.0:0 2- 2.0:1 end", log.Take());
        cast.Abort(log);
        Assert.Equal("", log.Take());
    }

    [Fact]
    public void HitsComeWithTheMotion()
    {
        var script = Script((0, 0, false), (0, 1, true), (0, 2, true), (0, 3, true), (2, 0, false));
        // The hit times are out of order on purpose: the first hit comes at 300, the second at
        // 5000. Hit 3 of the script has no time and is not reported.
        var cast = new SkillTimeline(script, [PhaseClip.Of(1000, [5000, 300])]);
        cast.Start(log);
        cast.Advance(499, log);
        Assert.Equal("0+ 0.0:-1", log.Take()); // 200 ms of it pass before the motion
        // 500 ms less the 200 before the motion reaches the hit at 300.
        cast.Advance(1, log);
        Assert.Equal("0.1:0", log.Take());
        // 349 ms at double speed moves the motion from 300 to 998, just short of its end at 1000.
        cast.Advance(349, speed: 2, log);
        Assert.Equal("", log.Take());
        cast.Advance(1, speed: 2, log); // a hit beyond the end comes with the end
        Assert.Equal("0.2:1 1- 2- 2.0:-1 end", log.Take());
    }

    [Fact]
    public void ACastWaitsUntilItIsReleased()
    {
        SkillTimeline Cast() => new(Script((0, 1, false), (2, 1, true)), [PhaseClip.Of(100, [50]), PhaseClip.Of(100, null), PhaseClip.Of(100, [50])]);
        var cast = Cast();
        // A release before the start does not count, or the cast would not wait in phase 1 below.
        cast.Release(log);
        cast.Start(log);
        // One long step plays phase 0 to its end but cannot carry the cast past phase 1.
        cast.Advance(60_000, log);
        Assert.Equal(("0+ 0.1:-1 1+", true), (log.Take(), cast.Waiting));
        cast.Release(log);
        cast.Advance(60_000, log);
        Assert.Equal("2+ 2.1:0 end", log.Take());

        cast = Cast();
        cast.Start(log);
        // The release skips the rest of phase 0 with its hit at 50, and phase 1 as well.
        cast.Release(log); // out of the ready phase
        Assert.Equal("0+ 2+", log.Take());
    }

    [Fact]
    public void CastersLookAtTheirTarget()
    {
        // The first offset is steep, 100 up over 15 across, yet gives no tilt. The other two stop
        // at a sixth of pi, 30 degrees up or down.
        Assert.Equal([0, 0.5235988f, -0.5235988f], new[] { SkillWaist.Angle(0, new(15, 100, 0)), SkillWaist.Angle(0, new(0, 1000, 20)), SkillWaist.Angle(10, new(0, -1000, 20)) });
        SkillEffectRow[] rows = [new() { Phase = 0 }, new() { Phase = 2, ActType = SkillAttach.MovePierce }, new() { Phase = 2 }, new() { Phase = 1, ActType = SkillAttach.MovePierce }];
        SkillWaist.Rows(rows, out var mover, out var last);
        Assert.Same(rows[1], mover);
        // The last row is looked for in phase 2, so the later row of phase 1 is passed over.
        Assert.Same(rows[2], last);

        // 0.05 gives ten times as much, while 60 is held at 30 and NaN becomes 0.
        Assert.Equal((0, 0.5f, 30), (SkillFacing.Step(float.NaN), SkillFacing.Step(0.05f), SkillFacing.Step(60)));
        Assert.True(SkillFacing.KeepsFacing([0, SkillParams.Code("fitp")]));
        Assert.Equal([true, false, false], new[] { SkillFacing.TurnsCaster(true, 1, 2, false), SkillFacing.TurnsCaster(true, 1, 1, false), SkillFacing.TurnsCaster(true, 1, 2, true) });
    }
}
