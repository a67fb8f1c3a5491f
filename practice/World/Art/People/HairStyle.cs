namespace ZyrMobile.Practice.Art;

public enum HairStyle
{
    Short,
    /// <summary>To the nape.</summary>
    Bob,
    Braid,
    Bun,
    /// <summary>Only around a bald crown.</summary>
    Fringe,
}
