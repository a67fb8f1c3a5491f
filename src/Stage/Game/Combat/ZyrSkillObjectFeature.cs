using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows what skills leave on the ground: traps, totems, burning fields. Hidden ones show to who detects them.</summary>
public sealed class ZyrSkillObjectFeature : WorldFeature
{
    public const int MaxObjects = 4096;

    const int MaxDecos = 64, MaxKnownSkills = 65_536, Kinds = 32;
    const float Moved = 1e-10f;

    readonly Dictionary<uint, Look> live = [];
    // Their effects die out.
    readonly List<Look> leaving = [];
    readonly List<uint> ended = [];
    readonly Dictionary<uint, SkillStealth> stealthOf = [];
    readonly List<SkillInfo> skills = new(16);
    readonly List<SkillStealth> mine = new(16);
    readonly uint[] myLevels = new uint[Kinds], myRanges = new uint[Kinds];
    int groundVersion = -1;

    public static ZyrSkillObjectFeature? Current { get; private set; }

    public int LiveCount => live.Count;
    public int LeavingCount => leaving.Count;

    protected override void Attached()
    {
        Listen(() => World.TeleportStarted += DropAll, () => World.TeleportStarted -= DropAll);
        Current = this;
    }

    protected override void Detached()
    {
        DropAll();
        Current = null;
    }

