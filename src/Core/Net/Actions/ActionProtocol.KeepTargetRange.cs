namespace ZyrMobile.Net;

// How near the target must stay. How near others must be to become it stands with the choice of the next one.
static partial class ActionProtocol
{
    /// <summary>In units: whoever is farther away is no target any more.</summary>
    public const float KeepTargetRange = 400;
}
