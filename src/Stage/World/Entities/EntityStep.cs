namespace ZyrMobile.Stage.World;

/// <summary>The order in which the parts of an entity take their turns, after its own walk and motions.</summary>
public enum EntityStep
{
    Combat,
    /// <summary>The drawn body follows the way that it faces.</summary>
    Turn,
    Lean,
    Colour,
}
