namespace ZyrMobile.Net;

/// <summary>What the window of the teams asks its owner to do.</summary>
/// <param name="Send">The team to ask the server for, 0 to leave, -1 for nothing.</param>
/// <param name="MessageKey">A line for the player.</param>
/// <param name="Icon">New state of the action's icon: 84 closed, 85 open, 0 as it is.</param>
/// <param name="SyncWindow">The window is to follow the icon.</param>
public readonly record struct FreePvpStep(int Send, string? MessageKey, byte Icon, bool SyncWindow)
{
    public const byte Closed = 84, Open = 85;

    public static readonly FreePvpStep None = new(-1, null, 0, false);

    public static FreePvpStep Ask(int team) => None with { Send = team };
    public static FreePvpStep Say(string key) => None with { MessageKey = key };
}

/// <summary>
/// The window with the five teams: which one is worn, which was asked for, and how long that takes. Times are real
/// milliseconds.
/// </summary>
public sealed class FreePvpState
{
    /// <summary><see cref="Request"/> of somebody who leaves; <see cref="Requested"/> before the first request.</summary>
    public const int RequestLeave = 6, NoRequest = 255;

    const string Dead = "UIIT_MGS_ERR_CHAR_DEATH_CANT_ANITHING", Busy = "UIIT_MGS_ERR_FRPVP_JOB_STATE", NoTeam = "UIIT_MGS_ERR_FRPVP_OFF";

    // The light of a team that is waited for goes on and off after as many steps.
    const int BlinkSteps = 15;

    // By team: 0 is none.
    int checkedTeams, askedTeam, blinkingTeam;
    uint blinkPeriod, blinkedAt, lockStart;

    public bool WindowUp { get; private set; }

    /// <summary>The player took his team back.</summary>
    public bool LeaveAsked { get; private set; }
    public bool RadiosEnabled { get; private set; } = true;

    /// <summary>0 and 255 for none.</summary>
    public byte Cape { get; set; } = FreePvpProtocol.NoCape;

    /// <summary>The team that the server was asked for, 0 for none.</summary>
    public int Request { get; private set; }

    /// <summary>Seconds that a change takes which runs now.</summary>
    public byte Lock { get; private set; }
    public bool LeaveSent { get; private set; }

    /// <summary>The team last asked for, 0 after a leave.</summary>
    public byte Requested { get; private set; } = NoRequest;

    /// <summary>The cape that the player chose himself; 255 for one that he was given.</summary>
    public byte OwnCape { get; private set; } = FreePvpProtocol.NoCape;
    public int BlinkCount { get; private set; }

    public bool IsChecked(int team) => FreePvpProtocol.IsTeam(team) && (checkedTeams & 1 << team) != 0;
    public bool IsAsked(int team) => team != 0 && askedTeam == team;
    public bool IsBlinking(int team) => team != 0 && blinkingTeam == team;
    public bool AnyCheckedOrAsked() => checkedTeams != 0 || askedTeam != 0 || LeaveAsked;

    /// <summary>The server gave a cape that can't be laid aside.</summary>
    public bool IsForced(byte cape) => FreePvpProtocol.IsTeam(cape) && cape != OwnCape;

    /// <summary>What the player comes with he once chose himself: he can lay it aside.</summary>
    public void Entered(byte cape) => Cape = OwnCape = cape;

    /// <summary>Notes a cape that was asked for elsewhere.</summary>
    public void Asked(byte cape) => Requested = cape;

    public void WindowCreated()
    {
        WindowUp = true;
        Unlock();
        Uncheck();
    }

    public void WindowDestroyed() => WindowUp = false;

    public void OpenedByAction()
    {
        if (Lock == 0)
            ShownAtLogin();
    }

    public void ShownAtLogin()
    {
        if (FreePvpProtocol.IsTeam(Cape))
            CheckOnly(Cape);
    }

    public void SetCheck(int team, bool on)
    {
        if (WindowUp && FreePvpProtocol.IsTeam(team))
            checkedTeams = on ? checkedTeams | 1 << team : checkedTeams & ~(1 << team);
    }

    /// <summary>The player tapped a team.</summary>
    /// <param name="nowOn">It is checked now.</param>
    public FreePvpStep Tap(int team, bool nowOn, bool alive)
    {
        if (!FreePvpProtocol.IsTeam(team))
            return FreePvpStep.None;
        SetCheck(team, !alive && !nowOn);
        if (!alive)
            return FreePvpStep.Say(Dead);
        if (nowOn && Lock != 0)
            return FreePvpStep.Say(Busy);
        RadiosEnabled = false;
        if (!nowOn)
        {
            if (askedTeam == team)
                askedTeam = 0;
            if (Lock == 0)
                (LeaveAsked, LeaveSent, Request) = (true, true, RequestLeave);
            Requested = 0;
            return FreePvpStep.Ask(0);
        }
        checkedTeams = 0;
        (askedTeam, Request, Requested) = (team, team, (byte)team);
        return FreePvpStep.Ask(team);
    }

