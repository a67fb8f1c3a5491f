/*
 * Picks tint and character scale settings out of an effect's script cell. Parse walks the cell
 * word by word, and each known word must read exactly the numbers behind it, so that the next word
 * is met in its place.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>The numbers of a tint and of a character's scale among a skill effect's script words.</summary>
public static class SkillScriptParams
{
    const int LongestMs = 3_600_000;
    const float LargestScale = 10;

    /// <param name="matFrom">0xAARRGGBB, as is <paramref name="matTo"/>.</param>
    public static void Parse(
        ReadOnlySpan<char> cell, out uint matFrom, out uint matTo, out uint matMs, out float charScale, out float charScaleSeconds)
    {
        (matFrom, matTo, matMs, charScale, charScaleSeconds) = (0, 0, 0, 1, 0);
        for (var parts = new CellParts(cell); !parts.Ended;)
        {
            var word = parts.Next();
            if (word.Equals("SCT_MAT", StringComparison.OrdinalIgnoreCase))
            {
                matFrom = Color(ref parts);
                matTo = Color(ref parts);
                matMs = (uint)Math.Clamp(parts.NextWhole(), 0, LongestMs);
            }
            else if (word.Equals("SCT_CHAR_SCALE", StringComparison.OrdinalIgnoreCase))
            {
                // Zero, negative and NaN scales fall back to 1, the unchanged size.
                charScale = parts.NextFloat() is > 0 and var scale ? Math.Min(scale, LargestScale) : 1;
                charScaleSeconds = Math.Clamp(parts.NextWhole(), 0, LongestMs) / 1000f;
            }
        }
    }

    static uint Color(ref CellParts parts)
    {
        // The opening 0xFF is shifted up to become full alpha: 255, 128, 0 gives 0xFFFF8000.
        var color = 0xFFu;
        for (var channel = 0; channel < 3; channel++)
            color = color << 8 | (byte)parts.NextWhole();
        return color;
    }
}
