namespace ZyrMobile.Net;

/// <summary>A timed item of the player changed.</summary>
/// <param name="Mode">1 puts it on the board or takes it off, 2 unlocks it, 0 is nothing.</param>
public readonly record struct BoardItemInfo(byte Category, byte Mode, uint ItemId, uint SecondsLeft, uint PlaySeconds, byte Off, ushort Message)
{
    /// <summary>It is put on the board.</summary>
    public bool Adds => SecondsLeft != 0 || PlaySeconds != 0;
}
