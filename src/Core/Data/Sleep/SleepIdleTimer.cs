namespace ZyrMobile.Data;

public enum SleepTimerState { Awake, Warning, Sleep }

/// <summary>Counts how long the player has left a running bot alone.</summary>
public sealed class SleepIdleTimer
{
    /// <summary>In seconds.</summary>
    public float Idle { get; private set; }

    /// <param name="stays">Whether anything keeps the screen awake: the player, a bot that rests, a talk.</param>
    /// <param name="seconds">After which the screen sleeps; 0 for never.</param>
    public SleepTimerState Update(float deltaTime, bool stays, int seconds)
    {
        if (stays || seconds < 1)
        {
            Reset();
            return SleepTimerState.Awake;
        }
        Idle += deltaTime > 0 ? Math.Min(deltaTime, (float)SleepRules.MaxFrameSeconds) : 0;
        if (Idle < seconds)
            return Idle >= seconds - SleepRules.WarningSeconds ? SleepTimerState.Warning : SleepTimerState.Awake;
        Reset();
        return SleepTimerState.Sleep;
    }

    /// <summary>Until the screen sleeps.</summary>
    public int SecondsLeft(int seconds) => Math.Max(1, (int)MathF.Ceiling(seconds - Idle));

    public void Reset() => Idle = 0;
}
