namespace ZyrMobile.Net;

// Who or what is next to the player.
static partial class ActionProtocol
{
    /// <summary>The index, or -1 when none is in reach.</summary>
    public static int NearestItem(IReadOnlyList<GroundItem> items, float x, float y, float z) => -1;

    /// <summary>The unique id, or 0.</summary>
    public static uint NearestMonster(IReadOnlyList<NearbyMonster> monsters, float x, float y, float z, float range) => 0;

    /// <summary>The next enemy outward from the selected one, or 0.</summary>
    public static uint EnemyUserPick(IReadOnlyList<NearbyMonster>? players, uint selected, float selectedDistance, float x, float y, float z) => 0;

    /// <summary>Picks monsters one after another, the nearest first.</summary>
    public sealed class SwitchSelector
    {
        public uint Pick(IReadOnlyList<NearbyMonster>? candidates, float x, float y, float z, float range, bool newRound) => 0;
    }

    /// <summary>Picks monsters one after another, the highest level first.</summary>
    public sealed class LevelFirstSelector
    {
        public uint Pick(IReadOnlyList<NearbyMonster>? candidates, float x, float y, float z, float range, bool newRound) => 0;
    }
}
