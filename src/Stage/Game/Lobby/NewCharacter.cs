namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>What the player has chosen for a character that he is making, each as its slider has it.</summary>
public sealed record NewCharacter(int Race, int Gender, int Figure, int Height, int Build, int Clothes, int Weapon, string Name);
