namespace ZyrMobile.Data;

/// <summary>How full the gauges over somebody's head are. Who has some stands in GaugesOverHeads.</summary>
public static partial class QuickStateRules
{
    // A pet without its fourth type level and the cash bit.
    const int CosMask = 0x07FE, CosBits = 0x01C6;
    const int Mount = 1, Transport = 2, PickPet = 4;

    /// <returns>False while a maximum isn't known.</returns>
    public static bool SelfFills(uint hp, uint maxHp, uint mp, uint maxMp, out float hpFill, out float mpFill) =>
        Fill(hp, maxHp, out hpFill) & Fill(mp, maxMp, out mpFill) || Nothing(out hpFill, out mpFill);

    public static bool PartyFills(int hp, int maxHp, int mp, int maxMp, out float hpFill, out float mpFill) =>
        Fill(hp, maxHp, out hpFill) & Fill(mp, maxMp, out mpFill) || Nothing(out hpFill, out mpFill);

    /// <param name="maxHp">Of the pet's kind; its own may be higher, and so may the fill.</param>
    public static bool CosFill(uint hp, uint maxHp, out float hpFill)
    {
        hpFill = maxHp == 0 ? 0 : (float)(hp / (double)maxHp);
        return maxHp != 0;
    }

    public static bool MonsterFill(uint hp, uint maxHp, out float hpFill) => Fill(hp, maxHp, out hpFill);

    public static float GaugeFill(float value) => value > 0 ? MathF.Min(value, 1) : 0;

    public static bool IsCosType(TypeId type, int fourth) => (type.Value & CosMask) == CosBits && type.T4 == fourth;

    /// <summary>The owner that a spawned pet names; mounts name none.</summary>
    public static uint SpawnOwnerUid(TypeId type, uint myUid) => IsCosType(type, Mount) ? 0 : myUid;

    static bool Fill(long value, long max, out float fill)
    {
        fill = max == 0 ? 0 : (float)(Math.Min(value, max) / (double)max);
        return max != 0;
    }

    static bool Nothing(out float hpFill, out float mpFill)
    {
        (hpFill, mpFill) = (0, 0);
        return false;
    }
}
