using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Whom the player fights, as the rules between players see it.
public sealed partial class ZyrCombatFeature
{
    const int MaxCastTargets = 64;

    static PkContext? pk;
    static IReadOnlyDictionary<uint, PkCharacter>? characters;

    readonly List<Hit> myHits = new(16);
    uint myCastId;

    /// <summary>The world lends what it knows of everybody in sight.</summary>
    public static void BindPk(PkContext context, IReadOnlyDictionary<uint, PkCharacter> characters)
    {
        (pk, ZyrCombatFeature.characters) = (context, characters);
    }

    public static void UnbindPk(PkContext context)
    {
        if (pk == context)
            (pk, characters) = (null, null);
    }

    /// <summary>Somebody's guild, cape and owner.</summary>
    public static PkCharacter? PkRecord(uint uid) => characters?.GetValueOrDefault(uid);

    /// <summary>How a guild stands to the player's in the fortress war.</summary>
    public static int FortressRelation(uint guildId) => pk?.Relation(guildId) ?? PkContext.NoFortressWar;

    /// <summary>Each of those whom the player's cast hits once.</summary>
    void NoteHits(SkillAction action)
    {
        foreach (var hit in action.Hits)
            if (hit.TargetUid != 0 && myHits.Count < MaxCastTargets && !myHits.Exists(noted => noted.TargetUid == hit.TargetUid))
                myHits.Add(hit);
    }

    void Engage(SkillCast cast, SkillInfo? skill, SkillAction action)
    {
        World.RaiseMyCastKept(action.SkillId, cast.TargetUid);
        if (pk == null)
            return;
        NoteHits(action);
        if (PkEngagement.CastPlayer(cast.TargetUid, myHits, IsPlayerInView) is not 0 and var uid)
            PkEngagement.Engage(pk, SkillUseRules.IsOffensive(skill), IsMine(uid) ? World.Me?.Name : PkRecord(uid)?.Name);
    }

    bool IsPlayerInView(uint uid) => IsMine(uid) || PkRecord(uid) is { IsPlayer: true } && World.Find(uid) != null;

    string? NameOf(ZyrEntity entity) => entity == World.Player ? World.Me?.Name : PkRecord(entity.UniqueId)?.Name ?? entity.Name;

    /// <summary>A war of the player's guild ends, and is still among its wars: to fight on would be a crime.</summary>
    public static void LeaveWar() => current?.StopFightingEnemies();

    void StopFightingEnemies()
    {
        if (pk == null || characters == null)
            return;
        var engaged = PkEngagement.FindEngaged(pk, characters.Values);
        if (PkEngagement.CancelsOnWarEnd(pk, World.Player is { InBattleStance: true }, engaged, uid => IsMine(uid) ? pk.Me : PkRecord(uid)))
            World.Send(CombatProtocol.CancelAction());
    }
}
