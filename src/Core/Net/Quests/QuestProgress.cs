namespace ZyrMobile.Net;

/// <summary>A quest that the player is on.</summary>
public sealed class QuestProgress
{
    public uint RefQuestId { get; set; }
    public byte Status { get; set; }

    /// <summary>Whom it concerns, by their rows.</summary>
    public List<uint> Npcs { get; } = [];
}
