using System.Collections.Concurrent;
using System.Reflection;

namespace ZyrMobile.Engine;

/// <summary>Places a component type among the updates: low numbers first, ties by age.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class UpdateOrderAttribute(int update = 0, int late = 0) : Attribute
{
    public const int First = -32000, Last = 32000;

    public int Update { get; } = update;
    public int Late { get; } = late;
}

/// <summary>
/// Behaviour of a scene object. Hooks run on the main thread; one that throws is logged and ends only that call.
/// <see cref="Made"/>, <see cref="Enabled"/> and <see cref="Disabled"/> run inside the call that causes them,
/// updates never do.
/// </summary>
public abstract class Component : EngineObject
{
    bool enabled = true;
    bool made;

    public SceneObject Owner { get; private set; } = null!;
    public Transform Transform => Owner.Transform;

    /// <summary>The component's own switch.</summary>
    public bool IsEnabled
    {
        get => enabled;
        set
        {
            if (enabled == value || Gone)
                return;
            enabled = value;
            Refresh();
        }
    }

    /// <summary>Enabled, on an object that is active with all its parents.</summary>
    public bool Runs { get; private set; }

    /// <summary>Once, when first active.</summary>
    protected virtual void Made() { }
    protected virtual void Enabled() { }
    protected virtual void Disabled() { }
    protected internal virtual void Update() { }
    protected internal virtual void LateUpdate() { }
    /// <summary>Once, at the end of the frame in which it was destroyed, if it was ever made.</summary>
    protected virtual void Destroyed() { }
    protected internal virtual void FocusChanged(bool focused) { }
    protected internal virtual void PauseChanged(bool paused) { }
    protected internal virtual void Quitting() { }
    /// <summary>
    /// For those that asked for it with <see cref="Transform.Watch"/>: the place or layer may have changed since the
    /// world matrix was last read. Only take note of it here.
    /// </summary>
    protected internal virtual void PlaceChanged() { }

    /// <summary>The object, or one above it, hangs from another one now.</summary>
    protected internal virtual void Reattached() { }

    /// <summary>The next one that watches the same place.</summary>
    internal Component? NextWatcher { get; set; }

    /// <summary>
    /// Takes over the settings of the component that this one is a copy of. References to objects and
    /// components go through <paramref name="map"/>, so that they point into the copied subtree.
    /// </summary>
    protected internal virtual void CopyFrom(Component source, CopyMap map)
    {
        Name = source.Name;
        enabled = source.enabled;
    }

    public void Destroy()
    {
        if (Gone)
            return;
        Owner.Forget(this);
        Leave();
    }

    internal void Join(SceneObject owner) => Owner = owner;

    /// <summary>Brings <see cref="Runs"/> in line with the switches above it and tells the hooks.</summary>
    internal void Refresh()
    {
        var runs = enabled && !Gone && Owner.IsActive;
        if (runs && !made)
        {
            made = true;
            Guard(static c => c.Made(), "made");
            // The hook may have switched or destroyed the component.
            runs = enabled && !Gone && Owner.IsActive;
        }
        if (runs == Runs)
            return;
        Runs = runs;
        if (runs)
        {
            Owner.Scene.Updates.Add(this);
            Guard(static c => c.Enabled(), "enabled");
        }
        else
        {
            Owner.Scene.Updates.Remove(this);
            Guard(static c => c.Disabled(), "disabled");
        }
    }

    internal void Leave()
    {
        Gone = true;
        Refresh();
        Owner.Scene.FreeLater(this);
    }

    internal void Free()
    {
        if (made)
            Guard(static c => c.Destroyed(), "destroyed");
    }

    internal void Guard(Action<Component> hook, string what)
    {
        try
        {
            hook(this);
        }
        catch (Exception failure)
        {
            Log.Error($"{GetType().Name} on \"{Owner.Name}\" failed in {what}", failure);
        }
    }
}

/// <summary>What a component type takes part in, read once a type.</summary>
sealed record ComponentKind(bool Updates, bool LateUpdates, int UpdateOrder, int LateOrder)
{
    static readonly ConcurrentDictionary<Type, ComponentKind> Known = new();

    public static ComponentKind Of(Type type) => Known.GetOrAdd(type, static type =>
    {
        var order = type.GetCustomAttribute<UpdateOrderAttribute>(inherit: true);
        return new(Overrides(type, nameof(Component.Update)), Overrides(type, nameof(Component.LateUpdate)),
            order?.Update ?? 0, order?.Late ?? 0);
    });

    static bool Overrides(Type type, string method) =>
        type.GetMethod(method, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [])!
            .DeclaringType != typeof(Component);
}
