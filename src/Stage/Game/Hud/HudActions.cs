namespace ZyrMobile.Stage.Game;

/// <summary>What the HUD's own buttons do.</summary>
/// <param name="Chat">Gets what the player typed; false when it went nowhere.</param>
public sealed record HudActions(
    Func<string, bool> Chat, Action Bag, Action Settings, Action Whisper, Action Trade, Action Friend, Action Invite, Action Trace,
    Action MyStall, Action Guild);
