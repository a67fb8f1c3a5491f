/*
 * Turns skills and hunt on and off through SkillsOn and HuntOn and sets the Mode that goes with
 * them. Starting needs the consent of CanStartBot; StartRun then clears the last run, marks the
 * centre and the start time, and tells the player. StopBot clears flags and run.
 * StopWhereForbidden does the same without the stop notice where the bot may not run.
 */
namespace ZyrMobile.Stage.Game.Macro;

// Starting and stopping.
public sealed partial class ZyrMacroFeature
{
    bool stoppedThisSuit;

    int MyJob => World.Player?.JobState ?? JobSuitRules.None;

    /// <summary>Starts or stops the bot, as its button does.</summary>
    public bool ToggleBot()
    {
        // What is not allowed is also not switched on: with only skills allowed, the button
        // toggles skills alone.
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
        // StopBot has just set Buffing, so this order matters.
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
        // Skills on means buffing first, even in the middle of a hunt; skills off returns a hunt
        // to attacking.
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
            // Asked before HuntOn is set, so a refusal leaves the bot as it was.
            if (BrenxSwitches.AutoHuntRefusedByLevel(World.ClientSettings, MyLevel))
            {
                SettingLine(BrenxSwitches.MacroMinLevelKey, BrenxSwitches.MacroMinLevelText);
                return false;
            }
            HuntOn = true;
            StartRun();
            return true;
        }
        // Skills keep the run alive; without them it is reset and the player told.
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
        // Without a hook nothing is blocked.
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

    void StartRun()
    {
        // Comes before the centre and start time are set, so that they belong to the new run.
        ResetRun();
        Mode = BotMode.Buffing;
        SetCentre();
        huntStartAt = Now;
        Line(StartedLine, NoticeColour);
        // He would stand before the first monster, and nobody knew why.
        if (SkillsOn && HuntOn && skills.Attack.Skills.Count == 0)
            Line(MacroSkills.Description, ErrorColour);
    }

    void StopBot()
    {
        // Taken before the flags fall, because the notice is only for a bot that ran.
        var ran = BotRunning;
        (SkillsOn, HuntOn, Mode) = (false, false, BotMode.Buffing);
        ResetRun();
        if (ran)
            Line(StoppedLine, NoticeColour);
    }

    void StopWhereForbidden()
    {
        var inJob = BrenxSwitches.InJobSuit(MyJob);
        // Out of the suit the memory is wiped, so the next suit gets its own message.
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
