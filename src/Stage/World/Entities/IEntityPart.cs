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

/// <summary>Something that goes along with an entity in every frame. It joins by <see cref="ZyrEntity.Join"/>.</summary>
public interface IEntityPart
{
    EntityStep Step { get; }

    /// <param name="seconds">Game time of this frame.</param>
    void Tick(ZyrEntity entity, float seconds);
}
