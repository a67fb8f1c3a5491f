namespace ZyrMobile.Data;

/// <summary>Who may have gauges over his head.</summary>
public enum QuickStateClass : byte { Other, User, Cos, Monster }

/// <summary>What decides whether somebody has gauges over his head.</summary>
public readonly record struct QuickStateFacts
{
    /// <summary>The interface is hidden, or a scene plays.</summary>
    public bool InterfaceHidden { get; init; }

    // What the player chose to see.
    public bool SelfOption { get; init; }
    public bool CosOption { get; init; }
    public bool PartyOption { get; init; }
    public bool MonsterOption { get; init; }

    public QuickStateClass Class { get; init; }
    public bool IsMe { get; init; }
    public bool CosIsMine { get; init; }
    public TypeId CosTypeId { get; init; }

    /// <summary>The player owns the pet and is there.</summary>
    public bool CosOwnerFound { get; init; }
    public bool CosOwnerRides { get; init; }
    public bool InMyParty { get; init; }
    public bool Selected { get; init; }
}

/// <summary>Who has gauges over his head, and how full they are. Sizes are layout units.</summary>
public static class QuickStateRules
{
    public const string FullFile = "ifquickstatewnd.txt", HalfFile = "ifquickstatehalfwnd.txt";
    public const string HpPicture = @"interface\ifcommon\quick_hp.ddj", MpPicture = @"interface\ifcommon\quick_mp.ddj";

    /// <summary>Ids of the gauges in the layout files.</summary>
    public const int HpGaugeId = 1, MpGaugeId = 2;
    public const int Width = 76, FullHeight = 12, HalfHeight = 8, Lift = 25;

    // Under the line above a name.
    const int UpperLine = 20;
    // A pet without its fourth type level and the cash bit.
    const int CosMask = 0x07FE, CosBits = 0x01C6;
    const int Mount = 1, Transport = 2, PickPet = 4;

    public static QuickStateWindow Decide(in QuickStateFacts facts)
    {
        if (facts.InterfaceHidden)
            return QuickStateWindow.None;
        if (facts is { SelfOption: true, IsMe: true })
            return WindowOf(facts.Class);
        if (facts is { CosOption: true, Class: QuickStateClass.Cos })
        {
            if (!facts.CosIsMine)
                return QuickStateWindow.None;
            if (IsCosType(facts.CosTypeId, Mount) || IsCosType(facts.CosTypeId, Transport))
                return facts is { CosOwnerFound: true, CosOwnerRides: false } ? QuickStateWindow.Half : QuickStateWindow.None;
            if (!IsCosType(facts.CosTypeId, PickPet))
                return QuickStateWindow.Half;
        }
        if (facts is { PartyOption: true, Class: QuickStateClass.User, IsMe: false, InMyParty: true })
            return QuickStateWindow.Full;
        return facts is { MonsterOption: true, Class: QuickStateClass.Monster, Selected: true } ? QuickStateWindow.Half : QuickStateWindow.None;
    }

    public static QuickStateWindow WindowOf(QuickStateClass kind) => kind switch
    {
        QuickStateClass.User => QuickStateWindow.Full,
        QuickStateClass.Cos or QuickStateClass.Monster => QuickStateWindow.Half,
        _ => QuickStateWindow.None,
    };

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

    public static int TopOverName(bool hasUpperLine) => Lift + (hasUpperLine ? UpperLine : 0);

    public static int HeightOf(QuickStateWindow window) => window switch
    {
        QuickStateWindow.Full => FullHeight,
        QuickStateWindow.Half => HalfHeight,
        _ => 0,
    };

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
