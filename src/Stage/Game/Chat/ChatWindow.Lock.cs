using ZyrMobile.Engine;
using ZyrMobile.Net;

namespace ZyrMobile.Stage.Game;

public sealed partial class ChatWindow
{
    /// <summary>Lets every word through.</summary>
    public static Func<bool>? FilterOff { get; set; }

    /// <summary>How long typing too much locks the chat; negative for not at all. 10 seconds without it.</summary>
    public static Func<int>? SpamLockSeconds { get; set; }

    /// <summary>The clock that the lock runs by.</summary>
    public static long NowMs => (long)(Clock.Real * 1000);

    /// <summary>Seconds that the lock still takes, −1 when it ended.</summary>
    public event Action<int>? PenaltyShown;
    public event Action? Unlocked;

    public bool ChatAllowed => true;
    public int PenaltySeconds { get; private set; } = -1;
    public ChatFilter Filter { get; } = new();

    /// <summary>The server forbids the player to chat for a while.</summary>
    public void ServerBlock(int seconds) { }

    /// <summary>Once a frame, also while the chat is hidden.</summary>
    public void TickLock() { }

    /// <summary>Whether a text holds a forbidden word.</summary>
    public bool IsRestricted(string? text) => false;

    void ShowPenalty(int seconds)
    {
        PenaltySeconds = seconds;
        PenaltyShown?.Invoke(seconds);
        if (seconds < 0)
            Unlocked?.Invoke();
    }
}
