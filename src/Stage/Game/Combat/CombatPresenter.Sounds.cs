/*
 * Times and plays the sounds of fights, and starts effects that are known by name. Sounds with a
 * delay wait in Queued and those of hits in PendingHits; both lists are static, shared by all
 * presenters, and move on only when TickSounds runs. A hit's entry waits for its clock, then
 * PlayHitSound tries keys in turn until RequestSound says that one settles it. PlaySystem shows
 * the start and loop rows of a named effect and gives each effect a StopAfter to end it.
 */
using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What fights sound like, and effects that are played by their name.
public sealed partial class CombatPresenter
{
    /// <summary>
    /// When a list is full, new sounds are dropped and the waiting ones stay.
    /// </summary>
    const int MaxPendingHits = 256, MaxQueued = 256;
    /// <summary>
    /// After a long stall at most 3 seconds count as passed. The other limit ends named effects
    /// whose caller gave no time.
    /// </summary>
    const float LongestFrame = 3, MaxSystemSeconds = 10;
    /// <summary>
    /// A body in this state makes no hit sound.
    /// </summary>
    const byte HalfSeen = 4;
    const int WeaponT3 = 6;

    /// <summary>
    /// Each entry names its presenter in By, since one list serves them all.
    /// </summary>
    static readonly List<PendingHit> PendingHits = new(32);
    static readonly List<QueuedSound> Queued = new(16);
    /// <summary>
    /// Filled afresh for each hit sound to spare new arrays, so the contents hold only within one
    /// PlayHitSound, and two must not run at once.
    /// </summary>
    static readonly string[] HandleScratch = new string[2], KeyScratch = new string[2];

    /// <summary>Plays a sound file of a skill.</summary>
    public static void RowSound(string? sound, Vector3 at)
    {
        if (!string.IsNullOrEmpty(sound))
            ZyrAudio.Instance.PlaySound(sound, at);
    }

    /// <summary>The sounds of a row whose effect somebody else shows, or none.</summary>
    public static void RowSounds(SkillEffectRow row, Vector3 at)
    {
        // With no effect whose end could be awaited, both sounds get the same delay and start
        // together.
        var delay = DelayOf(row);
        QueueSound(row.SoundBegin, at, delay);
        QueueSound(row.SoundEnd, at, delay);
    }

    /// <summary>Plays a sound after so many seconds.</summary>
    public static void QueueSound(string? sound, Vector3 at, float delay)
    {
        if (string.IsNullOrEmpty(sound))
            return;
        // Without a delay the sound plays in this call and needs no place in the queue.
        if (delay <= 0)
            RowSound(sound, at);
        else if (Queued.Count < MaxQueued)
            Queued.Add(new(sound, at, delay));
    }

    /// <summary>Runs once a frame for all.</summary>
    public static void TickSounds(float seconds)
    {
        seconds = Math.Clamp(seconds, 0, LongestFrame);
        // Goes backwards so that removing an entry doesn't shift one that is still to be visited.
        for (var i = PendingHits.Count - 1; i >= 0; i--)
            if (TickHitSound(i, seconds))
                PendingHits.RemoveAt(i);
        for (var i = Queued.Count - 1; i >= 0; i--)
        {
            var (sound, at, left) = Queued[i];
            // Plays in the frame that uses up the rest: 0.5 seconds at 0.2 a frame leaves 0.3,
            // then 0.1, then sounds. An exact match plays now.
            if (left > seconds)
            {
                Queued[i] = new(sound, at, left - seconds);
                continue;
            }
            // Removed before it plays, so a failure in the player can't bring the same sound back
            // next frame.
            Queued.RemoveAt(i);
            RowSound(sound, at);
        }
    }

    /// <summary>
    /// Waiting sounds are dropped unplayed, those of other presenters included.
    /// </summary>
    public static void ClearSounds()
    {
        PendingHits.Clear();
        Queued.Clear();
    }

