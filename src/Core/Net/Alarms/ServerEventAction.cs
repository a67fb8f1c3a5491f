namespace ZyrMobile.Net;

/// <summary>What a notice about an event of the whole server asks for.</summary>
public enum ServerEventStep : byte
{
    ShowIcon, HideIcon, Open, Value, CloseWindow, StartMessage, EndMessage,
}

/// <param name="Value">How far the players are, of <paramref name="Max"/>, which only <see cref="ServerEventStep.Open"/> tells.</param>
public readonly record struct ServerEventAction(ServerEventStep Step, uint EventId, uint Value = 0, uint Max = 0);
