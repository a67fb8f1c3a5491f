namespace ZyrMobile.Stage.World;

/// <summary>Something that goes along with an entity in every frame. It joins by <see cref="ZyrEntity.Join"/>.</summary>
public interface IEntityPart
{
    EntityStep Step { get; }

    /// <param name="seconds">Game time of this frame.</param>
    void Tick(ZyrEntity entity, float seconds);
}
