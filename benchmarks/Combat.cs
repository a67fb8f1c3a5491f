/*
 * Compares the frame time of a crowd in combat with that of the same crowd idle. Run does its
 * timing only when OwnShare.IsMeasured holds, and otherwise passes the job to OwnShare.Measure.
 * Each call of Measure opens a fresh world, builds a Fight in it and steps that fight before each
 * host frame. Fight feeds blows to the combat feature as packets through a router, and the feature
 * finds the people by id in Fight's dictionary.
 */
using System.Diagnostics;
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Net;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Play.Scenes;
using ZyrMobile.Stage;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Bench;

/// <summary>A great fight, beside the same people standing still.</summary>
static class Combat
{
    /// <summary>
    /// At one blow in 70 frames, 900 warm frames give each fighter at least 12 blows before timing
    /// starts, and the 300 measured frames span a little over four rounds of blows.
    /// </summary>
    const int People = 300, Rounds = 3, WarmFrames = 900, MeasuredFrames = 300;

    public static void Run()
    {
        if (!OwnShare.IsMeasured)
        {
            OwnShare.Measure("combat");
            return;
        }
        if (!OwnShare.IsPossible())
            return;
        var (still, fight) = (new List<Frames>(), new List<Frames>());
        // In turns, so that a busy machine slows both. What else it does only makes frames longer.
        for (var round = 0; round < Rounds; round++)
        {
            still.Add(Measure(fights: false));
            fight.Add(Measure(fights: true));
        }
        var (mine, plain) = (fight.Min(static round => round.Median), still.Min(static round => round.Median));
        Console.WriteLine(FormattableString.Invariant(
            $"{People} casts at once with numbers and effects, beside the same people standing still, own work: ours {mine:0.00} ms, peer {plain:0.00} ms, ratio {mine / plain:0.00}"));
        // The longest frame is set against the median of its own round, the bytes are those of the
        // last fighting round, and 300 / 70 gives an average of 4.3 casts a frame.
        Console.WriteLine(FormattableString.Invariant(
            $"the same fight: longest frame {fight.Min(static round => round.Longest / round.Median):0.0} medians, {fight[^1].Bytes:N0} bytes allocated a frame, in which {People / (double)Fight.FramesOfBlow:0.0} casts begin"));
    }

    static Frames Measure(bool fights)
    {
        using var host = World.Open();
        var fight = new Fight(fights);
        var pixel = new byte[4];
        var times = new double[MeasuredFrames];
        var bytes = 0L;
        // Negative numbers are the warm frames: they run the same work but leave no time behind,
        // and the allocation count starts at 0.
        for (var i = -WarmFrames; i < times.Length; i++)
        {
            if (i == 0)
                bytes = GC.GetAllocatedBytesForCurrentThread();
            // The wait comes before the clock starts, so the device's leftovers from the frame
            // before don't count towards this one.
            GpuTarget.Read(0, 0, 1, 1, pixel); // Until all is drawn.
            var start = Stopwatch.GetTimestamp();
            fight.Step();
            host.Frame(1 / 60f);
            if (i >= 0)
                times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        // Sorting puts the median in the middle and the longest frame last; of 300 times, index
        // 150 is the upper of the two middle ones.
        Array.Sort(times);
        return new(times[times.Length / 2], times[^1], bytes / times.Length);
    }

    readonly record struct Frames(double Median, double Longest, long Bytes);

    /// <summary>Each strikes his neighbour, again and again; their blows begin one after the other.</summary>
    sealed class Fight
    {
        const float Apart = 14;
        public const int FramesOfBlow = 70;

        readonly Dictionary<uint, ZyrEntity> all = [];
        readonly PacketRouter router = new();
        readonly ZyrCombatFeature combat = new();
        readonly bool fights;
        int frame;
        uint cast;

        public Fight(bool fights)
        {
            this.fights = fights;
            var data = GameData.Load(ClientFiles.Files);
            // Twenty to a row makes 15 rows. The column is cast to int before 10 is taken off,
            // since i is unsigned and columns 0 to 9 would otherwise wrap round to huge numbers.
            const int side = 20;
            for (var i = 0u; i < People; i++)
            {
                var entity = new SceneObject($"fighter {i}").Add<ZyrEntity>();
                entity.RefObjId = Names.Objects.ManEast;
                // Ids run from 1 to People. The dictionary key, the id given here and the numbers
                // Step passes to Strike must agree, or a blow finds nobody.
                entity.Init(i + 1, SpawnKind.Player, null, null, ZyrActors.BuildCharacter(data, Names.Objects.ManEast, [Names.Objects.Sword], []));
                entity.Teleport(new(((int)(i % side) - side / 2) * Apart, 0, i / side * Apart));
                entity.Hp = entity.MaxHp = uint.MaxValue;
                all.Add(i + 1, entity);
            }
            all[1].IsMe = true;
            var camera = new SceneObject("camera").Add<Camera>();
            camera.Transform.LocalPosition = new(0, 60, -80);
            camera.Transform.LocalRotation = Space.Turn(20, 0, 0);
            camera.Far = 3000;
            new WorldLight().Set(camera, 10);
            combat.Attach(new() { Data = data, Me = new() { UniqueId = 1 }, Player = all[1], FindEntity = all.GetValueOrDefault, EntitiesSource = () => [.. all.Values] }, router);
        }

        public void Step()
        {
            frame++;
            // The factor 7 spreads the blows: fighter 1 strikes in frame 63, fighter 2 in frame
            // 56. As 70 is a multiple of 7, blows begin in each seventh frame, 30 together. The
            // victim is the next number, and 300 wraps round to 1.
            for (var who = 1u; fights && who <= People; who++)
                if ((frame + who * 7) % FramesOfBlow == 0)
                    Strike(who, who % People + 1);
            // The feature ticks in the still crowd as well, so the comparison shows the cost of
            // the blows and not that of having the feature at all.
            combat.Tick(1 / 60f);
        }

        void Strike(uint who, uint victim)
        {
            var packet = new Packet(CombatProtocol.SkillBegin);
            packet.WriteUInt8(1);
            packet.WriteUInt16(0x3000);
            // Each blow takes a fresh cast number, so casts that overlap stay distinct.
            packet.WriteUInt32Array<uint>([Names.Skills.Cut, who, ++cast, victim]);
            packet.WriteUInt8Array([1, 1, 1]);
            packet.WriteUInt32(victim);
            packet.WriteUInt8(0);
            packet.WriteUInt32Array<uint>([25 << 8 | 1, 0]);
            packet.Lock();
            router.Dispatch(packet);
        }
    }
}
