/*
 * Works out a pet's attack, defence, hit and parry values from its row and its default skills.
 * CosProtocol.Compute passes in whether the pet is hungry and stores the result in the pet.
 * Nothing here follows later changes of hunger, so each one needs a new call.
 */
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>How well a pet fights.</summary>
public readonly record struct CosStats(
    uint PhyAtkMin, uint PhyAtkMax, uint MagAtkMin, uint MagAtkMax, ushort PhyDef, ushort MagDef, ushort HitRatio, ushort ParryRatio)
{
    const int MaxSkills = 10;

    /// <summary>Its kind's defence, and the attack of its first physical and its first magical skill; a hungry one has half of it.</summary>
    public static CosStats Compute(RefObject? row, Func<uint, SkillInfo?>? skills, bool hungry)
    {
        if (row == null)
            return default;
        (int Min, int Max)? physical = null, magical = null;
        // A zero id ends the list, even if others follow it.
        foreach (var id in (row.DefaultSkills ?? []).Take(MaxSkills).TakeWhile(static id => id != 0))
        {
            if (skills?.Invoke(id) is not { } skill || !SkillParams.Attack(skill.Params, out var flags, out var min, out var max))
                continue;
            // Once a physical attack is found, a later skill with both flags can still fill the
            // magical one.
            if (physical == null && (flags & SkillParams.PhysicalAttack) != 0)
                physical = (min, max);
            else if (magical == null && (flags & SkillParams.MagicalAttack) != 0)
                magical = (min, max);
        }
        return new(Halve(physical?.Min), Halve(physical?.Max), Halve(magical?.Min), Halve(magical?.Max),
            Word(row.PhyDef, hungry), Word(row.MagDef, hungry), Word(row.HitRatio, hungry), Word(row.ParryRatio, hungry));

        // A missing skill or a negative value counts as 0; halves round down, so 5 gives 2.
        uint Halve(int? value) => CosStats.Halve((uint)Math.Max(value ?? 0, 0), hungry);
    }

    public static uint Halve(uint value, bool hungry) => hungry ? value >> 1 : value;
    public static ushort Word(uint value, bool hungry) => (ushort)(hungry ? value / 2 : value);
}
