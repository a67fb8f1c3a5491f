using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;

namespace ZyrMobile.Engine;

/// <summary>A named node of the scene: a place, children in drawing order, and components.</summary>
public sealed class SceneObject : EngineObject
{
    readonly List<SceneObject> children = [];
    readonly List<Component> components = [];
    bool active = true, isVeiled;

    public SceneObject(string name, SceneObject? parent = null, Func<SceneObject, Transform>? place = null)
    {
        Name = name;
        Scene = parent?.Scene ?? Scene.Current;
        Transform = place?.Invoke(this) ?? new Transform(this);
        Parent = parent;
        (parent?.children ?? Scene.RootList).Add(this);
        IsActive = parent?.IsActive ?? true;
        Transform.Moved();
        parent?.Transform.ChildrenChanged();
    }

    public Scene Scene { get; }
    public Transform Transform { get; }
    public SceneObject? Parent { get; private set; }
    public IReadOnlyList<SceneObject> Children => children;
    /// <summary>The same for what runs in every frame.</summary>
    internal ReadOnlySpan<SceneObject> ChildSpan => CollectionsMarshal.AsSpan(children);
    public IReadOnlyList<Component> Components => components;

    /// <summary>0 to 31; cameras and rays choose by it.</summary>
    public int Layer
    {
        get;
        set
        {
            field = value;
            Transform?.TellWatchers();
        }
    }

    /// <summary>Its own switch.</summary>
    public bool ActiveSelf
    {
        get => active;
        set
        {
            if (active == value && !isVeiled || Gone)
                return;
            (active, isVeiled) = (value, false);
            RefreshActive();
        }
    }

    /// <summary>Sets <see cref="ActiveSelf"/> for whoever tells again and again what holds: a veil stays.</summary>
    public void KeepActive(bool on)
    {
        if (on != active)
            ActiveSelf = on;
    }

    /// <summary>Off for a while, without changing <see cref="ActiveSelf"/>. Whoever sets that meanwhile ends it.</summary>
    public bool Veiled
    {
        get => isVeiled;
        set
        {
            isVeiled = value;
            RefreshActive();
        }
    }

    /// <summary>Switched on, with all its parents.</summary>
    public bool IsActive { get; private set; }

    /// <summary>Place among its brothers and sisters.</summary>
    public int Index
    {
        get => Siblings.IndexOf(this);
        set
        {
            var list = Siblings;
            var from = list.IndexOf(this);
            var to = Math.Clamp(value, 0, list.Count - 1);
            // Whose parent is being destroyed keeps his place: one who changed it would be passed over.
            if (from == to || Parent is { Gone: true })
                return;
            list.RemoveAt(from);
            list.Insert(to, this);
            Parent?.Transform.ChildrenChanged();
        }
    }

    public T Add<T>() where T : Component, new() => (T)Join(new T());

    /// <summary>Adds a component whose fields are set before its first hook runs.</summary>
    public T Add<T>(Action<T> prepare) where T : Component, new()
    {
        var component = new T();
        component.Join(this);
        prepare(component);
        return (T)Join(component);
    }

