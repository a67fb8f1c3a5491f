namespace ZyrMobile.Net;

// How near others must be to be chosen as the target, by key or by itself, in units.
static partial class ActionProtocol
{
    public const float AutoSelectRange = 70, SwitchTargetRange = 400;
}
