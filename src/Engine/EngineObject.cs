using System.Diagnostics.CodeAnalysis;

namespace ZyrMobile.Engine;

/// <summary>
/// Anything with an id of its own: scene objects, components, meshes, materials, textures.
/// Ids are never used again.
/// </summary>
public abstract class EngineObject
{
    static int lastId;

    protected EngineObject() => Id = Interlocked.Increment(ref lastId);

    public int Id { get; }
    public string Name { get; set; } = "";

    /// <summary>True from the call that destroys it on, everywhere.</summary>
    public bool Gone { get; protected set; }

    public override string ToString() => $"{GetType().Name} {Id} \"{Name}\"";
}

public static class EngineObjects
{
    /// <summary>The one test for "is it still there": false for null and for what was destroyed.</summary>
    public static bool Lives([NotNullWhen(true)] this EngineObject? value) => value is { Gone: false };
}
