namespace ZyrMobile.Stage.Game;

/// <summary>Somebody or something that the minimap shows however far away it is.</summary>
/// <param name="Position">In the scene.</param>
/// <param name="Degrees">Where a hunted one looks.</param>
public readonly record struct MinimapMark(MinimapMarkKind Kind, Vector3 Position, float Degrees);
