using System.Globalization;

namespace ZyrMobile.Net;

// What the target window writes beside a monster's health bar.
static partial class BrenxLookOptions
{
    public static bool MonsterHpPercentShown => MonsterHpPercent && !OldMonsterTarget;

    /// <summary>Null when the maximum isn't known.</summary>
    public static string? MonsterHpPercentText(uint hp, uint maxHp) =>
        maxHp == 0 ? null : string.Create(CultureInfo.InvariantCulture, $"{hp * 100UL / maxHp}%");
}
