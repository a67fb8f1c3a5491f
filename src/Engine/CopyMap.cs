namespace ZyrMobile.Engine;

/// <summary>Which copy stands for which original while a subtree is copied.</summary>
public sealed class CopyMap
{
    readonly Dictionary<EngineObject, EngineObject> copies = [];

    /// <summary>The copy of something inside the subtree; anything else stays what it is.</summary>
    public T Of<T>(T original) where T : EngineObject? =>
        original != null && copies.TryGetValue(original, out var copy) ? (T)copy : original;

    internal bool IsEmpty => copies.Count == 0;

    internal void Add(EngineObject original, EngineObject copy) => copies[original] = copy;
}
