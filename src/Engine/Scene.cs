namespace ZyrMobile.Engine;

/// <summary>All living objects, and the steps of a frame that concern them.</summary>
public sealed class Scene
{
    readonly List<Component> leaving = [];

    /// <summary>The scene that new top objects join; one a running program.</summary>
    public static Scene Current { get; private set; } = new();

    public IReadOnlyList<SceneObject> Roots => RootList;

    internal List<SceneObject> RootList { get; } = [];
    internal UpdateList Updates { get; } = new();

    /// <summary>Starts anew, with nothing in it; for tests and program starts.</summary>
    public static Scene Begin()
    {
        Current.End();
        return Current = new();
    }

    public void End()
    {
        while (RootList.Count > 0)
            RootList[^1].Destroy();
        Free();
    }

    public void Update() => Updates.Update();
    public void LateUpdate() => Updates.LateUpdate();

    /// <summary>The last step of a frame: frees what was destroyed in it.</summary>
    public void Free()
    {
        // Freeing may destroy more.
        for (var i = 0; i < leaving.Count; i++)
            leaving[i].Free();
        leaving.Clear();
    }

    public SceneObject? Find(string name)
    {
        foreach (var root in RootList)
            if (root.Find(name) is { } found)
                return found;
        return null;
    }

    /// <summary>The first living component of a type.</summary>
    public T? First<T>() where T : class
    {
        foreach (var root in RootList)
            if (root.GetBelow<T>() is { } found)
                return found;
        return null;
    }

    public void Collect<T>(List<T> into, bool inactiveToo = false) where T : class
    {
        foreach (var root in RootList)
            root.CollectBelow(into, inactiveToo);
    }

    /// <summary>Tells every running component something that concerns the whole program.</summary>
    public void Tell(Action<Component> hook, string what)
    {
        var all = new List<Component>();
        Collect(all);
        foreach (var component in all)
            if (component.Runs)
                component.Guard(hook, what);
    }

    internal void FreeLater(Component component) => leaving.Add(component);
}
