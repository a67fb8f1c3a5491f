/*
 * Switches the two halves of the bot, skills and hunt, on and off, and keeps Mode in step with
 * them. A start passes CanStartBot, sets the flags on bot and calls StartRun, which ends what was
 * running before it begins each part. StopBot clears both flags and ends the parts. OnArrived
 * carries a run over to a new place or ends it, and StopWhereForbidden ends it where it is not
 * allowed.
 */
namespace ZyrMobile.Stage.Game.Macro;

// Starting and stopping, and what ends a hunt.
public sealed partial class ZyrMacroFeature
{
    const string StartedLine = "Auto Hunt Started Successfully", StoppedLine = "Auto Hunt Stopped Successfully";

    /// <summary>
    /// Set once the player was told why the bot stopped in his job suit; taking the suit off clears
    /// it.
    /// </summary>
    bool stoppedThisSuit;

    int MyJob => World.Player?.JobState ?? JobSuitRules.None;

    /// <summary>Starts or stops the bot, as its button does.</summary>
    public bool ToggleBot()
    {
        var (skills, hunt) = (SkillsAllowed, HuntAllowed);
        if (!skills && !hunt)
            return false;
        // An allowed half that is off makes this a start: with skills on and hunt allowed but off,
        // the button adds the hunt and does not stop the bot.
        if (skills && !SkillsOn || hunt && !HuntOn)
        {
            if (!CanStartBot())
                return false;
            (bot.SkillsOn, bot.HuntOn) = (skills, hunt);
            StartRun();
            return true;
        }
        StopBot();
        // Must follow StopBot, which leaves the mode at Buffing.
        Mode = BotMode.Standby;
        return true;
    }

    public bool SetSkills(bool on)
    {
        if (on == SkillsOn)
            return true;
        if (on && !CanStartBot())
            return false;
        // Parts are neither begun nor ended here, so a hunt under way goes on, in Attacking once
        // the skills are off.
        bot.SkillsOn = on;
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
            if (BrenxSwitches.AutoHuntRefusedByLevel(World.ClientSettings, bot.MyLevel))
            {
                lines.Refusal(BrenxSwitches.MacroMinLevelKey, BrenxSwitches.MacroMinLevelText);
                return false;
            }
            bot.HuntOn = true;
            StartRun();
            return true;
        }
        // With skills still on the run continues as buffing; only when both halves are off do the
        // parts end.
        bot.HuntOn = false;
        if (SkillsOn)
            Mode = BotMode.Buffing;
        else
        {
            lines.Notice(StoppedLine);
            EndRun();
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
            lines.Error(store.Failed ? LoadFailedLine : LoadingLine);
            return false;
        }
        if (!BrenxSwitches.MacroRefusedInJob(World.ClientSettings, MyJob))
            return true;
        lines.Refusal(BrenxSwitches.MacroJobErrorKey, BrenxSwitches.MacroJobErrorText);
        return false;
    }

    void StartRun()
    {
        // Parts may still be running from skills alone, so they are ended before they begin again.
        EndRun();
        Mode = BotMode.Buffing;
        foreach (var part in parts)
            part.Begin();
        lines.Notice(StartedLine);
    }

    void StopBot(bool silently = false)
    {
        // Read before the flags are cleared, so that stopping an idle bot says nothing.
        var tells = BotRunning && !silently;
        (bot.SkillsOn, bot.HuntOn, Mode) = (false, false, BotMode.Buffing);
        EndRun();
        if (tells)
            lines.Notice(StoppedLine);
    }

    void EndRun()
    {
        Rest();
        foreach (var part in parts)
            part.End();
    }

    /// <summary>The player stands in a new place.</summary>
    void OnArrived()
    {
        // Happens on each arrival, even when the bot is off.
        bag.ForgetUses();
        if (!BotRunning)
            return;
        Rest();
        foreach (var part in parts)
            part.Arrive();
        // Checked after the parts have heard of the arrival; a way home ends the run here.
        if (returnToTown.IsGoingHome)
            StopBot();
        else
            GoOnFrom(Mode);
    }

    /// <param name="mode">In which he came here.</param>
    void GoOnFrom(BotMode mode)
    {
        // No mode to go on in means that the run is over.
        if (revival.ModeAfterArrival(mode) is { } next)
            Mode = next;
        else
            StopBot();
    }

    void StopWhereForbidden()
    {
        var inJob = BrenxSwitches.InJobSuit(MyJob);
        if (!inJob)
            stoppedThisSuit = false;
        if (!BotRunning)
            return;
        if (blockedHere?.Invoke() == true)
            StopBot(silently: true);
        else if (inJob && BrenxSwitches.MacroJobModeOff(World.ClientSettings))
        {
            StopBot(silently: true);
            // The bot is stopped each time, but the reason is given once per suit.
            if (!stoppedThisSuit)
                lines.Refusal(BrenxSwitches.MacroJobErrorKey, BrenxSwitches.MacroJobErrorText);
            stoppedThisSuit = true;
        }
    }
}
