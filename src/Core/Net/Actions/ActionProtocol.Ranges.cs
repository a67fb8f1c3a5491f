namespace ZyrMobile.Net;

// How near things and others must be to be picked up or chosen by key, in units.
static partial class ActionProtocol
{
    public const float PickupRange = 50, AutoSelectRange = 70, SwitchTargetRange = 400;
}
