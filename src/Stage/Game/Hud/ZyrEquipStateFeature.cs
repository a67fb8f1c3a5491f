using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A figure beside the map that shows which of the player's equipment is worn down or broken. Sizes are HUD units.</summary>
public sealed class ZyrEquipStateFeature : WorldFeature
{
    const string Background = @"interface\ifcommon\com_re_avatar.ddj";
    const int Width = 68, Height = 96, FromRight = 184, FromTop = 123;

    readonly EquipState[] states = new EquipState[EquipStateRules.Slots];
    readonly UiRect[] parts = new UiRect[EquipStateRules.Slots];
    UiRect? root, background;
    float scale = 1, mapScale;
    int shownChanges = -1;
    bool isAny;

    public override void Tick(float deltaTime)
    {
        if (root == null || World.Inventory is not { } inventory)
            return;
        if (mapScale != ZyrMinimap.Scale)
            Place();
        if (shownChanges == inventory.Changes)
            return;
        shownChanges = inventory.Changes;
        Show(inventory);
    }

    void Show(Inventory inventory)
    {
        isAny = EquipStateRules.Compute(slot => inventory.Slots.GetValueOrDefault((byte)slot), states);
        for (var slot = 0; slot < parts.Length; slot++)
            HudKit.SetPicture(parts[slot], EquipStateRules.Picture(slot, states[slot]));
        HudKit.SetPicture(background, isAny ? Background : null);
    }

    protected override void Attached()
    {
        if (World.HudRoot is not { } hud)
            return;
        scale = World.HudScale;
        var root = this.root = ZyrUi.Rect(hud, "Equip state");
        background = ZyrUi.Fill(ZyrUi.Rect(root, "Background"));
        for (var slot = 0; slot < parts.Length; slot++)
            parts[slot] = ZyrUi.Fill(ZyrUi.Rect(root, $"Part {slot}"));
        Place();
        ScreenSpace.Of(hud).Claim(ScreenPlace.Equipment, root, () => isAny ? root.Size : default);
    }

    protected override void Detached()
    {
        root?.Owner.Destroy();
        (root, shownChanges) = (null, -1);
    }

    void Place()
    {
        mapScale = ZyrMinimap.Scale;
        root!.Hang(Vector2.One, HudKit.Snap(new(-FromRight * scale, -FromTop * mapScale)), HudKit.Snap(new Vector2(Width, Height) * scale));
    }
}
