using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>The options in use. What frames ask for stands here ready; <see cref="Apply"/> brings it up to date.</summary>
public static partial class ZyrOptions
{
    static readonly RegionCameraRule cameraRule = new();
    static OptionSet? current;

    /// <summary>As this window of the game has last read or written them: what differs was changed here.</summary>
    static byte[] known = [];

    /// <summary>The file could not be read, and other options are in use until it can be.</summary>
    static bool isUnread;

    /// <summary>The player confirmed other options.</summary>
    public static event Action? Changed;

    public static OptionSet Current
    {
        get
        {
            if (current == null)
                Load();
            return current!;
        }
    }

    public static string FilePath => Path.Combine(Device.DataFolder, OptionSet.Folder, OptionSet.FileName);

    /// <summary>How far scenery is seen, in world units.</summary>
    public static float ViewDistance => Current.ViewDistance;

    /// <summary>0 free, 1 behind the player, 2 from above; a region may force one.</summary>
    public static int CameraView { get; private set; }

    /// <summary>Factor on turning.</summary>
    public static float CameraSensitivity { get; private set; } = 1;

    /// <summary>The view that the region forces; 0 for none.</summary>
    public static int RegionCamera => cameraRule.Fixed;

    /// <summary>Whose effects show, as <see cref="OptionSet.EffectAllowed"/> has it.</summary>
    public static int EffectQuality { get; set; } = OptionSet.EffectsAll;
    public static int Shadow { get; set; } = OptionSet.ShadowCircle;
    public static int CharacterSightRange { get; set; } = 2;
    public static int WaterDetail { get; set; } = 1;

    /// <summary>Lights of effects glow up while nothing hides them.</summary>
    public static bool LightEffect { get => ZyrEffectProbes.On; set => ZyrEffectProbes.On = value; }
    public static bool MetallicSheen { get; set; } = true;

    /// <summary>Cloth moves.</summary>
    public static bool DynamicAnimation { get => ZyrCloth.On; set => ZyrCloth.On = value; }
    public static bool LensFlare { get; set; } = true;
    public static bool TextureFiltering { get => ZyrTextureCache.Filters; set => ZyrTextureCache.Filters = value; }

    /// <summary>Hundredths of a decibel.</summary>
    public static int EnvironmentVolume { get; set; } = -1000;

    public static bool Get(OptionSet.GameIndex index) => Current[index];

    /// <summary>Sets and saves one switch, without <see cref="Changed"/>.</summary>
    public static void SetGame(OptionSet.GameIndex index, bool on)
    {
        if (Current[index] == on)
            return;
        Current[index] = on;
        Save();
    }

    /// <returns>False while the region decides.</returns>
    public static bool SetViewInUse(int view)
    {
        CameraView = cameraRule.Request(view, out var accepted);
        return accepted;
    }

    /// <summary>Whether the player holds the key that he has bound to something.</summary>
    public static bool IsHeld(KeyAction action)
    {
        var code = Current.Keys[(int)action];
        if (code == 0)
            return false;
        foreach (var (key, its) in OptionWindow.KeyCodes)
            if (its == code && Input.Held(key))
                return true;
        return false;
    }

    public static void SetRegionCamera(int mode) => CameraView = cameraRule.SetRegion(mode, CameraView);

    /// <param name="mineOrMonster">The effect belongs to the player or a monster.</param>
    public static bool EffectAllowed(bool mineOrMonster) => OptionSet.EffectAllowed(EffectQuality, mineOrMonster);
    public static bool EffectAllowed(ZyrEntity? owner) => EffectAllowed(owner is { IsMe: true } or { Kind: SpawnKind.Monster });

    /// <summary>Takes over what the player edited. Who is hidden belongs to its key and stays.</summary>
    /// <returns>False when they could not be saved: they hold until the program ends.</returns>
    public static bool Commit(OptionSet edited)
    {
        var hides = Get(OptionSet.GameIndex.HideObject);
        Current.CopyFrom(edited);
        Current[OptionSet.GameIndex.HideObject] = hides;
        var saved = Save();
        Apply();
        foreach (var handler in Delegate.EnumerateInvocationList(Changed))
            try
            {
                handler();
            }
            catch (Exception failure)
            {
                Log.Error("A handler for changed options failed", failure);
            }
        return saved;
    }

