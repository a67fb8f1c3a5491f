namespace ZyrMobile.Stage.Game;

/// <summary>What the places of the <see cref="CombatPanel"/> do and ask. An index is the number of a place.</summary>
/// <param name="UseAction">An action's place is pressed.</param>
/// <param name="ActionHeld">An action's place is held; false when holding it means nothing.</param>
/// <param name="SkillDropped">Place, kind and data of an entry.</param>
/// <param name="ItemDropped">Place and bag slot.</param>
/// <param name="WeaponDropped">Weapon set, whether onto its second hand, kind and data of an entry.</param>
/// <param name="SharedDelay">Seconds that a skill cools down with others, and of how many.</param>
/// <param name="ItemDelay">The part of an item's delay that is left, and its milliseconds; null when it can be used.</param>
/// <param name="BadgeLock">Whether an item must show no degree.</param>
public sealed record CombatActions(
    Action SwitchTarget, Action NextPage, Action HideObjectToggled,
    Action<int> UseAction, Func<int, bool> ActionHeld, Func<int, byte, uint, bool> SkillDropped, Action<int, int> SwapSkills, Action<int> ClearSkill,
    Action<int> UseItem, Func<int, byte, bool> ItemDropped, Action<int, int> SwapItems, Action<int> ClearItem,
    Func<int, bool, byte, uint, bool> WeaponDropped, Func<SkillInfo, (double Left, double Total)?> SharedDelay,
    Func<RefObject, (float Fraction, int LeftMs)?> ItemDelay, Func<RefObject, bool> BadgeLock)
{
    /// <summary>A panel that only shows.</summary>
    public static readonly CombatActions None = new(
        static () => { }, static () => { }, static () => { },
        static _ => { }, static _ => false, static (_, _, _) => false, static (_, _) => { }, static _ => { },
        static _ => { }, static (_, _) => false, static (_, _) => { }, static _ => { },
        static (_, _, _, _) => false, static _ => null, static _ => null, static _ => false);
}