    /// <param name="cosModel">The player looks like a pet.</param>
    public FreePvpStep Cancel(bool alive, bool cosModel)
    {
        if (!alive)
            return FreePvpStep.Say(Dead);
        if (cosModel || !AnyCheckedOrAsked())
            return FreePvpStep.Say(NoTeam);
        Uncheck();
        (RadiosEnabled, Request, Requested) = (false, RequestLeave, 0);
        LeaveSent |= Lock == 0;
        return FreePvpStep.Ask(0);
    }

    /// <summary>The server gave the player a cape, or took it.</summary>
    /// <param name="windowFlag">The action's icon shows the window open.</param>
    public FreePvpStep AnswerForMe(byte team, bool windowFlag)
    {
        var previous = Cape;
        Cape = team;
        (LeaveSent, Request) = (false, 0);
        if (WindowUp)
            Unlock();
        var step = FreePvpStep.None;
        if (!PkRules.HasCape(team))
        {
            checkedTeams = WindowUp ? 0 : checkedTeams;
            step = step with { Icon = windowFlag ? (byte)0 : FreePvpStep.Closed, SyncWindow = true };
        }
        else if (FreePvpProtocol.IsTeam(team))
        {
            if (blinkingTeam == team)
                KillTimers();
            askedTeam = WindowUp ? 0 : askedTeam;
            CheckOnly(team);
            step = step with { Icon = windowFlag ? FreePvpStep.Open : (byte)0 };
        }
        if (team != previous)
            OwnCape = team == Requested ? team : FreePvpProtocol.NoCape;
        return IsForced(team) && windowFlag ? step with { Icon = FreePvpStep.Closed, SyncWindow = true } : step;
    }

    public FreePvpStep AnswerError(ushort code)
    {
        if (code == FreePvpProtocol.ErrorCancelChangeTeam)
            Lock = 0;
        KillTimers();
        Request = 0;
        if (WindowUp)
        {
            (askedTeam, RadiosEnabled) = (0, true);
            BackToCape();
        }
        return FreePvpStep.None with { MessageKey = FreePvpProtocol.ErrorKey(code) };
    }

    /// <summary>Checks the team that is worn.</summary>
    public void BackToCape()
    {
        if (!PkRules.HasCape(Cape))
            checkedTeams = 0;
        else if (FreePvpProtocol.IsTeam(Cape))
            CheckOnly(Cape);
    }

    /// <summary>A change began that takes some seconds.</summary>
    /// <returns>The mark to put over the player, 0 for none.</returns>
    public uint Began(byte step, byte value, uint nowMs)
    {
        if (step is not (1 or 2))
            return 0;
        SetLock(value, nowMs);
        if (step == 2 || value == 0 || !FreePvpProtocol.IsTeam(Request))
            return 0;
        StartTimer(Request, value, nowMs);
        RadiosEnabled &= !WindowUp;
        return FreePvpProtocol.JoiningMark(Request);
    }

    public FreePvpStep Ended(byte kind)
    {
        Lock = 0;
        var key = FreePvpProtocol.EndKey(kind, LeaveSent, Cape);
        if (kind == FreePvpProtocol.KindFreePvp)
            Reset();
        return FreePvpStep.Say(key);
    }

    /// <summary>A teleport begins: a change that runs or was asked for ends with it.</summary>
    public void PlayerReleased()
    {
        Lock = 0;
        Reset();
    }

    public void SetLock(byte value, uint nowMs) => (Lock, lockStart) = (value, nowMs);

    public void StartTimer(int team, byte value, uint nowMs) =>
        (blinkingTeam, BlinkCount, blinkPeriod, blinkedAt) = (team, value * 1000, Math.Max(1u, value), nowMs);

    public void KillTimers() => blinkingTeam = 0;

    /// <returns>Whether something shows otherwise now.</returns>
    public bool Tick(uint nowMs)
    {
        var changed = Blink(nowMs);
        if (Lock == 0 || nowMs - lockStart <= Lock * 1000u)
            return changed;
        Lock = 0;
        LeaveAsked &= !WindowUp;
        return true;
    }

    bool Blink(uint nowMs)
    {
        var steps = blinkingTeam == 0 ? 0 : (nowMs - blinkedAt) / blinkPeriod;
        if (steps == 0)
            return false;
        blinkedAt += steps * blinkPeriod;
        BlinkCount -= (int)Math.Min(steps, (uint)BlinkCount);
        SetCheck(blinkingTeam, (BlinkCount + 1) % (2 * BlinkSteps) < BlinkSteps);
        if (BlinkCount == 0)
        {
            KillTimers();
            RadiosEnabled |= WindowUp;
        }
        return true;
    }

    /// <summary>Nothing is asked for any more, as when the player died or stays after all.</summary>
    public void Reset()
    {
        KillTimers();
        (Request, LeaveSent) = (0, false);
        if (!WindowUp)
            return;
        Unlock();
        Uncheck();
        BackToCape();
    }

    void Unlock() => (LeaveAsked, RadiosEnabled) = (false, true);
    void Uncheck() => (checkedTeams, askedTeam) = (0, 0);

    void CheckOnly(int team)
    {
        if (WindowUp)
            checkedTeams = 1 << team;
    }
}
