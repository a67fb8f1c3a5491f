using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Art;

/// <summary>A motion of a figure: its posture at every moment, and what happens on the way.</summary>
/// <param name="Type">Number in the game's table of motions.</param>
/// <param name="At">The posture at a part of the way, 0 to 1.</param>
public sealed record Motion(uint Type, string Name, int DurationMs, bool Repeats, Func<float, Pose> At)
{
    /// <summary>Time between keyframes of quick and of slow motions.</summary>
    const int QuickMs = 50, SlowMs = 90, SlowFrom = 1000;

    public const uint Hit = 1, Step = 2;

    public string Group { get; init; } = "default";
    /// <summary>Key events: a part of the way, the event's type and its value.</summary>
    public (float At, uint Type, uint Value)[] Events { get; init; } = [];

    public BanAnimation Clip(Rig rig)
    {
        var frames = Math.Max(1, DurationMs / (DurationMs < SlowFrom ? QuickMs : SlowMs));
        var clip = new BanAnimation
        {
            Name = Name,
            DurationMs = (uint)DurationMs,
            Fps = (uint)(frames * 1000 / DurationMs),
            IsCyclic = Repeats,
            PcLoads = true,
            KeyframeTimes = [.. Enumerable.Range(0, frames + 1).Select(i => (uint)(i * DurationMs / frames))],
        };
        var poses = Enumerable.Range(0, frames + 1).Select(i => At(i / (float)frames)).ToArray();
        for (var bone = 0; bone < rig.Count; bone++)
        {
            var parent = rig[bone].Parent;
            var place = rig.LocalPlace(bone);
            var track = new BanBoneTrack
            {
                BoneName = rig[bone].Name,
                KeyframeCount = poses.Length,
                Rotations = new float[poses.Length * 4],
                Translations = new float[poses.Length * 3],
            };
            for (var i = 0; i < poses.Length; i++)
            {
                var turn = rig.LocalTurn(bone, poses[i].Turned(bone), parent < 0 ? Quaternion.Identity : poses[i].Turned(parent));
                turn.AsVector4().CopyTo(track.Rotations, i * 4);
                (parent < 0 ? place + poses[i].Shift : place).CopyTo(track.Translations, i * 3);
            }
            clip.Bones.Add(track);
        }
        return clip;
    }

    /// <summary>A way through postures, each held at its moment, eased between them.</summary>
    public static Func<float, Pose> Through(params (float At, Pose Pose)[] stops) => t =>
    {
        for (var i = 1; i < stops.Length; i++)
            if (t <= stops[i].At)
            {
                var part = (t - stops[i - 1].At) / Math.Max(0.0001f, stops[i].At - stops[i - 1].At);
                return Pose.Between(stops[i - 1].Pose, stops[i].Pose, Brush.Smooth(0, 1, part));
            }
        return stops[^1].Pose;
    };
}
