namespace ZyrMobile.Stage.World;

/// <summary>Whose name finds its place first in a crowd.</summary>
enum PlateRank : byte
{
    Me,
    Target,
    /// <summary>Under the pointer, and without room until then.</summary>
    Pointed,
    Party,
    /// <summary>Smiths, traders and others whom one looks for.</summary>
    Npc,
    Other,
}
