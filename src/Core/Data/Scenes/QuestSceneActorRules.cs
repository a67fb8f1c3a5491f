namespace ZyrMobile.Data;

public static class QuestSceneActorRules
{
    /// <summary>What a body does for a script's number: stand, walk, run or sit; −1 for any other.</summary>
    public static int MotionValue(int state) => state switch { 0 => 0, 1 => 2, 2 => 3, 3 => 4, _ => -1 };

    /// <summary>Only people and beasts can play in a scene.</summary>
    public static SpawnKind? KindOf(TypeId type) => type is not { Bionic: true, T1: 1 } ? null : (type.T2, type.T3) switch
    {
        (1, _) => SpawnKind.Player,
        (2, 1) => SpawnKind.Monster,
        (2, 2) => SpawnKind.Npc,
        (2, 3) => SpawnKind.Cos,
        (2, 4) => SpawnKind.Guard,
        _ => null,
    };
}
