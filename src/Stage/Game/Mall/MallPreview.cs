/*
 * Renders the player's model and his pets into a texture for a picture in the mall. Invalidate, or
 * an hour at which the look changes, marks the scene old; LateUpdate then starts Read, goes on
 * drawing the former stage until that task completes, and calls Rebuild, which gets the new
 * figures from the callbacks. Pointer events only set the yaw, which LateUpdate puts on the stage.
 * Exceptions thrown by the callbacks are caught and logged.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Mall;

/// <summary>Shows the player in what he tries on, with his pets beside him. A drag turns them.</summary>
[UpdateOrder(late: FrameOrder.Preview)]
public sealed class MallPreview : Component, IPointerDown, IDrag
{
    /// <summary>Pixels.</summary>
    public const int MaxTextureHeight = 512;

    const float Distance = 35, FieldOfView = 60, EyeHeight = 13;

    readonly List<ZyrSystemDeco> looks = [];
    Picture shown = null!;
    ModelPicture picture = null!;
    SceneObject? stage;
    Task? reading;
    bool isOld = true;
    /// <summary>
    /// The hour of the last rebuild, and the last hour compared with it; the second one limits the
    /// comparison to once a change of hour.
    /// </summary>
    int builtHour = -1, seenHour = -1;
    float yaw, yawAtPress;
    Vector2 pressAt;

    /// <summary>Reads ahead what the others will need.</summary>
    public Func<Task>? Read { get; set; }

    /// <summary>Makes the player as he looks at an hour.</summary>
    public Func<int, ZyrModel?>? Build { get; set; }

    /// <summary>Whether he looks otherwise at the second hour than at the first.</summary>
    public Func<int, int, bool>? LookChangesAt { get; set; }
    public Func<ZyrModel, SceneObject, List<ZyrSystemDeco>>? StartLooks { get; set; }
    public Func<List<(ZyrModel Pet, Vector3 Place)>>? BuildPets { get; set; }

    /// <summary>Has everybody made anew.</summary>
    public void Invalidate() => isOld = true;

    public void PointerDown(PointerEvent e) => (yawAtPress, pressAt) = (yaw, e.Position);

    // The whole width turns them once around.
    public void Drag(PointerEvent e)
    {
        // Under one pixel of width the drag is ignored, as the division needs a width. The turn
        // counts from the yaw at the press: in an area 200 pixels wide, 50 pixels to the right add
        // Tau / 4, a quarter turn.
        if (shown.Rect.ScreenArea.Width is >= 1 and var width)
            yaw = (yawAtPress + (e.Position.X - pressAt.X) / width * MathF.Tau) % MathF.Tau;
    }

    protected override void Made()
    {
        shown = Owner.Add<Picture>(static picture => picture.Color = default);
        // The world's light would change with the hour.
        picture = new("Mall preview", Scene.Current.Find("Sun")?.Get<Light>()) { Camera = { FieldOfView = FieldOfView, Near = 1 } };
    }

    protected override void LateUpdate()
    {
        var hour = ZyrVisualClock.Hour;
        if (hour != seenHour)
        {
            seenHour = hour;
            isOld |= stage.Lives() && ChangesBy(hour);
        }
        // An Invalidate during a read puts a new task in place of the pending one. Without a task
        // from Read, the completed one lets Rebuild run in this same frame.
        if (isOld)
            (isOld, reading) = (false, Try(Read, "") ?? Task.CompletedTask);
        // A failed read counts as completed, too, so the figures are built even if reading ahead
        // didn't succeed.
        if (reading is { IsCompleted: true })
        {
            reading = null;
            Rebuild(hour);
        }
        var isDrawn = stage.Lives() && picture.Fill(shown, MaxTextureHeight, MaxTextureHeight);
        // Without a picture it still takes the touches.
        (shown.IsEnabled, shown.Color, picture.Camera.IsEnabled) = (true, isDrawn ? Vector4.One : default, isDrawn);
        if (!isDrawn)
            return;
        stage!.ActiveSelf = true;
        picture.Update();
        stage.Transform.LocalRotation = Space.Turn(0, -yaw * 180 / MathF.PI, 0);
        picture.Look(new(0, EyeHeight, -Distance), new(0, EyeHeight, 0));
    }

    protected override void Disabled()
    {
        if (picture.Camera.Lives())
            picture.Camera.IsEnabled = false;
        if (stage.Lives())
            stage.ActiveSelf = false;
    }

    protected override void Destroyed()
    {
        DropLooks();
        picture.Dispose();
    }

    /// <summary>
    /// A failure counts as no change. As seenHour is already set, the question isn't repeated
    /// before the hour changes again.
    /// </summary>
    bool ChangesBy(int hour)
    {
        try
        {
            return LookChangesAt?.Invoke(builtHour, hour) == true;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] mall preview hour: {failure.Message}");
            return false;
        }
    }

    void Rebuild(int hour)
    {
        builtHour = hour;
        DropLooks();
        // Forgotten before Build is asked, so that LateUpdate draws nothing when no model comes
        // back.
        stage = null;
        var model = Try(() => Build?.Invoke(hour), "");
        if (model == null)
        {
            picture.SetModel(null);
            return;
        }
        stage = new SceneObject("Mall preview");
        Place(model, default);
        foreach (var (pet, place) in Try(BuildPets, " pets") ?? [])
            Place(pet, place);
        picture.SetModel(model, stage);
        looks.AddRange(Try(() => StartLooks?.Invoke(model, stage), " looks") ?? []);
        // Comes last, when the pets and the effects from StartLooks are there as well.
        picture.PutOnLayer(stage);
    }

    void Place(ZyrModel model, Vector3 place)
    {
        model.Owner.Attach(stage);
        // Keeps the scale, which the builders have set to the size of the body.
        model.Transform.SetLocal(place, Quaternion.Identity, model.Transform.LocalScale);
        model.Animator?.OnlyWhenVisible = false;
        model.Play(ZyrAnimationType.Stand, loop: true);
    }

    void DropLooks()
    {
        // Each look has its own Try, so one that fails doesn't keep the rest from being dropped.
        foreach (var look in looks)
            Try(() =>
            {
                look.Drop();
                return look;
            }, " looks");
        looks.Clear();
    }

    /// <summary>
    /// Null stands for a missing callback, a null result and an exception alike. Of an asynchronous
    /// callback it catches only what is thrown before the task is returned.
    /// </summary>
    static T? Try<T>(Func<T?>? make, string what) where T : class
    {
        try
        {
            return make?.Invoke();
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] mall preview{what}: {failure.Message}");
            return null;
        }
    }
}
