using ZyrMobile.Net;

namespace ZyrMobile.Data;

// The little tags before the rows of the closed panel.
public static partial class ChatPanelRules
{
    /// <summary>The word before a line while lines of all kinds stand together.</summary>
    public static string TagLabel(ChatType type, Func<string, string?>? texts) => type switch
    {
        ChatType.AllGm or ChatType.Notice => HudRules.T(texts, "UIIT_MSG_NOTIFY", "Notice"),
        ChatType.Npc => "NPC",
        HudRules.SystemChat => HudRules.T(texts, "UIIT_CTL_SYSTEM", "System"),
        _ => TabOf(type) is { } tab ? TabLabel(tab, texts) : "",
    };

    public static uint TagColor(ChatType type) => type == HudRules.SystemChat ? SystemMessageRules.ColorSystem : HudRules.ChatColor(type);
}
