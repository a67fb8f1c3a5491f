/*
 * Builds the parts of one message once and fills them anew on each Set, so a bubble can be given
 * another line. SystemPanel passes a category name in the tab with all lines and null in the
 * others, which hides the tag and gives its room to the text.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A system message in the panel; it grows with its text.</summary>
sealed class SystemBubble
{
    /// <summary>
    /// BesideTag is Left 9 + TagWidth 74 + a gap of 8, so a change to the tag's width must change
    /// it too.
    /// </summary>
    const int TagWidth = 74, TagHeight = 17, Left = 9, Top = 5, Bottom = 6, BesideTag = 91;

    readonly VerticalGroup group;
    readonly SpritePicture tag;
    readonly PcText tagText, text;

    public SystemBubble(UiRect parent, int textSize, int tagSize)
    {
        Root = ZyrUi.Rect(parent, "Bubble");
        SidePanelKit.Rounded(Root, ChatPanel.BubbleColor, 1.5f);
        group = Root.Owner.Add<VerticalGroup>(static made => made.StretchWidth = true);
        var rect = ZyrUi.Ignore(PcLayoutBuilder.Place(Root, "Tag", Left, Top, TagWidth, TagHeight, 1));
        (tag, tagText) = SystemPanel.MakeTag(rect, tagSize, (int)MathF.Round(tagSize * 0.6f));
        text = ZyrUi.Rect(Root, "Text").Owner.Add<PcText>(made =>
            (made.Font, made.Size, made.Wrap, made.TakesTouches) = (ZyrUi.Font, textSize, true, false));
        ChatPanel.AddOutline(text);
    }

    public UiRect Root { get; }

    /// <param name="tagged">The name of the line's category, where lines of several stand together.</param>
    public void Set(in SystemLine line, string? tagged)
    {
        tag.Owner.ActiveSelf = tagged != null;
        tagText.Text = tagged ?? "";
        tag.Color = HudKit.Argb(SystemPanelRules.TagColor(line.Category));
        // The text starts at 91 beside a tag and at 9 without one.
        group.Padding = new(tagged != null ? BesideTag : Left, Bottom, Left, Top);
        (text.Text, text.Color) = (line.Text, HudKit.Argb(line.Argb));
    }
}
