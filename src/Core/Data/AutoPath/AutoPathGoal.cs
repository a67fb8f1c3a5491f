namespace ZyrMobile.Data;

public enum AutoPathGoalKind { Place, Npc, Monster }

/// <summary>Where a quest leads.</summary>
/// <param name="Y">0 for places and monsters.</param>
public readonly record struct AutoPathGoal(AutoPathGoalKind Kind, int Region, float X, float Y, float Z, uint NpcRefId, string? MobCode);
