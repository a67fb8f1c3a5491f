namespace ZyrMobile.Net;

public enum GmActionKind : byte
{
    UseSkill, UseItem, Chat, ChatClear, Vuve, RunSpeed, TitleColor, GameTime, SkyTime, TimeLock, Weather, Warp, RallyPoint, WindowMode,
}

/// <summary>Something that a game master's command does on this side.</summary>
public readonly record struct GmAction(GmActionKind Kind, uint A, uint B, float X, float Y, float Z, string? Text);
