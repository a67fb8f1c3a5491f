/*
 * Checks the camera's distance, turning, fading and shaking without a scene. Distance and lift are
 * static functions of their arguments. Turn, fade and shake keep state between calls: each is
 * started or set, then stepped or sampled with time until it ends, and the tests watch that end as
 * closely as the way there.
 */
using ZyrMobile.Effects;

namespace ZyrMobile.Tests.Core.Effects;

public sealed class CameraTests
{
    /// <summary>
    /// The distance stays within 10 and 150 when restoring, and 5500 caps it in the infinite case.
    /// NaN falls back to 40, since comparing it with the limits would let it through.
    /// </summary>
    [Theory]
    [InlineData(5, true, false, 10)]
    [InlineData(200, true, false, 150)]
    [InlineData(200, false, false, 200)]
    [InlineData(200, true, true, 200)]
    [InlineData(6000, true, true, 5500)]
    [InlineData(float.NaN, true, false, 40)]
    public void ZoomHasItsLimits(float distance, bool restore, bool infinite, float expected) =>
        Assert.Equal(expected, CameraDistance.Clamp(distance, restore, infinite));

    [Fact]
    public void LookingUpBringsTheCameraNearerAndBack()
    {
        // Looking up shortens 100 to about 72, but 30 is near enough to stay. Once the view is
        // level again, the second argument, the wished distance of 60, is back in use.
        Assert.Equal(72.2f, CameraDistance.InUse(100, 100, -0.45f, restore: true), 0.05f);
        Assert.Equal(30, CameraDistance.InUse(30, 30, -0.45f, restore: true));
        Assert.Equal(60, CameraDistance.InUse(20, 60, 0.3f, restore: true));
        Assert.Equal(34, CameraDistance.Wheel(40, CameraDistance.WheelNotch, restore: true, infinite: false));

        // From near one sees the face, of a rider the chest; from afar all alike.
        Assert.Equal((16.2f, 5f, 14.2f), (CameraLift.Lift(20, false, 10), MathF.Round(CameraLift.Lift(20, true, 10), 4), CameraLift.Lift(50, false, 150)));
    }

    [Fact]
    public void TurnsTakeTheShortWayAndEnd()
    {
        var turn = new CameraTurn();
        // From 0.1 to 6.2 the short way leads down through zero to 6.2 - Tau, about -0.083. The
        // angle Start returns must be used from there on.
        float yaw = turn.Start(0.1f, 0.5f, 6.2f, CameraTurn.TargetPitch, 60), pitch = 0.5f, least = yaw;
        // The limit of 100 only keeps a turn that fails to end from hanging the test.
        var steps = 0;
        for (; turn.Running && steps < 100; steps++)
        {
            turn.Step(ref yaw, ref pitch);
            least = Math.Min(least, yaw);
        }
        Assert.InRange(steps, 49, 52);
        Assert.Equal(6.2f - MathF.Tau, yaw, 0.0001f);
        // The lowest yaw is the last one, so the turn never went past its goal.
        Assert.Equal(yaw, least);
        Assert.Equal(CameraTurn.TargetPitch, pitch);

        // Something else has turned it beyond: it doesn't go round for ever.
        yaw = turn.Start(0, pitch, 1, CameraTurn.TargetPitch, 60) + 2;
        turn.Step(ref yaw, ref pitch);
        Assert.False(turn.Running);
    }

    [Fact]
    public void WhomItFollowsFadesOutAndIn()
    {
        var fade = new CameraFade();
        // Null means drawn as usual, without any fading.
        Assert.Null(fade.Drawn);
        fade.Set(CameraFade.Hides(-1));
        fade.Step(0.25f);
        // A fade lasts half a second: after 0.25 seconds half of 255 is left, cut to 127.
        Assert.Equal(127, fade.Drawn);
        fade.Step(0.3f);
        Assert.Equal(0, fade.Drawn);
        fade.Set(hidden: false);
        // An endless step must finish the fade instead of leaving a broken value.
        fade.Step(float.PositiveInfinity);
        Assert.Null(fade.Drawn);
    }

    [Fact]
    public void ShakesFadeAndEnd()
    {
        var shake = new CameraShake();
        shake.Start(20000, 0, 50, 0);
        // A shake lasting no time gives no offset, rather than dividing by zero.
        Assert.Equal(default, shake.At(0.1));
        shake.Start(20000, 1000, 50, 0);
        var (first, last) = (0f, 0f);
        for (var now = 0.05; now < 1; now += 0.05)
        {
            var off = shake.At(now);
            Assert.Equal(0, off.Z);
            // Durations are given in milliseconds but sampled in seconds. The bound shrinks as
            // time runs, from about 143 at the start to about 16 at 0.95.
            Assert.InRange(off.Length(), 0, 142 * (1.06f - (float)now));
            (first, last) = (Math.Max(first, now < 0.5 ? off.Length() : 0), off.Length());
        }
        Assert.True(first > 20 && last < 15);
        Assert.Equal(default, shake.At(1));
    }
}
