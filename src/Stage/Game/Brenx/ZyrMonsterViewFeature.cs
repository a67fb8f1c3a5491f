using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Has the target window show some monsters as structures, as the server lists them.</summary>
public sealed class ZyrMonsterViewFeature : WorldFeature
{
    readonly HashSet<uint> listed = [];

    protected override void Attached()
    {
        On(MonsterViewProtocol.Opcode, packet => MonsterViewProtocol.TryRead(packet, listed));
        if (World.HudRoot is not { } hud || TargetWindowRef.Of(hud) is not { } window)
            return;
        Listen(() => window.StructureLook = entity => entity.Kind == SpawnKind.Monster && listed.Contains(entity.RefObjId), () => window.StructureLook = null);
    }
}
