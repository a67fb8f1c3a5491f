/*
 * Turns server packets into effects, figures, sounds and cast speeds on the entities they name. A
 * handler reads its packet, looks up what it needs in World and shows nothing when a needed piece
 * is absent. OnReturned has the most paths: it branches on the kind of return and leans on RowsOf
 * for effect rows and on FirstVictim for somebody to show them on. The loops of the player's own
 * return scroll stay in itemLoops until EndItemLoops stops them, at the next scroll or from
 * ClearFights.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Levels, items in use, damage that comes back, hawks.
public sealed partial class ZyrCombatFeature
{
    const string BloodExplosionSet = "SKILL_EU_WARLOCK_BLOODA_EXPLOSION_A";
    const float ReturnScrollSeconds = 20, ItemSeconds = 2;
    const int ItemIsUsed = 2;

    /// <summary>
    /// Holds loops of the player's own return scroll only; for other users and items PlaySystem
    /// gets null instead, so EndItemLoops can't reach those.
    /// </summary>
    readonly List<ZyrEffect> itemLoops = [];

    void OnLevelUp(Packet packet)
    {
        if (!CombatProtocol.ReadLevelUp(packet, out var uid) || World.Find(uid) is not { } entity)
            return;
        var isPet = entity.Kind == SpawnKind.Cos;
        fx.PlaySystem(isPet ? SystemEffects.PetLevelUp : SystemEffects.LevelUp, entity);
        // Other players' level-ups are seen but not heard.
        if (isPet || entity == World.Player)
            ZyrAudio.Instance.PlayNamed(EffectSoundTable.Key(SoundWords.Ui, "snd_levup", SoundWords.None, SoundWords.LevelUpRace, SoundWords.None, SoundWords.None), entity.Position);
    }

    void OnDamageNumber(Packet packet)
    {
        if (CombatProtocol.ReadDamageNumber(packet, out var uid, out var damage))
            fx.ShowDamageNumber(World.Find(uid), damage);
    }

    void OnSkillSpeed(Packet packet)
    {
        // The percentage goes to whatever Mover returns for the entity, not straight to the
        // entity.
        if (SkillSpeed.TryRead(packet, out var uid, out var percent) && World.Find(uid) is { } entity)
            ZyrCastSpeed.Set(ZyrMonsterRide.Mover(entity), percent);
    }

    void OnItemUse(Packet packet)
    {
        // PlayItem stands last because it needs all that the tests before it found. When it
        // returns true the method ends, so the system effects below are only for items it did not
        // take.
        if (!CombatProtocol.ReadItemUseEffect(packet, out var uid, out var refItem) || World.Data is not { } data
            || World.Find(uid) is not { } user || data.Items?.Get(refItem) is not { } item || ZyrSystemDeco.PlayItem(data, user, item, ItemIsUsed))
            return;
        var name = SystemEffects.ForItem(item.Type);
        var returns = name == SystemEffects.ReturnScroll;
        List<ZyrEffect>? loops = null;
        if (returns && user == World.Player)
        {
            // A second scroll stops the loops of the first before the list is lent out again, so
            // it holds those of one use at a time.
            EndItemLoops();
            loops = itemLoops;
        }
        var seconds = returns ? ReturnScrollSeconds : ItemSeconds;
        if (!fx.PlaySystem(name, user, loops, seconds))
            fx.PlaySystem(item.CodeName, user, loops, seconds);
    }

    void EndItemLoops()
    {
        foreach (var loop in itemLoops)
            if (loop.Lives())
                loop.Stop();
        itemLoops.Clear();
    }

    void OnReturned(Packet packet)
    {
        if (!CombatProtocol.ReadReturned(packet, out var returned))
            return;
        var owner = World.Find(returned.Uid);
        switch (returned.Kind)
        {
            // An owner missing from World matches no case here, so neither the figures nor the
            // death are handled.
            case SkillReturn.Numbers or SkillReturn.OneNumber when owner != null:
                foreach (var figure in returned.Figures)
                    fx.ShowDamageNumber(owner, figure);
                if (returned.Kind == SkillReturn.OneNumber && fx.Effects?.Rows.GetValueOrDefault(BloodExplosionSet) is { } burst)
                    ZyrSystemDeco.RunList(World.Data!, owner, burst, SkillAniType.SReturn, keep: true);
                if (returned.Dies)
                    Kill(owner);
                break;
            case SkillReturn.SkillHits:
                var rows = RowsOf(returned.SkillId);
                var onObject = SkillEffects.ReturnsOnObject(rows);
                owner = onObject ? owner : World.Player;
                SkillCast.ShowBlock(fx, null, owner, returned.Hits, Clock.Time);
                if (rows != null && owner != null)
                    ZyrSystemDeco.RunList(World.Data!, owner, rows, onObject ? SkillAniType.Shot : SkillAniType.SReturn, onObject);
                break;
            // The lookup is part of the guard: an unknown object shows nothing, a known one yields
            // the skill and the place used below.
            case SkillReturn.ObjectHits when World.FindSkillObject(returned.Uid, out var skill, out var at):
                SkillCast.ShowBlock(fx, null, null, returned.Hits, Clock.Time);
                if (RowsOf(skill) is { } objectRows)
                    ZyrSystemDeco.RunList(World.Data!, FirstVictim(returned.Hits!), objectRows, SkillAniType.SReturn, keep: false, at);
                break;
        }
    }

    List<SkillEffectRow>? RowsOf(uint skillId) => World.Data?.Skills?.Get(skillId) is { } skill ? fx.Effects?.RowsFor(skill.CodeName, skill.GroupCode) : null;

    /// <summary>
    /// Goes hit by hit and, within a hit, target by target: two hits on two targets are tried as
    /// (0,0), (0,1), (1,0), (1,1). Targets that World no longer finds are passed over; null means
    /// that nobody was found.
    /// </summary>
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
        // The token leads to a buff's decoration and from there to its hawk; if one link is
        // missing, the attack is dropped.
        if (HawkProtocol.TryRead(packet, out var token, out var target, out var damage))
            World.Buffs?.DecoOfToken(token)?.Hawk?.Attack(target, damage);
    }

    void ShowHawkHit(ZyrHawk hawk, ZyrEntity victim, Hit hit)
    {
        var set = hawk.Skill is { } skill ? fx.Effects?.AniSetFor(skill.CodeName, skill.GroupCode, null) : null;
        fx.ShowResult(hawk.Skill, null, hit, hawk.AttackedAt, blood: true, mover: true, launched: new(true, set?.DamageEffect, hawk.Skill?.Id ?? 0), source: hawk.Owner);
    }
}
