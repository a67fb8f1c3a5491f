/*
 * Keeps the actors of a scene by name and carries out the script commands that concern them. Run
 * creates actors and world effects itself and hands commands for a living actor to Direct, which
 * moves, turns, animates, dresses or decorates it. SkillTarget starts a cast and stores it by its
 * deco name, so that a later FireWord command can release it. Frame has to be called with the
 * passed milliseconds to start delayed effects. Clear destroys the actors and effects and forgets
 * the casts.
 */
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Those who play in a scene, by name, and the effects around them. They are gone with it.</summary>
public sealed class ZyrQuestSceneActors(WorldServices world, Func<int, int, int> rand)
{
    public const string PlayerName = "*player";
    /// <summary>
    /// MaxEffectsPerActor counts playing and waiting effects of an actor together; MaxWorldEffects
    /// is for those that belong to no actor.
    /// </summary>
    public const int MaxActors = 64, MaxWorldEffects = 32, MaxEffectsPerActor = 32, MaxCasts = 256;

    /// <summary>A command that only scenes give themselves.</summary>
    internal const string FireWord = "S_DecoSkillTargetFire";

    const float EffectDrawDistance = 4000, BlendMs = 200, FastestMotion = 10;

    /// <summary>Once a scene has put a helmet on somebody, all later ones do, also in the next world.</summary>
    static bool helmet;

    readonly Dictionary<string, Actor> actors = [];
    /// <summary>
    /// By deco name. Fire leaves an entry in place, and it stays until Clear.
    /// </summary>
    readonly Dictionary<string, SkillCast> casts = [];
    readonly List<ZyrEffect> effects = [];

    /// <summary>Plays the player.</summary>
    public ZyrEntity? Double => Find(PlayerName);

    /// <summary>Somebody is on his way, or an effect is still to come.</summary>
    public bool IsBusy => actors.Values.Any(static actor => actor.Waiting.Count > 0 || actor.Entity is { Gone: false, IsMoving: true });

    /// <summary>
    /// An actor whose entity is gone may still have an entry, and counts as not found.
    /// </summary>
    public ZyrEntity? Find(string name) => actors.GetValueOrDefault(name) is { Entity.Gone: false } actor ? actor.Entity : null;
    public bool Has(ZyrEntity entity) => actors.Values.Any(actor => actor.Entity == entity);

    /// <summary>
    /// Each reader gives null for a command that is not its own, so the first match wins. Creation
    /// and effects come first because they need no existing actor; whatever is left takes its first
    /// argument as an actor's name, and is ignored when nobody living has it.
    /// </summary>
    public void Run(QuestScriptCommand command)
    {
        if (QsRead.ObjectCreate(command) is { } create)
            Create(create.Name, create.Code, QuestScript.RegionWord(create.RegionX, create.RegionZ), new(create.X, create.Y, create.Z), create.AngleDeg, create.Scale);
        else if (QsRead.ObjectCreateIndex(command) is { } index)
            Create(index.Name, index.Code, QuestScript.RegionWord(index.RegionX, index.RegionZ), new(index.X, index.Y, index.Z), index.AngleDeg, index.Scale);
        else if (QsRead.EffectCreate(command) is { } effect)
            Play(effect);
        else if (command.Name == FireWord)
            Fire(command.Args[0]);
        else if (command.Args.Length > 0 && actors.GetValueOrDefault(command.Args[0]) is { Entity.Gone: false } actor)
            Direct(actor, command);
    }

    public void CreatePlayer()
    {
        // Copies the equipment, avatars and plus values into new collections. Dress clears and
        // refills those of the entity it is given, and with shared ones it would undress the real
        // player.
        if (world.Player is not { Gone: false } me ||
            world.CreateActor(me.RefObjId, SpawnKind.Player, me.DisplayName, me.DisplayName, [.. me.Equipment], [.. me.Avatars], new Dictionary<uint, byte>(me.EquipmentPlus)) is not { } figure)
            return;
        (figure.BodyScale, figure.WalkSpeed, figure.RunSpeed) = (me.BodyScale, me.WalkSpeed, me.RunSpeed);
        Keep(PlayerName, figure, me.Position);
        figure.Transform.Rotation = me.Transform.Rotation;
    }

