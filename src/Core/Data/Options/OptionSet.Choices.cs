using ZyrMobile.Formats;

namespace ZyrMobile.Data;

// What can be chosen, and what a choice means.
public sealed partial class OptionSet
{
    static readonly string[] offOn = ["UIIT_STT_OFF", "UIIT_STT_ON"], lowMidHigh = ["UIIT_STT_LOW", "UIIT_STT_MIDDLE", "UIIT_STT_HIGH"];

    /// <summary>How large the world is drawn for each render quality; the interface stays sharp.</summary>
    public static IReadOnlyList<float> RenderScales { get; } = [0.65f, 0.8f, 1];

    /// <summary>By place in a video profile: keys of the choices' texts, or the texts themselves.</summary>
    public static IReadOnlyList<string[]> VideoSlotChoices { get; } =
    [
        [.. lowMidHigh, "UIIT_STT_GRAPHIC_QUALITY_CONTROL_WAR", "UIIT_STT_GRAPHIC_QUALITY_CONTROL_USER"],
        ["UIIT_STT_NONE", "UIIT_STT_CIRCLE", "UIIT_STT_DETAIL"], [.. FarTerrain.ViewDistances.Select(static (_, range) => $"{range + 1}")], ["1", "2", "3", "4", "5"], offOn, lowMidHigh, offOn, offOn, offOn,
        lowMidHigh, offOn, offOn, offOn, ["UIIT_STT_EFFECT_ALL_OFF", "UIIT_STT_EFFECT_DAMEGE_ON", "UIIT_STT_EFFECT_ALL_ON"], ["30", "60"],
        ["UIIT_STT_OPTIMIZE_A_E_CLOTHES", "UIIT_CTL_WARENETWORK_DETAIL_NORMAL"],
    ];

    /// <param name="preset">0 low to 2 high, 3 for wars, 4 the player's own choices; others change nothing.</param>
    public static void ApplyPreset(VideoProfile? profile, int preset)
    {
        if (profile == null || preset is < 0 or > VideoProfile.UserPreset)
            return;
        profile.Quality = (byte)preset;
        if (preset == VideoProfile.UserPreset)
        {
            var rate = profile.Values[FrameRateSlot];
            profile.UserValues.CopyTo(profile.Values, 0);
            profile.Values[FrameRateSlot] = rate;
            return;
        }
        VideoProfile.Presets[preset].CopyTo(profile.Values, ShadowSlot);
        profile.Values[OptimizeOutfitSlot] = 0;
    }

    /// <summary>How many choices a place of a profile has; 0 for none.</summary>
    public static int ChoiceCount(int slot) => (uint)slot < VideoProfile.Slots ? VideoSlotChoices[slot].Length : 0;

    /// <summary>How far scenery is seen, in world units.</summary>
    public static float SightDistance(int range) => FarTerrain.ViewDistances[Math.Clamp(range, 0, FarTerrain.ViewDistances.Length - 1)];

    public static bool EffectAllowed(int quality, bool mineOrMonster) => quality > EffectsOff && (quality != EffectsHitsOnly || mineOrMonster);

    /// <summary>Hundredths of a decibel, 0 for full volume.</summary>
    public static int VolumeToDirectSound(int volume, bool off) => off ? PcSoundMix.Silent : PcSoundMix.MasterFromSlider(volume);

    /// <summary>0 for silence, else 0.1 to 1.</summary>
    public static float Gain(int volume, bool off) => off ? 0 : MathF.Pow(10, VolumeToDirectSound(volume, false) / 2000f);

    /// <summary>The volume that gives such a gain.</summary>
    public static int VolumeOfGain(float gain) =>
        gain > 0 ? (int)Math.Clamp(MathF.Round((MathF.Log10(gain) + 1) * VolumeMax), 0, VolumeMax) : 0;
}
