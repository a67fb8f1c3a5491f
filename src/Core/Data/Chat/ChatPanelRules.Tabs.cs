using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>The tabs of the chat panel: their order and names, and which line stands in which.</summary>
public static partial class ChatPanelRules
{
    /// <summary>From top to bottom.</summary>
    public enum Tab { All, Global, Whisper, Party, Guild, Union, Academy, Job }

    public const int TabCount = (int)Tab.Job + 1;

    const string Lamps = @"interface\chattingwnd\chat_lamp_";

    /// <summary>The only tab that shows a type; null for one that no player sees here.</summary>
    public static Tab? TabOf(ChatType type) => type switch
    {
        ChatType.Global => Tab.Global,
        ChatType.Private or HudRules.Ask => Tab.Whisper,
        ChatType.Party => Tab.Party,
        ChatType.Guild => Tab.Guild,
        ChatType.Union or HudRules.UnionToo => Tab.Union,
        ChatType.Academy => Tab.Academy,
        ChatType.All or ChatType.AllGm or ChatType.Npc or HudRules.SystemChat => Tab.All,
        _ when JobChat.IsJobType(type) => Tab.Job,
        _ => null,
    };

    /// <param name="jobChat">The server has a chat for jobs.</param>
    public static bool TabShown(Tab tab, bool jobChat) => tab switch
    {
        Tab.Job => jobChat,
        Tab.Academy => NoAcademy.ChatTabShown && !ChatAdvanced.AcademyOff,
        _ => true,
    };

    /// <param name="texts">Gives the game's texts by their keys.</param>
    public static string TabLabel(Tab tab, Func<string, string?>? texts) => tab switch
    {
        Tab.All => HudRules.T(texts, "UIIT_CTL_CHAT_ALL", "All"),
        Tab.Global => "Global",
        Tab.Whisper => HudRules.T(texts, "UIIT_CTL_WHISPER", "Whisper"),
        Tab.Party => HudRules.T(texts, "UIIT_CTL_PARTY", "Party"),
        Tab.Guild => HudRules.T(texts, "UIIT_CTL_GUILD", "Guild"),
        Tab.Union => HudRules.T(texts, "UIIT_STT_GUILD_RESPECT_ALLY", "Union"),
        Tab.Academy => HudRules.T(texts, "UIIT_CTL_TC_TRAININGCAMP", "Academy"),
        Tab.Job => JobChat.PanelLabel(texts),
        _ => "",
    };

    /// <summary>The little picture on a tab; null for one without.</summary>
    /// <param name="job">The player's.</param>
    public static string? LampOf(Tab tab, byte job) => tab switch
    {
        Tab.All => Lamps + "all.ddj",
        Tab.Party => Lamps + "party.ddj",
        Tab.Guild => Lamps + "guild.ddj",
        Tab.Union => Lamps + "commerce.ddj",
        Tab.Academy => Lamps + "probation.ddj",
        Tab.Job => JobChat.LampTexture(job),
        _ => null,
    };

    public static float FoldChevronAngle(bool folded) => folded ? 180 : 0;
}
