using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// What every feature of the world does: packet handlers and events that it asks for in <see cref="Attached"/> end with it.
/// </summary>
public abstract class WorldFeature : IWorldFeature
{
    readonly List<Action> endings = [];
    PacketRouter? router;

    /// <summary>While the feature is not attached, an empty one that gives neutral answers, so that late callbacks need no test.</summary>
    protected WorldServices World { get; private set; } = new();

    public void Attach(WorldServices world, PacketRouter router)
    {
        ArgumentNullException.ThrowIfNull(world);
        ArgumentNullException.ThrowIfNull(router);
        (World, this.router) = (world, router);
        Attached();
    }

    public virtual void Tick(float deltaTime)
    {
    }

    public void Detach()
    {
        if (router == null)
            return;
        try
        {
            Detached();
        }
        finally
        {
            for (var i = endings.Count - 1; i >= 0; i--)
                End(endings[i]);
            endings.Clear();
            (World, router) = (new(), null);
        }
    }

    /// <summary>The place for <see cref="On"/>, <see cref="Observe"/>, <see cref="Listen"/> and hooks in the world.</summary>
    protected virtual void Attached()
    {
    }

    /// <summary>Takes back what <see cref="Attached"/> did beside those; the world still works. Also runs when that failed half-way.</summary>
    protected virtual void Detached()
    {
    }

    /// <summary>Makes the handler the only owner of an opcode.</summary>
    protected void On(ushort opcode, Action<Packet> handler) => Keep(Router.On(opcode, handler));

    /// <summary>Lets the handler see an opcode's packets, whoever owns them.</summary>
    protected void Observe(ushort opcode, Action<Packet> handler) => Keep(Router.Observe(opcode, handler));

    /// <summary>The same, before all features that only <see cref="Observe"/> it: for what these ask.</summary>
    protected void ObserveEarly(ushort opcode, Action<Packet> handler) => Keep(Router.Observe(opcode, handler, early: true));

    /// <summary>Ends a registration with the feature.</summary>
    protected void Keep(IDisposable? registration)
    {
        if (registration != null)
            endings.Add(registration.Dispose);
    }

    /// <summary>For events: <c>Listen(() => World.Spawned += OnSpawned, () => World.Spawned -= OnSpawned)</c>.</summary>
    protected void Listen(Action subscribe, Action unsubscribe)
    {
        _ = Router;
        endings.Add(unsubscribe);
        subscribe();
    }

    PacketRouter Router => router ?? throw new InvalidOperationException($"{GetType().Name} is not attached");

    void End(Action ending)
    {
        try
        {
            ending();
        }
        catch (Exception failure)
        {
            Log.Error($"[ZyrMobile] {GetType().Name} could not take something back", failure);
        }
    }
}
