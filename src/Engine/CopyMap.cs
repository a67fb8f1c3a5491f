namespace ZyrMobile.Engine;

/// <summary>Which copy stands for which original while a subtree is copied.</summary>
public sealed class CopyMap
{
    static CopyMap? spare;

    readonly Dictionary<EngineObject, EngineObject> copies = [];

    /// <summary>The copy of something inside the subtree; anything else stays what it is.</summary>
    public T Of<T>(T original) where T : EngineObject? =>
        original != null && copies.TryGetValue(original, out var copy) ? (T)copy : original;

    /// <summary>Components with their copies, in the order in which those take over their settings.</summary>
    internal List<(Component From, Component To)> Components { get; } = [];

    internal bool IsEmpty => copies.Count == 0;

    /// <summary>An empty one. Models are copied by the hundred: whoever gives it back spares the next one its room.</summary>
    internal static CopyMap Take() => Interlocked.Exchange(ref spare, null) ?? new();

    internal void GiveBack()
    {
        copies.Clear();
        Components.Clear();
        spare = this;
    }

    internal void Add(EngineObject original, EngineObject copy) => copies[original] = copy;
}
