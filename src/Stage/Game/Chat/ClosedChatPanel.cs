using ZyrMobile.Stage.UI;
using static ZyrMobile.Data.ChatPanelRules;

namespace ZyrMobile.Stage.Game;

/// <summary>The newest lines of chat while the panel is closed, each with a tag for its kind. Sizes are HUD units.</summary>
sealed class ClosedChatPanel
{
    const string FoldKey = "ZyrMobile.ChatCompactFolded";
    const float Width = 399, Edge = 2, Shift = -60;

    readonly HudKit kit;
    readonly float scale;
    readonly Row[] rows = new Row[CompactLines];
    readonly FoldPill fold;
    readonly ChatCountdown countdown;
    (float Left, float Bottom, float ScreenWidth, float Right) place;
    (long Added, int Cleared) seen = (-1, 0);

    public ClosedChatPanel(UiRect parent, HudKit kit, Action tapped)
    {
        (this.kit, scale) = (kit, kit.Scale);
        Root = ZyrUi.Rect(parent, "Compact chat");
        // A mouse aims well: on a desktop only the lines take the click, and the world gets what falls beside them.
        SidePanelKit.Tappable(Root, tapped).TakesTouches = EngineHost.Options.Phone;
        for (var i = 0; i < rows.Length; i++)
            rows[i] = new(Root, kit, i);
        fold = new(Root, "Fold", scale, () => SetFolded(!Folded));
        countdown = new(Root, kit, new(0, 1), new(0, 22 * scale));
        Folded = FoldPill.Kept(FoldKey);
        fold.Turn(FoldChevronAngle(Folded));
        Place(0, 0, 0, 0);
    }

    public UiRect Root { get; }

    /// <summary>Only the newest shows; that is remembered.</summary>
    public bool Folded { get; private set; }

    public void SetFolded(bool folded)
    {
        if (Folded == folded)
            return;
        Folded = folded;
        FoldPill.Keep(FoldKey, folded);
        fold.Turn(FoldChevronAngle(folded));
        Place(place.Left, place.Bottom, place.ScreenWidth, place.Right);
    }

    /// <summary>Stands a little left of the middle, between other controls. All in canvas units.</summary>
    public void Place(float left, float bottom, float screenWidth, float right)
    {
        place = (left, bottom, screenWidth, right);
        var size = HudKit.Snap(new Vector2(Width, CompactRowHeight * CompactRowsShown(Folded) + 2 * Edge) * scale);
        if (right > left)
            size.X = Math.Min(size.X, MathF.Floor(right - left));
        if (screenWidth > size.X)
            left = Math.Clamp((screenWidth - size.X) / 2 + Shift * scale, left, Math.Max(left, right - size.X));
        Root.Hang(Vector2.Zero, HudKit.Snap(new(left, Math.Max(0, bottom))), size);
        seen.Added = -1;
    }

    public void Draw(ChatLog.Lines newest, int lockedSeconds)
    {
        countdown.Show(lockedSeconds);
        if (seen == (newest.Added, newest.Cleared))
            return;
        seen = (newest.Added, newest.Cleared);
        var most = CompactRowsShown(Folded);
        var shown = Math.Min(newest.Count, most);
        for (var i = 0; i < rows.Length; i++)
            if (i < shown)
                rows[i].Show(newest[newest.Count - 1 - i], kit);
            else
                rows[i].Hide();
        // Right above the topmost row.
        fold.Root.AnchorMin = fold.Root.AnchorMax = new(0.5f, 1);
        fold.Root.Pivot = new(0.5f, 0);
        fold.Root.AnchoredPosition = new(0, -MathF.Round(CompactRowHeight * scale * (most - Math.Max(1, shown))));
    }

    sealed class Row
    {
        readonly UiRect root;
        readonly SpritePicture tag;
        readonly PcText tagText, text;
        readonly float textLeft;

        /// <param name="number">0 for the lowest.</param>
        public Row(UiRect parent, HudKit kit, int number)
        {
            var scale = kit.Scale;
            textLeft = MathF.Round((CompactTagWidth + CompactTagGap) * scale);
            root = ZyrUi.Anchor(ZyrUi.Rect(parent, "Row"), Vector2.Zero, new(1, 0),
                HudKit.Snap(new(0, (Edge + CompactRowHeight * number) * scale)), HudKit.Snap(new(0, (Edge + CompactRowHeight * (number + 1)) * scale)));
            var tagRect = ZyrUi.Rect(root, "Tag");
            tagRect.Hang(new(0, 0.5f), default, HudKit.Snap(new Vector2(CompactTagWidth, CompactTagHeight) * scale));
            (tag, tagText) = SystemPanel.MakeTag(tagRect, (int)MathF.Round(CompactTagFont * scale), (int)MathF.Round(CompactTagFontMin * scale));
            text = PcLayoutBuilder.Caption(root, "", (int)MathF.Round(CompactFont * scale), Alignment.MiddleLeft, Vector4.One, new(textLeft, 0, 0, 0));
            (text.Wrap, text.CutsHeight, text.RichText) = (true, true, false);
            ChatPanel.AddOutline(text);
            tag.TakesTouches = text.TakesTouches = true;
        }

        public void Show(in ChatEntry line, HudKit kit)
        {
            (text.Text, text.Color) = (line.Text, HudKit.Argb(line.Argb));
            (tagText.Text, tag.Color) = (TagLabel(line.Type, kit.Resolve), HudKit.Argb(TagColor(line.Type)));
            // It ends with its words.
            text.Rect.Fill(new(textLeft, 0, Math.Max(0, root.Size.X - textLeft - text.PreferredWidth), 0));
            tag.Owner.ActiveSelf = tagText.Text.Length > 0;
            root.Owner.ActiveSelf = true;
        }

        public void Hide() => root.Owner.ActiveSelf = false;
    }
}
