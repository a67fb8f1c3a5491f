namespace ZyrMobile.Stage.Game.Macro;

// Changing weapon and shield for a skill, and back.
public sealed partial class ZyrMacroFeature
{
    const int AutoSwitchTries = 3;

    // Seconds: between two moves, and how long a skill without a weapon is left alone.
    const float SwitchMoveWait = 1, SkipAfterNoWeapon = 10;
    const string NoWeaponLine = "Cannot find the weapon.", NoShieldLine = "Cannot find the shield.";

    bool switchForAttack;
    SkillInfo? switchSkill;
    int switchTries;
    float switchMoveAt = LongAgo;

    // What was taken off for a buff; 0 for nothing.
    uint restoreWeapon, restoreShield;

    void ForgetWeapons() => (restoreWeapon, restoreShield, switchTries) = (0, 0, 0);

    /// <summary>The type of what a hand holds.</summary>
    TypeId? TypeIn(byte slot) => World.Inventory?.Get(slot)?.Ref?.Type;

    bool CanCastWithGear(SkillInfo skill) => MacroSkills.WeaponFits(skill, buffWorld.Weapon, buffWorld.Shield);

    void SwitchWeapons()
    {
        var block = skills.Block(switchForAttack);
        if (World.Inventory is { } bag)
        {
            if (Now - switchMoveAt < SwitchMoveWait)
                return;
            if (!switchForAttack && switchSkill != null)
            {
                FindGearFor(bag, switchSkill, block);
                return;
            }
            var weapon = switchForAttack && block.WeaponId == 0 ? restoreWeapon : block.WeaponId;
            var shield = switchForAttack && block.ShieldId == 0 ? restoreShield : block.ShieldId;
            if (!Wear(bag, weapon, WeaponSetRules.WeaponSlot, NoWeaponLine) || !Wear(bag, shield, WeaponSetRules.SecondSlot, NoShieldLine))
                return;
            if (switchForAttack)
                (restoreWeapon, restoreShield) = (0, 0);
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
        var worn = bag.Get(to)?.RefItemId ?? 0;
        if (!MoveItem(from, to))
            return;
        if (to == WeaponSetRules.WeaponSlot && restoreWeapon == 0)
            restoreWeapon = worn;
        if (to == WeaponSetRules.SecondSlot && restoreShield == 0)
            restoreShield = worn;
        switchTries++;
    }

    bool MoveItem(byte from, byte to)
    {
        if (!World.TrySend(InventoryProtocol.Move(from, to, 0)))
            return false;
        switchMoveAt = Now;
        return true;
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
        var weapon = skills.Attack.WeaponId != 0 ? skills.Attack.WeaponId : restoreWeapon;
        var shield = skills.Attack.ShieldId != 0 ? skills.Attack.ShieldId : restoreShield;
        if (Worn(weapon, WeaponSetRules.WeaponSlot) && Worn(shield, WeaponSetRules.SecondSlot))
            Mode = BotMode.Attacking;
        else
            (switchForAttack, switchSkill, Mode) = (true, null, BotMode.Switching);

        bool Worn(uint refItem, byte slot) => refItem == 0 || World.Inventory?.Get(slot)?.RefItemId == refItem;
    }
}
