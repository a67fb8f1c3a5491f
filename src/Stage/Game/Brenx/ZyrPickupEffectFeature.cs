using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Rays open around the icon of a rare item that the player has picked up.</summary>
public sealed class ZyrPickupEffectFeature : WorldFeature
{
    /// <summary>Share of the free height that lies above it.</summary>
    const float Above = 0.1f;

    Picture? rays, icon;
    double begun;
    int shown;

    public override void Tick(float deltaTime)
    {
        if (!rays.Lives() || !rays.Owner.ActiveSelf)
            return;
        var picture = PickupEffect.PictureAt((int)((Clock.Time - begun) * 1000 / PickupEffect.FrameMs));
        if (picture < 0)
            rays.Owner.ActiveSelf = false;
        else if (picture != shown)
            Show(picture);
    }

    protected override void Attached() => On(PickupEffect.Opcode, OnPickedUp);

    protected override void Detached()
    {
        if (rays.Lives())
            rays.Owner.Destroy();
        (rays, icon) = (null, null);
    }

    void OnPickedUp(Packet packet)
    {
        if (!PickupEffect.TryRead(packet, out var id) || World.Data?.Items?.Get(id) is not { } item || World.HudRoot is not { } hud)
            return;
        var scale = World.HudScale > 0 ? World.HudScale : 1;
        if (!rays.Lives())
        {
            rays = BrenxTitleUi.Picture(hud, "Pickup effect", null, 0, 0, PickupEffect.BoxSize, PickupEffect.BoxSize, scale);
            icon = BrenxTitleUi.Picture(rays.Rect, "Icon", null, PickupEffect.IconInBox, PickupEffect.IconInBox, PickupEffect.IconSize, PickupEffect.IconSize, scale);
        }
        PcLayoutBuilder.Move(rays.Rect, MathF.Floor((BrenxUi.HudWidth(hud, scale) - PickupEffect.BoxSize) / 2),
            MathF.Floor((BrenxUi.HudHeight(hud, scale) - PickupEffect.BoxSize) * Above), PickupEffect.BoxSize, PickupEffect.BoxSize, scale);
        BrenxTitleUi.SetPicture(icon!, string.IsNullOrEmpty(item.IconPath) ? null : @"icon\" + item.IconPath);
        begun = Clock.Time;
        Show(PickupEffect.PictureAt(0));
        (rays.Owner.ActiveSelf, rays.Owner.Index) = (true, int.MaxValue);
    }

    void Show(int picture)
    {
        shown = picture;
        BrenxTitleUi.SetPicture(rays!, PickupEffect.Frame(picture));
    }
}
