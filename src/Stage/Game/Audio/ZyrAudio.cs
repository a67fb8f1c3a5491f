using System.Diagnostics.CodeAnalysis;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.IO;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Audio;

/// <summary>The one player of all music and sounds, from the program's start to its end. Volumes are hundredths of a decibel.</summary>
public sealed partial class ZyrAudio : Component
{
    public const string MusicKey = "ZyrMobile.MusicVolume", SoundKey = "ZyrMobile.SoundVolume";

    // Heard so often that they are read ahead.
    static readonly string[] interfaceHandles = [InterfaceSounds.Click, InterfaceSounds.WindowOpen, InterfaceSounds.WindowClose, InterfaceSounds.Error];

    static Task? tableLoad;

    public static ZyrAudio Instance => Existing ?? new SceneObject("Audio").Add<ZyrAudio>();

    /// <summary>The player, if anybody has needed it yet.</summary>
    public static ZyrAudio? Existing { get => field.Lives() ? field : null; private set; }

    /// <summary>A factor on the samples, 0 to 1. The options set both volumes, from the program's start.</summary>
    public static float MusicVolume
    {
        get => Preferences.Current.Get(MusicKey, 0.5f);
        set
        {
            Keep(MusicKey, value);
            if (Existing is { } player)
                player.music.Volume = MusicVolume;
        }
    }

    /// <summary>0 to 1, as even steps for the ear; 0 is silence.</summary>
    public static float SoundVolume
    {
        get => Preferences.Current.Get(SoundKey, 0.8f);
        set
        {
            Keep(SoundKey, value);
            Existing?.MixLiveVoices();
        }
    }

    /// <summary>Volume of all sounds.</summary>
    public static int Master => SoundVolume is > 0 and var volume ? PcSoundMix.MasterFromSlider((int)MathF.Round(volume * 100)) : PcSoundMix.Silent;
    public static int EnvironmentVolume => ZyrOptions.EnvironmentVolume;

    /// <summary>The sounds of keys; null until they are loaded.</summary>
    public static EffectSoundTable? Table { get; private set; }

    /// <summary>For everything that is left to chance.</summary>
    public Random Random { get; } = new();

    /// <summary>Begins to load them.</summary>
    public static void EnsureTable()
    {
        if (Table == null && tableLoad is not { IsCompleted: false } && TryFiles(out var files) && ClientFiles.HasRequiredFiles)
            tableLoad = LoadTable(files);
    }

    /// <summary>Plays a sound of the interface, such as "snd_window_open".</summary>
    /// <returns>Whether one started.</returns>
    public static bool PlayUi(string? handle) => !string.IsNullOrEmpty(handle) && Instance.PlayNamed(UiKey(handle));

    /// <summary>Where the player hears from.</summary>
    public static bool TryListener(out Vector3 at, out Vector3 right)
    {
        var camera = Cameras.Main?.Transform;
        (at, right) = camera == null ? (default, Vector3.UnitX) : (camera.Position, camera.Right);
        return camera != null;
    }

    /// <summary>How loud something is at a place; false when it can't be heard.</summary>
    /// <param name="pan">−1 left to 1 right.</param>
    public static bool Mix(Vector3? at, float volume, out int millibels, out float pan)
    {
        (millibels, pan) = (PcSoundMix.MinVolume, 0);
        var distance = PcSoundMix.MaxVolume;
        if (at is { } place)
        {
            if (!TryListener(out var ear, out var right))
                return false;
            distance = PcSoundMix.DistanceVolume(Vector3.Distance(place, ear));
            pan = PcSoundMix.Balance(Vector3.Dot(place - ear, right));
        }
        if (PcSoundMix.PlayVolume(distance, Master, Math.Clamp(volume, 0, 1)) is not { } heard)
            return false;
        millibels = heard;
        return true;
    }

    protected override void Made()
    {
        Existing = this;
        (music, fading) = (Source("music", loops: true), Source("music", loops: true));
        Button.Tapped += OnTapped;
        AudioHooks.SoundWanted += OnSoundWanted;
        ClientFiles.Reloaded += OnFilesReloaded;
        OnFilesReloaded();
    }

    protected override void Update()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Audio);
        StepMusic(Clock.UnscaledDelta);
        StartWaitingLoops();
    }

    protected override void Destroyed()
    {
        Button.Tapped -= OnTapped;
        AudioHooks.SoundWanted -= OnSoundWanted;
        ClientFiles.Reloaded -= OnFilesReloaded;
    }

    // Buttons that are held, or belong to windows with sounds of their own, don't click.
    static void OnTapped(Button button)
    {
        if (button.Transition == Transition.SpriteSwap && !button.Owner.Has<PcHoldButton>(out _) && !button.Owner.Has<PcNifButton>(out _))
            PlayUi(InterfaceSounds.Click);
    }

    void OnSoundWanted(string file, Vector3 at) => PlaySound(file, at);

    // What was missing may be there now, and the rest may be newer.
    void OnFilesReloaded()
    {
        (Table, tableLoad) = (null, null);
        missing.Clear();
        clips.Clear();
        EnsureTable();
    }

    static void Keep(string key, float volume)
    {
        Preferences.Current.Set(key, Math.Clamp(volume, 0, 1));
        Preferences.Current.SaveSoon();
    }

    static async Task LoadTable(GameFileSystem files)
    {
        try
        {
            var table = await ZyrLoads.Run("effect sound table", () => EffectSoundTable.Load(files));
            if (!TryFiles(out var now) || now != files)
                return;
            Table = table;
            foreach (var handle in interfaceHandles)
                foreach (var entry in table.Rows(UiKey(handle)))
                    if (entry.File != null)
                        Existing?.Load(entry.File);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] effectsound.txt: {failure.Message}");
        }
    }

    static string UiKey(string handle) => EffectSoundTable.Key(SoundWords.Ui, handle, SoundWords.None, SoundWords.None, SoundWords.None, SoundWords.None);

    static bool TryFiles([NotNullWhen(true)] out GameFileSystem? files)
    {
        try
        {
            files = ClientFiles.Files;
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Warning($"[ZyrMobile] sounds: {failure.Message}");
            files = null;
            return false;
        }
    }

    SoundSource Source(string name, bool loops) => new SceneObject(name, Owner).Add<SoundSource>(source => source.Loops = loops);
}
