using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Trade;

/// <summary>Shows somebody as he looks now in a part of a window: head and shoulders, whatever his height.</summary>
[UpdateOrder(late: FrameOrder.Preview)]
public sealed class ExchangePortrait : FigureView
{
    const int MostPixels = 256;

    /// <summary>Frames until a motion's pose is whole.</summary>
    const int SettleFrames = 2;

    static readonly Vector3 lookAt = new(0, 9, 0), from = new(0, 9, -40);

    Picture shown = null!;
    ModelPicture? picture;
    int settle = -1;

    /// <param name="source">Null shows nobody.</param>
    public void Show(ZyrEntity? source)
    {
        Source = source;
        Invalidate();
    }

    protected override void Made()
    {
        base.Made();
        shown = Owner.Get<Picture>() ?? Owner.Add<Picture>();
        (shown.TakesTouches, shown.IsEnabled) = (false, false);
    }

    protected override void LateUpdate()
    {
        if (IsOld)
            Renew();
        if (picture == null)
            return;
        if (picture.Model.Lives())
            picture.Model.Owner.ActiveSelf = true;
        var fits = picture.Fill(shown, MostPixels, MostPixels);
        if (fits && settle >= 0 && settle-- == 0)
            Aim();
        // He shows as soon as he stands.
        shown.IsEnabled = picture.Camera.IsEnabled = fits && settle < 0;
        picture.Update();
    }

    protected override void Disabled() => picture?.Rest();

    protected override void Destroyed()
    {
        base.Destroyed();
        picture?.Dispose();
    }

    void Renew()
    {
        var model = MakeFigure("exchange portrait");
        // The world's light would change with the hour.
        if (model != null)
            picture ??= new("Exchange portrait", Scene.Current.Find("Sun")?.Get<Light>());
        picture?.SetModel(model);
        settle = SettleFrames;
    }

    void Aim()
    {
        var model = picture!.Model!;
        var head = model.Skeleton?.Bones.GetValueOrDefault("Bip01 Head") is { Gone: false } bone ? bone.Transform.Position.Y - picture.Stage.Y : 0;
        if (ExchangeProtocol.PortraitOffset(head, out var y, out var z))
            model.Transform.LocalPosition = picture.Stage + new Vector3(0, y, z);
        picture.Look(from, lookAt);
    }
}
