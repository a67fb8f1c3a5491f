using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>What people say also shows over their heads: how long, and how much of it.</summary>
public static class SpeechOverHeads
{
    public const double SpeechSeconds = 10;

    /// <summary>In characters. The rest is cut off.</summary>
    public const int MaxSpeechLength = ChatProtocol.MaxTextChars;
}
