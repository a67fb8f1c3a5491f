namespace ZyrMobile.Net;

// How near others must be to become the target, and to stay it, in units.
static partial class ActionProtocol
{
    /// <summary>Of the button for the next target.</summary>
    public const float SwitchTargetRange = 400;

    /// <summary>Of a target that is chosen by itself.</summary>
    public const float AutoSelectRange = 70;

    /// <summary>Whoever is farther away is no target any more.</summary>
    public const float KeepTargetRange = 400;
}
