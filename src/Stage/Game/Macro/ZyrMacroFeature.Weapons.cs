namespace ZyrMobile.Stage.Game.Macro;

// Changing weapon and shield for a skill, and back.
public sealed partial class ZyrMacroFeature
{
    const int AutoSwitchTries = 3;

    // Seconds: between two moves, and how long a skill without a weapon is left alone.
    const float SwitchMoveWait = 1, SkipAfterNoWeapon = 10;

    bool switchForAttack;
    SkillInfo? switchSkill;
    int switchTries;
    float switchMoveAt = LongAgo;

    /// <summary>What both hands held before a buff needed something else: one may have to let go for the other.</summary>
    (uint Weapon, uint Shield)? heldBefore;

    /// <summary>What to fight with: what the player chose, or else what he held.</summary>
    (uint Weapon, uint Shield) AttackGear
    {
        get
        {
            var (weapon, shield) = (skills.Attack.WeaponId, skills.Attack.ShieldId);
            if (heldBefore is not { } held)
                return (weapon, shield);
            // Another weapon than before may need both hands.
            if (shield == 0 && (weapon == 0 || weapon == held.Weapon))
                shield = held.Shield;
            return (weapon == 0 ? held.Weapon : weapon, shield);
        }
    }

    void ForgetWeapons() => (heldBefore, switchTries) = (null, 0);

    /// <summary>The type of what a hand holds.</summary>
    TypeId? TypeIn(byte slot) => World.Inventory?.Get(slot)?.Ref?.Type;

    bool CanCastWithGear(SkillInfo skill) => MacroSkills.WeaponFits(skill, buffWorld.Weapon, buffWorld.Shield);

    void SwitchWeapons()
    {
        if (World.Inventory is { } bag)
        {
            if (Now - switchMoveAt < SwitchMoveWait)
                return;
            if (!switchForAttack && switchSkill != null)
            {
                FindGearFor(bag, switchSkill, skills.Buff);
                return;
            }
            var (weapon, shield) = switchForAttack ? AttackGear : (skills.Buff.WeaponId, skills.Buff.ShieldId);
            if (!Wear(bag, weapon, WeaponSetRules.WeaponSlot, NoWeaponLine) || !Wear(bag, shield, WeaponSetRules.SecondSlot, NoShieldLine))
                return;
            if (switchForAttack)
                heldBefore = null;
            // The player's own choice of a weapon may not do for all of his skills.
            if (switchSkill != null && !CanCastWithGear(switchSkill))
                skippedSkills.Set(switchSkill.Id, Now + SkipAfterNoWeapon);
        }
        EndSwitch();
    }

    void EndSwitch() => Mode = switchForAttack ? BotMode.Attacking : BotMode.Buffing;

    void FindGearFor(Inventory bag, SkillInfo skill, MacroSkillBlock block)
    {
        if (block.WeaponId != 0 && !Wear(bag, block.WeaponId, WeaponSetRules.WeaponSlot, NoWeaponLine)
            || block.ShieldId != 0 && !Wear(bag, block.ShieldId, WeaponSetRules.SecondSlot, NoShieldLine))
            return;
        var fits = CanCastWithGear(skill);
        if (fits || switchTries >= AutoSwitchTries || !FindFitting(bag, skill, block.WeaponId == 0, block.ShieldId == 0, out var from, out var to))
        {
            if (!fits)
                skippedSkills.Set(skill.Id, Now + SkipAfterNoWeapon);
            Mode = BotMode.Buffing;
            return;
        }
        if (MoveItem(from, to))
            switchTries++;
    }

    bool MoveItem(byte from, byte to)
    {
        if (!World.TrySend(InventoryProtocol.Move(from, to, 0)))
            return false;
        switchMoveAt = Now;
        if (!switchForAttack)
            heldBefore ??= (IdIn(WeaponSetRules.WeaponSlot), IdIn(WeaponSetRules.SecondSlot));
        return true;

        uint IdIn(byte slot) => World.Inventory?.Get(slot)?.RefItemId ?? 0;
    }

    /// <summary>Puts on what the player wants to wear.</summary>
    /// <param name="refItem">0 for nothing in particular, which is no weapon for a skill.</param>
    /// <returns>True once it is worn.</returns>
    bool Wear(Inventory bag, uint refItem, byte slot, string missing)
    {
        if (refItem == 0 ? slot == WeaponSetRules.SecondSlot || switchSkill == null : bag.Get(slot)?.RefItemId == refItem)
            return true;
        for (int from = InventoryProtocol.FirstBagSlot; refItem != 0 && from < bag.BagEnd; from++)
            if (bag.Get(from)?.RefItemId == refItem)
            {
                MoveItem((byte)from, slot);
                return false;
            }
        LineEvery(missing);
        if (switchForAttack)
            heldBefore = null;
        if (switchSkill != null)
            skippedSkills.Set(switchSkill.Id, Now + SkipAfterNoWeapon);
        EndSwitch();
        return false;
    }

    /// <summary>Finds a weapon or shield in the bag with which a skill can be cast.</summary>
    static bool FindFitting(Inventory bag, SkillInfo skill, bool weapons, bool shields, out byte from, out byte to)
    {
        (from, to) = (0, 0);
        for (int slot = InventoryProtocol.FirstBagSlot; slot < bag.BagEnd; slot++)
        {
            if (bag.Get(slot)?.Ref?.Type is not { IsEquipment: true } type || !MacroSkills.ItemFits(skill, type))
                continue;
            if (weapons && WeaponSetRules.IsWeapon(type))
                to = WeaponSetRules.WeaponSlot;
            else if (shields && MacroHunt.IsShield(type))
                to = WeaponSetRules.SecondSlot;
            else
                continue;
            from = (byte)slot;
            return true;
        }
        return false;
    }

    /// <summary>Nobody needs a buff: the fight goes on, with the weapons for it.</summary>
    void BackToAttack()
    {
        var (weapon, shield) = AttackGear;
        if (Worn(weapon, WeaponSetRules.WeaponSlot) && Worn(shield, WeaponSetRules.SecondSlot))
            (heldBefore, Mode) = (null, BotMode.Attacking);
        else
            (switchForAttack, switchSkill, Mode) = (true, null, BotMode.Switching);

        bool Worn(uint refItem, byte slot) => refItem == 0 || World.Inventory?.Get(slot)?.RefItemId == refItem;
    }
}