    /// <returns>True for a cast that waits to be released.</returns>
    public bool SkillTarget(QsDecoSkillTarget skill)
    {
        // The caster must be there, but the target may be missing and is then passed as null.
        if (Find(skill.From) is not { } caster || ZyrCombatFeature.PlayScriptSkill(caster, Find(skill.To), skill.Skill) is not { } cast)
            return false;
        // The first cast of a deco name is kept; a later one with the same name still plays but is
        // not stored.
        if (skill.Deco != "" && casts.Count < MaxCasts)
            casts.TryAdd(skill.Deco, cast);
        // True asks the caller to queue a FireWord for this deco. That needs both a delay in the
        // script and a skill that holds in a ready stage.
        return skill.DelayMs != 0 && cast.HasReadyAndWait;
    }

    public void Frame(int ms)
    {
        // Counts each waiting effect down: 100 ms left with frames of 40 becomes 60, then 20, and
        // the third frame plays it because 20 is not more than 40. Backwards, as entries are
        // removed on the way.
        foreach (var actor in actors.Values)
            for (var i = actor.Waiting.Count - 1; i >= 0; i--)
            {
                var (deco, left) = actor.Waiting[i];
                if (left > ms)
                {
                    actor.Waiting[i] = (deco, left - ms);
                    continue;
                }
                actor.Waiting.RemoveAt(i);
                Play(actor, deco);
            }
    }

    public void Clear()
    {
        // Works on a copy of the names, since Release removes from the dictionary.
        foreach (var name in actors.Keys.ToArray())
            Release(name);
        // World effects hang on no actor, so releasing the actors does not reach them. One may
        // already be gone, hence the test.
        foreach (var effect in effects)
            if (effect.Lives())
                effect.Owner.Destroy();
        effects.Clear();
        casts.Clear();
    }

    void Create(string name, string code, ushort region, Vector3 at, float degrees, float scale)
    {
        if (name == "" || world.Data is not { } data)
            return;
        // Both the code and its kind must be known, or no actor is made. An actor that already has
        // this name is left alone then.
        if (data.ObjectByCodeName(code) is not { } row || QuestSceneActorRules.KindOf(row.Type) is not { } kind)
        {
            Log.Warning($"[ZyrMobile] quest scene actor {name}: no character {code}");
            return;
        }
        // Comes before the limit is checked, so with 64 actors one of them can still be replaced
        // by another of the same name.
        Release(name);
        if (actors.Count >= MaxActors)
            return;
        var shown = data.Names?.Get(row.NameStrId) ?? "";
        if (world.CreateActor(row.Id, kind, shown, shown == "" ? null : shown, null, null, null) is not { } entity)
            return;
        // A speed of 0 in the data leaves what CreateActor has set.
        if (row.WalkSpeed > 0)
            entity.WalkSpeed = row.WalkSpeed;
        if (row.RunSpeed > 0)
            entity.RunSpeed = row.RunSpeed;
        Keep(name, entity, world.ScenePosition(region, at.X, at.Y, at.Z));
        // Degrees to radians: 90 gives about 1.57.
        entity.SetYaw(degrees * MathF.PI / 180);
        if (float.IsFinite(scale))
            entity.BaseScale = scale;
        // The same flag as the option NoIdle. CreatePlayer does not set it, so the double gets it
        // from that option.
        entity.ScriptNoIdle = true;
    }

    void Keep(string name, ZyrEntity entity, Vector3 at)
    {
        const byte runs = 3;

        // Overwriting the entry would lose the old entity, and nobody could destroy it any more.
        // After Create this finds nothing, but CreatePlayer relies on it.
        Release(name);
        entity.Owner.Name = "Scene actor " + name;
        entity.SpawnMotion(false, runs);
        entity.Teleport(at);
        actors[name] = new(entity);
    }

    void Release(string name)
    {
        if (!actors.Remove(name, out var actor))
            return;
        // Effects go before the entity they may be attached to, and the waiting ones are dropped
        // too. The entity can already be gone, so it is tested on its own.
        actor.ClearEffects();
        if (actor.Entity.Lives())
            actor.Entity.Owner.Destroy();
    }

