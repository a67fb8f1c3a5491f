namespace ZyrMobile.Net;

/// <summary>What the middle of the screen shows beside the clock.</summary>
public enum TimerCenter : byte
{
    None, Number, Go, End,
}

public enum TimerSound : byte
{
    None, CountDown, CountStart, CountEnd,
}

/// <summary>
/// A clock that runs down in minutes and seconds, after counting the last seconds before the start if there is one to wait
/// for. All times are milliseconds.
/// </summary>
public sealed class TimerWindowClock
{
    public const int TickMs = 1000;
    public const byte Running = 1, Stopped = 2, ModePlain = 1, ModeRed = 2;

    /// <summary>In <see cref="ModeRed"/> the digits are red from here on.</summary>
    public const uint RedBelowMs = 60_000;

    /// <summary>When the start is announced, and from where on the seconds before it are counted.</summary>
    public const uint GoAtMs = 1000, NumbersBelowMs = 4000;

    const int Off = -1;
    const uint Minute = 60_000;

    bool isCounting, waitsForStart;
    int second = Off, centerLeft = Off;

    public byte State { get; private set; } = Stopped;
    public byte Mode { get; set; } = ModePlain;
    public uint Remaining { get; private set; }
    public uint Initial { get; private set; }

    /// <summary>Time until the start.</summary>
    public uint PreDelay { get; private set; }
    public bool Red { get; private set; }

    public uint MinTens { get; private set; }
    public uint MinOnes { get; private set; }
    public uint SecTens { get; private set; }
    public uint SecOnes { get; private set; }

    /// <summary>Whether the digits say anything yet.</summary>
    public bool Drawn { get; private set; }
    public TimerCenter Center { get; private set; }
    public uint CenterNumber { get; private set; }

    /// <summary>Counts the changes that one sees.</summary>
    public int Version { get; private set; }
    public Action<TimerSound>? Sound { get; set; }

    /// <summary>Sets the time without starting the clock, or stopping it.</summary>
    public void Set(uint ms, uint pre)
    {
        PreDelay = pre;
        Remaining = Initial = ms + pre;
    }

    /// <summary>False while it runs already.</summary>
    public bool Start()
    {
        if (State == Running)
            return false;
        (State, isCounting) = (Running, true);
        if (PreDelay != 0)
            waitsForStart = true;
        else
            Begin();
        return true;
    }

    /// <summary>Lets the next <see cref="Start"/> begin anew.</summary>
    public void ClearRunning() => State = Stopped;

    /// <param name="shown">The time stands still while nobody sees the clock.</param>
    public void Advance(uint frameMs, bool shown)
    {
        if (shown)
            Count(frameMs);
        if (Passes(ref second, frameMs))
        {
            second = TickMs;
            Tick();
        }
        if (Passes(ref centerLeft, frameMs))
        {
            centerLeft = Off;
            Show(TimerCenter.None);
        }
    }

    static uint Down(uint value, uint by) => value > by ? value - by : 0;

    static bool Passes(ref int timer, uint ms)
    {
        if (timer < 0)
            return false;
        timer -= (int)Math.Min(ms, int.MaxValue);
        return timer <= 0;
    }

    static void Arm(ref int timer) => timer = timer < 0 ? TickMs : timer;

    void Count(uint frameMs)
    {
        if (isCounting)
            Remaining = Down(Remaining, frameMs);
        if (!waitsForStart)
            return;
        var before = PreDelay;
        PreDelay = Down(before, frameMs);
        if (PreDelay <= GoAtMs)
        {
            (waitsForStart, PreDelay, isCounting) = (false, 0, true);
            Show(TimerCenter.Go);
            Play(TimerSound.CountStart);
            Arm(ref centerLeft);
            Begin();
        }
        else if (PreDelay < NumbersBelowMs && PreDelay / TickMs != before / TickMs)
            Show(TimerCenter.Number, PreDelay / TickMs);
    }

    void Begin()
    {
        Arm(ref second);
        Draw();
    }

    void Tick()
    {
        // One that was set to nothing while it ran shows that, too.
        if (Remaining < Initial || Remaining == 0)
            Draw();
        if (Remaining != 0)
            return;
        (isCounting, second, State) = (false, Off, Stopped);
        Show(TimerCenter.End);
        Play(TimerSound.CountEnd);
        Arm(ref centerLeft);
    }

    void Draw()
    {
        const uint soundEvery = 5;

        var seconds = Remaining / TickMs % 60;
        (MinTens, MinOnes, SecTens, SecOnes) = (Remaining / (10 * Minute), Remaining / Minute % 10, seconds / 10, seconds % 10);
        Drawn = true;
        Red = Mode == ModeRed && Remaining is > 0 and < RedBelowMs;
        if (Red && seconds != 0 && seconds % soundEvery == 0)
            Play(TimerSound.CountDown);
        Version++;
    }

    void Show(TimerCenter center, uint number = 0)
    {
        (Center, CenterNumber) = (center, number);
        Version++;
    }

    void Play(TimerSound sound) => Sound?.Invoke(sound);
}
