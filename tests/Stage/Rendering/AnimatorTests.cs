/*
 * Drives a ZyrAnimator over a model with a single bone and checks poses, key events, bone turns,
 * sampling steps and speed. The constructor begins a fresh scene and writes the animator's events
 * into a list of strings. Clip makes one-second motions with a constant pose, and Run passes one
 * frame of a chosen length, so tests can compare exact positions and times.
 */
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Rendering;

/// <summary>
/// The scene and the clock are static, and xUnit doesn't run classes of one collection in parallel.
/// </summary>
[Collection("engine")]
public sealed class AnimatorTests
{
    const float Turned = 0.5f;

    readonly SceneObject bone, root;
    readonly ZyrAnimator animator;
    readonly List<string> told = [];

    public AnimatorTests()
    {
        Scene.Begin();
        root = new("model");
        // Rests at height 1 while the clips put it at 5, so a height of 5 proves that a clip has
        // posed it.
        bone = new("Spine_Base", root) { Transform = { LocalPosition = new(0, 1, 0) } };
        animator = root.Add<ZyrAnimator>();
        animator.Bones = new Dictionary<string, SceneObject> { [bone.Name] = bone };
        animator.MotionKey += (clip, type) => told.Add($"{clip.Name} {type}");
        animator.MotionEnded += clip => told.Add($"{clip.Name} ended");
    }

    [Fact]
    public void MotionsPoseTellAndEnd()
    {
        var hit = Clip("hit");
        animator.NoteKeys(hit, [new(100, 1, 0, 0), new(150, 3, 0, 0), new(900, 2, 0, 1)]);
        animator.PlayOnce(hit, 0, 0, 1);
        // No frame has passed yet: PlayOnce itself must set the first pose.
        Assert.Equal(new(0, 5, 0), bone.Transform.LocalPosition);
        Run(0.2f);
        // At 200 ms the key at 150 has passed too, but its type 3 is not told.
        Assert.Equal(["hit 1"], told);
        Run(1);
        Assert.Equal(["hit 1", "hit 2", "hit ended"], told);
        Run(0.1f);
        Assert.Null(animator.Clip);

        // Clips of the old kind are never played.
        var old = Clip("old");
        old.PcLoads = false;
        animator.Play(old, true);
        Assert.False(animator.IsPlaying(old));

        // Time stands still for the frozen, but what happens still happens.
        animator.Play(Clip("walk"), true);
        animator.Frozen = true;
        bone.Transform.LocalPosition = default;
        Run(0.3f);
        Assert.Equal(default, bone.Transform.LocalPosition);
        Assert.InRange(animator.TimeMs, 299, 301);
    }

    [Fact]
    public void ATurnStaysAboveTheMotionsAndLeavesNoTrace()
    {
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, Turned);
        animator.SetBoneTurn(bone.Name, turn);
        animator.Play(Clip("stand"), true);
        Run(0.1f);
        Run(0.1f);
        // The clip's own rotation is identity, so only the turn remains. If it added up over the
        // two frames, the angle would be 1 and the dot product cos(0.25) = 0.97.
        Assert.InRange(Quaternion.Dot(turn, bone.Transform.LocalRotation), 0.9999f, 1.0001f);
        animator.SetBoneTurn(bone.Name, Quaternion.Identity);
        Run(0.1f);
        Assert.Equal(Quaternion.Identity, bone.Transform.LocalRotation);

        // Whoever stopped keeps his last pose.
        animator.SetBoneTurn(bone.Name, turn);
        Run(0.1f);
        animator.StopAll();
        animator.SetBoneTurn(bone.Name, Quaternion.Identity);
        Assert.Equal(new(0, 5, 0), bone.Transform.LocalPosition);
    }

    [Fact]
    public void FastMotionsAreSampledInSmallSteps()
    {
        var steps = new List<int>();
        animator.Sampler = steps.Add;
        animator.Play(Clip("slash"), true);
        Run(0.05f);
        // 50 ms are split into steps of at most 17 ms, with the rest in the last.
        Assert.Equal([17, 17, 16], steps);
        animator.Sampler = static _ => throw new InvalidOperationException("practice");
        Run(0.05f);
        // A sampler that throws is dropped, and its exception doesn't leave the frame.
        Assert.Null(animator.Sampler);
    }

    [Theory]
    [InlineData(60)]
    [InlineData(144)]
    [InlineData(360)]
    public void SlowedMotionsTakeAsLongOnAnyScreen(int framesPerSecond)
    {
        animator.Speed = 0.5f;
        foreach (var sampler in (Action<int>?[])[null, static _ => { }])
        {
            animator.Sampler = sampler;
            animator.Play(Clip("slash"), loop: false);
            for (var i = 0; i < framesPerSecond; i++)
                Run(1f / framesPerSecond);
            // Fractions must be kept between frames: at 360 frames a second a step is 1.39 ms, and
            // cutting it to 1 would end at 360 instead of 500.
            Assert.InRange(animator.TimeMs, 499, 501);
        }
    }

    static BanAnimation Clip(string name)
    {
        var clip = new BanAnimation { Name = name, DurationMs = 1000, PcLoads = true, KeyframeTimes = [0, 1000] };
        clip.Bones.Add(new() { BoneName = "Spine_Base", KeyframeCount = 2, Rotations = [0, 0, 0, 1, 0, 0, 0, 1], Translations = [0, 5, 0, 0, 5, 0] });
        return clip;
    }

    static void Run(float seconds)
    {
        Clock.NextFrame(seconds);
        Scene.Current.Update();
        Scene.Current.LateUpdate();
    }
}
