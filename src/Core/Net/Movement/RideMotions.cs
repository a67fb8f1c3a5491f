namespace ZyrMobile.Net;

/// <summary>Which motions rider and mount share.</summary>
public static class RideMotions
{
    public const bool StopAllReachesBoth = true;

    public static bool ReachesVehicle(bool cast) => true;
    public static bool ReachesRider(bool riderIsPlayer, bool cast) => !riderIsPlayer || cast;
}
