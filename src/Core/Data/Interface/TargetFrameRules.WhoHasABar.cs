namespace ZyrMobile.Data;

/// <summary>How the target window is drawn for those who are no players and no monsters.</summary>
public enum TargetCommonFrame
{
    /// <summary>As the layout file has it.</summary>
    Built,
    Npc, Pet, Cos, Guard,
}

// Whose window is lower, without a health bar.
public static partial class TargetFrameRules
{
    const int ShortHeight = 35, FullHeight = 51;

    public static TargetCommonFrame CommonFrameOf(SpawnKind kind, TypeId type) => kind switch
    {
        SpawnKind.Npc or SpawnKind.Portal => TargetCommonFrame.Npc,
        SpawnKind.Cos => IsPet(type) ? TargetCommonFrame.Pet : TargetCommonFrame.Cos,
        SpawnKind.Guard => TargetCommonFrame.Guard,
        SpawnKind.Structure => TargetCommonFrame.Cos,
        _ => TargetCommonFrame.Built,
    };

    public static bool IsShort(TargetCommonFrame frame) => frame is TargetCommonFrame.Npc or TargetCommonFrame.Pet;
    public static int Height(TargetCommonFrame frame) => IsShort(frame) ? ShortHeight : FullHeight;
    public static bool ShowsBar(TargetCommonFrame frame) => !IsShort(frame);
}
