using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The newest lines of chat while the panel is closed, each with a tag for its kind. Sizes are HUD units.</summary>
sealed class ClosedChatRows
{
    const string FoldKey = "ZyrMobile.ChatCompactFolded";
    const float Width = 399, RowHeight = 19, Edge = 2, Shift = -60, TagWidth = 46, TagHeight = 14, TextLeft = 50;

    readonly HudKit kit;
    readonly float scale;
    readonly Row[] rows = new Row[ChatPanelRules.CompactLines];
    readonly FoldPill fold;
    readonly ChatCountdown countdown;
    (float Left, float Bottom, float ScreenWidth, float Right) place;
    (long Added, int Cleared) seen = (-1, 0);
    int covers;
    bool isForward;

    public ClosedChatRows(UiRect parent, HudKit kit, Action tapped)
    {
        (this.kit, scale) = (kit, kit.Scale);
        Root = ZyrUi.Rect(parent, "Compact chat");
        // A finger may miss the words. What shows beside them belongs to the mouse.
        SidePanelKit.Tappable(Root, tapped).TakesTouches = !ZyrHardwareCursor.On;
        for (var i = 0; i < rows.Length; i++)
            rows[i] = new(Root, kit, i);
        fold = new(Root, "Fold", scale, () => SetFolded(!Folded));
        countdown = new(Root, kit, new(0, 1), new(0, 22 * scale));
        Folded = FoldPill.Kept(FoldKey);
        fold.Turn(ChatPanelRules.FoldChevronAngle(Folded));
        // Over a window only the newest line shows: the buttons behind the others may be needed.
        FreshLines.On(Root).Changed = forward =>
        {
            isForward = forward;
            seen.Added = -1;
        };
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
        fold.Turn(ChatPanelRules.FoldChevronAngle(folded));
        Place(place.Left, place.Bottom, place.ScreenWidth, place.Right);
    }

    /// <summary>The player wrote, or somebody wrote to him: he reads it also while a window covers it.</summary>
    public void ShowOverWindows() => FreshLines.On(Root).Show();

    int MostRows => ChatPanelRules.CompactRowsShown(Folded);

    /// <summary>Stands a little left of the middle, between other controls. All in canvas units.</summary>
    public void Place(float left, float bottom, float screenWidth, float right)
    {
        place = (left, bottom, screenWidth, right);
        var size = HudKit.Snap(new Vector2(Width, RowHeight * ChatPanelRules.CompactRowsShown(Folded) + 2 * Edge) * scale);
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
        var now = Covers();
        if (seen == (newest.Added, newest.Cleared) && covers == now)
            return;
        covers = now;
        Write(newest);
    }

    /// <summary>Tells one arrangement of the windows that lie over the lines from another.</summary>
    int Covers()
    {
        var (own, all) = (Root.ScreenArea, new HashCode());
        foreach (var window in OpenWindows.All)
            if (window.ShownRect?.ScreenArea.Overlap(own) is { Width: > 0, Height: > 0 } covered)
                all.Add(covered);
        return all.ToHashCode();
    }

    void Write(ChatLog.Lines newest)
    {
        // What goes on around him doesn't cover the window in which he works.
        if (newest.Added > seen.Added && seen.Added >= 0 && newest.Count > 0 && newest[newest.Count - 1].Type == Net.ChatType.Private)
            ShowOverWindows();
        seen = (newest.Added, newest.Cleared);
        var (most, shown, waiting) = (MostRows, 0, 0);
        for (var i = newest.Count - 1; i >= 0 && shown + waiting < most && !(isForward && shown > 0); i--)
        {
            var count = Lay(newest[i], shown, most - shown - waiting);
            // A line of which a window covers a row waits as a whole until it can be read, and the older ones close the gap.
            if (!isForward && IsCovered(shown, count))
                waiting += count;
            else
                shown += count;
        }
        for (var i = shown; i < rows.Length; i++)
            rows[i].Hide();
        FreshLines.On(Root).Height = (RowHeight * Math.Max(1, shown) + Edge) * scale;
        // Right above the topmost row.
        fold.Root.Owner.ActiveSelf = !isForward;
        fold.Root.AnchorMin = fold.Root.AnchorMax = new(0.5f, 1);
        fold.Root.Pivot = new(0.5f, 0);
        fold.Root.AnchoredPosition = new(0, -MathF.Round(RowHeight * scale * (most - Math.Max(1, shown))));
    }

    bool IsCovered(int first, int count)
    {
        for (var i = first; i < first + count; i++)
            if (rows[i].IsCovered)
                return true;
        return false;
    }