    /// <summary>The same without a closure, for what is made all the time.</summary>
    public T Add<T, TWith>(TWith with, Action<T, TWith> prepare) where T : Component, new()
    {
        var component = new T();
        component.Join(this);
        prepare(component, with);
        return (T)Join(component);
    }

    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T wanted)
                return wanted;
        return null;
    }

    public bool Has<T>([NotNullWhen(true)] out T? component) where T : class => (component = Get<T>()) != null;

    /// <summary>The nearest one on this object or above.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (var node = this; node != null; node = node.Parent)
            if (node.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>The first one on this object or below, depth first.</summary>
    public T? GetBelow<T>(bool inactiveToo = false) where T : class
    {
        if (!inactiveToo && !IsActive)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in children)
            if (child.GetBelow<T>(inactiveToo) is { } found)
                return found;
        return null;
    }

    /// <summary>All on this object and below, depth first, added to the caller's list.</summary>
    public void CollectBelow<T>(List<T> into, bool inactiveToo = false) where T : class
    {
        if (!inactiveToo && !IsActive)
            return;
        foreach (var component in components)
            if (component is T wanted)
                into.Add(wanted);
        foreach (var child in children)
            child.CollectBelow(into, inactiveToo);
    }

    /// <summary>The first node of that name here or below, depth first, inactive ones included.</summary>
    public SceneObject? Find(string name)
    {
        if (Name == name)
            return this;
        foreach (var child in children)
            if (child.Find(name) is { } found)
                return found;
        return null;
    }

    public bool IsBelow(SceneObject other)
    {
        for (var node = this; node != null; node = node.Parent)
            if (node == other)
                return true;
        return false;
    }

    /// <summary>Moves the object below another (null: to the top), as its last child.</summary>
    /// <param name="keepWorld">Keep the place in the world instead of the local values.</param>
    public void Attach(SceneObject? parent, bool keepWorld = false)
    {
        if (Gone || parent == Parent)
            return;
        if (parent is { Gone: true } || parent?.IsBelow(this) == true)
            throw new InvalidOperationException($"\"{Name}\" can't be placed below \"{parent.Name}\"");
        var (position, rotation, scale) = (Transform.Position, Transform.Rotation, Transform.WorldScale);
        Siblings.Remove(this);
        Parent?.Transform.ChildrenChanged();
        Parent = parent;
        Siblings.Add(this);
        Transform.Moved();
        if (keepWorld)
        {
            var above = parent?.Transform.WorldScale ?? System.Numerics.Vector3.One;
            Transform.Position = position;
            Transform.Rotation = rotation;
            Transform.LocalScale = new(Part(scale.X, above.X), Part(scale.Y, above.Y), Part(scale.Z, above.Z));
        }
        TellReattached();
        RefreshActive();
        Parent?.Transform.ChildrenChanged();

        static float Part(float whole, float above) => above == 0 ? 0 : whole / above;
    }

    /// <summary>
    /// At once the object and all below leave searches, layout, rays and drawing, and their disable hooks run;
    /// the rest is freed at the end of the frame.
    /// </summary>
    public void Destroy()
    {
        if (Gone)
            return;
        Siblings.Remove(this);
        Parent?.Transform.ChildrenChanged();
        Leave();
    }

    /// <summary>A copy of the subtree. Meshes, materials and collision data stay shared.</summary>
    public SceneObject Copy(SceneObject? parent = null)
    {
        var map = CopyMap.Take();
        var copy = CopyNodes(parent, map);
        PairComponents(copy, map);
        foreach (var (from, to) in map.Components)
            to.CopyFrom(from, map);
        map.GiveBack();
        copy.ActiveSelf = active;
        return copy;
    }

    internal void Forget(Component component) => components.Remove(component);

    List<SceneObject> Siblings => Parent?.children ?? Scene.RootList;

    Component Join(Component component)
    {
        if (Gone)
            throw new InvalidOperationException($"\"{Name}\" is destroyed; {component.GetType().Name} can't join it");
        component.Join(this);
        components.Add(component);
        component.Refresh();
        return component;
    }

    void TellReattached()
    {
        foreach (var component in components)
            component.Reattached();
        foreach (var child in children)
            child.TellReattached();
    }

    void RefreshActive()
    {
        var now = active && !isVeiled && !Gone && (Parent?.IsActive ?? true);
        if (now == IsActive)
            return;
        IsActive = now;
        Transform.ActiveChanged();
        // A hook may add or remove components and children.
        for (var i = 0; i < components.Count; i++)
            components[i].Refresh();
        for (var i = 0; i < children.Count; i++)
            children[i].RefreshActive();
    }

    void Leave()
    {
        Gone = true;
        IsActive = false;
        for (var i = components.Count - 1; i >= 0; i--)
            components[i].Leave();
        for (var i = children.Count - 1; i >= 0; i--)
            children[i].Leave();
        children.Clear();
    }

    SceneObject CopyNodes(SceneObject? parent, CopyMap map)
    {
        var copy = new SceneObject(Name, parent, Transform.CopyTo) { Layer = Layer };
        // Nothing runs in the copy before all references point into it.
        if (map.IsEmpty)
            copy.ActiveSelf = false;
        else
            copy.active = active;
        map.Add(this, copy);
        foreach (var child in children)
            child.CopyNodes(copy, map);
        return copy;
    }

    void PairComponents(SceneObject copy, CopyMap map)
    {
        foreach (var component in components)
        {
            var twin = (Component)Activator.CreateInstance(component.GetType())!;
            copy.Join(twin);
            map.Add(component, twin);
            map.Components.Add((component, twin));
        }
        for (var i = 0; i < children.Count; i++)
            children[i].PairComponents(copy.children[i], map);
    }
}
