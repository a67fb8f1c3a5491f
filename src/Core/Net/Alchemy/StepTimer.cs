namespace ZyrMobile.Net;

/// <summary>Does something again and again while it runs. A slow frame is caught up with for half a second at most.</summary>
/// <param name="seconds">From one time to the next.</param>
public sealed class StepTimer(float seconds, Action step)
{
    const float MostCaughtUp = 0.5f;

    float passed;

    public bool Runs { get; private set; }

    public void Start() => (Runs, passed) = (true, 0);
    public void Stop() => Runs = false;

    public void Tick(float deltaTime)
    {
        if (!Runs || !(deltaTime >= 0))
            return;
        passed += Math.Min(deltaTime, MostCaughtUp);
        while (Runs && passed >= seconds)
        {
            passed -= seconds;
            step();
        }
    }
}
