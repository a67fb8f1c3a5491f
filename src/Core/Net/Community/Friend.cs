namespace ZyrMobile.Net;

public sealed class Friend
{
    public uint Id { get; init; }
    public string Name { get; init; } = "";

    /// <summary>The character's kind.</summary>
    public uint RefObjId { get; init; }
    public bool Offline { get; set; }
}

/// <summary>Somebody wants to be friends; the answer repeats both numbers.</summary>
public sealed record FriendRequest(uint First, uint Second, string Name);

/// <summary>What became of the player's own invitation.</summary>
/// <param name="Reason">Told with <see cref="CommunityProtocol.ErrorRefused"/>.</param>
public readonly record struct FriendInviteResult(bool Ok, ushort Error, byte Reason, string Name);
