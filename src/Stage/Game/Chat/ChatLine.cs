using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The line that Enter opens below the newest rows, so that whoever types goes on seeing the fight. Before it stands who
/// will hear it. Sizes are HUD units.
/// </summary>
sealed class ChatLine
{
    const float Height = 24, Gap = 2, TagWidth = 46, TagHeight = 14, MostTagWidth = 130, TagSides = 5;

    readonly float scale;
    readonly UiRect parent, root, tag, field;
    readonly SpritePicture tagBack;
    readonly PcText tagText;
    int askedIn;

    /// <param name="chooses">A click on who will hear it changes that.</param>
    public ChatLine(UiRect parent, HudKit kit, Action submitted, Action chooses)
    {
        (this.parent, scale) = (parent, kit.Scale);
        root = ZyrUi.Rect(parent, "Chat line");
        SidePanelKit.Rounded(root, ChatPanel.PanelColor with { W = 0.88f }, 1.5f).TakesTouches = true;
        tag = ZyrUi.Rect(root, "Listeners");
        (tagBack, tagText) = SystemPanel.MakeTag(tag, (int)MathF.Round(10 * scale), (int)MathF.Round(6 * scale));
        tagBack.TakesTouches = true;
        tag.Owner.Add<ControlTap>().Tapped = chooses;
        root.Owner.Add<KeepsTyping>();
        field = ZyrUi.Rect(root, "Line");
        Edit = PcEdit.Create(field, null, [4, 0, 6, 0], fontIndex: 1, Alignment.MiddleLeft, Vector4.One, scale)!;
        Edit.Limit = ChatProtocol.MaxTextChars;
        Edit.Submitted += _ => submitted();
        root.Owner.ActiveSelf = false;
    }

    public PcEdit Edit { get; }
    public bool IsOpen => root.Owner.ActiveSelf;

    /// <summary>The player clicked elsewhere or pressed Escape.</summary>
    public bool IsLeft => IsOpen && !Edit.Field.IsTyping && askedIn < Clock.Frame;

    /// <summary>Lets the player type at the end of the line.</summary>
    public void Type()
    {
        if (!IsOpen)
        {
            root.Owner.ActiveSelf = true;
            PcWindowFront.Raise(root.Owner);
        }
        Edit.FocusAtEnd();
        askedIn = Clock.Frame;
    }

    public void Close()
    {
        Edit.Blur();
        root.Owner.ActiveSelf = false;
    }

    /// <param name="argb">0xAARRGGBB.</param>
    public void SetListeners(string listeners, uint argb) => (tagText.Text, tagBack.Color) = (listeners, HudKit.Argb(argb));

    /// <param name="rows">The newest lines, which it stands below.</param>
    public void Place(UiRect rows)
    {
        var above = rows.AreaIn(parent);
        root.Hang(Vector2.Zero, HudKit.Snap(new(above.Left - parent.Area.Left, Math.Max(Gap, above.Bottom - parent.Area.Bottom - (Height + Gap) * scale))),
            HudKit.Snap(new(above.Width, Height * scale)));
        var width = Math.Clamp(tagText.PreferredWidth / scale + 2 * TagSides, TagWidth, MostTagWidth);
        tag.Hang(new(0, 0.5f), default, HudKit.Snap(new Vector2(width, TagHeight) * scale));
        field.Fill(new(MathF.Round(width * scale), 0, 0, 0));
    }
}
