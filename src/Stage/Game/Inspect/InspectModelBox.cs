using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows a person in a window. A drag turns him.</summary>
[UpdateOrder(late: FrameOrder.Preview)]
public sealed class InspectModelBox : Component, IPointerDown, IDrag
{
    const int MaxTextureSide = 512;

    Picture shown = null!;
    ModelPicture picture = null!;
    float yaw, yawAtPress;
    Vector2 pressAt;

    public bool HasModel => picture.Model.Lives();

    /// <param name="build">Null, or without a result, shows nobody.</param>
    public void Show(Func<ZyrModel?>? build)
    {
        ZyrModel? model = null;
        try
        {
            model = build?.Invoke();
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] inspect model: {failure.Message}");
        }
        picture.SetModel(model);
        yaw = InspectProtocol.ModelYaw;
        model?.Play(ZyrAnimationType.Stand, loop: true);
    }

    public void Clear() => Show(null);

    public void PointerDown(PointerEvent e) => (yawAtPress, pressAt) = (yaw, e.Position);

    public void Drag(PointerEvent e) =>
        yaw = InspectProtocol.DragYaw(yawAtPress, e.Position.X - pressAt.X, shown.Rect.ScreenArea.Width);

    protected override void Made()
    {
        shown = Owner.Add<Picture>(static picture => picture.Color = default);
        picture = new("Inspect model", null)
        {
            Camera = { FieldOfView = InspectProtocol.ModelFieldOfView, Near = InspectProtocol.ModelNearPlane, Far = InspectProtocol.ModelFarPlane },
        };
    }

    protected override void LateUpdate()
    {
        var isDrawn = IsWhollyOnScreen() && picture.Fill(shown, MaxTextureSide, MaxTextureSide);
        // Without a person it still takes the touches.
        (shown.IsEnabled, shown.Color, picture.Camera.IsEnabled) = (true, isDrawn ? Vector4.One : default, isDrawn);
        if (!isDrawn)
            return;
        picture.Update();
        var model = picture.Model!.Transform;
        model.SetLocal(picture.Stage, Space.Turn(0, -yaw * 180 / MathF.PI, 0), model.LocalScale);
        InspectProtocol.ModelEye(out var x, out var y, out var z);
        picture.Look(new(x, y, z), new(0, y, 0));
    }

    protected override void Disabled()
    {
        if (picture.Camera.Lives())
            picture.Camera.IsEnabled = false;
    }

    protected override void Destroyed() => picture.Dispose();

    bool IsWhollyOnScreen()
    {
        var (area, screen) = (shown.Rect.ScreenArea, Canvas.ScreenSize);
        return InspectProtocol.ModelDrawn(Whole(area.Left), Whole(screen.Y - area.Top), Whole(area.Width), Whole(area.Height), Whole(screen.X), Whole(screen.Y));

        static int Whole(float pixels) => (int)MathF.Round(pixels);
    }
}
