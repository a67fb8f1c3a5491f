using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What happens in the world. A listener that fails is logged, and the next ones run.
public sealed partial class WorldServices
{
    /// <summary>Somebody is there and placed; his model may still be read.</summary>
    public event Action<ZyrEntity>? Spawned;

    /// <summary>Nobody finds him any more; his buffs are still there.</summary>
    public event Action<uint>? Despawned;
    public event Action<ZyrEntity?>? TargetChanged;

    /// <summary>Comes before everybody despawns.</summary>
    public event Action? TeleportStarted;

    /// <summary>I stand in the new place, and <see cref="Me"/> is new.</summary>
    public event Action? Teleported;

    /// <summary>I have left the old place, and the server hasn't described the new one yet.</summary>
    public bool IsTeleporting { get; private set; }

    /// <summary>The server was asked for a walk.</summary>
    public event Action? MoveSent;

    /// <summary>A monster begins a skill at me.</summary>
    public event Action<uint>? AttackedMe;

    /// <summary>I began a skill. Gets the skill and its target, 0 for none.</summary>
    public event Action<uint, uint>? MyCastKept;

    /// <summary>Gets the source and the amount, negative for a loss.</summary>
    public event Action<uint, long>? ExpGained;

    /// <summary>Gets the item and its count; never gold.</summary>
    public event Action<ZyrItem, int>? ItemPickedUp;

    /// <summary>Comes after each answer to a move in the bag, refusals too.</summary>
    public event Action<ItemAction>? BagMoveAnswered;

    /// <summary>An NPC has ended what he opened for the player, and nothing else of his shows.</summary>
    public event Action? ServiceEnded;

    public void RaiseSpawned(ZyrEntity entity) => Raise(Spawned, entity);
    public void RaiseDespawned(uint uid) => Raise(Despawned, uid);
    public void RaiseTargetChanged(ZyrEntity? target) => Raise(TargetChanged, target);

    public void RaiseTeleportStarted()
    {
        IsTeleporting = true;
        Raise(TeleportStarted);
    }

    public void RaiseTeleported()
    {
        IsTeleporting = false;
        Raise(Teleported);
    }

    public void RaiseServiceEnded() => Raise(ServiceEnded);
    public void RaiseMoveSent() => Raise(MoveSent);
    public void RaiseAttackedMe(uint attacker) => Raise(AttackedMe, attacker);
    public void RaiseMyCastKept(uint skillId, uint target) => Raise(MyCastKept, skillId, target);
    public void RaiseExpGained(uint source, long amount) => Raise(ExpGained, source, amount);

    public void RaiseItemPickedUp(ZyrItem? item, int count)
    {
        if (item != null)
            Raise(ItemPickedUp, item, count);
    }

    public void RaiseBagMoveAnswered(ItemAction answer) => Raise(BagMoveAnswered, answer);

    /// <summary>Drops all listeners and menus, after the last feature has gone.</summary>
    public void Clear()
    {
        (Spawned, Despawned, TargetChanged) = (null, null, null);
        (TeleportStarted, Teleported, MoveSent, ServiceEnded) = (null, null, null, null);
        (AttackedMe, MyCastKept, ExpGained, ItemPickedUp, BagMoveAnswered) = (null, null, null, null, null);
        menus.Clear();
    }

    static void Raise(Action? handlers)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            try
            {
                handler();
            }
            catch (Exception failure)
            {
                Failed(failure);
            }
    }

    static void Raise<T>(Action<T>? handlers, T value)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            try
            {
                handler(value);
            }
            catch (Exception failure)
            {
                Failed(failure);
            }
    }

    static void Raise<T1, T2>(Action<T1, T2>? handlers, T1 first, T2 second)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            try
            {
                handler(first, second);
            }
            catch (Exception failure)
            {
                Failed(failure);
            }
    }

    static void Failed(Exception failure) => Log.Error("[ZyrMobile] after an event of the world", failure);
}
