namespace ZyrMobile.Net;

/// <summary>How near, in units, somebody must be to become the target and to stay it.</summary>
public static class TargetRange
{
    /// <summary>For the button for the next target.</summary>
    public const float Next = 400;

    /// <summary>For a target that is chosen by itself.</summary>
    public const float AutoSelect = 70;

    /// <summary>Whoever is farther away is no target any more.</summary>
    public const float Keep = 400;
}
