namespace ZyrMobile.Engine.Interface;

/// <summary>What line breaking and drawing need to know of single characters.</summary>
static class Characters
{
    /// <summary>Stands for what is no character, such as half a surrogate pair.</summary>
    public const int Broken = 0xfffd;

    /// <summary>Underlines the letter behind it (combining double macron below).</summary>
    public const char Underline = '\u035f';

    /// <summary>Thai and Lao am: a letter with a ring over the one before it.</summary>
    public static bool HasRing(int code) => code is 0xe33 or 0xeb3;

    /// <summary>Control and format characters: they take no place.</summary>
    public static bool IsInvisible(int code) => code is < 0x20 or >= 0x7f and < 0xa0 or 0xad or >= 0x200b and <= 0x200f
        or >= 0x2028 and <= 0x202e or >= 0x2060 and <= 0x206f or >= 0xfe00 and <= 0xfe0f or 0xfeff;

    public static bool IsSpace(int code) => code is ' ' or '\t' or 0x3000 or >= 0x2000 and <= 0x200a;

    public static bool IsInNumber(int code) => code is >= '0' and <= '9' or '.' or ',' or >= 0xe50 and <= 0xe59;

    /// <summary>Whether a line may end between two characters that no space parts.</summary>
    public static bool MayBreak(int before, int after) =>
        (IsIdeograph(before) || IsIdeograph(after)) && !IsClosing(after) && !IsOpening(before);

    static bool IsIdeograph(int code) => code is >= 0x2e80 and < 0xa4d0 or >= 0xf900 and < 0xfb00 or >= 0xff00 and < 0xff61 or >= 0x20000 and < 0x40000;

    static bool IsClosing(int code) => code is ')' or ']' or '}' or '.' or ',' or ':' or ';' or '!' or '?' or '%' or 0x2019 or 0x201d
        or 0x2026 or 0x3001 or 0x3002 or 0x3009 or 0x300b or 0x300d or 0x300f or 0x3011 or 0x3015 or 0x30fc or 0xff01 or 0xff09 or 0xff0c
        or 0xff0e or 0xff1a or 0xff1b or 0xff1f;

    static bool IsOpening(int code) => code is '(' or '[' or '{' or 0x2018 or 0x201c or 0x3008 or 0x300a or 0x300c or 0x300e or 0x3010
        or 0x3014 or 0xff08;
}
