namespace ZyrMobile.Net;

// How near others must be to become the target, in units.
static partial class ActionProtocol
{
    /// <summary>Of the button for the next target.</summary>
    public const float SwitchTargetRange = 400;

    /// <summary>Of a target that is chosen by itself.</summary>
    public const float AutoSelectRange = 70;
}
