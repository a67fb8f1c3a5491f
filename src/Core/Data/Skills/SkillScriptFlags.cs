using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>What else happens with an effect of a skill: the camera shakes, somebody is tinted or grows.</summary>
public static class SkillScriptFlags
{
    public const int Arrow = 1, Rut = 2, Mover = 4,
        ShakeCam0 = 8, ShakeCam1 = 16, ShakeCamMov0 = 32, ShakeCamMov1 = 64, ShakeCam2 = 128, ShakeCam3 = 256,
        ShakeCamMov2 = 512, ShakeCamMov3 = 1024, Mat = 2048, CharScale = 4096, EffectScale = 8192;

    // In the order of their bits.
    static readonly string[] Words =
    [
        "SCT_ARROW", "SCT_RUT", "SCT_MOVER", "SCT_SHAKECAM0", "SCT_SHAKECAM1", "SCT_SHAKECAM_MOV0", "SCT_SHAKECAM_MOV1", "SCT_SHAKECAM2",
        "SCT_SHAKECAM3", "SCT_SHAKECAM_MOV2", "SCT_SHAKECAM_MOV3", "SCT_MAT", "SCT_CHAR_SCALE", "SCT_EFFECT_SCALE",
    ];

    /// <summary>Numbers that follow the words of a tint and of a character's scale: <see cref="SkillScriptParams"/>.</summary>
    internal const int MatNumbers = 7, CharScaleNumbers = 2;

    public static int Parse(ReadOnlySpan<char> cell, out float rutDeg, out float effectScale)
    {
        (rutDeg, effectScale) = (0, 1);
        var flags = 0;
        for (var parts = new CellParts(cell); !parts.Ended;)
        {
            var word = TextCell.IndexOf(parts.Next(), Words);
            if (word < 0)
                continue;
            var flag = 1 << word;
            flags |= flag;
            if (flag == Rut)
                rutDeg = Math.Clamp(parts.NextFloat(), -1, 100_000);
            else if (flag == EffectScale)
                effectScale = Math.Clamp(parts.NextFloat(1), 0.01f, 100);
            else
                for (var numbers = flag switch { Mat => MatNumbers, CharScale => CharScaleNumbers, _ => 0 }; numbers > 0; numbers--)
                    parts.Next();
        }
        return flags;
    }

    /// <summary>How hard the camera shakes where the effect starts.</summary>
    public static int ShakeAmplitude(int flags) => Amplitude(flags, ShakeCam0, ShakeCam1, ShakeCam2, ShakeCam3);

    /// <summary>How hard it shakes while the effect moves.</summary>
    public static int MovShakeAmplitude(int flags) => Amplitude(flags, ShakeCamMov0, ShakeCamMov1, ShakeCamMov2, ShakeCamMov3);

    public static int ShakeStepMs(int amplitude) => amplitude == 50 ? 20 : 25;

    static int Amplitude(int flags, int weakest, int weak, int strong, int strongest) =>
        (flags & strongest) != 0 ? 400 : (flags & strong) != 0 ? 300 : (flags & weak) != 0 ? 200 : (flags & weakest) != 0 ? 50 : 0;
}
