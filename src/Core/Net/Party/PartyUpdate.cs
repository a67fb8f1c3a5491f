namespace ZyrMobile.Net;

public enum PartyChange : byte { Dismissed = 1, Joined = 2, Left = 3, Changed = 6, NewLeader = 9 }

public enum PartyLeave : byte { None, Logout, Left, Migration, Banished }

/// <summary>One change of the party.</summary>
/// <param name="Member">What came of the member: all of him when he joined, else the fields of <paramref name="Mask"/>.</param>
public readonly record struct PartyUpdate(PartyChange Kind, uint MemberId = 0, PartyLeave Reason = PartyLeave.None, PartyMember? Member = null, PartyFields Mask = default);
