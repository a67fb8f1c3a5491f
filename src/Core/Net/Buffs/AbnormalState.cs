namespace ZyrMobile.Net;

/// <summary>A bad state that the player is in, such as frost or poison.</summary>
/// <param name="Bit">The one bit that stands for it.</param>
/// <param name="DurationMs">0 when it isn't known.</param>
public readonly record struct AbnormalState(uint Bit, uint DurationMs, uint ElapsedMs, ushort Power, byte Level);
