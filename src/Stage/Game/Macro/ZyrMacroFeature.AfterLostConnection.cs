namespace ZyrMobile.Stage.Game.Macro;

// What the bot did when the connection was lost goes on once the game has logged in again.
public sealed partial class ZyrMacroFeature
{
    static MacroResume lastRunning;
    MacroResume resume;

    /// <summary>Taken by the next world that begins.</summary>
    public static MacroResume PendingResume { get; set; }

    /// <summary>What ran when the world ended, or was still to go on: the line may break again on the way back. Asking forgets it.</summary>
    public static MacroResume TakeLastRunning()
    {
        var ran = lastRunning.Any ? lastRunning : PendingResume;
        (lastRunning, PendingResume) = (default, default);
        return ran;
    }

    void TakeResume()
    {
        (resume, PendingResume) = (PendingResume, default);
        if (!resume.Any || enabled)
            return;
        Log.Info("[ZyrMobile] macro: login again - the macro is off on this server, nothing to start again");
        resume = default;
    }

    void LeaveResume() => (lastRunning, resume) = (resume.Any ? resume : new(SkillsOn, HuntOn, IsAway, weapons.HeldBefore, scrolls.WasBrought), default);

    /// <summary>Starts again what ran before the connection was lost.</summary>
    void Resume()
    {
        var wanted = resume;
        resume = default;
        if (!wanted.Any)
            return;
        (weapons.HeldBefore, scrolls.WasBrought) = (wanted.HeldBefore, wanted.WasBrought);
        var skills = wanted.Skills && SkillsAllowed && SetSkills(true);
        var hunt = wanted.Hunt && HuntAllowed && SetHunt(true);
        if (wanted.IsAway && BotRunning && bot.Alive && World.InTown)
            GoOnFrom(BotMode.Standby);
        Log.Info($"[ZyrMobile] macro: login again - started again: skills {Result(wanted.Skills, skills)}, hunt {Result(wanted.Hunt, hunt)}, "
            + $"potion {(Potion.Active ? "on" : "off")}, auto party {(AutoPartyOn ? "on" : "off")}");

        static string Result(bool wanted, bool started) => !wanted ? "off" : started ? "on" : "refused";
    }
}
