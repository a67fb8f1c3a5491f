namespace ZyrMobile.Net;

/// <summary>The player's party; without members there is none.</summary>
public sealed class Party
{
    public List<PartyMember> Members { get; } = [];
    public bool Exists => Members.Count > 0;
}
