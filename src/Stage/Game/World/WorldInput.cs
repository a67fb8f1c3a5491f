using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Taps on the world, the pointer over it, and keys.</summary>
public sealed partial class WorldInput : IDisposable
{
    readonly GameData data;
    readonly WorldServices services;
    readonly WorldLand land;
    readonly PvpSides sides;
    readonly Targeting targeting;
    readonly PlayerWalk walk;
    readonly PlayerActions actions;
    readonly Myself my;
    readonly ZyrHud hud;
    readonly ZyrCameraRig rig;
    readonly Camera camera;

    /// <summary>An open window holds the player's actions back.</summary>
    readonly Func<bool> isHeld;
    readonly HiddenInterface hidden;
    readonly ZyrPointerHover hover;

    public WorldInput(GameData data, WorldServices services, WorldLand land, PvpSides sides, Targeting targeting, PlayerWalk walk,
        PlayerActions actions, Myself my, ZyrHud hud, ZyrCameraRig rig, Camera camera, HiddenInterface hidden, Func<bool> isHeld)
    {
        (this.data, this.services, this.land, this.sides, this.targeting, this.walk) = (data, services, land, sides, targeting, walk);
        (this.actions, this.my, this.hud, this.rig, this.camera, this.hidden, this.isHeld) = (actions, my, hud, rig, camera, hidden, isHeld);
        hover = new(UnderPointer, CursorFor);
        rig.Tapped += OnTapped;
        rig.DoubleTapped += OnDoubleTapped;
        rig.LongPressed += OnLongPressed;
        rig.Pressed += OnPressed;
    }

    public void TickHover() => hover.Tick();

    public void Dispose()
    {
        hover.End();
        ZyrDropItem.ViewKeyHeld = false;
        if (!rig.Lives())
            return;
        rig.Tapped -= OnTapped;
        rig.DoubleTapped -= OnDoubleTapped;
        rig.LongPressed -= OnLongPressed;
        rig.Pressed -= OnPressed;
    }

    ZyrEntity? UnderPointer(Vector2 screen) => my.Figure.Lives() && camera.Lives() ? EntityAt(screen, out _, out _) : null;

    /// <summary>What a tap would do to whoever is under the pointer.</summary>
    HoverPick CursorFor(ZyrEntity? entity) => entity == null ? new(HoverCursorRules.Arrow, false) : entity.Kind switch
    {
        SpawnKind.Player => new(HoverCursorRules.Player(sides.Rules, sides.PkPlayer(entity.UniqueId), entity.StallTitle != null, forced: false), true),
        SpawnKind.Monster => new(HoverCursorRules.Monster(my.JobState, data.GetObject(entity.RefObjId)?.Type ?? default), true),
        SpawnKind.Npc => new(HoverCursorRules.Npc, true),
        SpawnKind.Cos => new(HoverCursorRules.Cos(sides.Rules, sides.PkCos(entity), sides.IsMyPet(entity), forced: false), true),
        SpawnKind.Item => new(HoverCursorRules.Item(rig is { Holding: true }), false),
        SpawnKind.Portal => new(HoverCursorRules.Gate, false),
        SpawnKind.Guard or SpawnKind.Structure => sides.HoverFortress(entity),
        _ => new(HoverCursorRules.Keep, false),
    };
}
