using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The wall that closes an event's gate.</summary>
public static class EventObjectWall
{
    public enum Step : byte { None, Build, Hide }

    public static Step For(byte state) => Step.None;

    public static RefObject? WallObject(uint zoneId, Func<uint, string?>? zoneObjectName, Func<string, RefObject?>? byCodeName) => null;

    /// <summary>For the log.</summary>
    public static string Describe(uint uid, uint zoneId, string? zoneName, byte state, RefObject? wall, bool hidden) =>
        $"event wall {uid}: zone {zoneId} {zoneName}, state {state}, {wall?.CodeName ?? "no wall"}{(hidden ? ", hidden" : "")}";
}
