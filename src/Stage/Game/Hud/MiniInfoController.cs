using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Net;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Keeps the player's own panel in step: stats, points, marks for killed players, berserk orbs and portrait. The world
/// makes it after the HUD and the buffs.
/// </summary>
public sealed partial class MiniInfoController
{
    public MiniInfoController(PlayerMiniInfo info, ZyrBuffs buffs) => Info = info;

    /// <summary>Orbs that show now, 0 to 5.</summary>
    public static byte OrbsShown { get; private set; }

    /// <summary>Selects somebody as the player's target.</summary>
    public Action<ZyrEntity?>? SelectTarget { get; set; }

    /// <summary>Text and colour of a system message.</summary>
    public Action<string, uint>? SystemLine { get; set; }

    PlayerMiniInfo Info { get; }

    /// <summary>Begins to follow the world, after all features did.</summary>
    public void Attach(WorldServices world, PacketRouter? router) { }
    public void Detach() => OrbsShown = 0;

    /// <summary>Takes over a character that entered the world or arrived after a teleport.</summary>
    public void CharacterLoaded() { }
    public void SetStats(CharacterStats? stats) { }

    /// <param name="level">The player's level after the gain.</param>
    public void ExpGained(ExpGain gain, byte level) { }

    /// <summary>Releases an entity's orbs before it goes.</summary>
    public void EntityLeaving(ZyrEntity entity, bool worldClearing) { }

    /// <summary>Shows the player's face, again after each change of looks.</summary>
    public void ShowPortrait(SceneObject host, ZyrEntity player, Func<ZyrEntity, ZyrModel?> build, Light? sun) { }

    /// <summary>Once a frame.</summary>
    public void Tick() => Info.Tick(hpWarning: false, mpWarning: false, warningSound: false);
}
