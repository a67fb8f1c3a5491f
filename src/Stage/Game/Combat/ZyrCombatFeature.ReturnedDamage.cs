/*
 * Shows damage that comes back to its dealer, and the blows of hawks. OnReturned sorts a packet by
 * kind into bare figures, the hits of a skill or the hits of a skill object; the last two take
 * their effect rows from RowsOf. OnHawkAttack only starts a hawk's attack, while the result is
 * shown by ShowHawkHit, which Attached hands to ZyrHawk.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Damage that comes back to whoever dealt it, and that of hawks.
public sealed partial class ZyrCombatFeature
{
    const string BloodExplosionSet = "SKILL_EU_WARLOCK_BLOODA_EXPLOSION_A";

    void OnDamageNumber(Packet packet)
    {
        if (CombatProtocol.ReadDamageNumber(packet, out var uid, out var damage))
            fx.ShowDamageNumber(World.Find(uid), damage);
    }

    void OnReturned(Packet packet)
    {
        if (!CombatProtocol.ReadReturned(packet, out var returned))
            return;
        var owner = World.Find(returned.Uid);
        switch (returned.Kind)
        {
            case SkillReturn.Numbers or SkillReturn.OneNumber when owner != null:
                foreach (var figure in returned.Figures)
                    fx.ShowDamageNumber(owner, figure);
                if (returned.Kind == SkillReturn.OneNumber && fx.Effects?.Rows.GetValueOrDefault(BloodExplosionSet) is { } burst)
                    ZyrSystemDeco.RunList(World.Data!, owner, burst, SkillAniType.SReturn, keep: true);
                // Comes after the figures and the burst, so that these are started while the owner
                // has not yet been killed.
                if (returned.Dies)
                    Kill(owner);
                break;
            case SkillReturn.SkillHits:
                var rows = RowsOf(returned.SkillId);
                var onObject = SkillEffects.ReturnsOnObject(rows);
                // From here on owner is whoever carries the effect: the entity of the packet if
                // the rows return on the object, otherwise the player. The hits are shown even
                // when there are no rows.
                owner = onObject ? owner : World.Player;
                SkillCast.ShowBlock(fx, null, owner, returned.Hits, Clock.Time);
                if (rows != null && owner != null)
                    ZyrSystemDeco.RunList(World.Data!, owner, rows, onObject ? SkillAniType.Shot : SkillAniType.SReturn, onObject);
                break;
            case SkillReturn.ObjectHits when World.FindSkillObject(returned.Uid, out var skill, out var at):
                SkillCast.ShowBlock(fx, null, null, returned.Hits, Clock.Time);
                if (RowsOf(skill) is { } objectRows)
                    ZyrSystemDeco.RunList(World.Data!, FirstVictim(returned.Hits!), objectRows, SkillAniType.SReturn, keep: false, at);
                break;
        }
    }

    /// <summary>
    /// Null when the data, the skill or the effects are missing; callers then run no effect list.
    /// </summary>
    List<SkillEffectRow>? RowsOf(uint skillId) => World.Data?.Skills?.Get(skillId) is { } skill ? fx.Effects?.RowsFor(skill.CodeName, skill.GroupCode) : null;

    ZyrEntity? FirstVictim(SkillAction action)
    {
        for (var hit = 0; hit < action.HitCount; hit++)
            for (var target = 0; target < action.TargetCount; target++)
                if (action.TryGet(hit, target, out var found) && World.Find(found.TargetUid) is { } victim)
                    return victim;
        return null;
    }

    void OnHawkAttack(Packet packet)
    {
        if (HawkProtocol.TryRead(packet, out var token, out var target, out var damage))
            World.Buffs?.DecoOfToken(token)?.Hawk?.Attack(target, damage);
    }

    void ShowHawkHit(ZyrHawk hawk, ZyrEntity victim, Hit hit)
    {
        // A hawk without a skill is still shown, with no damage effect and skill id 0.
        var set = hawk.Skill is { } skill ? fx.Effects?.AniSetFor(skill.CodeName, skill.GroupCode, null) : null;
        fx.ShowResult(hawk.Skill, null, hit, hawk.AttackedAt, blood: true, mover: true, launched: new(true, set?.DamageEffect, hawk.Skill?.Id ?? 0), source: hawk.Owner);
    }
}
