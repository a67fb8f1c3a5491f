namespace ZyrMobile.Net;

// How long a pet's name may be.
static partial class CosProtocol
{
    public const int ShortestName = 2, LongestName = 12;
}
