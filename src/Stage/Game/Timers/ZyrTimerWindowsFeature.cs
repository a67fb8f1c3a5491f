using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Audio;

namespace ZyrMobile.Stage.Game;

/// <summary>The clock of arenas, of the war for the flag and of other events, and the seconds until a fallen player comes to his camp.</summary>
public sealed class ZyrTimerWindowsFeature : WorldFeature
{
    const double MsPerSecond = 1000;

    static ZyrTimerWindowsFeature? current;

    readonly TimerWindowClock clock = new();
    readonly TimeDrivenCountdown countdown = new();
    readonly EventTimerKeep eventKeep = new();
    TimerWindow? timer;
    TimeDrivenWindow? box;
    double countedTo;

    public static bool CountdownUp => current is { countdown.Open: true };

    static double Now => Clock.Real * MsPerSecond;

    /// <summary>The fallen player chose the first way to rise. In a team he waits for his camp.</summary>
    public static void RebirthBoxFirstButton()
    {
        if (current is { World.Me: { } me } feature && TimeDrivenCountdown.OpensOnRebirthFirstButton(me.PkFlag, CountdownUp))
            feature.OpenCountdown();
    }

    public static void ApplyArena(TimerAction action, uint ms) => current?.Apply(action, ms);

    /// <summary>Starts the clock of an event, or ends it with 0 or less.</summary>
    public static void ApplyEventTimer(int seconds) => current?.SetEventTimer(seconds);

    // Whole milliseconds of real time; the rest counts with the next frame.
    public override void Tick(float deltaTime)
    {
        var passed = (uint)Math.Clamp(Now - countedTo, 0, uint.MaxValue);
        if (passed == 0 || timer == null)
            return;
        countedTo += passed;
        clock.Advance(passed, timer.Shown);
        timer.Render(clock);
        // Whoever has seen the end needs no clock that stands still.
        if (timer.Shown && clock is { State: TimerWindowClock.Stopped, Center: TimerCenter.None })
            timer.SetShown(false);
        if (eventKeep.Due(Now, World.Me?.Name, clock.State == TimerWindowClock.Running, timer.Shown) is not 0 and var left)
            Run(left);
        if (!countdown.Advance(passed))
            return;
        if (countdown.Open)
            box?.SetText(CountdownText());
        else
            box?.Close();
    }

    protected override void Attached()
    {
        (timer, box, countedTo) = (new(World), new(World), Now);
        clock.Sound = Play;
        Observe(NoticeProtocol.FlagWorld, OnFlagWorld);
        Observe(PkRules.State, OnState);
        Listen(() => World.Teleported += OnTeleported, () => World.Teleported -= OnTeleported);
        current = this;
    }

    protected override void Detached()
    {
        current = null;
        countdown.Close();
        eventKeep.Set(0, 0, null);
        clock.ClearRunning();
        timer?.Dispose();
        box?.Dispose();
        (timer, box) = (null, null);
    }

    void OnFlagWorld(Packet packet)
    {
        var action = TimerWindowProtocol.ReadFlagWorld(packet, World.Me?.WorldId ?? 0, out var ms, out var missionLine);
        Apply(action, ms);
        if (!missionLine)
            return;
        var mission = World.Text(TimerWindowProtocol.FlagWarMissionKey);
        World.Notify(NotifyKind.Quest, mission?.Replace(@"\n", " "));
        World.SystemLine(mission, SystemLineKind.Plain);
    }

    void OnState(Packet packet)
    {
        if (countdown.Open && PkRules.TryReadState(packet, out var uid, out var kind, out var value) && (kind, value) == (0, 1) && World.Player?.UniqueId == uid)
            CloseCountdown();
    }

    void OnTeleported()
    {
        if (World.Me is { } me && TimerWindowProtocol.HidesOnCharacterData(me.PkFlag))
            timer?.SetShown(false);
        CloseCountdown();
    }

    void Apply(TimerAction action, uint ms)
    {
        if (action == TimerAction.Run)
            Run(ms);
        else if (action == TimerAction.Hide)
            timer?.SetShown(false);
    }

    void Run(uint ms)
    {
        if (timer is not { Shown: true })
            timer?.SetShown(true);
        // One that runs already would show its old time for a moment.
        clock.ClearRunning();
        clock.Set(ms, 0);
        clock.Start();
        timer?.Render(clock);
    }

    void SetEventTimer(int seconds)
    {
        eventKeep.Set(seconds, Now, World.Me?.Name);
        if (seconds > 0)
        {
            Run((uint)(seconds * MsPerSecond));
            return;
        }
        // One that runs shows its end first.
        clock.Set(0, 0);
        if (clock.State != TimerWindowClock.Running)
            timer?.SetShown(false);
    }

    void OpenCountdown()
    {
        countdown.Start(TimeDrivenCountdown.FlagWarGoToZoneMs, TimeDrivenCountdown.FlagWarFlags);
        box?.Show(CountdownText(), countdown.Flags);
    }

    void CloseCountdown()
    {
        countdown.Close();
        box?.Close();
    }

    string CountdownText() => TimeDrivenCountdown.Text(countdown.Remaining, World.Text(TimeDrivenCountdown.SecondKey, "Second"),
        World.Text(TimeDrivenCountdown.FlagWarGoToZoneKey, "remaining to be warped to your camp."));

    void Play(TimerSound sound)
    {
        if (World.Player is not { Gone: false } me || sound == TimerSound.None)
            return;
        ZyrAudio.Existing?.PlayPath(sound switch
        {
            TimerSound.CountDown => InterfaceSounds.CountDown,
            TimerSound.CountStart => InterfaceSounds.CountStart,
            _ => InterfaceSounds.CountEnd,
        }, me.Position);
    }
}
