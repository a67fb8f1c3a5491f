namespace ZyrMobile.Net;

// The colours of servers and how full they are, 0xAARRGGBB.
public static partial class LobbyProtocol
{
    const uint ClosedArgb = 0xFFC0BDFF, QuietArgb = 0xFF6DFFEF, CrowdedArgb = 0xFFFFDA49, NearlyFullArgb = 0xFFFFB541, FullArgb = 0xFFFF5858;
    const uint TaggedNameArgb = 0xFFFFDC50, NameArgb = 0xFFFFFFFF;
}
