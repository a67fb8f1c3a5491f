using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine.Drawing;

/// <summary>
/// A mesh, material, texture or target. Whoever makes one destroys it; scene objects only point to it.
/// Main thread only.
/// </summary>
public abstract class DrawingObject : EngineObject
{
    static readonly List<DrawingObject> Living = [];
    int place;

    static DrawingObject() => Gpu.Stopping += static () =>
    {
        // A target takes its textures along.
        foreach (var living in Living.ToArray())
            if (living.IsOnDevice)
                living.Destroy();
    };

    protected DrawingObject(string name)
    {
        Name = name;
        place = Living.Count;
        Living.Add(this);
    }

    /// <summary>Adds all living ones of a type to the caller's list.</summary>
    public static void Collect<T>(List<T> into) where T : DrawingObject
    {
        foreach (var living in Living)
            if (living is T wanted)
                into.Add(wanted);
    }

    public void Destroy()
    {
        if (Gone)
            return;
        Gone = true;
        Living[place] = Living[^1];
        Living[place].place = place;
        Living.RemoveAt(Living.Count - 1);
        Free();
    }

    /// <summary>Lost with the device's context.</summary>
    protected virtual bool IsOnDevice => true;

    protected abstract void Free();
}
