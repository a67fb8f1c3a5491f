using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Draws the player's face once for each change of his looks.</summary>
[UpdateOrder(late: LateOrder.Preview)]
public sealed class MiniInfoPortrait : Component
{
    const int TextureSize = 128;
    const float FieldOfView = 30, Distance = 6.5f, HeadRaise = 1, EyeRaise = 0.2f, NoBoneHeight = 16;

    /// <summary>Frames until a motion's pose is whole.</summary>
    const int SettleFrames = 3;

    ModelPicture? picture;
    bool isOld = true;
    int settle = -1;

    public ZyrEntity? Source { get; set; }
    public Func<ZyrEntity, ZyrModel?>? Build { get; set; }

    /// <summary>The world's light, which doesn't shine on the face.</summary>
    public Light? Sun { get; set; }

    /// <summary>Gets the picture; null when there is none.</summary>
    public Action<Texture?>? Ready { get; set; }

    /// <summary>Draws the face anew.</summary>
    public void Invalidate() => isOld = true;

    protected override void Made() => ZyrEntity.ModelReplaced += OnModelReplaced;

    protected override void LateUpdate()
    {
        if (isOld)
            Renew();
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
        ZyrEntity.ModelReplaced -= OnModelReplaced;
        Ready = null;
        picture?.Dispose();
    }

    void Renew()
    {
        (isOld, settle) = (false, -1);
        ZyrModel? model = null;
        try
        {
            model = Source.Lives() ? Build?.Invoke(Source) : null;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] mini info portrait: {failure.Message}");
        }
        if (model == null)
            return;
        picture ??= new("Mini info portrait", Sun) { Camera = { FieldOfView = FieldOfView, Near = 0.1f, Far = 100 } };
        picture.SetModel(model);
        model.Play(ZyrAnimationType.Stand, loop: true);
        settle = SettleFrames;
    }

    void Aim()
    {
        var model = picture!.Model;
        var head = model?.Skeleton?.Bones.GetValueOrDefault("Bip01 Head") is { Gone: false } bone
            ? bone.Transform.Position - picture.Stage
            : new Vector3(0, NoBoneHeight, 0);
        var at = head + new Vector3(0, HeadRaise, 0);
        picture.Look(at + new Vector3(0, EyeRaise, -Distance), at);
    }

    void OnModelReplaced(ZyrEntity entity) => isOld |= entity == Source;
}
