using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>The options in use. What frames ask for stands here ready; <see cref="Apply"/> brings it up to date.</summary>
public static class ZyrOptions
{
    const string Folder = "Setting", FileName = "ZYROptionSet.dat";

    static OptionSet? current;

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

    public static string FilePath => Path.Combine(Device.DataFolder, Folder, FileName);

    /// <summary>How far scenery is seen, in world units.</summary>
    public static float ViewDistance => Current.ViewDistance;

    /// <summary>0 free, 1 behind the player, 2 from above; a region may force one.</summary>
    public static int CameraView { get; private set; }

    /// <summary>Factor on turning.</summary>
    public static float CameraSensitivity { get; private set; } = 1;

    /// <summary>The view that the region forces; 0 for none.</summary>
    public static int RegionCamera { get; private set; }

    /// <summary>Whose effects show, as <see cref="OptionSet.EffectAllowed"/> has it.</summary>
    public static int EffectQuality { get; set; } = OptionSet.EffectsAll;
    public static int Shadow { get; set; } = OptionSet.ShadowCircle;
    public static int CharacterSightRange { get; set; } = 2;
    public static int WaterDetail { get; set; } = 1;
    public static bool LightEffect { get; set; } = true;
    public static bool MetallicSheen { get; set; } = true;
    public static bool DynamicAnimation { get; set; } = true;
    public static bool LensFlare { get; set; } = true;
    public static bool TextureFiltering { get; set; } = true;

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
        if (RegionCamera != 0)
            return false;
        CameraView = Math.Clamp(view, OptionSet.CameraFree, OptionSet.CameraQuarterView);
        return true;
    }

    public static void SetRegionCamera(int mode)
    {
    }

    /// <param name="mineOrMonster">The effect belongs to the player or a monster.</param>
    public static bool EffectAllowed(bool mineOrMonster) => OptionSet.EffectAllowed(EffectQuality, mineOrMonster);
    public static bool EffectAllowed(ZyrEntity? owner) => EffectAllowed(owner is { IsMe: true } or { Kind: SpawnKind.Monster });

    /// <summary>Takes over what the player edited. Who is hidden belongs to its key and stays.</summary>
    public static void Commit(OptionSet edited)
    {
        var hides = Get(OptionSet.GameIndex.HideObject);
        Current.CopyFrom(edited);
        Current[OptionSet.GameIndex.HideObject] = hides;
        Save();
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
    }

    /// <summary>Brings picture, camera and sound in line with the options.</summary>
    public static void Apply()
    {
    }

    public static void ApplyVolumes(OptionSet set)
    {
    }

    /// <summary>Reads the file; so far it gives the first settings.</summary>
    public static void Load() => current = new();

    public static void Save()
    {
    }
}