    /// <summary>
    /// Like Run, takes the first reader that knows the command. A decoration with a time below 1
    /// plays at once, and any other joins Waiting for Frame to count down; beyond the limit it is
    /// dropped.
    /// </summary>
    void Direct(Actor actor, QuestScriptCommand command)
    {
        var entity = actor.Entity;
        if (QsRead.ObjectRelease(command) is { } released)
            Release(released.Name);
        else if (QsRead.ObjectMoveTo(command) is { } goal)
            entity.ScriptMoveTo(world.ScenePosition(QuestScript.RegionWord(goal.RegionX, goal.RegionZ), goal.X, goal.Y, goal.Z));
        else if (QsRead.Teleport(command) is { } place)
        {
            entity.Teleport(world.ScenePosition(QuestScript.RegionWord(place.RegionX, place.RegionZ), place.X, place.Y, place.Z));
            entity.SetYaw(place.Angle);
        }
        else if (QsRead.ObjectTurn(command) is { } turn)
        {
            entity.ServerAngle(turn.Angle);
            // The real player turns along only when the actor turned is the double, whatever the
            // flag says for others.
            if (turn.AlsoRealPlayer && entity == Double)
                world.Player?.ServerAngle(turn.Angle);
        }
        else if (QsRead.ObjectMotionState(command) is { } motion)
        {
            // A negative value stands for a state without a motion and is ignored. This also keeps
            // it out of the cast to byte.
            if (QuestSceneActorRules.MotionValue(motion.State) is >= 0 and var state)
                entity.ScriptMotionState((byte)state);
        }
        else if (QsRead.ObjectAniToIndex(command) is { AnimationType: >= 0 } type)
        {
            // Without blending, the linked motions are stopped first, so the new one does not mix
            // with them.
            if (!type.Blend)
                entity.StopAllLinked();
            entity.PlayLinked((uint)type.AnimationType, BlendMs, BlendMs, null, Speed(type.Speed));
        }
        else if (QsRead.ObjectAniToName(command) is { Path.Length: > 0 } named)
            Play(entity, named);
        else if (QsRead.ObjectAniStopAll(command) != null)
            entity.StopAllLinked();
        else if (QsRead.ObjectOptionSet(command) is { } option)
            Set(actor, option);
        else if (QsRead.ObjectEquipSetIndex(command) is { } dress)
            Dress(actor, dress);
        else if (QsRead.DecoEftClear(command) != null)
            actor.ClearEffects();
        else if (QsRead.DecoEftAdd(command) is { Path.Length: > 0 } deco && actor.Effects.Count + actor.Waiting.Count < MaxEffectsPerActor)
            if (deco.TimeMs < 1)
                Play(actor, deco);
            else
                actor.Waiting.Add((deco, deco.TimeMs));
    }

    static void Set(Actor actor, QsObjectOptionSet option)
    {
        var entity = actor.Entity;
        // A speed that is NaN or infinite matches no case and changes nothing, while a negative
        // one becomes 0.
        switch (option.Option)
        {
            case QsObjectOptionSet.NoIdle: entity.ScriptNoIdle = true; break;
            case QsObjectOptionSet.WalkSpeed when float.IsFinite(option.Speed): entity.WalkSpeed = Math.Max(0, option.Speed); break;
            case QsObjectOptionSet.RunSpeed when float.IsFinite(option.Speed): entity.RunSpeed = Math.Max(0, option.Speed); break;
            case QsObjectOptionSet.NoDraw or QsObjectOptionSet.Draw: entity.Hide(HiddenBy.Actor, option.Option == QsObjectOptionSet.NoDraw); break;
            // Frustum animates the model only while it is visible; NoFrustum keeps it moving out
            // of sight.
            case QsObjectOptionSet.NoFrustum or QsObjectOptionSet.Frustum: entity.Model?.Animator?.OnlyWhenVisible = option.Option == QsObjectOptionSet.Frustum; break;
            case QsObjectOptionSet.NoDrawName when entity.Plate is { } plate: plate.IsEnabled = false; break;
        }
    }

