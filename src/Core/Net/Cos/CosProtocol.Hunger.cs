using ZyrMobile.Data;

namespace ZyrMobile.Net;

// Fighting pets eat. Hungry ones fight half as well.
public static partial class CosProtocol
{
    /// <summary>What the player is told once a pet gets hungry.</summary>
    public const string HungryKey = "UIIT_MSG_COSPETERR_HGP_30LOW", HungryText = "All stats are lowered by 50% when the pet's HGP is lower than 30%.";

    // One percent of a full stomach: it lasts as many minutes as the pet's kind says.
    const float Percent = CosInfo.FullHgp / 100, SecondsPerMinute = 60, NoHunger = 0.000001f;

    public static Func<uint, SkillInfo?>? SkillsOf(GameData? data) => data?.Skills is { } skills ? skills.Get : null;

    /// <summary>Reckons anew how well a pet fights and how fast it gets hungry.</summary>
    public static void Compute(CosInfo pet, GameData? data)
    {
        if (pet.Kind != CosKind.AttackPet)
            return;
        pet.Stats = CosStats.Compute(pet.Ref, SkillsOf(data), pet.Hungry);
        pet.HgpPerSecond = pet.Ref is { HgpMinutes: > 0 and var minutes } ? Percent / (minutes * SecondsPerMinute) : 0;
        pet.HgpLost = 0;
    }

    /// <summary>Lets time pass for its stomach.</summary>
    /// <param name="hungryNow">It has just become hungry.</param>
    /// <returns>Whether it lost a point.</returns>
    public static bool TickHgp(CosInfo pet, float seconds, GameData? data, out bool hungryNow)
    {
        hungryNow = false;
        if (pet.Kind != CosKind.AttackPet || !(seconds > 0) || pet.HgpPerSecond <= NoHunger)
            return false;
        pet.HgpLost += pet.HgpPerSecond * seconds;
        if (pet.HgpLost < 1)
            return false;
        var (before, lost) = (pet.Hgp, (int)Math.Min(pet.HgpLost, CosInfo.FullHgp));
        pet.HgpLost -= MathF.Floor(pet.HgpLost);
        pet.Hgp = (ushort)Math.Max(before - lost, 0);
        hungryNow = before >= CosInfo.HungryBelow - 1 && pet.Hgp < CosInfo.HungryBelow - 1;
        if (hungryNow)
            Compute(pet, data);
        return true;
    }

    /// <returns>Whether anything changed.</returns>
    public static bool ApplyVitals(CosInfo pet, VitalUpdate vitals, GameData? data)
    {
        pet.Hp = vitals.Hp ?? pet.Hp;
        pet.Mp = vitals.Mp ?? pet.Mp;
        if (vitals.Hgp is { } hgp)
            ApplyHgp(pet, hgp, data);
        return vitals is not { Hp: null, Mp: null, Hgp: null };
    }

    public static void ApplyHgp(CosInfo pet, ushort hgp, GameData? data)
    {
        var wasHungry = pet.Hungry;
        pet.Hgp = hgp;
        // Time alone brings it to the limit a point before it is weak.
        if (wasHungry || pet.Hungry)
            Compute(pet, data);
    }
}

// How hungry a pet is.
public sealed partial class CosInfo
{
    /// <summary>Hunger points of a pet that has just eaten its fill; below <see cref="HungryBelow"/> it is weak.</summary>
    public const ushort FullHgp = 10_000, HungryBelow = 3001;

    /// <summary>In which its window shows how well a hungry one fights: 0xAARRGGBB.</summary>
    public const uint HungryColor = 0xFF999999;

    /// <summary>From so many percent on it eats nothing.</summary>
    const int FullPercent = 99;

    /// <summary>Hunger: it goes down while the pet is out.</summary>
    public ushort Hgp { get; set; } = FullHgp;
    public float HgpPerSecond { get; set; }

    /// <summary>What it has lost of the next hunger point.</summary>
    public float HgpLost { get; set; }
    public bool Hungry => Hgp < HungryBelow;
    public bool Full => Hgp * 100 / FullHgp >= FullPercent;
}
