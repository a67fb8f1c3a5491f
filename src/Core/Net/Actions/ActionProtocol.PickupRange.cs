namespace ZyrMobile.Net;

// How near a thing must lie to be picked up by key, in units.
static partial class ActionProtocol
{
    public const float PickupRange = 50;
}
