namespace ZyrMobile.Practice.Art;

public enum HairStyle
{
    Short,
    Braid,
    Bun,
    /// <summary>Only around a bald crown.</summary>
    Fringe,
}
