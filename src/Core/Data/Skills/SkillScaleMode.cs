using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>How the size of a skill's effect follows whom it shows on.</summary>
public static class SkillScaleMode
{
    public const byte None = 0, Character = 1, Monster = 2;

    static readonly string[] Words = ["CHAR_BASE", "MOB_BASE"];

    public static byte Parse(ReadOnlySpan<char> cell) => (byte)(TextCell.IndexOf(cell, Words) + 1);

    /// <param name="scale196">Scale of the entity's model.</param>
    /// <param name="infoSize">Size of its kind of character; not a number when that has none.</param>
    /// <param name="scale1100">The entity's own scale of effects.</param>
    public static float Scale(byte mode, float scale196, float infoSize, float scale1100)
    {
        const float CharacterShare = 0.5f;
        var size = IsScale(scale196) ? scale196 : 1;
        return mode switch
        {
            Monster when scale1100 != 0 && float.IsFinite(scale1100) => size * scale1100,
            Character when IsScale(infoSize) => infoSize * CharacterShare * size,
            Monster or Character => size,
            _ => 1,
        };

        static bool IsScale(float value) => float.IsFinite(value) && value > 0;
    }
}
