namespace ZyrMobile.Formats;

/// <summary>Which rooms of a dungeon can be picked with the pointer: one's own and those seen from it.</summary>
public static class DungeonPick
{
    public static bool Picks(DofFile? dungeon, int currentBlock, int block) =>
        dungeon != null && (uint)currentBlock < (uint)dungeon.Blocks.Count && (uint)block < (uint)dungeon.Blocks.Count
        && (currentBlock == block || dungeon.Blocks[currentBlock].VisibleRooms.Contains((uint)block));
}
