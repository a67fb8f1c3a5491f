namespace ZyrMobile.Data;

/// <summary>What is looked at to decide whether the hunt goes on.</summary>
/// <param name="WornOut">Something that the player wears is worn out.</param>
/// <param name="HammerSlot">Negative when there is none in the bag, as is <paramref name="EnergyOfLifeSlot"/>.</param>
/// <param name="Vuve">How far the player's rage has filled.</param>
public readonly record struct MacroHuntStatus(
    float HuntingSeconds, bool WornOut, int HammerSlot, int EnergyOfLifeSlot, int HpPotions, int MpPotions, int Vuve, bool EnergyOfLifeCooling);

public enum MacroHuntActionKind : byte { None, ReturnByTime, ReturnForRepair, ReturnForPotions, UseHammer, EnergyOfLife }

/// <summary>What has to be done between fights.</summary>
public static class MacroHuntActions
{
    public static MacroHuntActionKind Next(MacroHuntSettings? settings, in MacroHuntStatus status)
    {
        if (settings == null)
            return MacroHuntActionKind.None;
        if (status.HuntingSeconds >= settings.ReturnSeconds)
            return MacroHuntActionKind.ReturnByTime;
        if (status.WornOut)
            return settings.Repair == MacroHunt.RepairReturn || status.HammerSlot < 0 ? MacroHuntActionKind.ReturnForRepair : MacroHuntActionKind.UseHammer;
        if (settings.ReturnOnLowPotions && (status.HpPotions < MacroHunt.LowPotions || status.MpPotions < MacroHunt.LowPotions))
            return MacroHuntActionKind.ReturnForPotions;
        return settings.EnergyOfLife && !MacroHunt.CanRage(status.Vuve) && status.EnergyOfLifeSlot >= 0 && !status.EnergyOfLifeCooling
            ? MacroHuntActionKind.EnergyOfLife
            : MacroHuntActionKind.None;
    }
}

// When things run low, and how often the scrolls are read that lead home and back.
public static partial class MacroHunt
{
    /// <summary>Seconds until another scroll is read after one that took the player nowhere.</summary>
    public const float ScrollAgain = 60;

    /// <summary>Worn items with this durability or less are worn out.</summary>
    public const int LowDurability = 5;

    /// <summary>Fewer potions than this are running low.</summary>
    public const int LowPotions = 10;
}
