using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What a notice shows: a line on a banner, or one among the system messages.</summary>
public readonly record struct NoticeLine
{
    NoticeLine(bool isBar, NotifyKind bar, byte systemType, string? text) => (IsBar, Bar, SystemType, Text) = (isBar, bar, systemType, text ?? "");

    public bool IsBar { get; }
    public NotifyKind Bar { get; }

    /// <summary>Decides its filter and colour, see <see cref="SystemMessageRules"/>.</summary>
    public byte SystemType { get; }
    public string Text { get; }

    public static NoticeLine ToBar(NotifyKind kind, string? text) => new(true, kind, 0, text);
    public static NoticeLine ToSystem(byte type, string? text) => new(false, default, type, text);

    public override string ToString() => IsBar ? $"bar {Bar}: {Text}" : $"system {SystemType}: {Text}";
}
