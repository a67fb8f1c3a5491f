using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Audio;

/// <summary>
/// Steps, swings and cries: models tell in their files when each of their motions wants which sound. Here the motions of
/// everybody are followed.
/// </summary>
public sealed class MotionSounds(WorldServices world, MotionWords words)
{
    const int MaxWatched = 512, MaxBanks = 256, MaxBankLoads = 4;

    /// <summary>Game seconds after which a motion goes on without its sounds.</summary>
    const float BankWait = 0.5f;
    const uint Picks = 38, Stalls = 80;
    const float NotBegun = -1;

    readonly Dictionary<ZyrAnimator, Watch> watches = [];
    // Each with the game time before which nothing of it is to be heard.
    readonly List<(double NextLook, Watch Watch)> order = new(64);
    readonly Stack<Watch> spare = [];
    readonly Dictionary<string, ModSoundBank> banks = new(StringComparer.OrdinalIgnoreCase);
    readonly HashSet<string> loading = new(StringComparer.OrdinalIgnoreCase);
    ZyrEntity? away;
    bool hasLeft;

    /// <summary>An animator's newest motion is another one now, or began again.</summary>
    public void OnMotion(ZyrAnimator animator, BanAnimation? clip, bool loop)
    {
        if (hasLeft)
            return;
        // Whose it is was found out when it was first heard.
        var watch = watches.GetValueOrDefault(animator);
        var entity = watch?.Entity.Model?.Animator == animator ? watch.Entity : animator.Owner.GetAbove<ZyrEntity>();
        if (entity != null && entity == away)
            return;
        if (clip == null || entity?.Model?.Animator != animator)
        {
            Stop(animator);
            return;
        }
        if (watch == null)
        {
            if (order.Count >= MaxWatched)
                return;
            watch = spare.TryPop(out var used) ? used : new();
            watches.Add(animator, watch);
            watch.At = order.Count;
            order.Add(default);
        }
        (watch.Animator, watch.Entity, watch.Clip, watch.Loops, watch.Tracks, watch.IsResolved) = (animator, entity, clip, loop, null, false);
        (watch.LastMs, watch.StartedAt) = (loop ? animator.TimeMs : NotBegun, Clock.Time);
        order[watch.At] = (0, watch);
    }

    public void Tick()
    {
        var now = Clock.Time;
        for (var i = order.Count - 1; i >= 0; i--)
            if (now >= order[i].NextLook && !Step(order[i].Watch))
                Drop(i);
    }

    /// <summary>Plays a sound that is part of what somebody does.</summary>
    /// <param name="handle">As models name it.</param>
    public void Play(ZyrEntity? entity, string? handle)
    {
        if (!entity.Lives() || handle == null)
            return;
        var handler = SoundHandlers.Of(handle);
        if (handler == SoundHandler.Pickup)
        {
            ZyrSoundFeature.PlayPickUp(handle);
            return;
        }
        // Before any word is looked up: a crowd makes hundreds of steps a second. Who is tall carries farther.
        if (ZyrAudio.TryListener(out var ear, out _) &&
            Vector3.Distance(entity.Position, ear) * PcSoundMix.TallFactor(entity.Height552) > PcSoundMix.CullDistance)
            return;
        if (words.KeyOf(entity, handle, handler) is { } key)
            ZyrAudio.Instance.PlayCharacter(key, entity.Position, entity.Height552);
    }

    /// <summary>A teleport begins: the player's motions are silent until he arrives.</summary>
    public void Leave(ZyrEntity? player)
    {
        away = player;
        if (player?.Model?.Animator is { } animator)
            Stop(animator);
        if (player != null)
            words.Forget(player.UniqueId);
    }

    public void Arrive(ZyrEntity? player)
    {
        away = null;
        if (player?.Model?.Animator is not { Clip: { } clip } animator)
            return;
        OnMotion(animator, clip, animator.Looping);
        if (watches.TryGetValue(animator, out var watch))
            watch.LastMs = animator.TimeMs;
    }

    public void Clear()
    {
        hasLeft = true;
        away = null;
        watches.Clear();
        order.Clear();
    }

    void Stop(ZyrAnimator animator)
    {
        if (watches.TryGetValue(animator, out var watch))
            Drop(watch.At);
    }

    void Drop(int at)
    {
        var watch = order[at].Watch;
        order[at] = order[^1];
        order[at].Watch.At = at;
        order.RemoveAt(order.Count - 1);
        watches.Remove(watch.Animator);
        // It may wait for long, and whoever was heard may be gone.
        (watch.Animator, watch.Entity, watch.Clip, watch.Tracks) = (null!, null!, null!, null);
        spare.Push(watch);
    }

