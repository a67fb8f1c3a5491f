namespace ZyrMobile.Data;

/// <summary>What a skill leaves on the ground: a model, an effect, a sound or a picture, told by the file's ending.</summary>
public static class SkillObjects
{
    public const byte None = 0, Bsr = 1, Efp = 2, Wav = 3, Ddj = 4, Unknown = 255;

    public static string? Parse(ReadOnlySpan<char> cell, out byte kind)
    {
        cell = cell.Trim();
        kind = cell is "none" ? None : Unknown;
        if (cell is "none" || cell.Length < 3)
            return null;
        kind = cell[^3..] switch
        {
            "bsr" => Bsr,
            "efp" => Efp,
            "wav" => Wav,
            "ddj" => Ddj,
            _ => Unknown,
        };
        return cell.ToString();
    }
}
