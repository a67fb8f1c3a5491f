using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Rays open around the icon of a rare item that the player has picked up.</summary>
public sealed class ZyrPickupEffectFeature : WorldFeature
{
    /// <summary>Share of the free height that lies above it.</summary>
    const float Above = 0.1f;

    /// <summary>The room that it claims: the icon with the brightest rays, in desktop pixels.</summary>
    const int Bright = 60, BrightInBox = (PickupEffect.BoxSize - Bright) / 2;

    SceneObject? place;
    Picture? rays, icon;
    double begun;
    int shown;

    public override void Tick(float deltaTime)
    {
        if (place is not { Gone: false, ActiveSelf: true })
            return;
        var picture = PickupEffect.PictureAt((int)((Clock.Time - begun) * 1000 / PickupEffect.FrameMs));
        if (picture < 0)
            place.ActiveSelf = false;
        else if (picture != shown)
            Show(picture);
    }

    protected override void Attached() => On(PickupEffect.Opcode, OnPickedUp);

    protected override void Detached()
    {
        if (place.Lives())
            place.Destroy();
        (place, rays, icon) = (null, null, null);
    }

    void OnPickedUp(Packet packet)
    {
        if (!PickupEffect.TryRead(packet, out var id) || World.Data?.Items?.Get(id) is not { } item || World.HudRoot is not { } hud)
            return;
        var scale = World.HudScale > 0 ? World.HudScale : 1;
        if (!place.Lives())
        {
            var claimed = PcLayoutBuilder.Place(hud, "Pickup effect", 0, 0, Bright, Bright, scale);
            ScreenSpace.Of(hud).Claim(ScreenPlace.Pickup, claimed);
            place = claimed.Owner;
            rays = BrenxTitleUi.Picture(claimed, "Rays", null, -BrightInBox, -BrightInBox, PickupEffect.BoxSize, PickupEffect.BoxSize, scale);
            icon = BrenxTitleUi.Picture(rays.Rect, "Icon", null, PickupEffect.IconInBox, PickupEffect.IconInBox, PickupEffect.IconSize, PickupEffect.IconSize, scale);
        }
        PcLayoutBuilder.Move((UiRect)place.Transform, MathF.Floor((BrenxUi.HudWidth(hud, scale) - PickupEffect.BoxSize) / 2) + BrightInBox,
            MathF.Floor((BrenxUi.HudHeight(hud, scale) - PickupEffect.BoxSize) * Above) + BrightInBox, Bright, Bright, scale);
        BrenxTitleUi.SetPicture(icon!, string.IsNullOrEmpty(item.IconPath) ? null : @"icon\" + item.IconPath);
        begun = Clock.Time;
        Show(PickupEffect.PictureAt(0));
        (place.ActiveSelf, place.Index) = (true, int.MaxValue);
    }

    void Show(int picture)
    {
        shown = picture;
        BrenxTitleUi.SetPicture(rays!, PickupEffect.Frame(picture));
    }
}
