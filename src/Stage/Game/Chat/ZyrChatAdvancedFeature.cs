namespace ZyrMobile.Stage.Game;

/// <summary>Lets the server's settings change the chat: its colours, its rules and whether addresses in it can be opened.</summary>
public sealed class ZyrChatAdvancedFeature : WorldFeature
{
    const char PlainMark = ';';

    public ChatLineStyle StyleOf(ChatMessage line) => Style(line.Type, line.Text, outgoing: false) is var style && line.PacketColor != 0
        ? style with { Argb = line.PacketColor }
        : style;

    public ChatLineStyle StyleOfMine(ChatType type, string text) => Style(type, text, outgoing: type == ChatType.Private);

    protected override void Attached()
    {
        ChatAdvanced.AcademyOff = ChatAdvanced.On(World.ClientSettings, ChatAdvanced.DisableAcademyChat, false);
        ChatWindow.FilterOff = () => ChatAdvanced.BadwordFilterOff(World.ClientSettings);
        ChatWindow.SpamLockSeconds = () => ChatAdvanced.SpamSeconds(World.ClientSettings, World.Me?.IsGm == true, World.Me?.WorldId ?? 0);
        ChatWindow.MarketLine = (type, line) => ChatAdvanced.IsMarketLine(World.ClientSettings, type, line, NoAcademy.On);
    }

    protected override void Detached()
    {
        ChatAdvanced.AcademyOff = false;
        ChatWindow.ClearHooks();
    }

    // A game master who speaks like everybody else keeps their colour.
    ChatLineStyle Style(ChatType type, string text, bool outgoing) => new(
        type == ChatType.AllGm && text.StartsWith(PlainMark) ? 0 : ChatAdvanced.LineColor(World.ClientSettings, type, outgoing, 0), 0,
        ChatAdvanced.On(World.ClientSettings, ChatAdvanced.LinkClick, false));
}