    /// <summary>Plays an effect by its name, such as that of a new level.</summary>
    /// <param name="loops">Gets those that last.</param>
    /// <param name="loopSeconds">0 for the usual time.</param>
    public bool PlaySystem(string? name, ZyrEntity? entity, List<ZyrEffect>? loops = null, float loopSeconds = 0)
    {
        if (name == null || !entity.Lives() || Effects is not { } effects || !effects.Rows.TryGetValue(name, out var rows))
            return false;
        // Start and loop rows begin together; the loop doesn't wait for the start to finish.
        var script = effects.Script(rows);
        foreach (var row in script.ActStart)
            PlaySystemRow(row, entity, loops, loopSeconds);
        foreach (var row in script.ActLoop)
            PlaySystemRow(row, entity, loops, loopSeconds);
        // True when the script had such rows, even if the looks hid the effects and just sounds
        // came.
        return script.ActStart.Count + script.ActLoop.Count > 0;
    }

    void PlaySystemRow(SkillEffectRow row, ZyrEntity entity, List<ZyrEffect>? loops, float loopSeconds)
    {
        // Hidden looks leave the effect null, so PlaySounds still gives the row's sounds, by delay
        // alone.
        var effect = ZyrBrenxLooks.DecoEffectAllowed(entity.IsMe) ? PlayFollow(Data!, row, entity) : null;
        PlaySounds(row, entity.Position, effect);
        if (effect == null)
            return;
        effect.DiesWithWorld = true;
        loops?.Add(effect);
        // Even an effect that would last gets an end: after loopSeconds, or after 10 seconds when
        // that is 0 or less.
        effect.Owner.Add<StopAfter>().Seconds = loopSeconds > 0 ? loopSeconds : MaxSystemSeconds;
    }

    /// <summary>The first sound comes with the effect, the last one when it has ended.</summary>
    internal static void PlaySounds(SkillEffectRow row, Vector3 at, ZyrEffect? effect)
    {
        // The last sound can hang on an effect's end only if both exist; otherwise the delay alone
        // times the row.
        if (effect == null || string.IsNullOrEmpty(row.SoundEnd))
        {
            RowSounds(row, at);
            return;
        }
        QueueSound(row.SoundBegin, at, DelayOf(row));
        EndWith(effect, row.SoundEnd, at);
    }

    /// <summary>
    /// The place is fixed now, so the sound comes from where the row began even if the effect has
    /// moved since.
    /// </summary>
    static void EndWith(ZyrEffect effect, string sound, Vector3 at) => effect.Ended += () => RowSound(sound, at);

    /// <summary>
    /// Milliseconds to seconds: 3000 gives 3. A negative delay counts as none, so the sound plays
    /// at once.
    /// </summary>
    static float DelayOf(SkillEffectRow row) => Math.Clamp(row.DelayMs, 0, ushort.MaxValue) / 1000;

    /// <summary>
    /// Keeps ids instead of the entities, so both are looked up again when the sound is due.
    /// </summary>
    void QueueHitSound(ZyrEntity? attacker, ZyrEntity victim, bool onVictim, bool critical, uint skill, ZyrEffect? light, ZyrEffect? wound)
    {
        if (PendingHits.Count < MaxPendingHits)
            PendingHits.Add(new(this, attacker?.UniqueId ?? 0, victim.UniqueId, skill, onVictim, critical, default, light, wound));
    }

