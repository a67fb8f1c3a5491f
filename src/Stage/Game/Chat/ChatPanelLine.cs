using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A line of chat in the panel; it grows with its text.</summary>
sealed class ChatPanelLine
{
    readonly PcText text;
    ChatEntry line;

    public ChatPanelLine(UiRect parent, int size, Action<ChatPanelLine, ChatEntry> tapped)
    {
        Root = ZyrUi.Rect(parent, "Bubble");
        SidePanelKit.Rounded(Root, ChatPanel.BubbleColor, 1.5f).TakesTouches = true;
        Root.Owner.Add<ControlTap>().Tapped = () => tapped(this, line);
        Root.Owner.Add<VerticalGroup>(static group => (group.StretchWidth, group.Padding) = (true, new(9, 6, 9, 5)));
        text = ZyrUi.Rect(Root, "Text").Owner.Add<PcText>(made => (made.Font, made.Size, made.Wrap, made.TakesTouches) = (ZyrUi.Font, size, true, false));
        ChatPanel.AddOutline(text);
    }

    public UiRect Root { get; }

    public void Set(in ChatEntry entry)
    {
        line = entry;
        (text.Text, text.Color) = (UiText.TextListBreaks(entry.Text), HudKit.Argb(entry.Argb));
    }
}
