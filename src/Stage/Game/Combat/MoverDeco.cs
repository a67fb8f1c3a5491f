namespace ZyrMobile.Stage.Game;

/// <summary>What a projectile shows where it hits, chosen when it left.</summary>
/// <param name="Taken">It was chosen, also when it is nothing.</param>
/// <param name="Skill">The buff that it comes from.</param>
public readonly record struct MoverDeco(bool Taken, string? Effect, uint Skill);
