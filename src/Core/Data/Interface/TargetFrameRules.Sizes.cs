namespace ZyrMobile.Data;

/// <summary>The look of the target window by the kind of the target. Sizes are layout units.</summary>
public static partial class TargetFrameRules
{
    public const int WindowWidth = 236, FortressHeight = 51, FortressBarWidth = 195, CommonBarWidth = 208, BarHeight = 4;
    public const int ShortNameWidth = 162, NameWidth = 177, NameHeight = 12, CloseX = 216, CloseY = 9, BuffViewerGap = 1;

    // Third type level of creatures, and fourth ones of those that guard a fortress.
    const int Cos = 3, FortressGuard = 4, FortressStructure = 5;
    const int Gate = 6;

    /// <summary>A creature of such a third type level.</summary>
    public static bool Is(TypeId type, int third) => type is { Bionic: true, T1: 1, T2: 2 } && type.T3 == third;

    public static bool IsPet(TypeId type) => Is(type, Cos) && type.T4 is >= 3 and <= 5;

    public static bool InFortressWindow(SpawnKind kind, TypeId type) => kind switch
    {
        SpawnKind.Npc or SpawnKind.Guard => Is(type, FortressGuard) && type.T4 is (1 or 3 or 4),
        SpawnKind.Structure => Is(type, FortressStructure) && type.T4 == Gate || Is(type, FortressGuard) && type.T4 == 3,
        _ => false,
    };

    public static bool HasSubWindow(SpawnKind kind) => kind != SpawnKind.Portal;

    /// <summary>The picture that stands in place of a monster's level gem.</summary>
    public static string Gem(SpawnKind kind) => kind switch
    {
        SpawnKind.Npc or SpawnKind.Guard or SpawnKind.Portal => "tw_gem_player.ddj",
        SpawnKind.Cos => "tw_gem_animal.ddj",
        _ => "tw_gem_normal.ddj",
    };

    public static bool HasBuffViewer(SpawnKind kind) => kind is SpawnKind.Player or SpawnKind.Monster or SpawnKind.Cos;
}
