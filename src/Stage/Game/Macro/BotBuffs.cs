using static ZyrMobile.Stage.Game.Macro.ZyrMacroFeature;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Keeps up the buffs of the player and his party, between two fights.</summary>
sealed class BotBuffs(BotContext bot, BotLines lines, BotSkillLists lists, BuffWorld sight, BotCasts casts, BotWeapons weapons) : BotPart(bot)
{
    const string OwnWeaponLine = "No weapon matched for buffing , switching", PartyWeaponLine = "No weapon matched for party buffing , switching";

    readonly MacroBuffWatchdog watch = new();

    public BotMode Step()
    {
        var next = World.ActionBusy ? BotMode.Buffing : Buff();
        return next == BotMode.Buffing ? LookAfterLast() : next;
    }

    public override void Rest() => watch.Reset();

    BotMode Buff()
    {
        if (casts.AwaitsBuff)
            return BotMode.Buffing;
        var step = MacroBuffSteps.Next(lists.Skills.Buff, lists.Party, sight, out var noMp);
        if (noMp)
            lines.Warn(BotCasts.NoMpLine);
        if (step is not { Kind: MacroBuffStepKind.Select, Party: true })
            sight.Unselectable.Clear();
        else if (sight.Unselectable.GiveUp(step.Target, Now))
        {
            watch.Reset();
            lines.Warn($"Could not select {World.Find(step.Target)?.DisplayName ?? "a party member"}, skipped for {MacroPartySelectCap.SkipSeconds} seconds");
            return BotMode.Buffing;
        }
        watch.Observe(step.Kind is MacroBuffStepKind.Select or MacroBuffStepKind.Cast ? step.Skill!.Id : 0, landed: false, Now);
        switch (step.Kind)
        {
            case MacroBuffStepKind.Cast:
                // Whoever rides casts it once he has dismounted.
                if (casts.Send(step.Skill, buff: true, step.Party) || World.Player is not { RidingOn: not null })
                    return BotMode.Buffing;
                watch.Reset();
                return ToFight();
            case MacroBuffStepKind.Select:
                World.Select(step.Target);
                return BotMode.Buffing;
            case MacroBuffStepKind.SwitchWeapon:
                lines.Warn(step.Party ? PartyWeaponLine : OwnWeaponLine);
                return weapons.ChangeFor(step.Skill, attack: false);
            default:
                return ToFight();
        }
    }

    /// <summary>A buff that is always due and never comes is left alone.</summary>
    BotMode LookAfterLast()
    {
        if (watch.Skill == 0)
            return BotMode.Buffing;
        watch.Observe(watch.Skill, landed: !sight.IsPending(watch.Skill), Now);
        if (!watch.Stalled(Now))
            return BotMode.Buffing;
        var skill = watch.Skill;
        watch.Reset();
        casts.Leave(skill, $" did not work, skipped for {BotCasts.SkipRefusedBuff} seconds");
        return ToFight();
    }

    BotMode ToFight() => Bot.HuntOn ? weapons.BackToAttack() : BotMode.Buffing;
}
