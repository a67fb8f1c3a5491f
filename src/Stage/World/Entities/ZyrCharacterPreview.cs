using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.World;

/// <summary>Shows somebody on a picture of a window, where he can be turned.</summary>
[UpdateOrder(late: FrameOrder.Preview)]
public sealed class ZyrCharacterPreview : FigureView
{
    const int MostPixels = 512;

    /// <summary>Degrees a second while a button is held.</summary>
    internal const float TurnSpeed = 85.943672f;

    static readonly Vector3 lookAt = new(0, 9, 0), from = new(0, 9, -40);

    Picture shown = null!;
    ModelPicture picture = null!;
    float yaw;

    public PcHoldButton? TurnLeft { get; set; }
    public PcHoldButton? TurnRight { get; set; }

    public void ResetTurn() => yaw = 0;

    protected override void Made()
    {
        base.Made();
        shown = Owner.Get<Picture>() ?? Owner.Add<Picture>();
        (shown.TakesTouches, shown.IsEnabled) = (false, false);
        // The world's light would change with the hour.
        picture = new("Character preview", Scene.Current.Find("Sun")?.Get<Light>());
    }

    protected override void LateUpdate()
    {
        if (IsOld)
            Renew();
        if (picture.Model.Lives())
            picture.Model.Owner.ActiveSelf = true;
        picture.Camera.IsEnabled = picture.Fill(shown, MostPixels, MostPixels);
        if (!picture.Camera.IsEnabled)
            return;
        picture.Update();
        var held = (TurnRight is { Held: true } ? 1 : 0) - (TurnLeft is { Held: true } ? 1 : 0);
        yaw += held * TurnSpeed * Clock.UnscaledDelta;
        picture.Model!.Transform.LocalRotation = Space.Turn(0, -yaw, 0);
        picture.Look(from, lookAt);
    }

    protected override void Disabled() => picture.Rest();

    protected override void Destroyed()
    {
        base.Destroyed();
        picture.Dispose();
    }

    void Renew()
    {
        var model = MakeFigure("character preview");
        if (model != null)
        {
            model.Transform.LocalScale = new(BodyShape.Height(Source!.BodyScale));
            ZyrBodyShape.ApplyVolume(model, Source.BodyScale);
        }
        picture.SetModel(model);
    }
}
