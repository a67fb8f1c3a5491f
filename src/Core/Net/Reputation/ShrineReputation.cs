namespace ZyrMobile.Net;

/// <summary>How the two sides stand at one of the shrines.</summary>
/// <param name="Union">Who may enter: 0 nobody, 1 traders and hunters, 2 thieves, 3 all.</param>
/// <param name="PeriodStart">Month, day, hour and minute, as the server writes them.</param>
/// <param name="NextEntry">The same, when it opens next.</param>
public readonly record struct ShrineReputation(byte Union, uint PeriodStart, uint NextEntry, uint LeftPoints, uint RightPoints);
