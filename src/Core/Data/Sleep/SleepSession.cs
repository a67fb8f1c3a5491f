namespace ZyrMobile.Data;

/// <summary>Adds up what the bot gains while the screen sleeps. What is spent meanwhile takes nothing away.</summary>
public sealed class SleepSession
{
    readonly List<SleepPickup> recent = new(SleepRules.LastItems + 1);
    double startExp;
    uint lastSp;
    ulong lastGold;

    /// <summary>In hundredths of a level; negative after a death that cost some.</summary>
    public double ExpGained { get; private set; }
    public long SpGained { get; private set; }
    public long GoldGained { get; private set; }
    public int Kills { get; private set; }
    public int Pickups { get; private set; }

    /// <summary>The last things picked up, newest first.</summary>
    public IReadOnlyList<SleepPickup> Recent => recent;

    /// <param name="expPosition">See <see cref="SleepRules.ExpPosition"/>.</param>
    public void Start(double expPosition, uint skillPoints, ulong gold)
    {
        (startExp, lastSp, lastGold) = (expPosition, skillPoints, gold);
        (ExpGained, SpGained, GoldGained, Kills, Pickups) = (0, 0, 0, 0, 0);
        recent.Clear();
    }

    public void Observe(double expPosition, uint skillPoints, ulong gold)
    {
        ExpGained = expPosition - startExp;
        if (skillPoints > lastSp)
            SpGained += skillPoints - lastSp;
        if (gold > lastGold)
            GoldGained = (long)Math.Min((ulong)GoldGained + Math.Min(gold - lastGold, long.MaxValue), long.MaxValue);
        (lastSp, lastGold) = (skillPoints, gold);
    }

    /// <summary>Experience that comes from somebody is a kill.</summary>
    public void ExpFrom(uint sourceUid, long exp)
    {
        if (sourceUid != 0 && exp > 0)
            Kills++;
    }

    public void Picked(string? name, int count, bool rare)
    {
        if (string.IsNullOrEmpty(name))
            return;
        Pickups++;
        recent.Insert(0, new(name, Math.Max(1, count), rare));
        if (recent.Count > SleepRules.LastItems)
            recent.RemoveAt(SleepRules.LastItems);
    }
}

public readonly record struct SleepPickup(string Name, int Count, bool Rare)
{
    public string Text => Count < 2 ? Name : $"{Name}  x{Count}";
}
