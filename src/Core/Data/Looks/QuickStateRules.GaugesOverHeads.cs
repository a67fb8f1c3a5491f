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

// Who has gauges over his head, how large they are and where they stand. Sizes are layout units.
public static partial class QuickStateRules
{
    public const string FullFile = "ifquickstatewnd.txt", HalfFile = "ifquickstatehalfwnd.txt";
    public const string HpPicture = @"interface\ifcommon\quick_hp.ddj", MpPicture = @"interface\ifcommon\quick_mp.ddj";

    /// <summary>Ids of the gauges in the layout files.</summary>
    public const int HpGaugeId = 1, MpGaugeId = 2;
    public const int Width = 76, FullHeight = 12, HalfHeight = 8, Lift = 25;

    // Under the line above a name.
    const int UpperLine = 20;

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

    public static int TopOverName(bool hasUpperLine) => Lift + (hasUpperLine ? UpperLine : 0);

    public static int HeightOf(QuickStateWindow window) => window switch
    {
        QuickStateWindow.Full => FullHeight,
        QuickStateWindow.Half => HalfHeight,
        _ => 0,
    };
}
