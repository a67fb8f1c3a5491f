namespace ZyrMobile.Net;

/// <summary>Does something every 50 ms while it runs. A slow frame is caught up with for half a second at most.</summary>
public sealed class StepTimer(Action step)
{
    public const float Seconds = 0.05f;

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
        while (Runs && passed >= Seconds)
        {
            passed -= Seconds;
            step();
        }
    }
}
