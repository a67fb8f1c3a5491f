using System.Numerics;

namespace ZyrMobile.Net;

/// <summary>
/// Lets the player walk by stick before the server has answered. Without an answer he is put back, and
/// waits for the server until he lets go of the stick.
/// </summary>
public sealed class QuickWalk
{
    const double ShortestWait = 1, LongestRtt = 2, RoundTrips = 3;
    // Frozen, stunned.
    const uint BlockingStates = 0x0001 | 0x4000;

    Vector3 origin;
    double due;

    /// <summary>It waits for the server's answer.</summary>
    public bool Pending { get; private set; }
    /// <summary>He walks ahead of the server.</summary>
    public bool Active { get; private set; }
    /// <summary>The last one was put back.</summary>
    public bool Distrust { get; private set; }

    /// <summary>Seconds to wait for the answer.</summary>
    public static double Timeout(bool measured, double rtt) =>
        measured && rtt > 0 && double.IsFinite(rtt) ? Math.Max(ShortestWait, Math.Min(rtt, LongestRtt) * RoundTrips) : ShortestWait;

    /// <param name="states">Abnormal states: neither frozen nor stunned may walk ahead.</param>
    public static bool StateAllows(uint states) => (states & BlockingStates) == 0;

    /// <summary>A request to walk on went out.</summary>
    /// <param name="now">Real time in seconds.</param>
    /// <param name="synced">Where to put him back.</param>
    /// <returns>Whether he may walk already.</returns>
    public bool Started(double now, Vector3 synced, double timeout)
    {
        if (Distrust)
            return false;
        if (!Pending)
            (Pending, origin, due) = (true, synced, now + (timeout > 0 ? timeout : ShortestWait));
        return Active = true;
    }

    /// <summary>The server tells how he walks.</summary>
    /// <param name="byAngleWithSource">On in a direction, and from where.</param>
    /// <returns>Whether this is the answer to what he does already.</returns>
    public bool Echo(bool byAngleWithSource, Vector3 shown, Vector3 source)
    {
        // Whoever has let go since stays where he is: the answer to that comes next.
        var (confirmed, active) = (Pending && byAngleWithSource && !MovementSync.ShouldSnap(shown, source), Active);
        Reset();
        Active = confirmed && active;
        return confirmed;
    }

    /// <summary>The player let go: he stands at once.</summary>
    public void StopSent() => Active = false;

    /// <summary>The stick rests.</summary>
    public void Released() => Distrust = false;

    /// <param name="back">Where he has to go back to.</param>
    public bool RollbackDue(double now, out Vector3 back)
    {
        back = origin;
        if (!Pending || !(now >= due))
            return false;
        (Pending, Active, Distrust) = (false, false, true);
        return true;
    }

    public void Reset() => (Pending, Active, Distrust) = (false, false, false);
}
