namespace ZyrMobile.Stage.Game.Macro;

// Starting and stopping, and what the player is told.
public sealed partial class ZyrMacroFeature
{
    const uint NoticeColour = 0xEFD25F25, ErrorColour = 0xEFFF1100, SettingColour = 0xFFDBC99B;
    const string Prefix = "[Macro Bot] ";
    const string StartedLine = "Auto Hunt Started Successfully", StoppedLine = "Auto Hunt Stopped Successfully";
    const string LoadingLine = "Macro settings are still loading", LoadFailedLine = "Could not load macro settings";

    /// <summary>The same warning comes at most once in so many seconds.</summary>
    const float MessageEvery = 5;
    const int MostLines = 64;

    readonly MacroTimes<string> saidUntil = new(MostLines);
    bool stoppedThisSuit;

    int MyJob => World.Player?.JobState ?? JobSuitRules.None;

    /// <summary>Starts or stops the bot, as its button does.</summary>
    public bool ToggleBot()
    {
        var (skills, hunt) = (SkillsAllowed, HuntAllowed);
        if (!skills && !hunt)
            return false;
        if (skills && !SkillsOn || hunt && !HuntOn)
        {
            if (!CanStartBot())
                return false;
            (SkillsOn, HuntOn) = (skills, hunt);
            StartRun();
            return true;
        }
        StopBot();
        Mode = BotMode.Standby;
        return true;
    }

    public bool SetSkills(bool on)
    {
        if (on == SkillsOn)
            return true;
        if (on && !CanStartBot())
            return false;
        SkillsOn = on;
        Mode = !on && HuntOn ? BotMode.Attacking : BotMode.Buffing;
        return true;
    }

    public bool SetHunt(bool on)
    {
        if (on == HuntOn)
            return true;
        if (on)
        {
            if (!CanStartBot())
                return false;
            if (BrenxSwitches.AutoHuntRefusedByLevel(World.ClientSettings, MyLevel))
            {
                SettingLine(BrenxSwitches.MacroMinLevelKey, BrenxSwitches.MacroMinLevelText);
                return false;
            }
            HuntOn = true;
            StartRun();
            return true;
        }
        HuntOn = false;
        if (SkillsOn)
            Mode = BotMode.Buffing;
        else
        {
            Line(StoppedLine, NoticeColour);
            ResetRun();
        }
        return true;
    }

    /// <summary>Whether it may start now; tells the player why not.</summary>
    public bool CanStartBot()
    {
        if (blockedHere?.Invoke() == true)
            return false;
        if (!store.Ready)
        {
            Line(store.Failed ? LoadFailedLine : LoadingLine, ErrorColour);
            return false;
        }
        if (!BrenxSwitches.MacroRefusedInJob(World.ClientSettings, MyJob))
            return true;
        SettingLine(BrenxSwitches.MacroJobErrorKey, BrenxSwitches.MacroJobErrorText);
        return false;
    }

    /// <summary>A line of the bot among the system messages.</summary>
    public void Line(string text, uint argb) => World.SystemLine(Prefix + text, argb);

    /// <summary>A warning that would come with every step.</summary>
    void LineEvery(string text)
    {
        if (MaySay(text))
            Line(text, ErrorColour);
    }

    bool MaySay(string text)
    {
        if (saidUntil.Ahead(text, Now))
            return false;
        saidUntil.Set(text, Now + MessageEvery);
        return true;
    }

    void SettingLine(string key, string fallback)
    {
        if (World.Text(key, fallback) is { Length: > 0 } text && text != key)
            World.SystemLine(text, SettingColour);
    }

    void StartRun()
    {
        ResetRun();
        Mode = BotMode.Buffing;
        SetCentre();
        huntStartAt = Now;
        Line(StartedLine, NoticeColour);
    }

    void StopBot()
    {
        var ran = BotRunning;
        (SkillsOn, HuntOn, Mode) = (false, false, BotMode.Buffing);
        ResetRun();
        if (ran)
            Line(StoppedLine, NoticeColour);
    }

    void StopWhereForbidden()
    {
        var inJob = BrenxSwitches.InJobSuit(MyJob);
        if (!inJob)
            stoppedThisSuit = false;
        if (!BotRunning)
            return;
        if (blockedHere?.Invoke() == true)
            StopSilently();
        else if (inJob && BrenxSwitches.MacroJobModeOff(World.ClientSettings))
        {
            StopSilently();
            if (!stoppedThisSuit)
                SettingLine(BrenxSwitches.MacroJobErrorKey, BrenxSwitches.MacroJobErrorText);
            stoppedThisSuit = true;
        }

        void StopSilently()
        {
            (SkillsOn, HuntOn) = (false, false);
            StopBot();
        }
    }
}
