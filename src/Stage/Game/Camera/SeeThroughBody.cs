using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>One who fades while the camera is too close to him to see past him.</summary>
sealed class SeeThroughBody
{
    const int Opaque = 255;

    ZyrEntity? entity;
    ZyrModel? model;
    int shown = Opaque;

    /// <param name="alpha">0 to 255, for his body of this moment. Somebody else who was faded shows again.</param>
    public void Fade(ZyrEntity? who, int alpha)
    {
        var body = who is { Gone: false } ? who.Model : null;
        if (body != model)
            ShowAgain();
        if (alpha == shown || !body.Lives())
            return;
        (entity, model, shown) = (who, body, alpha);
        ZyrModelAlpha.Set(body, Math.Min(alpha / (float)Opaque, who!.Opacity));
    }

    public void ShowAgain()
    {
        if (shown != Opaque)
            ZyrModelAlpha.Set(model, entity is { Gone: false } && entity.Model == model ? entity.Opacity : 1);
        (entity, model, shown) = (null, null, Opaque);
    }
}
