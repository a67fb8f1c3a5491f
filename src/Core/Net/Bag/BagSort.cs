namespace ZyrMobile.Net;

/// <summary>Finds the moves that tidy up a bag or storage.</summary>
public static partial class BagSort
{
    public readonly record struct Move(byte From, byte To, ushort Count);
}
