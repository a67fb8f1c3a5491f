namespace ZyrMobile.Net;

/// <summary>The player's academy.</summary>
public sealed class Academy
{
    public bool Exists { get; set; }
}