    public override void Tick(float deltaTime)
    {
        if (live.Count == 0 && leaving.Count == 0)
            return;
        try
        {
            ForgetEnded();
            StandOnGround();
            bool? detects = null;
            foreach (var look in live.Values)
                ShowOrHide(look, deltaTime, ref detects);
            foreach (var look in leaving)
                ShowOrHide(look, deltaTime, ref detects);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] skill objects: {failure.Message}");
        }
    }

    /// <param name="at">In the scene.</param>
    public void Spawned(uint uid, uint skillId, Vector3 at)
    {
        if (uid == 0)
            return;
        if (live.Remove(uid, out var earlier))
            earlier.Destroy();
        if (live.Count >= MaxObjects || !float.IsFinite(at.LengthSquared()) || World.Data is not { } data)
            return;
        if (!data.Effects.Indexed)
            data.Effects.IndexSkills(data.Skills);
        if (!data.Effects.SkillObjectOf(skillId, out var kind, out var file) || file == null || kind is not (SkillObjects.Bsr or SkillObjects.Efp))
            return;
        var stealth = StealthOf(data.Skills?.Get(skillId), skillId);
        var ground = at with { Y = ZyrNavigation.GroundY(at, at.Y) };
        try
        {
            if (Make(uid, kind, file, ground) is { } made)
                live[uid] = new() { Uid = uid, Spawn = at, Ground = ground, Stealth = stealth, Effect = made.Effect, Model = made.Model };
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] skill object {uid} ({file}): {failure.Message}");
        }
    }

    /// <param name="atOnce">The world is being cleared.</param>
    public void Despawned(uint uid, bool atOnce)
    {
        if (!live.Remove(uid, out var look))
            return;
        if (atOnce || !look.Effect.Lives() || leaving.Count >= MaxObjects)
        {
            look.Destroy();
            return;
        }
        look.Effect.Stop();
        leaving.Add(look);
    }

    public void DropAll()
    {
        foreach (var look in live.Values)
            look.Destroy();
        foreach (var look in leaving)
            look.Destroy();
        live.Clear();
        leaving.Clear();
    }

    static (ZyrEffect? Effect, ZyrModel? Model)? Make(uint uid, byte kind, string file, Vector3 ground)
    {
        if (kind == SkillObjects.Efp)
        {
            if (ZyrEffect.Play(file, null, ground + new Vector3(0, SkillObjects.EffectLift, 0), 1, loop: true, loopFromRoot: true) is not { } effect)
                return null;
            effect.Owner.Name = $"skill object {uid}";
            return (effect, null);
        }
        var model = ZyrActors.BuildShared(file);
        model.Owner.Name = $"skill object {uid}";
        model.Owner.Attach(null);
        model.Transform.SetLocal(ground, Quaternion.Identity, Vector3.One);
        model.Play(ZyrAnimationType.Stand, ZyrModel.DefaultGroup, loop: true);
        return (null, model);
    }

    SkillStealth StealthOf(SkillInfo? skill, uint id)
    {
        if (stealthOf.TryGetValue(id, out var known))
            return known;
        var stealth = SkillParams.Stealth(skill?.Params);
        if (stealthOf.Count < MaxKnownSkills)
            stealthOf[id] = stealth;
        return stealth;
    }

    void ForgetEnded()
    {
        ended.Clear();
        foreach (var (uid, look) in live)
            if (look.Model == null && !look.Effect.Lives())
                ended.Add(uid);
        foreach (var uid in ended)
            live.Remove(uid);
        leaving.RemoveAll(static look => !look.Effect.Lives());
    }

    /// <summary>The land under an object may have come after it.</summary>
    void StandOnGround()
    {
        if (groundVersion == ZyrNavigation.GroundVersion)
            return;
        groundVersion = ZyrNavigation.GroundVersion;
        foreach (var look in live.Values)
        {
            var ground = look.Spawn with { Y = ZyrNavigation.GroundY(look.Spawn, look.Spawn.Y) };
            if (Vector3.DistanceSquared(ground, look.Ground) < Moved)
                continue;
            look.Ground = ground;
            if (look.Effect.Lives())
                look.Effect.Transform.Position = ground + new Vector3(0, SkillObjects.EffectLift, 0);
            if (look.Model.Lives())
                look.Model.Transform.Position = ground;
        }
    }

    void ShowOrHide(Look look, float seconds, ref bool? detects)
    {
        if (!look.Stealth.HasHide)
            return;
        if (!look.Seen && SkillObjects.WatchesTraces(look.Stealth) && (look.CheckIn -= seconds) <= 0)
        {
            look.CheckIn = Math.Max(look.CheckIn, -SkillObjects.TraceCheckSeconds) + SkillObjects.TraceCheckSeconds;
            look.Seen = World.Buffs?.TracedOnMe(look.Uid) == true;
        }
        var drawn = SkillObjects.Drawn(look.Seen, look.Stealth, detects ??= Detects(), myLevels);
        if (drawn == look.Drawn)
            return;
        look.Drawn = drawn;
        look.Show(drawn);
    }

    /// <summary>What the player's buffs let him see.</summary>
    bool Detects()
    {
        skills.Clear();
        mine.Clear();
        World.Buffs?.DecoSkillsOf(World.Me?.UniqueId ?? 0, skills, MaxDecos);
        foreach (var skill in skills)
            if (StealthOf(skill, skill.Id) is { HasDetect: true } stealth)
                mine.Add(stealth);
        Array.Clear(myLevels);
        return CharacterSight.DetectLevels(mine, onTarget: false, myLevels, myRanges);
    }

    sealed class Look
    {
        public uint Uid { get; init; }
        public Vector3 Spawn { get; init; }
        public Vector3 Ground { get; set; }
        public SkillStealth Stealth { get; init; }
        public ZyrEffect? Effect { get; init; }
        public ZyrModel? Model { get; init; }

        /// <summary>The player has traced it.</summary>
        public bool Seen { get; set; }
        public float CheckIn { get; set; } = SkillObjects.TraceCheckSeconds;
        public bool Drawn { get; set; } = true;

        public void Show(bool on)
        {
            if (Effect.Lives())
                Effect.Hidden = !on;
            if (!Model.Lives())
                return;
            var renderers = new List<Renderer>();
            Model.Owner.CollectBelow(renderers, inactiveToo: true);
            foreach (var renderer in renderers)
                renderer.Hidden = !on;
        }

        public void Destroy()
        {
            if (Effect.Lives())
                Effect.Owner.Destroy();
            if (Model.Lives())
                Model.Owner.Destroy();
        }
    }
}
