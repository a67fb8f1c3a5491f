namespace ZyrMobile.Stage.Game;

/// <summary>What the large map shows besides the land: the player's situation, filled anew in each frame while it is open.</summary>
public sealed class WorldMapState
{
    /// <summary>Whether the player's place is known.</summary>
    public bool HasMe { get; set; }
    public int MyRegion { get; set; }

    // In the region; in a dungeon, in its own space.
    public float MyX { get; set; }
    public float MyY { get; set; }
    public float MyZ { get; set; }
    public float MyFacingDegrees { get; set; }

    /// <summary>What the dungeon calls the floor and the room; null outside.</summary>
    public string? FloorText { get; set; }
    public string? ZoneText { get; set; }
    public int MyLevel { get; set; }
    public int Country { get; set; }

    /// <summary>Who holds the fortress of this world.</summary>
    public string? FortressGuild { get; set; }
    public List<WorldMapMark> Party { get; } = new(8);
    public List<WorldMapMark> Academy { get; } = new(8);

    /// <summary>Whom the chosen quest concerns, by their kinds.</summary>
    public List<uint> QuestNpcs { get; } = new(8);
    public bool InFortressRegion { get; set; }

    /// <summary>My guild or union holds it.</summary>
    public bool FortressOwnerSide { get; set; }
    public List<WorldMapHunt> Hunting { get; } = new(8);
}

/// <summary>A member of the party or academy, at his place in a region.</summary>
public readonly record struct WorldMapMark(string Name, int Region, float X, float Y, float Z);

/// <param name="Angle">Where he looks, in radians.</param>
public readonly record struct WorldMapHunt(int Region, float X, float Z, float Angle);
