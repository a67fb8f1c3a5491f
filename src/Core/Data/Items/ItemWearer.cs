namespace ZyrMobile.Data;

/// <summary>What is known of the one who would use or wear an item. Unknown values pass every check.</summary>
public sealed partial class ItemWearer
{
    public const int Unknown = -1;

    public int Level { get; set; } = int.MaxValue;
    public int Gender { get; set; } = Unknown;
    public int Country { get; set; } = Unknown;
    public int Strength { get; set; } = Unknown;
    public int Intellect { get; set; } = Unknown;
    /// <summary>The level of a mastery by its id, or <see cref="Unknown"/>.</summary>
    public Func<int, int>? MasteryLevel { get; set; }
    /// <summary>The item in an equipment slot.</summary>
    public Func<int, ZyrItem?>? Worn { get; set; }
    /// <summary>Server time as rent periods count it.</summary>
    public long Now { get; set; } = Unknown;
    public FortressState? Fortress { get; set; }
}
