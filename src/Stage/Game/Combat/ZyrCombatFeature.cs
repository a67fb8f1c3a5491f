using ZyrMobile.Net;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows the fights that the server tells. Without it the answers are neutral.</summary>
public sealed class ZyrCombatFeature : WorldFeature
{
    static PkContext? pk;
    static IReadOnlyDictionary<uint, PkCharacter>? characters;

    /// <summary>Shows the box that asks a dead player; false when there is none.</summary>
    public static bool ShowRebirthBoxAgain() => false;
    public static void CloseRebirthBox() { }

    /// <summary>The world lends what it knows of everybody in sight.</summary>
    public static void BindPk(PkContext context, IReadOnlyDictionary<uint, PkCharacter> characters) =>
        (pk, ZyrCombatFeature.characters) = (context, characters);

    public static void UnbindPk(PkContext context)
    {
        if (pk == context)
            (pk, characters) = (null, null);
    }

    /// <summary>Somebody's guild, cape and owner.</summary>
    public static PkCharacter? PkRecord(uint uid) => characters?.GetValueOrDefault(uid);

    /// <summary>How a guild stands to the player's in the fortress war.</summary>
    public static int FortressRelation(uint guildId) => pk?.Relation(guildId) ?? PkContext.NoFortressWar;

    /// <summary>A cast of his plays a motion.</summary>
    public static bool InAttackState(uint uid) => false;
    public static bool CastsTeleport(uint uid) => false;
    /// <summary>His cast turns him.</summary>
    public static bool CastTurns(uint uid) => false;

    /// <summary>A scene's cast; null when it can't be shown.</summary>
    public static SkillCast? PlayScriptSkill(ZyrEntity? caster, ZyrEntity? target, string code) => null;
}
