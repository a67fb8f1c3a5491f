namespace ZyrMobile.Stage.Game;

/// <summary>Something in the world that can come and go without a trace. Extend <see cref="WorldFeature"/>.</summary>
public interface IWorldFeature
{
    /// <summary>Registers handlers and listens to the world. Windows are built at their first opening.</summary>
    void Attach(WorldServices world, PacketRouter router);

    /// <summary>Runs once a frame, after its packets.</summary>
    void Tick(float deltaTime);

    /// <summary>Undoes all of <see cref="Attach"/>, also when that failed.</summary>
    void Detach();
}
