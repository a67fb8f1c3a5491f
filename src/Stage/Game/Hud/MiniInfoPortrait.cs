/*
 * Takes a still picture of the player's head and hands its texture to Ready. LateUpdate has Renew
 * build a figure when the old one is out of date, lets its pose settle, then calls Draw, which
 * renders once and gives the model up.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Draws the player's face once for each change of his looks.</summary>
[UpdateOrder(late: FrameOrder.Preview)]
public sealed class MiniInfoPortrait : FigureView
{
    const int TextureSize = 128;
    const float FieldOfView = 30, Distance = 6.5f, HeadRaise = 1, EyeRaise = 0.2f, NoBoneHeight = 16;

    /// <summary>Frames until a motion's pose is whole.</summary>
    const int SettleFrames = 3;

    ModelPicture? picture;
    int settle = -1;

    /// <summary>The world's light, which doesn't shine on the face.</summary>
    public Light? Sun { get; set; }

    /// <summary>Gets the picture; null when there is none.</summary>
    public Action<Texture?>? Ready { get; set; }

    protected override void LateUpdate()
    {
        if (IsOld)
            Renew();
        // −1 means idle. Renew's 3 counts to 2 in the same LateUpdate, then to 1 and 0, and the
        // picture is drawn three frames after Renew.
        if (settle >= 0 && settle-- == 0)
            Draw();
    }

    void Draw()
    {
        var isDrawn = picture!.Fit(TextureSize, TextureSize);
        if (isDrawn)
        {
            Aim();
            picture.Draw();
        }
        picture.SetModel(null);
        HudKit.Guard(() => Ready?.Invoke(isDrawn ? picture.Texture : null));
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        Ready = null;
        picture?.Dispose();
    }

    void Renew()
    {
        // Stops a countdown that still runs, so that Draw isn't reached when no figure can be
        // made.
        settle = -1;
        var model = MakeFigure("mini info portrait");
        if (model == null)
            return;
        picture ??= new("Mini info portrait", Sun) { Camera = { FieldOfView = FieldOfView, Near = 0.1f, Far = 100 } };
        picture.SetModel(model);
        settle = SettleFrames;
    }

    void Aim()
    {
        var model = picture!.Model;
        var head = model?.Skeleton?.Bones.GetValueOrDefault("Bip01 Head") is { Gone: false } bone
            ? bone.Transform.Position - picture.Stage
            : new Vector3(0, NoBoneHeight, 0);
        var at = head + new Vector3(0, HeadRaise, 0);
        // Without the bone the head counts as (0, 16, 0): the camera looks at (0, 17, 0) from (0,
        // 17.2, −6.5).
        picture.Look(at + new Vector3(0, EyeRaise, -Distance), at);
    }
}
