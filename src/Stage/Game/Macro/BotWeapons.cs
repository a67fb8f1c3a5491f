using ZyrMobile.Stage.Game.Trade;
using static ZyrMobile.Stage.Game.Macro.ZyrMacroFeature;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Changes weapon and shield for a skill, and back.</summary>
sealed class BotWeapons(BotContext bot, BotLines lines, BotSkillLists lists, BuffWorld sight) : BotPart(bot)
{
    const string NoWeaponLine = "Cannot find the weapon.", NoShieldLine = "Cannot find the shield.";
    const int MostTries = 3;

    // Seconds: between two moves, and how long a skill without a weapon is left alone.
    const float MoveWait = 1, SkipAfterNoWeapon = 10;

    // What the change is for; without a skill, for what the player wants to fight with.
    bool forAttack;
    SkillInfo? forSkill;
    int tries;
    float movedAt = LongAgo;
    ZyrItem? ownWeapon, ownShield;

    /// <summary>What both hands held before a buff needed something else: one may have to let go for the other.</summary>
    public (uint Weapon, uint Shield)? HeldBefore { get; set; }

    /// <summary>For a buff he holds something else than for the fight.</summary>
    public bool HoldsOther => HeldBefore != null;

    /// <summary>What to fight with: what the player chose, or else what he held.</summary>
    (uint Weapon, uint Shield) AttackGear
    {
        get
        {
            var (weapon, shield) = (lists.Skills.Attack.WeaponId, lists.Skills.Attack.ShieldId);
            if (HeldBefore is not { } held)
                return (weapon, shield);
            // Another weapon than before may need both hands.
            if (shield == 0 && (weapon == 0 || weapon == held.Weapon))
                shield = held.Shield;
            return (weapon == 0 ? held.Weapon : weapon, shield);
        }
    }

    BotMode Done => forAttack ? BotMode.Attacking : BotMode.Buffing;

    public BotMode ChangeFor(SkillInfo? skill, bool attack)
    {
        (forAttack, forSkill, tries) = (attack, skill, 0);
        return BotMode.Switching;
    }

    /// <summary>Nobody needs a buff: the fight goes on, with the weapons for it.</summary>
    public BotMode BackToAttack()
    {
        var (weapon, shield) = AttackGear;
        if (!IsWorn(weapon, WeaponSetRules.WeaponSlot) || !IsWorn(shield, WeaponSetRules.SecondSlot))
            return ChangeFor(null, attack: true);
        HeldBefore = null;
        return BotMode.Attacking;

        bool IsWorn(uint refItem, byte slot) => refItem == 0 || World.Inventory?.Get(slot)?.RefItemId == refItem;
    }

    public BotMode Step()
    {
        if (World.Inventory is not { } bag)
            return Done;
        if (Now - movedAt < MoveWait)
            return BotMode.Switching;
        var buff = lists.Skills.Buff;
        if (!forAttack && forSkill != null)
            return FindGearFor(bag, forSkill, buff);
        var (weapon, shield) = forAttack ? AttackGear : (buff.WeaponId, buff.ShieldId);
        if ((Wear(bag, weapon, WeaponSetRules.WeaponSlot) ?? Wear(bag, shield, WeaponSetRules.SecondSlot)) is { } next)
            return next;
        if (forAttack)
            HeldBefore = null;
        // The player's own choice of a weapon may not do for all of his skills.
        if (forSkill != null && !sight.WeaponFits(forSkill))
            sight.Skip(forSkill.Id, SkipAfterNoWeapon);
        return Done;
    }

    public override void LogOut() => (HeldBefore, tries) = (null, 0);

    BotMode FindGearFor(Inventory bag, SkillInfo skill, MacroSkillBlock block)
    {
        var wear = block.WeaponId == 0 ? null : Wear(bag, block.WeaponId, WeaponSetRules.WeaponSlot);
        if ((wear ?? (block.ShieldId == 0 ? null : Wear(bag, block.ShieldId, WeaponSetRules.SecondSlot))) is { } next)
            return next;
        var fits = sight.WeaponFits(skill);
        if (fits || tries >= MostTries || !FindFitting(bag, skill, block.WeaponId == 0, block.ShieldId == 0, out var from, out var to))
        {
            if (!fits)
                sight.Skip(skill.Id, tries > 0 ? BotCasts.SkipRefusedBuff : SkipAfterNoWeapon); // changed in vain
            return BotMode.Buffing;
        }
        if (Move(from, to))
            tries++;
        return BotMode.Switching;
    }

    /// <summary>Puts on what the player wants to wear.</summary>
    /// <param name="refItem">0 for nothing in particular, which is no weapon for a skill.</param>
    /// <returns>Null once it is worn.</returns>
    BotMode? Wear(Inventory bag, uint refItem, byte slot)
    {
        if (refItem == 0 ? slot == WeaponSetRules.SecondSlot || forSkill == null : bag.Get(slot)?.RefItemId == refItem)
            return null;
        // Of several, his own is the one that he held, or else the one that was made better: what monsters drop is plain.
        var from = 0;
        for (int at = InventoryProtocol.FirstBagSlot; refItem != 0 && at < bag.BagEnd; at++)
            if (bag.Get(at) is { } item && item.RefItemId == refItem && (from == 0 || Worth(item) > Worth(bag.Get(from)!)))
                from = at;
        if (from != 0)
        {
            // A full bag has no room for what the other hand must let go of: the server refuses as often as it is asked.
            if (tries >= MostTries)
            {
                if (forSkill != null)
                    sight.Skip(forSkill.Id, BotCasts.SkipRefusedBuff);
                return Done;
            }
            if (Move((byte)from, slot))
                tries++;
            return BotMode.Switching;
        }
        lines.Warn(slot == WeaponSetRules.WeaponSlot ? NoWeaponLine : NoShieldLine);
        if (forAttack)
            HeldBefore = null;
        if (forSkill != null)
            sight.Skip(forSkill.Id, SkipAfterNoWeapon);
        return Done;

        int Worth(ZyrItem item) => HeldBefore != null && (item == ownWeapon || item == ownShield) ? int.MaxValue : item.DisplayPlus;
    }

    bool Move(byte from, byte to)
    {
        if (!World.TrySend(InventoryProtocol.Move(from, to, 0)))
            return false;
        movedAt = Now;
        if (!forAttack)
        {
            var (weapon, shield) = (World.Inventory?.Get(WeaponSetRules.WeaponSlot), World.Inventory?.Get(WeaponSetRules.SecondSlot));
            var held = HeldBefore ??= (weapon?.RefItemId ?? 0, shield?.RefItemId ?? 0);
            // Since then, the player may have put on a better one of the kind.
            ownWeapon = weapon?.RefItemId == held.Weapon ? weapon : ownWeapon;
            ownShield = shield?.RefItemId == held.Shield ? shield : ownShield;
        }
        return true;
    }

    /// <summary>Finds a weapon or shield in the bag with which he can cast a skill: what monsters drop may be beyond him.</summary>
    static bool FindFitting(Inventory bag, SkillInfo skill, bool weapons, bool shields, out byte from, out byte to)
    {
        (from, to) = (0, 0);
        for (int slot = InventoryProtocol.FirstBagSlot; slot < bag.BagEnd; slot++)
        {
            if (bag.Get(slot) is not { Ref.Type: { IsEquipment: true } type } item || !MacroSkills.ItemFits(skill, type)
                || TradeUi.MarkOf(item) is ItemSlotMark.Disabled or ItemSlotMark.Broken)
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
}