    /// <summary>What is too long for one row goes on in the next; a resting mouse reads what has no room here at all.</summary>
    /// <param name="lowest">The row in which it ends.</param>
    /// <returns>How many rows it takes.</returns>
    int Lay(in ChatEntry line, int lowest, int room)
    {
        var starts = rows[0].Break(line.Text);
        var count = Math.Min(starts.Count, room);
        for (var i = 0; i < count; i++)
        {
            var isCut = i == count - 1 && count < starts.Count;
            var part = line.Text[starts[i]..(isCut || i + 1 == starts.Count ? line.Text.Length : starts[i + 1])].TrimEnd();
            rows[lowest + count - 1 - i].Show(line, part, isFirst: i == 0, isCut, whole: count < starts.Count ? line.Text : null, kit);
        }
        return count;
    }

    sealed class Row
    {
        static readonly TextGenerator measurer = new(256);

        readonly UiRect root, seen;
        readonly SpritePicture tag;
        readonly PcText tagText, text;
        string? whole;

        /// <param name="number">0 for the lowest.</param>
        public Row(UiRect parent, HudKit kit, int number)
        {
            var scale = kit.Scale;
            root = ZyrUi.Anchor(ZyrUi.Rect(parent, "Row"), Vector2.Zero, new(1, 0),
                HudKit.Snap(new(0, (Edge + RowHeight * number) * scale)), HudKit.Snap(new(0, (Edge + RowHeight * (number + 1)) * scale)));
            seen = ZyrUi.Rect(root, "Chat row");
            // White letters and tags stand out from snow, too.
            seen.Owner.Add<Picture>(static ground => ground.Color = new(0, 0, 0, 0.4f));
            seen.Owner.Add<LootBehind>(behind => behind.Kit = kit);
            var tagRect = ZyrUi.Rect(root, "Tag");
            tagRect.Hang(new(0, 0.5f), default, HudKit.Snap(new Vector2(TagWidth, TagHeight) * scale));
            (tag, tagText) = SystemPanel.MakeTag(tagRect, (int)MathF.Round(10 * scale), (int)MathF.Round(6 * scale));
            text = PcLayoutBuilder.Caption(root, "", (int)MathF.Round(ChatPanel.RowSize * scale), Alignment.MiddleLeft, Vector4.One, new(MathF.Round(TextLeft * scale), 0, 0, 0));
            (text.Wrap, text.CutsHeight, text.RichText) = (true, true, false);
            ChatPanel.AddOutline(text);
        }

        /// <summary>A window cuts it lengthwise, or takes more than half of its words.</summary>
        public bool IsCovered
        {
            get
            {
                const float touching = 1;

                var own = seen.ScreenArea;
                foreach (var window in OpenWindows.All)
                    if (window.ShownRect?.ScreenArea.Overlap(own) is { Width: > touching, Height: > touching } covered
                        && (covered.Height < own.Height - touching || covered.Width > own.Width / 2))
                        return true;
                return false;
            }
        }

        /// <summary>Where the rows of a line begin.</summary>
        public List<int> Break(string line)
        {
            measurer.Layout(line, text.Style with { Wrap = true, CutsHeight = false }, new(0, 0, text.Rect.Size.X, 0));
            List<int> starts = [0];
            for (var i = 1; i < measurer.LineCount; i++)
                starts.Add(measurer.Line(i).Start);
            return starts;
        }

        /// <param name="part">What of the line stands in this row.</param>
        /// <param name="whole">The line, where its end has no room.</param>
        public void Show(in ChatEntry line, string part, bool isFirst, bool isCut, string? whole, HudKit kit)
        {
            this.whole = whole;
            (text.Text, text.Color) = (isCut ? Shorten(part) : part, HudKit.Argb(line.Argb));
            (tagText.Text, tag.Color) = (ChatPanelRules.TagLabel(line.Type, kit.Resolve), HudKit.Argb(ChatPanelRules.TagColor(line.Type)));
            tag.Owner.ActiveSelf = isFirst && tagText.Text.Length > 0;
            root.Owner.ActiveSelf = true;
            seen.Hang(default, default, new(root.Size.X - Math.Max(0, text.Rect.Size.X - text.PreferredWidth), root.Size.Y));
        }

        public void Hide() => root.Owner.ActiveSelf = false;

        /// <summary>As much as has room here.</summary>
        string Shorten(string line)
        {
            const string more = "…";
            const int mostLetters = 500; // no screen has room for them

            line = line[..Math.Min(line.Length, mostLetters)];
            measurer.Layout(line + more, text.Style with { Wrap = false, CutsHeight = false }, default);
            var room = text.Rect.Size.X - measurer.Character(line.Length).Advance;
            var end = 0;
            while (end < line.Length && measurer.Character(end) is var next && next.X + next.Advance <= room)
                end++;
            if (end > 0 && char.IsHighSurrogate(line[end - 1]))
                end--;
            return line[..end].TrimEnd() + more;
        }
    }
}
