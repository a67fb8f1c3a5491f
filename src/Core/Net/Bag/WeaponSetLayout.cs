namespace ZyrMobile.Net;

/// <summary>Which quick places the weapon sets take: for each set two hands and two pages of buttons, then the shared potions.</summary>
public static class WeaponSetLayout
{
    public const int FirstSlot = 51, SetCount = 3, SetStride = 18, Pages = 2, PageSkills = 8;
    public const int FirstPotionSlot = 105, PotionCount = 4, SlotEnd = 109, SlotCount = SlotEnd - FirstSlot;

    const int Hands = 2;

    public enum Role { None, Main, Second, Skill, Potion }

    /// <summary>A place that belongs to the sets.</summary>
    public static bool IsMobile(int slot) => slot is >= FirstSlot and < SlotEnd;
    public static bool IsSet(int set) => set is >= 0 and < SetCount;

    // −1 for what doesn't exist.
    public static int MainSlot(int set) => IsSet(set) ? FirstSlot + set * SetStride : -1;
    public static int SecondSlot(int set) => IsSet(set) ? MainSlot(set) + 1 : -1;
    public static int PotionSlot(int index) => index is >= 0 and < PotionCount ? FirstPotionSlot + index : -1;

    public static int SkillSlot(int set, int page, int index) =>
        IsSet(set) && page is >= 0 and < Pages && index is >= 0 and < PageSkills ? MainSlot(set) + Hands + page * PageSkills + index : -1;

    public static Role RoleOf(int slot) => !IsMobile(slot) ? Role.None : slot >= FirstPotionSlot ? Role.Potion : ((slot - FirstSlot) % SetStride) switch
    {
        0 => Role.Main,
        1 => Role.Second,
        _ => Role.Skill,
    };
}
