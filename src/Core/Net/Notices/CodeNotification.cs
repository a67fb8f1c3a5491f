using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Notices that name a text and what stands in it.</summary>
public static partial class CodeNotification
{
    public const ushort Opcode = 0xAA6A;

    /// <summary>Blows of great monsters, which players may hide.</summary>
    const string IgnoreDefenseCode = "MONSTER_IGNORE_DEFENSE_NOTIFICATION", CriticalDamageCode = "MONSTER_CRITICAL_DAMAGE_NOTIFICATION";

    const int MaxCode = 128, MaxArgument = 1024, MaxArguments = 5;
    const string NameKey = "SN_";

    /// <param name="Code">Key of the text.</param>
    /// <param name="Arguments">Null when the text is to show as it stands.</param>
    public readonly record struct Notice(string Code, byte AlertType, byte ChatBoxType, bool SystemBox, uint Color, string[]? Arguments);

    /// <summary>Which text it is; false for one without.</summary>
    public static bool TryReadCode(Packet packet, out string code) => packet.TryReadPlayerText(MaxCode, out code) && code.Length > 0;

    public static bool TryRead(Packet packet, out Notice notice)
    {
        const int head = 8;

        notice = default;
        if (!TryReadCode(packet, out var code) || packet.RemainingRead() < head)
            return false;
        notice = new(code, packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8() == 1, packet.ReadUInt32(), null);
        var count = packet.ReadUInt8();
        if (count is 0 or > MaxArguments)
            return true;
        var arguments = new string[count];
        for (var i = 0; i < count; i++)
            if (!packet.TryReadPlayerText(MaxArgument, out arguments[i]))
                return false;
        notice = notice with { Arguments = arguments };
        return true;
    }

    /// <summary>Whether the player doesn't want to be told this.</summary>
    public static bool Silenced(string code, bool showIgnore, bool showCritical) =>
        code == IgnoreDefenseCode && !showIgnore || code == CriticalDamageCode && !showCritical;

    /// <summary>Null when there is no such text, or when it can't be filled.</summary>
    /// <param name="error">Why it can't be filled.</param>
    public static string? Text(in Notice notice, Func<string, string?> text, out string? error)
    {
        error = null;
        var pattern = text(notice.Code) is { Length: > 0 } found ? found : EventMessage.FallbackText(notice.Code);
        if (notice.Arguments == null || pattern == null)
            return pattern?.Length > MaxText ? pattern[..MaxText] : pattern;
        // Names of things come as keys.
        var arguments = Array.ConvertAll(notice.Arguments, argument =>
            argument.StartsWith(NameKey, StringComparison.Ordinal) && text(argument) is { Length: > 0 } name ? name : argument);
        return TryFormat(pattern, arguments, out var filled, out error) ? filled : null;
    }
}
