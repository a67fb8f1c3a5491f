using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Which hit shows when: at its moment, where a projectile lands, or as soon as the server tells it.
public sealed partial class SkillCast
{
    const int AllTargets = -1, MostMovers = 8, WeaponT3 = 6;

    readonly CastHits hits;

    /// <summary>Shows all hits of a block at once.</summary>
    /// <param name="startedAt">Game time of the cast.</param>
    public static void ShowBlock(CombatPresenter? fx, SkillInfo? skill, ZyrEntity? attacker, SkillAction? block, double startedAt)
    {
        for (var target = 0; target < block?.TargetCount; target++)
            for (var hit = 0; hit < block.HitCount; hit++)
                if (block.TryGet(hit, target, out var result))
                    fx?.ShowResult(skill, attacker, result, startedAt, blood: true);
    }

    /// <summary>Takes up hits that the server tells later.</summary>
    public void AddHits(SkillAction? block)
    {
        if (block == null)
            return;
        if (TargetUid == 0)
            TargetUid = block.TargetUid;
        // More than the skill has moments for would wait for ever.
        if (Finished || caster != null && script.HitSlots < hits.Count + block.HitCount)
        {
            ShowAll(block);
            return;
        }
        hits.Add(block);
        while (hits.TryTakeOwed(out var hit))
            ShowHit(hit);
    }

    /// <summary>Shows all hits of a block at once, as this cast's.</summary>
    public void ShowAll(SkillAction? block) => ShowBlock(fx, Skill, caster, block, startedAt);

    ZyrEntity? FindObject(uint uid) => uid == 0 ? fallbackTarget : fx.Find(uid);

    ZyrEntity? FirstVictim(int hit) => hits.BlockOf(hit, out var inBlock) is { } block && block.TryGet(inBlock, 0, out var first) ? FindObject(first.TargetUid) : null;

    void ShowHit(int hit)
    {
        if (hits.Take(hit))
            ShowResults(hit, AllTargets);
    }

    void ShowOrOwe(int hit)
    {
        if (hit < hits.Count)
            ShowHit(hit);
        else
            hits.Owe(hit);
    }

    /// <param name="only">One target, or <see cref="AllTargets"/>.</param>
    void ShowResults(int hit, int only, Landing? landing = null)
    {
        if (hits.BlockOf(hit, out var inBlock) is not { } block)
            return;
        for (var target = 0; target < block.TargetCount; target++)
        {
            if (only != AllTargets && target != only || !block.TryGet(inBlock, target, out var result))
                continue;
            hits.Shown(hit, target);
            if (landing is not { } there)
                fx.ShowResult(Skill, caster, result, startedAt, blood: true, fallbackVictim: fallbackTarget);
            else
                fx.ShowResult(Skill, caster, result, startedAt, there.Blood,
                    there.Splash || result.TargetUid == there.Target ? there.At : FindObject(result.TargetUid)?.Position,
                    mover: true, there.Launched, fallbackTarget);
        }
    }

    /// <summary>Lets fly what a row throws.</summary>
    /// <param name="carries">The first piece brings the hit, or each piece one target's.</param>
    void Launch(SkillEffectRow row, int hit, bool carries, ZyrEntity? target)
    {
        if (carries && (!caster.Lives() || hit >= hits.Count))
        {
            ShowOrOwe(hit);
            carries = false;
        }
        if (!caster.Lives())
            return;
        var held = TakeHeld(row.Trade);
        var weapon = held == null && row.Weapon && ZyrOptions.EffectAllowed(caster) ? WeaponCopy() : null;
        var count = row.ActType == SkillAttach.MoveOption ? 1 : Math.Clamp(row.CreateCount, 1, MostMovers);
        if (count == 1 || row.ActType == SkillAttach.Target)
            LaunchTogether(row, hit, carries, target, count, held, weapon);
        else
            LaunchEach(row, hit, carries, target, count, held, weapon);
        // Nothing took them along.
        foreach (var left in (ReadOnlySpan<SceneObject?>)[held, weapon])
            if (left is { Gone: false, Parent: null })
                left.Destroy();
    }

    /// <summary>All fly to one target; the first brings the hit.</summary>
    void LaunchTogether(SkillEffectRow row, int hit, bool carries, ZyrEntity? target, int count, SceneObject? held, SceneObject? weapon)
    {
        var falls = row.ActType == SkillAttach.Target;
        var victim = target.Lives() || falls ? target : FirstVictim(hit);
        var seconds = 0f;
        if (victim.Lives() || row.ActOption && !falls)
        {
            seconds = Fly(row, victim, carries ? Landed(row, hit, AllTargets, victim) : null, held, weapon);
            for (var i = 1; falls && i < count; i++)
                Fly(row, victim, null, null, null);
        }
        if (!carries)
            return;
        if (seconds > 0)
            hits.Take(hit);
        else
            ShowHit(hit);
    }

