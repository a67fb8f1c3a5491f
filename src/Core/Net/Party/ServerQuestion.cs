namespace ZyrMobile.Net;

/// <summary>Another player's offer, which the server passes on.</summary>
/// <param name="FromUid">Who asks.</param>
/// <param name="PartySettings">For invitations to a party.</param>
public readonly record struct ServerQuestion(byte Type, uint FromUid, byte PartySettings);
