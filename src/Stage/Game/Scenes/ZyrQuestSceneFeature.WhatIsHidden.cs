using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What isn't seen while a scene plays: the interface, the player, his pets, and other players where the script wants it.
public sealed partial class ZyrQuestSceneFeature
{
    GroupAlpha? hud;
    float hudAlpha;
    bool hudTouches;

    void HideInterface()
    {
        if (World.HudRoot is not { } root)
            return;
        hud = root.Owner.Get<GroupAlpha>() ?? root.Owner.Add<GroupAlpha>();
        (hudAlpha, hudTouches) = (hud.Alpha, hud.TakesTouches);
        (hud.Alpha, hud.TakesTouches) = (0, false);
    }

    void HidePeople(bool otherPlayers)
    {
        World.Player?.Hide(HiddenBy.Scene, true);
        // Whoever comes into sight later is seen.
        foreach (var entity in World.Entities)
            if (entity != World.Player && !actors.Has(entity) && (otherPlayers && entity.Kind == SpawnKind.Player || pets()?.IsMine(entity.UniqueId) == true))
                entity.Hide(HiddenBy.Scene, true);
    }

    void ShowAgain()
    {
        foreach (var entity in World.Entities)
            entity.Hide(HiddenBy.Scene, false);
        if (World.Player is { } me && me.Lives())
            me.Hide(HiddenBy.Scene, false);
        if (hud.Lives())
            (hud.Alpha, hud.TakesTouches) = (hudAlpha, hudTouches);
        hud = null;
    }
}
