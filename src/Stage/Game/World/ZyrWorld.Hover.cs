using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What a tap would do to whoever is under the pointer.
public sealed partial class ZyrWorld
{
    ZyrPointerHover Hover => field ??= new(HoverEntityAt, HoverPickOf);

    void OnWorldPressed(Vector2 screen)
    {
        if (player.Lives())
            Hover.Pressed(screen);
    }

    ZyrEntity? HoverEntityAt(Vector2 screen) => player.Lives() && camera.Lives() ? EntityAt(screen, out _, out _) : null;

    HoverPick HoverPickOf(ZyrEntity? entity)
    {
        if (entity == null)
            return new(HoverCursorRules.Arrow, false);
        PkSelf();
        return entity.Kind switch
        {
            SpawnKind.Player => new(HoverCursorRules.Player(pk, PkPlayer(entity.UniqueId), entity.StallTitle != null, forced: false), true),
            SpawnKind.Monster => new(HoverCursorRules.Monster(myJobState, data.GetObject(entity.RefObjId)?.Type ?? default), true),
            SpawnKind.Npc => new(HoverCursorRules.Npc, true),
            SpawnKind.Cos => new(HoverCursorRules.Cos(pk, PkCos(entity), IsMyPet(entity), forced: false), true),
            SpawnKind.Item => new(HoverCursorRules.Item(rig is { Holding: true }), false),
            SpawnKind.Portal => new(HoverCursorRules.Gate, false),
            SpawnKind.Guard or SpawnKind.Structure => HoverFortress(entity),
            _ => new(HoverCursorRules.Keep, false),
        };
    }
}
