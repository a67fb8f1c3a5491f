namespace ZyrMobile.Stage.Game;

/// <summary>How the player looks before he chooses another body.</summary>
/// <param name="Slot">Where the scroll lies.</param>
/// <param name="MyGender">True for a man.</param>
/// <param name="Worn">The item in a place on his body, 0 for none.</param>
public sealed record SkinChangeStart(
    byte Slot, uint ScrollRefId, string MyName, uint MyRef, bool MyGender, byte MyScale, SkinChange.Models Models, Func<int, uint> Worn, IReadOnlyList<uint> Avatars);
