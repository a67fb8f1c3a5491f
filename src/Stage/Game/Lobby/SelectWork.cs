namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Why the characters' screen takes no taps for a moment.</summary>
sealed class SelectWork
{
    int locks;

    public event Action? Changed;

    /// <summary>A request or a change of screens is under way.</summary>
    public bool Busy { get; set => Change(ref field, value); }

    /// <summary>The world is being entered.</summary>
    public bool Entering { get; set => Change(ref field, value); }

    /// <summary>The player may go on, or at least leave.</summary>
    public bool IsFree => !Busy && !Entering;

    /// <summary>A list or a flight is awaited, too.</summary>
    public bool IsLocked => locks > 0;

    /// <summary>Whoever locks the buttons unlocks them again.</summary>
    public void Lock() => Change(ref locks, locks + 1);
    public void Unlock() => Change(ref locks, locks - 1);

    void Change<T>(ref T field, T value)
    {
        field = value;
        Changed?.Invoke();
    }
}
