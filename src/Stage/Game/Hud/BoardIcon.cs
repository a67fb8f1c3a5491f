namespace ZyrMobile.Stage.Game;

/// <summary>What one icon of the buff board stands for. Times are readings of the real clock in seconds.</summary>
sealed class BoardIcon
{
    /// <summary>Buff key, state bit, timer key or item id.</summary>
    public uint Key { get; init; }

    /// <summary>One of <see cref="BoardTimers"/>; 0 for buffs and states.</summary>
    public byte Kind { get; init; }
    public bool IsState { get; init; }

    /// <summary>Set for buffs.</summary>
    public BoardBuff Buff { get; init; }

    /// <summary>The board's own copy of a timed item.</summary>
    public BoardItemEntry? Item { get; init; }

    /// <summary>The tip of a countdown.</summary>
    public Func<long, string?>? TimerText { get; set; }
    public AbnormalState State { get; set; }

    /// <summary>0 for no end: the gauge stays full.</summary>
    public double Ends { get; set; }
    public double Total { get; set; }

    /// <summary>The buff has no effect for now.</summary>
    public bool Stopped { get; set; }

    public bool IsFading { get; set; }
    public double FadeBegan { get; set; }
    public int FadeFrame { get; set; }

    public BoardIconView View { get; set; } = null!;

    public bool IsTimer => Kind != 0;
    public bool IsBuff => !IsTimer && !IsState;
    public long TotalMs => (long)Math.Round(Total * 1000);

    /// <summary>Below 0 once it is over; null without an end.</summary>
    public double? LeftMs(double now) => Ends > 0 ? (Ends - now) * 1000 : null;
}