    /// <returns>False when nothing more is to be heard of this motion.</returns>
    bool Step(Watch watch)
    {
        var (animator, entity) = (watch.Animator, watch.Entity);
        if (!animator.Lives() || !entity.Lives() || animator.Mixer.Newest is not { } motion || motion.Clip != watch.Clip)
            return false;
        if (!watch.IsResolved && !Resolve(watch))
            return true;
        if (watch.Tracks is not { Count: > 0 } tracks)
            return false;

        var (after, upTo) = (watch.LastMs, ZyrAnimator.TimeOf(motion));
        watch.LastMs = upTo;
        if (upTo >= after)
            Fire(entity, tracks, after, upTo);
        else if (watch.Loops)
        {
            Fire(entity, tracks, after, watch.Clip.DurationMs);
            Fire(entity, tracks, NotBegun, upTo);
        }
        // A frame early, and slow ones as if they weren't: nothing may come late.
        order[watch.At] = (Clock.Time + Quiet(tracks, upTo, watch.Clip.DurationMs) / Math.Max(motion.Speed * animator.Speed, 1) - Clock.Delta, watch);
        return watch.Loops || upTo < watch.Clip.DurationMs || !animator.Finished;
    }

    /// <summary>Seconds until the next sound, or the end of the motion, at the usual speed.</summary>
    static float Quiet(List<ModSoundTrack> tracks, float ms, float durationMs)
    {
        foreach (var track in tracks)
            if (track.TimeMs > ms)
            {
                durationMs = Math.Min(durationMs, track.TimeMs);
                break;
            }
        return Math.Max(durationMs - ms, 0) / 1000;
    }

    void Fire(ZyrEntity entity, List<ModSoundTrack> tracks, float after, float upTo)
    {
        foreach (var track in tracks)
            if (track.TimeMs > upTo)
                break;
            else if (track.TimeMs > after)
                Play(entity, track.Handle);
    }

    /// <returns>False while the model's sounds are still being read.</returns>
    bool Resolve(Watch watch)
    {
        var path = world.Data?.GetObject(watch.Entity.RefObjId)?.ModelPath;
        var bank = path?.EndsWith(".bsr", StringComparison.OrdinalIgnoreCase) == true ? Bank(path) : ModSoundBank.Empty;
        if (bank == null && Clock.Time - watch.StartedAt < BankWait)
            return false;
        watch.IsResolved = true;
        watch.Tracks = bank == null ? null : TracksOf(watch, bank);
        // What has passed meanwhile isn't made up for.
        if (Clock.Time - watch.StartedAt > Clock.Delta * 2)
            watch.LastMs = watch.Animator.TimeMs;
        return true;
    }

    static List<ModSoundTrack>? TracksOf(Watch watch, ModSoundBank bank)
    {
        var (entity, model) = (watch.Entity, watch.Entity.Model!);
        var group = model.WeaponGroup ?? ZyrModel.DefaultGroup;
        var type = entity.Dead ? ZyrAnimationType.Die
            : entity.PickClip == watch.Clip ? Picks
            : entity.IsActing ? entity.ActionType
            : entity.IsMoving ? entity.Walking ? ZyrAnimationType.Walk : ZyrAnimationType.Run
            : entity.StallTitle != null ? Stalls
            : ZyrAnimationType.Stand;
        // Some have no motion of their own for it, and use a simpler one.
        if (model.FindClip(type, group) != watch.Clip)
        {
            type = type switch { ZyrAnimationType.Run => ZyrAnimationType.Walk, Stalls => ZyrAnimationType.Stand, _ => uint.MaxValue };
            if (type == uint.MaxValue || model.FindClip(type, group) != watch.Clip)
                return null;
        }
        return (bank.Find((int)type, model.Resource.Motion(group, type) != null ? group : ZyrModel.DefaultGroup))?.Tracks;
    }

    /// <param name="path">As the object table has it: somebody sets out in every frame.</param>
    ModSoundBank? Bank(string path)
    {
        if (banks.TryGetValue(path, out var bank))
            return bank;
        if (loading.Count < MaxBankLoads && loading.Add(path))
            ReadBank(path);
        return null;
    }

    async void ReadBank(string path)
    {
        var bank = ModSoundBank.Empty;
        try
        {
            var files = ClientFiles.Files;
            bank = await ZyrLoads.Run("motion sound bank", () => files.Read("Data", ClientFiles.Normalize(ZyrEquipment.PathOf(path))) is { } bytes ? ModSoundBank.Parse(bytes) : ModSoundBank.Empty);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] motion sounds of {path}: {failure.Message}");
        }
        loading.Remove(path);
        if (banks.Count >= MaxBanks)
            banks.Clear();
        banks[path] = bank;
    }

    /// <summary>A motion that is being followed.</summary>
    sealed class Watch
    {
        public ZyrAnimator Animator { get; set; } = null!;
        public ZyrEntity Entity { get; set; } = null!;
        public BanAnimation Clip { get; set; } = null!;
        public bool Loops { get; set; }
        public bool IsResolved { get; set; }
        public List<ModSoundTrack>? Tracks { get; set; }

        /// <summary>What was due up to here has been heard.</summary>
        public float LastMs { get; set; }
        public double StartedAt { get; set; }
        /// <summary>Its place in the order.</summary>
        public int At { get; set; }
    }
}