    /// <summary>They share the hit's targets; those without a piece of their own are hit at once.</summary>
    void LaunchEach(SkillEffectRow row, int hit, bool carries, ZyrEntity? target, int count, SceneObject? held, SceneObject? weapon)
    {
        var block = hits.BlockOf(hit, out var inBlock);
        var victims = block?.TargetCount ?? 0;
        // Claimed before anything shows, so that nobody shows it twice.
        carries = carries && hits.Take(hit);
        for (var i = 0; i < Math.Max(count, carries ? victims : 0); i++)
        {
            var victim = block != null && victims > 0 && block.TryGet(inBlock, i % victims, out var result) ? FindObject(result.TargetUid) ?? target : target;
            var brings = carries && i < victims;
            var seconds = i < count && victim.Lives()
                ? Fly(row, victim, brings ? Landed(row, hit, i, victim) : null, i == 0 ? held : null, i == 0 ? weapon : null)
                : 0;
            if (brings && seconds <= 0)
                ShowResults(hit, i);
        }
    }

    float Fly(SkillEffectRow row, ZyrEntity? victim, Action<Vector3>? landed, SceneObject? held, SceneObject? weapon)
    {
        var seconds = ZyrProjectile.Launch(caster, victim, row, RiderEffects(row), landed, fx.InfoOf(victim), held, fx.InfoOf(caster), weapon);
        flew |= seconds > 0;
        return seconds;
    }

    /// <summary>Shows a hit where its piece lands, as the caster's blows look now.</summary>
    Action<Vector3> Landed(SkillEffectRow row, int hit, int only, ZyrEntity? victim)
    {
        var landing = new Landing(row.ActType == SkillAttach.MoveSplash, Bleeds(row), default, victim?.UniqueId ?? 0, fx.DamageDecoAtLaunch(caster));
        return at =>
        {
            if (fx.Attached)
                ShowResults(hit, only, landing with { At = at });
        };
    }

    bool Bleeds(SkillEffectRow row) => row is not { ActType: SkillAttach.Move1Target or SkillAttach.MoveSplash, CreateCount: <= 1 } || Set is not { Blood: false };

    IEnumerable<string>? RiderEffects(SkillEffectRow row) =>
        (row.Script & SkillScriptFlags.Arrow) == 0 || Set == null ? null : new[] { Set.ArrowTail, Set.ArrowForce }.OfType<string>();

    /// <summary>What the caster held for this flies away.</summary>
    SceneObject? TakeHeld(byte id)
    {
        var at = id == 0 ? -1 : made.FindIndex(each => each.Id == id && each.Model.Lives());
        if (at < 0)
            return null;
        var model = made[at].Model!;
        made.RemoveAt(at);
        model.Attach(null, keepWorld: true);
        return model;
    }

    /// <summary>A copy of his weapon, which vanishes from his hand.</summary>
    SceneObject? WeaponCopy()
    {
        if (caster?.Model is not { Gone: false } model || fx.Data is not { } data)
            return null;
        foreach (var piece in model.Pieces)
        {
            if (piece.ItemId == 0 || data.Items?.Get(piece.ItemId) is not { Type: { IsEquipment: true, T3: WeaponT3 }, ModelPath: { Length: > 0 } path })
                continue;
            try
            {
                var copy = ZyrActors.BuildShared(ZyrEquipment.PathOf(path)).Owner;
                copy.Attach(null);
                PutWeaponAway(model);
                return copy;
            }
            catch (Exception failure)
            {
                Log.Warning($"[ZyrMobile] weapon copy {path}: {failure.Message}");
                return null;
            }
        }
        return null;
    }

    /// <summary>Something comes back from a victim to the caster.</summary>
    void LaunchFromSource(SkillEffectRow row, ZyrEntity source)
    {
        for (var i = 0; i < Math.Clamp(row.CreateCount, 1, MostMovers); i++)
            if (row.Movement.Equals(ZyrVuveMover.Movement, StringComparison.OrdinalIgnoreCase))
                flew |= ZyrVuveMover.Launch(source, caster, row, fx.InfoOf(source), fx.InfoOf(caster));
            else
                flew |= ZyrProjectile.Launch(source, caster, row, null, null, fx.InfoOf(caster), null, fx.InfoOf(source), null) > 0;
    }

    void LaunchFromFirstVictims(SkillEffectRow row)
    {
        for (var target = 0; target < hits.First?.TargetCount; target++)
            if (hits.First.TryGet(0, target, out var hit) && FindObject(hit.TargetUid) is { Gone: false } victim)
                LaunchFromSource(row, victim);
    }

    /// <param name="Splash">All its hits land there.</param>
    /// <param name="Target">Whom it flew to, 0 for nobody.</param>
    readonly record struct Landing(bool Splash, bool Blood, Vector3 At, uint Target, MoverDeco Launched);
}
