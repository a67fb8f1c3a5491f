namespace ZyrMobile.Data;

/// <summary>
/// The build of a player's body in one byte: how tall (bits 0 to 3) and how stout (bits 4 to 6), five steps each.
/// </summary>
public static class BodyShape
{
    /// <summary>Not built in any way of its own.</summary>
    public const byte None = 255;

    /// <summary>The volume step that leaves a body as it was made.</summary>
    public const int NeutralVolume = 2;
    public const int Steps = 5;

    const int SlimBit = 0x80;

    public static readonly IReadOnlyList<float> Heights = [0.94f, 0.97f, 1, 1.03f, 1.06f];

    // Factors at the slimmest and at the stoutest.
    static readonly (string Bone, float Slim, float Stout)[] Male =
    [
        ("Bip01 Spine", 0.88f, 1.10f), ("Bip01 Spine1", 0.95f, 1.11f), ("Bip01 L UpperArm", 0.92f, 1.20f), ("Bip01 R UpperArm", 0.92f, 1.20f),
        ("Bip01 L Thigh", 0.90f, 1.15f), ("Bip01 R Thigh", 0.90f, 1.15f), ("Bip01 Pelvis", 0.90f, 1.00f),
    ];
    static readonly (string Bone, float Slim, float Stout)[] Female =
    [
        ("Bip01 Spine", 0.95f, 1.10f), ("Bip01 Spine1", 0.95f, 1.00f), ("Bip01 L UpperArm", 0.95f, 1.15f), ("Bip01 R UpperArm", 0.95f, 1.15f),
        ("Bip01 L Thigh", 0.90f, 1.15f), ("Bip01 R Thigh", 0.90f, 1.15f), ("Bip01 Pelvis", 0.90f, 1.08f), ("Bone01", 0.80f, 1.18f),
    ];

    /// <summary>By which a body is scaled as a whole.</summary>
    public static float Height(byte shape) => shape == None ? 1 : (shape & 15) is < Steps and var step ? Heights[step] : Heights[0];

    public static float HeightOfStep(int step) => Heights[Math.Clamp(step, 0, Steps - 1)];

    /// <summary>Fills in by how much each bone thickens; false when the body stays as it is.</summary>
    /// <param name="force">Also give the factors that change nothing, to undo others.</param>
    public static bool Volume(byte shape, bool female, List<(string Bone, float Factor)> into, bool force = false)
    {
        into.Clear();
        return shape != None && Volume((shape & SlimBit) != 0 ? 0f : shape >> 4, female, into, force);
    }

    /// <param name="volume">0 to 4, or anything between.</param>
    public static bool Volume(float volume, bool female, List<(string Bone, float Factor)> into, bool force = false)
    {
        into.Clear();
        if (float.IsNaN(volume) || volume == NeutralVolume && !force)
            return false;
        volume = Math.Clamp(volume, 0, Steps - 1);
        foreach (var (bone, slim, stout) in female ? Female : Male)
            into.Add((bone, volume < NeutralVolume
                ? slim + volume * (1 - slim) / NeutralVolume
                : 1 + (volume - NeutralVolume) * (stout - 1) / NeutralVolume));
        return true;
    }
}
