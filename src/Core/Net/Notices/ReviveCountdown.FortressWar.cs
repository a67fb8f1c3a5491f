namespace ZyrMobile.Net;

/// <summary>Counts down until somebody who fell in a war for a fortress rises again.</summary>
public sealed class ReviveCountdown
{
    public const int StartSeconds = 15;
    public const string LineKey = "UIIT_MSG_FORT_REVIVE_COUNT";

    float sinceTick;

    public bool Running { get; private set; }
    public int Seconds { get; private set; }

    public void Start() => (Running, Seconds, sinceTick) = (true, StartSeconds, 0);

    /// <returns>Whether another number is to show.</returns>
    public bool Tick(float deltaTime)
    {
        if (!Running)
            return false;
        sinceTick += Math.Max(0, deltaTime);
        var passed = (int)sinceTick;
        sinceTick -= passed;
        Seconds = Math.Max(0, Seconds - passed);
        Running = Seconds > 0;
        return passed > 0;
    }

    public void Stop() => (Running, Seconds, sinceTick) = (false, 0, 0);
}
