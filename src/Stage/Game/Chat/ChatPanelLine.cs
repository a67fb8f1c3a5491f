using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A line of chat in the panel; it grows with its text.</summary>
sealed class ChatPanelLine
{
    readonly PcText text;
    readonly ControlTap tap;

    public ChatPanelLine(UiRect parent, int size, Action<ChatPanelLine> tapped)
    {
        Root = ZyrUi.Rect(parent, "Bubble");
        SidePanelKit.Rounded(Root, ChatPanel.BubbleColor, 1.5f).TakesTouches = true;
        tap = Root.Owner.Add<ControlTap>();
        tap.Tapped = () => tapped(this);
        Root.Owner.Add<VerticalGroup>(static group => (group.StretchWidth, group.Padding) = (true, new(9, 6, 9, 5)));
        text = ZyrUi.Rect(Root, "Text").Owner.Add<PcText>(made => (made.Font, made.Size, made.Wrap, made.TakesTouches) = (ZyrUi.Font, size, true, false));
        ChatPanel.AddOutline(text);
    }

    public UiRect Root { get; }
    public ChatEntry Line { get; private set; }
    public Vector2 TapPoint => tap.Point;
    public double PressedAt => tap.PressedAt;

    /// <summary>Whether the last tap hit a web address, and not the name before it.</summary>
    public bool IsAddressTapped => text.IsUnderlinedAt(tap.Point);

    public void Set(in ChatEntry entry)
    {
        Line = entry;
        (text.Text, text.Color) = (UiText.TextListBreaks(entry.Text), HudKit.Argb(entry.Argb));
    }
}
