/*
 * Plays single sounds and loops from files that are decoded on demand and kept in a limited cache.
 * PlayNamed, PlaySound and PlayPath work out a volume and hand over to Play, which starts a cached
 * clip or lets the request wait while Load and Read fetch it. Read then keeps the clip or marks
 * its path as missing, and PlayPending settles the waiting requests. A loop instead holds its slot
 * from the start, and StartWaitingLoops, run each frame, gives it its clip once that is there.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Stage.Game.Audio;

// Voices play once, loops again and again. Their files are read when they are first wanted.
public sealed partial class ZyrAudio
{
    readonly List<Voice> voices = new(MaxVoices);
    /// <summary>
    /// A stopped slot keeps its source for the next loop.
    /// </summary>
    readonly LoopVoice[] loops = new LoopVoice[MaxLoops];
    readonly Dictionary<string, Clip> clips = new(StringComparer.OrdinalIgnoreCase);
    /// <summary>
    /// Paths in missing are not read again until the set is emptied, by a reload of the files or
    /// when it is full.
    /// </summary>
    readonly HashSet<string> missing = new(StringComparer.OrdinalIgnoreCase), loading = new(StringComparer.OrdinalIgnoreCase);
    readonly List<Pending> pending = new(MaxPending);
    int lastLoop;

    public int PlayingVoices => voices.Count(static voice => voice.Source.IsPlaying);
    public int PlayingLoops => loops.Count(static loop => loop.Id != 0 && loop.Source!.IsPlaying);

    /// <summary>Plays one of a key's sounds.</summary>
    /// <returns>Whether it has one whose turn it is.</returns>
    public bool PlayNamed(string? key, Vector3? at = null)
    {
        // Without a listener the distance isn't checked here; Mix turns the sound down later. True
        // therefore means only that an entry was picked, not that it is heard.
        if (key == null || Table == null || Master <= PcSoundMix.Silent ||
            at is { } place && TryListener(out var ear, out _) && Vector3.DistanceSquared(place, ear) > PcSoundMix.CullDistance * PcSoundMix.CullDistance ||
            Table.Pick(key, Random) is not { } entry)
            return false;
        PlayPath(entry.File, at, entry.Volume);
        return true;
    }

    /// <summary>The same at a character's place, who may be tall.</summary>
    public bool PlayCharacter(string? key, Vector3 at, float height)
    {
        // A factor below 1 draws the place towards the ear: at 0.5, something 10 away is heard
        // from the same side as if 5 away.
        var nearer = PcSoundMix.TallFactor(height);
        return PlayNamed(key, nearer < 1 && TryListener(out var ear, out _) ? Vector3.Lerp(ear, at, nearer) : at);
    }

    /// <summary>Plays a file of the folder of sounds.</summary>
    public void PlaySound(string? file, Vector3? at = null, float volume = 1)
    {
        if (!string.IsNullOrEmpty(file))
            PlayPath(@"prim\snd\" + ClientFiles.Normalize(file), at, volume);
    }

    /// <summary>Plays a file of the Data archive.</summary>
    /// <param name="live">Follows the volume that the player sets meanwhile.</param>
    public void PlayPath(string? path, Vector3? at = null, float volume = 1, bool live = false)
    {
        // The volume is passed on as live so that it can be mixed anew later; 0 marks a sound
        // whose volume stays as it is.
        if (volume > 0 && !string.IsNullOrEmpty(path) && Mix(at, volume, out var millibels, out var pan))
            Play(path, millibels, pan, live ? Math.Min(volume, 1) : 0);
    }

    /// <summary>The same without a place.</summary>
    public void PlayFlatLive(string? path, float volume) => PlayPath(path, null, volume, live: true);

    /// <summary>At a volume of its own, whatever the player set for sounds.</summary>
    public void PlayFlat(string path, int millibels)
    {
        if (millibels > PcSoundMix.Silent && !string.IsNullOrEmpty(path))
            Play(path, millibels, 0, 0);
    }

    /// <summary>Plays again and again.</summary>
    /// <returns>Its number; 0 when it can't be played.</returns>
    public int StartLoop(string path, int millibels)
    {
        var at = Array.FindIndex(loops, static loop => loop.Id == 0);
        if (millibels <= PcSoundMix.Silent || string.IsNullOrEmpty(path) || missing.Contains(path) || at < 0)
            return 0;
        // Starts again at 1 after the largest number, because 0 marks a free slot.
        lastLoop = lastLoop == int.MaxValue ? 1 : lastLoop + 1;
        var source = loops[at].Source ?? Source("loop", loops: true);
        source.Volume = PcSoundMix.Amplitude(millibels);
        loops[at] = new(lastLoop, path, source);
        // A cached clip starts at once. Otherwise the caller already holds a number while the file
        // is read; should that fail, the slot is freed and the number no longer does anything.
        StartWaitingLoops();
        return lastLoop;
    }

    public void StopLoop(int id)
    {
        if (IndexOf(id) is not (>= 0 and var at))
            return;
        // StartWaitingLoops takes a source with a clip for one already started, so a clip left
        // here would keep the slot's next loop from getting its own.
        loops[at].Source!.Clip = null;
        loops[at] = loops[at] with { Id = 0 };
    }

    public void SetLoopVolume(int id, int millibels)
    {
        if (IndexOf(id) is >= 0 and var at)
            loops[at].Source!.Volume = PcSoundMix.Amplitude(millibels);
    }

    /// <summary>
    /// Free slots all bear 0, so looking for 0 would find one of them.
    /// </summary>
    int IndexOf(int id) => id == 0 ? -1 : Array.FindIndex(loops, loop => loop.Id == id);

    /// <summary>
    /// A request is dropped when too many wait or when Load refuses, as it does for a missing file
    /// or while MaxLoads others are being read.
    /// </summary>
    void Play(string path, int millibels, float pan, float live)
    {
        if (Cached(path) is { } clip)
            Start(clip, millibels, pan, live);
        else if (pending.Count < MaxPending && Load(path))
            pending.Add(new(path, millibels, pan, live, Clock.Real + PendingSeconds));
    }

    /// <summary>When all voices are busy, the quietest gives way to a louder sound.</summary>
    void Start(SoundClip clip, int millibels, float pan, float live)
    {
        var voice = voices.Find(static voice => !voice.Source.IsPlaying);
        if (voice == null && voices.Count < MaxVoices)
            voices.Add(voice = new(Source("sound", loops: false)));
        // With all 32 voices busy and the quietest at −2000, a sound at −1500 takes its place,
        // while one at −2000 is dropped.
        if (voice == null)
        {
            voice = voices[0];
            foreach (var each in voices)
                if (each.Volume < voice.Volume)
                    voice = each;
            if (voice.Volume >= millibels)
                return;
        }
        (voice.Volume, voice.Live) = (millibels, live);
        (voice.Source.Clip, voice.Source.Volume, voice.Source.Pan) = (clip, PcSoundMix.Amplitude(millibels), pan);
        voice.Source.Play();
    }

    /// <summary>
    /// Runs when the player changes the sound volume. A voice that becomes silent plays on, so it
    /// can be heard again when the volume is raised.
    /// </summary>
    void MixLiveVoices()
    {
        foreach (var voice in voices)
            if (voice.Live > 0 && voice.Source.IsPlaying)
            {
                voice.Volume = Mix(null, voice.Live, out var millibels, out _) ? millibels : PcSoundMix.Silent;
                voice.Source.Volume = PcSoundMix.Amplitude(voice.Volume);
            }
    }

    void StartWaitingLoops()
    {
        for (var i = 0; i < loops.Length; i++)
        {
            var (id, path, source) = loops[i];
            if (id == 0 || source!.Clip != null)
                continue;
            // Load may refuse while others are being read; the loop then stays waiting and asks
            // again next frame.
            if (Cached(path) is { } clip)
            {
                source.Clip = clip;
                source.Play();
            }
            else if (missing.Contains(path))
                StopLoop(id);
            else
                Load(path);
        }
    }

    SoundClip? Cached(string path)
    {
        if (!clips.TryGetValue(path, out var clip))
            return null;
        clip.LastUsed = Clock.Frame;
        return clip.Sound;
    }

    /// <returns>Whether the file is being read now.</returns>
    bool Load(string path)
    {
        // Several requests can wait for the same reading; PlayPending settles them together.
        if (loading.Contains(path))
            return true;
        if (missing.Contains(path) || clips.ContainsKey(path) || loading.Count >= MaxLoads || !TryFiles(out var files))
            return false;
        // Must come before Read, which takes the path out again when it ends.
        loading.Add(path);
        Read(path, files);
        return true;
    }

    async void Read(string path, GameFileSystem files)
    {
        SoundClip? clip = null;
        var bytes = 0;
        try
        {
            var sound = await ZyrLoads.Run("sound", () => Decode(path, files));
            // A sound without frames counts as missing. The size is that of the decoded samples,
            // four bytes each, not that of the file.
            if (sound is { Frames: > 0 })
                (clip, bytes) = (new(Path.GetFileNameWithoutExtension(path[ClientFiles.DirectoryOf(path).Length..]), sound.Samples, sound.Channels, sound.SampleRate), sound.Samples.Length * sizeof(float));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] sound {path}: {failure.Message}");
        }
        // The player may have been destroyed during the wait.
        if (Gone)
            return;
        loading.Remove(path);
        if (clip != null)
            Keep(path, clip, bytes);
        else
        {
            if (missing.Count >= MaxMissing)
                missing.Clear();
            missing.Add(path);
        }
        // Also called without a clip, so that requests for a failed file don't go on filling the
        // list.
        PlayPending(path, clip);
    }

    static WavSound? Decode(string path, GameFileSystem files)
    {
        if (files.Read("Data", path) is not { } bytes)
            return null;
        return bytes.Length <= MaxFileBytes ? WavSound.Parse(bytes) : throw new FormatException($"{bytes.Length >> 20} MB are too long for a sound");
    }

    void Keep(string path, SoundClip clip, int bytes)
    {
        // Drops the clips unused for longest: with 90 MB kept, 10 MB more would pass the 96 MB, so
        // one has to go. Clips in use stay, and if only such are left, the new one is kept beyond
        // the limits.
        while (clips.Count >= MaxClips || clips.Count > 0 && clips.Values.Sum(static clip => (long)clip.Bytes) + bytes > MaxClipBytes)
        {
            var oldest = clips.Keys.Where(kept => !IsPlaying(clips[kept].Sound)).MinBy(kept => clips[kept].LastUsed);
            if (oldest == null)
                break;
            clips.Remove(oldest);
        }
        clips[path] = new(clip, bytes) { LastUsed = Clock.Frame };
    }

    /// <summary>
    /// A voice keeps its clip after it ends, so it must also be playing; a loop's clip is in use
    /// for as long as it is set.
    /// </summary>
    bool IsPlaying(SoundClip clip) =>
        voices.Exists(voice => voice.Source.Clip == clip && voice.Source.IsPlaying) || Array.Exists(loops, loop => loop.Source?.Clip == clip);

    void PlayPending(string path, SoundClip? clip)
    {
        // Backwards, so that removing an entry doesn't shift those still to be looked at.
        for (var i = pending.Count - 1; i >= 0; i--)
        {
            var (key, millibels, pan, live, until) = pending[i];
            if (!key.Equals(path, StringComparison.OrdinalIgnoreCase))
                continue;
            pending.RemoveAt(i);
            // A live sound is mixed again, since the player may have changed the volume during the
            // reading; others keep the volume of their request.
            if (clip != null && Clock.Real <= until && (live == 0 || Mix(null, live, out millibels, out _)))
                Start(clip, millibels, pan, live);
        }
    }

    sealed class Voice(SoundSource source)
    {
        public SoundSource Source => source;
        /// <summary>
        /// In hundredths of a decibel, as Start compares it to find the quietest.
        /// </summary>
        public int Volume { get; set; }

        /// <summary>The sound's own volume while it follows the player's; else 0.</summary>
        public float Live { get; set; }
    }

    sealed class Clip(SoundClip sound, int bytes)
    {
        public SoundClip Sound => sound;
        public int Bytes => bytes;

        /// <summary>A frame's number.</summary>
        public int LastUsed { get; set; }
    }

    /// <param name="Id">0 while it is free.</param>
    readonly record struct LoopVoice(int Id, string Path, SoundSource? Source);

    readonly record struct Pending(string Path, int Millibels, float Pan, float Live, double Until);
}