    void Dress(Actor actor, QsObjectEquipSetIndex dress)
    {
        var entity = actor.Entity;
        // Only player characters can be dressed, because the item codes depend on the country and
        // gender in their data row.
        if (entity.Kind != SpawnKind.Player || world.Data is not { } data || data.GetObject(entity.RefObjId) is not { } row)
            return;
        entity.Equipment.Clear();
        entity.EquipmentPlus.Clear();
        // The helmet flag goes in by reference, so this call can set it for later outfits, of
        // other actors as well.
        foreach (var code in QsEquip.ItemCodes(row.Country, row.Gender != 0, dress, rand, ref helmet))
        {
            // What follows a missing piece belongs to the same outfit.
            if (data.ObjectByCodeName(code) is not { } item)
                break;
            entity.Equipment.Add(item.Id);
            // Keeps the lowest byte of the level without throwing: 257 becomes 1.
            entity.EquipmentPlus[item.Id] = unchecked((byte)dress.Level);
        }
        // Effects may hang on bones of the model that is about to be replaced, so they are cleared
        // before it goes.
        actor.ClearEffects();
        entity.ReplaceModel(ZyrActors.BuildCharacter(data, entity));
    }

    static void Play(ZyrEntity entity, QsObjectAniToName motion)
    {
        if (entity.Model is not { Gone: false, Animator: { } animator } || ZyrAnimationCache.Get(motion.Path) is not { } clip)
            return;
        if (!motion.Blend)
            entity.StopAllLinked();
        // The clip, not the command, decides whether it loops. One that does not loop also blends
        // out at its end.
        if (clip.IsCyclic)
            animator.PlayLoop(clip, BlendMs, 1, Speed(motion.Speed));
        else
            animator.PlayOnce(clip, BlendMs, BlendMs, Speed(motion.Speed));
    }

    static void Play(Actor actor, QsDecoEftAdd deco)
    {
        // Frame calls this without looking at the entity, which may have gone while the effect
        // waited.
        if (actor.Entity.Gone)
            return;
        // Without a bone name, or when the bone is not found, the effect hangs on the entity
        // itself.
        var parent = (deco.Bone == "" ? null : CombatPresenter.Bone(actor.Entity, deco.Bone)) ?? actor.Entity.Owner;
        // Divides the parent's scale out of offset and size: under a parent of scale 2 an offset
        // of 10 is given as 5 and still lies 10 away. Scales below 0.01 and NaN count as 1, which
        // avoids dividing by almost nothing.
        var size = Math.Abs(parent.Transform.WorldScale.X) is >= 0.01f and var found ? found : 1;
        if (ZyrEffect.Play(deco.Path, parent, new Vector3(deco.X, deco.Y, deco.Z) / size, Math.Max(deco.Scale, 0.01f) / size, deco.Loop, deco.Loop) is not { } effect)
            return;
        effect.DrawDistance = EffectDrawDistance;
        actor.Effects.Add(effect);
    }

    void Play(LobbyScriptEffect record)
    {
        if (record.Path == "" || effects.Count >= MaxWorldEffects)
            return;
        var at = world.ScenePosition(QuestScript.RegionWord(record.RegionX, record.RegionZ), record.X, record.Y, record.Z);
        if (ZyrEffect.Play(record.Path, null, at, record.Scale, record.Loop, false) is not { } effect)
            return;
        effect.Transform.LocalRotation = Space.Turn(0, -record.Angle, 0);
        effect.DrawDistance = EffectDrawDistance;
        effects.Add(effect);
    }

    void Fire(string deco)
    {
        // The name is one that SkillTarget stored; an unknown one is logged and the scene goes on.
        if (casts.GetValueOrDefault(deco) is { } cast)
            cast.Release();
        else
            Log.Warning($"[ZyrMobile] quest scene: no skill deco {deco} to fire");
    }

    /// <summary>
    /// Zero, negative, NaN and infinite speeds play at 1, and anything above 10 is held to 10.
    /// </summary>
    static float Speed(float speed) => speed > 0 && float.IsFinite(speed) ? Math.Min(speed, FastestMotion) : 1;

    sealed class Actor(ZyrEntity entity)
    {
        public ZyrEntity Entity => entity;
        public List<ZyrEffect> Effects { get; } = [];
        public List<(QsDecoEftAdd Deco, int LeftMs)> Waiting { get; } = [];

        /// <summary>
        /// Waiting is emptied as well, or Frame would start effects after they had been cleared.
        /// </summary>
        public void ClearEffects()
        {
            foreach (var effect in Effects)
                if (effect.Lives())
                    effect.Owner.Destroy();
            Effects.Clear();
            Waiting.Clear();
        }
    }
}
