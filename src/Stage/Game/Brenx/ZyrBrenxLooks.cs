using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>What a server's own rules take away from how people look.</summary>
public static class ZyrBrenxLooks
{
    /// <summary>Skills show no effects.</summary>
    public static bool SkillEffectsOff => false;

    public static bool DecoEffectAllowed(ZyrEntity? owner) => !(SkillEffectsOff && owner.Lives()) && ZyrOptions.EffectAllowed(owner);

    /// <param name="mineOrMonster">They belong to the player or a monster.</param>
    public static bool DecoEffectAllowed(bool mineOrMonster) => !SkillEffectsOff && ZyrOptions.EffectAllowed(mineOrMonster);
}
