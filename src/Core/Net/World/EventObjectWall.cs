using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The wall that stands in an event's gate until it opens.</summary>
public static class EventObjectWall
{
    public const byte StateClosed = 0, StateOpen = 1;

    /// <summary>What to do with the wall; it never comes back once hidden.</summary>
    public enum Step : byte { None, Build, Hide }

    public static Step For(byte state) => state switch { StateClosed => Step.Build, StateOpen => Step.Hide, _ => Step.None };

    /// <summary>The object that looks like the wall of a zone; null when it has none.</summary>
    public static RefObject? WallObject(uint zoneId, Func<uint, string?>? zoneObjectName, Func<string, RefObject?>? byCodeName) =>
        zoneObjectName?.Invoke(zoneId) is { Length: > 0 } name && byCodeName?.Invoke(name) is { ModelPath.Length: > 0 } wall ? wall : null;

    public static string Describe(uint uid, uint zoneId, string? zoneName, byte state, RefObject? wall, bool hidden) =>
        $"event object {uid} zone {zoneId} ({zoneName ?? "?"}) state {state} → "
        + (hidden ? "hidden (opened)" : wall != null ? $"wall {wall.CodeName} {wall.ModelPath}" : "no wall");
}