    /// <summary>Brings picture, camera and sound in line with the options.</summary>
    public static void Apply()
    {
        var video = Current.Current.Values;
        Step(ZyrSettings.Apply);
        Step(static () => ZyrTextureCache.SetTextureDetail(Current.Current.Values[OptionSet.TextureDetailSlot]));
        CameraView = cameraRule.Commit(Current.CameraView, CameraView);
        CameraSensitivity = OptionSet.SensitivityFactor(Current.CameraSensitivity);
        LightEffect = video[OptionSet.LightEffectSlot] != 0;
        MetallicSheen = video[OptionSet.MetallicSheenSlot] != 0;
        Step(static () => ZyrSheen.Apply(MetallicSheen));
        ZyrGlow.On = video[OptionSet.BloomSlot] != 0;
        ZyrWaterReflection.On = video[OptionSet.WaterReflectionSlot] != 0;
        ZyrBrightness.Apply(Current.Current.Brightness);
        DynamicAnimation = video[OptionSet.DynamicAnimationSlot] != 0;
        EffectQuality = video[OptionSet.EffectQualitySlot];
        Shadow = video[OptionSet.ShadowSlot];
        CharacterSightRange = video[OptionSet.CharacterSightSlot];
        WaterDetail = video[OptionSet.WaterDetailSlot];
        LensFlare = video[OptionSet.LensFlareSlot] != 0;
        TextureFiltering = video[OptionSet.TextureFilteringSlot] != 0;
        Step(static () => ApplyVolumes(Current));
    }

    /// <summary>Lets other volumes be heard, without keeping them. At 0 music and surroundings are still faintly heard: each has a box for silence.</summary>
    public static void ApplyVolumes(OptionSet set)
    {
        EnvironmentVolume = OptionSet.VolumeToDirectSound(set.EnvironmentVolume, set.EnvironmentOff);
        ZyrAudio.MusicVolume = OptionSet.Gain(set.MusicVolume, set.MusicOff);
        ZyrAudio.SoundVolume = set.EffectOff ? 0 : set.EffectVolume / (float)OptionSet.VolumeMax;
    }

    /// <summary>Reads the file; without a whole one, the first settings are in use.</summary>
    public static void Load()
    {
        var read = new OptionSet();
        isUnread = false;
        try
        {
            if (File.Exists(FilePath))
            {
                if (OptionSet.TryLoad(File.ReadAllBytes(FilePath), read))
                {
                    (current, known) = (read, read.Save());
                    return;
                }
                Log.Warning($"[ZyrMobile] {OptionSet.FileName} is not a saved option set: the defaults are used. It is kept as {WholeFile.SetAside(FilePath)}");
            }
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[ZyrMobile] {OptionSet.FileName} could not be read: {failure.Message}");
            isUnread = true;
        }
        ZyrSettings.TakeOldSettings(read);
        (current, known) = (read, read.Save());
    }

    /// <returns>False when the file could not be written.</returns>
    public static bool Save()
    {
        if (current == null)
            return true;
        try
        {
            var all = WithStored(current.Save());
            // What another window has changed is in use there alone.
            if (isUnread)
                OptionSet.TryLoad(all, current);
            Directory.CreateDirectory(Path.GetDirectoryName(FilePath)!);
            WholeFile.Write(FilePath, all);
            (known, isUnread) = (current.Save(), false);
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[ZyrMobile] {OptionSet.FileName} could not be written: {failure.Message}");
            return false;
        }
    }

    /// <summary>Another window of the game may have saved since: only what the player has changed in this one replaces what the file has.</summary>
    static byte[] WithStored(byte[] mine)
    {
        var stored = new OptionSet();
        if (!File.Exists(FilePath) || !OptionSet.TryLoad(File.ReadAllBytes(FilePath), stored))
            return mine;
        var all = stored.Save();
        for (var i = 0; i < all.Length; i++)
            if (mine[i] != known[i])
                all[i] = mine[i];
        return all;
    }

    /// <summary>What fails here must not keep the other options from working.</summary>
    static void Step(Action apply)
    {
        try
        {
            apply();
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] an option could not be applied", failure);
        }
    }
}
