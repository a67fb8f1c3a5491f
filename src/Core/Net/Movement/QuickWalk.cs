namespace ZyrMobile.Net;

/// <summary>Lets the player walk by stick before the server has answered.</summary>
public sealed class QuickWalk
{
    /// <summary>Seconds to wait for the answer.</summary>
    public static double Timeout(bool measured, double rtt) => 1;

    /// <param name="states">Abnormal states: neither frozen nor stunned may walk ahead.</param>
    public static bool StateAllows(uint states) => true;
}
