namespace ZyrMobile.Net;

/// <summary>What buttons and keys tell the selected pet.</summary>
public enum CosCommand : byte { Window, Ride, Attack, Follow, Unsummon, Terminate, AiMode }
