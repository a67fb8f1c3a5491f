namespace ZyrMobile.Net;

/// <summary>What a game master's console can play with at the open machine.</summary>
/// <param name="CardSlots">Where cards lie in the bag, counted from its first place.</param>
public sealed record GmGachaState(uint Npc, uint PrizeRow, IReadOnlyList<int> CardSlots);
