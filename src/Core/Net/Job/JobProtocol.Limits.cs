namespace ZyrMobile.Net;

// How far one rises in the league, and what an alias may be.
static partial class JobProtocol
{
    /// <summary>Nobody can rise above it.</summary>
    public const byte MaxLevel = 7;

    /// <summary>How long an alias may be, in bytes.</summary>
    public const int AliasMinBytes = 2, AliasMaxBytes = 12;

    /// <summary>Gold that another alias costs, for each level of the player.</summary>
    public const uint AliasFeePerLevel = 50_000;
}