    /// <returns>Whether it is done with.</returns>
    static bool TickHitSound(int index, float seconds)
    {
        var hit = PendingHits[index];
        // A presenter no longer attached, or a victim who is gone, ends the wait in silence.
        if (!hit.By.Attached || hit.By.Find(hit.Victim) == null)
            return true;
        // This is a copy, so the advanced clock has to be written back below or the wait would
        // start over each frame.
        var clock = hit.Clock;
        if (!clock.Step(seconds))
        {
            PendingHits[index] = hit with { Clock = clock };
            // If light and blood both end before the clock is due, the sound is dropped with them.
            return !hit.Light.Lives() && !hit.Wound.Lives();
        }
        // One failing sound is logged and counted as done, so the other waiting sounds still get
        // their turn and it isn't tried again.
        try
        {
            hit.By.PlayHitSound(hit);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] hit sound: {failure.Message}");
        }
        return true;
    }

    void PlayHitSound(in PendingHit hit)
    {
        if (Find(hit.OnVictim ? hit.Victim : hit.Attacker) is not { } entity || Data is not { } data || ZyrBerserkFeature.BodyState(entity) == HalfSeen)
            return;
        var isPlayer = entity.Kind == SpawnKind.Player;
        // The hit's own skill goes first, then the one that this entity is casting with a motion,
        // else 0.
        var skill = hit.Skill != 0 ? hit.Skill : RunningCastOf?.Invoke(entity.UniqueId) is { HasMotion: true, Skill: { } running } ? running.Id : 0;
        var word = data.Skills is { } skills ? SoundWords.SkillWord(skills.Get, skill, second: isPlayer) : SoundWords.None;
        var at = SoundPlace(entity);
        // Handles and their keys are tried in order, and the first that settles it ends the
        // method, so one hit gives at most one sound.
        for (var handle = 0; handle < HitSounds.Handles(hit.OnVictim, hit.Critical, HandleScratch); handle++)
        {
            // Players are told apart by berserk and weapon, others by the type in their info; the
            // skill's word goes in a different place for each.
            var keys = isPlayer
                ? HitSounds.Keys(HandleScratch[handle], true, ZyrBerserkFeature.InBerserk(entity), null, word, SoundWords.None, WeaponWord(entity), KeyScratch)
                : HitSounds.Keys(HandleScratch[handle], false, false, InfoOf(entity)?.Type, null, word, null, KeyScratch);
            for (var key = 0; key < keys; key++)
                if (RequestSound(KeyScratch[key], at))
                    return;
        }
    }

    /// <summary>
    /// The first worn item whose T3 is WeaponT3 names the sound. Bare hands, or items that aren't
    /// known, sound like a punch.
    /// </summary>
    string WeaponWord(ZyrEntity entity)
    {
        foreach (var id in entity.Equipment)
            if (Data?.Items?.Get(id) is { Type: { IsEquipment: true, T3: WeaponT3 } type })
                return SoundWords.ItemKind(type);
        return SoundWords.Punch;
    }

    static Vector3 SoundPlace(ZyrEntity entity)
    {
        // A tall body is heard from a point on the line between camera and body, at a share of the
        // distance: a factor of 0.5 at 40 away gives 20. Without a camera its own position serves.
        if (entity.Height552 <= PcSoundMix.TallHeight || Cameras.Main is not { } camera)
            return entity.Position;
        var eye = camera.Transform.Position;
        return eye + (entity.Position - eye) * PcSoundMix.TallFactor(entity.Height552);
    }

    /// <returns>Whether the key settles it: it played, or is too far away to be heard.</returns>
    static bool RequestSound(string key, Vector3 at)
    {
        // Too far away counts as settled, because the other keys would sound from the same place.
        if (Cameras.Main is { } camera && Vector3.DistanceSquared(camera.Transform.Position, at) > PcSoundMix.CullDistance * PcSoundMix.CullDistance)
            return true;
        // A key that the table lacks, or no table yet, lets the caller try the next one.
        if (ZyrAudio.Table?.Has(key) != true)
            return false;
        ZyrAudio.Instance.PlayNamed(key, at);
        return true;
    }

    /// <summary>
    /// Left is in seconds and counts down; the entry is replaced each frame because it can't be
    /// changed in place.
    /// </summary>
    readonly record struct QueuedSound(string File, Vector3 At, float Left);

    /// <param name="Attacker">0 for none.</param>
    /// <param name="OnVictim">The victim makes the sound.</param>
    /// <param name="Light">The effects that it belongs to.</param>
    readonly record struct PendingHit(CombatPresenter By, uint Attacker, uint Victim, uint Skill, bool OnVictim, bool Critical, HitSoundClock Clock,
        ZyrEffect? Light, ZyrEffect? Wound);

    /// <summary>Ends an effect that would go on.</summary>
    sealed class StopAfter : Component
    {
        /// <summary>
        /// Must be set right after adding, since a value of 0 ends the effect at the first update.
        /// </summary>
        public float Seconds { get; set; }

        protected override void Update()
        {
            Seconds -= Clock.Delta;
            if (Seconds > 0)
                return;
            // Stops the effect on the same object, if there still is one, then removes itself so
            // that this happens once.
            Owner.Get<ZyrEffect>()?.Stop();
            Destroy();
        }
    }
}
