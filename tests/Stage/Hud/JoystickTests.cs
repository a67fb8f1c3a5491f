/*
 * Plays the on-screen stick with a scripted mouse, first on a phone, then with the ground a mouse
 * may use around it. A press goes on from Press through the moves to Release, and the stick's
 * value, lock and knob are read in between. The steps of the first test build on each other: the
 * number of rides and the lock carry over from one gesture to the next.
 */
namespace ZyrMobile.Tests.Stage.Hud;

[Collection("engine")]
public sealed class JoystickTests
{
    [Fact]
    public void AStickSteersLocksAndRides()
    {
        using var stage = new HudStage(phone: true);
        var stick = stage.Hud.Joystick!;
        var rides = 0;
        stick.MountTapped = () => rides++;
        // Sizes of the stick are scaled by the screen's height over 810, here about 0.89, so the
        // middle lies at a height of 180 - 35 * 0.89, about 148.9.
        var (middle, unit) = (stick.Base.ScreenArea.Center, 720 / 810f);
        Assert.Equal(new Vector2(180, 180 - 35 * unit), middle);

        // A short tap rides, a long one doesn't.
        stage.Drag(middle);
        Press(middle);
        stage.Host.Frame(0.6f);
        Release(middle);
        Assert.Equal(1, rides);

        Press(middle);
        // Ten pixels are too few to steer. At (30, 40) the value already has full length, 50 / 50,
        // and farther out only the knob follows, up to 85.8 units or about 76 pixels.
        Move(middle + new Vector2(10, 0));
        Assert.Equal(Vector2.Zero, stick.Value);
        Move(middle + new Vector2(30, 40));
        Assert.Equal(new Vector2(0.6f, 0.8f), Round(stick.Value));
        Move(middle + new Vector2(300, 400));
        Assert.Equal(Round(new Vector2(0.6f, 0.8f) * 85.8f * unit), Round(stick.Knob.AnchoredPosition));
        // Upwards the lock shows; back from it nothing is locked.
        Move(middle + new Vector2(0, 212) * unit);
        Assert.True(Part("Disc").IsEnabled);
        Move(middle + new Vector2(0, 100) * unit);
        Assert.Equal((false, true), (Part("Disc").IsEnabled, Part("Dashed").IsEnabled));
        Release(middle);
        Assert.Equal((false, Vector2.Zero), (stick.Locked, stick.Value));
        // Nobody runs on because the window lost the focus.
        Press(middle);
        Move(middle + new Vector2(0, 212) * unit);
        stage.Host.Window.Script.LoseFocus();
        stage.Frames();
        Assert.Equal((false, Vector2.Zero), (stick.Locked, stick.Value));
        // Comes after the check, as the lost focus alone must have stopped the stick; it ends the
        // press for the next gesture.
        Release(middle);

        var spot = middle + new Vector2(0, 212) * unit;
        stage.Drag(middle, middle + new Vector2(0, 50), spot);
        // Locked, the knob is hidden and the stick's own value is zero, though the lock is on.
        Assert.Equal((true, Vector2.Zero, false), (stick.Locked, stick.Value, stick.Knob.Owner.IsActive));
        // The locked spot takes the stick back, and a tap that unlocks doesn't ride.
        stage.Drag(spot);
        Assert.Equal((false, true, 1), (stick.Locked, stick.Knob.Owner.IsActive, rides));
        stage.Drag(middle, middle + new Vector2(0, 50), middle + new Vector2(50, 0));
        Assert.Equal(Vector2.Zero, stick.Value);

        SpritePicture Part(string name) => stick.Base.Owner.Find("AutoRunSpot")!.Find(name)!.Get<SpritePicture>()!;
        void Press(Vector2 at) => Mouse(at, down: true);
        void Release(Vector2 at) => Mouse(at, down: false);

        void Mouse(Vector2 at, bool down)
        {
            stage.Host.Window.Script.MouseButton(at, down);
            stage.Frames();
        }

        void Move(Vector2 at)
        {
            stage.Host.Window.Script.MoveMouse(at);
            stage.Frames();
        }

        // Floats are compared exactly, so both sides are rounded to three places first.
        static Vector2 Round(Vector2 v) => new(MathF.Round(v.X, 3), MathF.Round(v.Y, 3));
    }

    [Fact]
    public void AMouseHasTheGroundAroundTheStick()
    {
        using var stage = new HudStage();
        var (middle, unit) = (stage.Hud.Joystick!.Base.ScreenArea.Center, 720 / 810f);
        // The zone ends between 100 and 110 units from the middle, about 89 and 98 pixels.
        Assert.Equal("JoystickZone", UiInput.TopAt(middle + new Vector2(100 * unit, 0))?.Object.Name);
        Assert.Null(UiInput.TopAt(middle + new Vector2(110 * unit, 0)));
    }
}
