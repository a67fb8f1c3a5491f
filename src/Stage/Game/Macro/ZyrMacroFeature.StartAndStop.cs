namespace ZyrMobile.Stage.Game.Macro;

// Starting and stopping, and what ends a hunt. When he goes home or repairs is decided in MacroHunt.ReturnAndRepair.
public sealed partial class ZyrMacroFeature
{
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

    void StartRun()
    {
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
        var ran = BotRunning;
        (SkillsOn, HuntOn, Mode) = (false, false, BotMode.Buffing);
        ResetRun();
        if (ran)
            Line(StoppedLine, NoticeColour);
    }

    /// <summary>True when none is left, and the hunt is over.</summary>
    bool OutOfAmmo()
    {
        var weapon = TypeIn(WeaponSetRules.WeaponSlot);
        var left = World.Inventory?.Get(WeaponSetRules.SecondSlot)?.Stack ?? 0;
        var state = MacroAmmo.State(weapon, TypeIn(WeaponSetRules.SecondSlot), left, bag, out var slot);
        if (state == MacroAmmoState.InBag && Now - ammoMoveAt >= MacroAmmo.MoveEvery && World.TrySend(InventoryProtocol.Move(slot, WeaponSetRules.SecondSlot, 0)))
            ammoMoveAt = Now;
        if (state != MacroAmmoState.None)
            return false;
        Line(MacroAmmo.NoneLeftLine(weapon), ErrorColour);
        UseBagItem(FirstInBag(MacroHunt.IsReturnScroll));
        StopBot();
        return true;
    }

    /// <summary>Repairs, goes home, or fills the rage, when it is time.</summary>
    void HandleActions()
    {
        FillBag();
        if (OutOfAmmo())
            return;
        var energy = MacroPotionChecks.FirstSlotOf(bag, MacroHunt.EnergyOfLife) is >= 0 and var at ? bag[at] : default;
        var hammer = FirstInBag(MacroHunt.IsRepairHammer);
        var status = new MacroHuntStatus(Now - huntStartAt, WornOut(), hammer, energy.Ref == null ? -1 : energy.Slot, CountInBag(MacroHunt.IsHpPotion),
            CountInBag(MacroHunt.IsMpPotion), World.Me?.VuveCount ?? 0, ItemCooling(energy.Ref));
        switch (MacroHuntActions.Next(huntActive, status))
        {
            case MacroHuntActionKind.ReturnByTime or MacroHuntActionKind.ReturnForRepair or MacroHuntActionKind.ReturnForPotions:
                if (UseBagItem(FirstInBag(MacroHunt.IsReturnScroll)))
                    StopBot();
                break;
            case MacroHuntActionKind.UseHammer:
                UseBagItem(hammer);
                break;
            case MacroHuntActionKind.EnergyOfLife when UseBagItem(energy.Slot):
                World.Send(MacroHuntProtocol.EnergyOfLife(MacroHunt.EnergyOfLife, MacroHunt.EnergyOfLifeFill));
                break;
        }
    }

    bool WornOut()
    {
        for (byte slot = 0; slot <= WeaponSetRules.SecondSlot; slot++)
            if (World.Inventory?.Get(slot) is { Ref.Type: var type, Durability: <= MacroHunt.LowDurability }
                && (slot == WeaponSetRules.SecondSlot ? MacroHunt.IsShield(type) : type.IsEquipment))
                return true;
        return false;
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
