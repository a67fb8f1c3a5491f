namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Arrows, worn weapons and the way home: what has to be done between fights, as <see cref="MacroHuntActions"/> decides.</summary>
sealed class BotReturnToTown(BotContext bot, BotLines lines, BotBag bag) : BotPart(bot)
{
    /// <summary>Seconds until the server has agreed to a scroll.</summary>
    const float AnswerWait = 2;

    float huntingSince, checkedAt, ammoMovedAt = LongAgo, scrollAt = LongAgo;

    /// <summary>He has just opened a scroll.</summary>
    public bool IsReading => Now - scrollAt < AnswerWait;

    /// <summary>Wherever he arrives now, the scroll has taken him there.</summary>
    public bool IsGoingHome => Now - scrollAt < MacroHunt.ScrollAgain;

    /// <param name="holdsOther">For a buff he holds something else than for the fight: a bow then needs no arrows.</param>
    /// <returns>True when the hunt is over.</returns>
    public bool Tick(bool holdsOther)
    {
        if (Now - checkedAt < MacroHunt.ActionsEvery)
            return false;
        checkedAt = Now;
        if (!holdsOther && IsOutOfAmmo())
            return true;
        var items = bag.Look();
        var energy = MacroPotionChecks.FirstSlotOf(items, MacroHunt.EnergyOfLife) is >= 0 and var at ? items[at] : default;
        var isWornOut = IsWornOut(out var isRepairable);
        // On what can't be repaired he would use up one after the other.
        var hammer = isRepairable ? bag.First(MacroHunt.IsRepairHammer) : -1;
        var status = new MacroHuntStatus(Now - huntingSince, isWornOut, hammer, energy.Ref == null ? -1 : energy.Slot, bag.Count(MacroHunt.IsHpPotion),
            bag.Count(MacroHunt.IsMpPotion), World.Me?.VuveCount ?? 0, bag.IsCooling(energy.Ref));
        switch (MacroHuntActions.Next(Bot.Hunt, status))
        {
            case MacroHuntActionKind.ReturnByTime or MacroHuntActionKind.ReturnForRepair or MacroHuntActionKind.ReturnForPotions:
                return GoesHome();
            case MacroHuntActionKind.UseHammer:
                bag.Use(hammer);
                break;
            case MacroHuntActionKind.EnergyOfLife when bag.Use(energy.Slot):
                World.Send(MacroHuntProtocol.EnergyOfLife(MacroHunt.EnergyOfLife, MacroHunt.EnergyOfLifeFill));
                break;
        }
        return false;
    }

    public override void Begin() => huntingSince = Now;
    public override void End() => scrollAt = LongAgo;

    /// <returns>True when he is there. Some are refused the scroll, such as murderers: they fight on.</returns>
    bool GoesHome()
    {
        if (World.InTown)
            return true;
        if (!IsGoingHome && bag.Use(bag.First(MacroHunt.IsReturnScroll)))
            scrollAt = Now;
        return false;
    }

    bool IsOutOfAmmo()
    {
        var (weapon, ammo) = (bag.TypeIn(WeaponSetRules.WeaponSlot), bag.TypeIn(WeaponSetRules.SecondSlot));
        var left = World.Inventory?.Get(WeaponSetRules.SecondSlot)?.Stack ?? 0;
        var state = MacroAmmo.State(weapon, ammo, left, bag.Look(), out var slot);
        if (state == MacroAmmoState.InBag && Now - ammoMovedAt >= MacroAmmo.MoveEvery && World.TrySend(InventoryProtocol.Move(slot, WeaponSetRules.SecondSlot, 0)))
            ammoMovedAt = Now;
        if (state != MacroAmmoState.None)
            return false;
        lines.Warn(MacroAmmo.NoneLeftLine(weapon));
        // Another item may be on its way: then he tries again with the next look.
        return GoesHome() || bag.First(MacroHunt.IsReturnScroll) < 0;
    }

    /// <param name="isRepairable">Some of what is worn out.</param>
    bool IsWornOut(out bool isRepairable)
    {
        var isWornOut = isRepairable = false;
        for (byte slot = 0; slot <= WeaponSetRules.SecondSlot; slot++)
            if (World.Inventory?.Get(slot) is { Ref.Type: var type, Durability: <= MacroHunt.LowDurability } item
                && (slot == WeaponSetRules.SecondSlot ? MacroHunt.IsShield(type) : type.IsEquipment)
                // Failed elixirs may have left it no more than that.
                && StoreRules.NeedsRepair(item, ZyrTradeFeature.MaxDurability(item)))
            {
                isWornOut = true;
                isRepairable |= StoreRules.IsRepairable(item, ZyrTradeFeature.Options);
            }
        return isWornOut;
    }
}
