namespace ZyrMobile.Net;

/// <summary>Somebody shows an emotion.</summary>
public readonly record struct EmotionUpdate(uint UniqueId, byte Emotion);
