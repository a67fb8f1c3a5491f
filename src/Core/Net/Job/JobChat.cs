using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The chat of those who have a job, on servers that offer it.</summary>
public static partial class JobChat
{
    /// <summary>All jobs together, under which the player's lines go out, and one of each.</summary>
    public const ChatType Job = (ChatType)20, Trader = (ChatType)21, Hunter = (ChatType)22, Thief = (ChatType)23;

    /// <summary>What a typed line for it begins with.</summary>
    public const char ModeChar = ChatPrefix.Job;

    public const string NoJobText = "You have to be on a job to use the job chat.";

    /// <summary>Type of the system message with that text.</summary>
    public const byte NoJobType = SystemLineKind.Party;

    /// <summary>The world says it from the server's switches, when it begins and when they change.</summary>
    public static bool TabOn { get; set; }

    public static bool Enabled(ServerClientConfig? config) => config?.EnableChatJobTab == true;

    public static bool IsJobType(ChatType type) => type is >= Job and <= Thief;

    public static string Tag(ChatType type) => type switch { Job => "(Job)", Trader => "(Trader)", Hunter => "(Hunter)", Thief => "(Thief)", _ => "" };

    public static bool IsTag(string? tag) => tag is "(Job)" or "(Trader)" or "(Hunter)" or "(Thief)";

    public static string Line(ChatType type, string? sender, string? message) => $"{sender}{Tag(type)}:{message}";

    public static bool Shows(ServerClientConfig? config, ChatType type) => !IsJobType(type) || Enabled(config);

    /// <summary>Whether a typed line is meant for it; then the rest of the line is the message.</summary>
    public static bool TryTake(ServerClientConfig? config, string line, out string message)
    {
        var isOurs = Enabled(config) && line is [ModeChar, ..];
        message = isOurs ? line[1..] : line;
        return isOurs;
    }

    public static string PanelLabel(Func<string, string?>? texts)
    {
        var label = HudRules.T(texts, "UIIT_CTL_CHATMENU_JOB", "*Job");
        return label is [ModeChar, _, ..] ? label[1..] : label;
    }
}
