using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Where the board's members stand: folded below the player's own panel, or unfolded in a window above everything.
public sealed partial class ZyrPartyPanel
{
    const int SlotLeft = 13;
    const double LookSeconds = 1;

    static readonly Vector4 signColor = new(190 / 255f, 190 / 255f, 190 / 255f, 1);

    PcWindow? frame;
    UiRect? outside;
    FoldPill fold = null!;
    PcText foldCount = null!;
    bool isOpen, frameHasBuffs;

    /// <summary>In HUD units: how far down others reach while the board is open, else how far their marks push it down.</summary>
    float above;

    double lookAgainAt;

    /// <summary>Unfolds the board into its window, or folds it again.</summary>
    public void SetOpen(bool open)
    {
        open = open && Root.Owner.ActiveSelf && QuickPartyRules.FoldShown(shown.Count);
        if (open == isOpen)
            return;
        (dragged, isOpen) = (null, open);
        Layout();
        if (open)
            Raise();
    }

    void Layout()
    {
        var (buffs, wasOpen) = (ShowsBuffs, isOpen);
        isOpen &= Root.Owner.ActiveSelf && QuickPartyRules.FoldShown(shown.Count);
        // Folded while it is hidden, it keeps off nothing yet.
        if (wasOpen && !isOpen)
            above = 0;
        if (isOpen)
            LayoutOpen(buffs);
        else
            LayoutCollapsed(buffs);
    }

    void LayoutCollapsed(bool buffs)
    {
        outside?.Owner.ActiveSelf = false;
        frame?.Root.Owner.ActiveSelf = false;
        board.Root.Owner.Attach(Root.Owner);
        above = Above();
        kit.Move(Root, at.X, at.Y + above);
        for (var i = 0; i < slots.Count; i++)
            Place(i, i < QuickPartyRules.FoldRows, SlotLeft, QuickPartyRules.CollapsedRowY(i, buffs), QuickPartyRules.FoldScale);
        kit.Place(lockRect, -at.X, -QuickPartyRules.LockAbove, QuickPartyRules.LockSize, QuickPartyRules.LockSize);
        lockRect.Owner.Index = int.MaxValue;
        var hides = QuickPartyRules.FoldShown(shown.Count);
        fold.Root.Owner.ActiveSelf = hides;
        if (!hides)
            return;
        Hang(fold, QuickPartyRules.CollapsedPillX(SlotLeft), QuickPartyRules.CollapsedPillTop(buffs));
        PageKit.Set(foldCount, QuickPartyRules.HiddenCount(QuickPartyRules.Hidden(shown.Count)));
    }

    /// <summary>What the folded board takes of the screen, in units; the unfolded one is a window.</summary>
    Vector2 FoldedSize()
    {
        if (isOpen || shown.Count == 0)
            return default;
        var (rows, width) = (Math.Min(shown.Count, QuickPartyRules.FoldRows), SlotLeft + QuickPartyRules.SlotWidth * QuickPartyRules.FoldScale);
        var height = QuickPartyRules.FoldShown(shown.Count) ? QuickPartyRules.CollapsedPillTop(ShowsBuffs) + QuickPartyRules.FoldTouchHeight : QuickPartyRules.CollapsedRowY(rows, ShowsBuffs);
        return new Vector2(width, height) * kit.Scale;
    }

    void LayoutOpen(bool buffs)
    {
        if (frame == null || frameHasBuffs != buffs)
        {
            MakeFrame(buffs);
            Raise();
        }
        outside!.Owner.KeepActive(true);
        frame!.Root.Owner.KeepActive(true);
        board.Root.Owner.Attach(frame.Root.Owner);
        above = Above();
        var room = hud.Size.Y / kit.Scale;
        var below = Math.Max(StickTop(), QuickPartyRules.WindowScreenEdge);
        var top = QuickPartyRules.WindowTop((above > 0 ? above : at.Y) + QuickPartyRules.WindowUnderMiniInfo, QuickPartyRules.WindowHeight(buffs),
            room > 0 ? room - below : float.PositiveInfinity, QuickPartyRules.WindowScreenEdge);
        kit.Move(frame.Root, at.X, top);
        for (var i = 0; i < slots.Count; i++)
            Place(i, QuickPartyRules.Cell(i, out var column, out var row), QuickPartyRules.CellX(column), QuickPartyRules.CellY(row, buffs), 1);
        kit.Move(lockRect, QuickPartyRules.WindowLockX, QuickPartyRules.WindowLockY);
        fold.Root.Owner.ActiveSelf = false;
    }

    void Place(int i, bool fits, float x, float y, float scale)
    {
        var slot = slots[i];
        slot.Root.Owner.ActiveSelf = fits && i < shown.Count;
        if (slot == dragged)
            return;
        kit.Move(slot.Root, x, y);
        slot.Root.LocalScale = new(scale, scale, 1);
    }

    void Raise()
    {
        // The frame lies over what takes the taps beside it.
        outside!.Owner.Index = int.MaxValue;
        PcWindowFront.Raise(frame!.Root.Owner);
    }

    void MakeFrame(bool buffs)
    {
        board.Root.Owner.Attach(Root.Owner);
        frame?.Root.Owner.Destroy();
        outside ??= ZyrUi.Cover(hud, "Party outside", () => SetOpen(false));
        var height = QuickPartyRules.WindowHeight(buffs);
        frame = PcLayoutBuilder.MainFrame(hud, "Party window", PartyUi.BoxFrame, QuickPartyRules.WindowWidth, height, context.Text("UIIT_STT_PARTY", "Party"), kit.Scale);
        const int side = QuickPartyRules.WindowFrame, top = QuickPartyRules.WindowGroundTop;
        var ground = PcLayoutBuilder.Place(frame.Root, "Ground", side, top, QuickPartyRules.WindowWidth - 2 * side, height - top - side, kit.Scale);
        PcLayoutBuilder.Tile(ground, PcLayoutBuilder.GroundTile, kit.Scale);
        ground.Owner.Index = 0;
        frame.Show("Drag", false);
        frame.Root.Owner.Add<SidePanelKeys>(keys => keys.Close = () => SetOpen(false));
        frame.Use("Close", () => SetOpen(false));
        var pill = MakeFold(frame.Root);
        pill.Turn(180);
        Hang(pill, QuickPartyRules.WindowWidth / 2f, QuickPartyRules.WindowPillTop(buffs));
        frameHasBuffs = buffs;
    }

    void MakeFolds()
    {
        fold = MakeFold(board.Root);
        fold.Chevron.AnchoredPosition = HudKit.Snap(new(QuickPartyRules.FoldChevronX * kit.Scale, 0));
        foldCount = ZyrUi.Label(fold.Pill, "", (int)MathF.Round(QuickPartyRules.FoldCountSize * kit.Scale), Alignment.MiddleCenter, signColor);
        foldCount.Rect.Hang(new(0.5f), new(QuickPartyRules.FoldCountX * kit.Scale, 0), new Vector2(QuickPartyRules.FoldCountWidth, QuickPartyRules.FoldPillHeight) * kit.Scale);
        (foldCount.Bold, foldCount.Wrap, foldCount.RichText) = (true, false, false);
        HudKit.Shade(foldCount);
        fold.Root.Owner.ActiveSelf = false;
    }

    FoldPill MakeFold(UiRect parent)
    {
        var pill = new FoldPill(parent, "Party fold", kit.Scale, () => SetOpen(!isOpen), pill: FoldPill.DarkColor, chevron: signColor);
        ZyrUi.Shade(pill.Chevron.Owner.Get<SpritePicture>()!, 0.85f);
        pill.Resize(new(QuickPartyRules.FoldTouchWidth, QuickPartyRules.FoldTouchHeight), new(QuickPartyRules.FoldPillWidth, QuickPartyRules.FoldPillHeight), kit.Scale);
        return pill;
    }

    void Hang(FoldPill pill, float x, float y)
    {
        (pill.Root.AnchorMin, pill.Root.AnchorMax, pill.Root.Pivot) = (new(0, 1), new(0, 1), new(0.5f, 1));
        pill.Root.AnchoredPosition = HudKit.Snap(new Vector2(x, -y) * kit.Scale);
    }

    /// <summary>What stands above the board comes and goes by itself.</summary>
    void FollowNeighbours(double now)
    {
        if (now < lookAgainAt || !board.Root.Owner.IsActive)
            return;
        lookAgainAt = now + LookSeconds;
        if (!Space.Near(Above(), above))
            Layout();
    }

    // They are hidden with the board, which would jump when it comes back.
    float Above() => !board.Root.Owner.IsActive ? above : isOpen ? NeighboursBottom() : MarkDrop();

    /// <summary>The folded board keeps off the marks of a war.</summary>
    float MarkDrop()
    {
        var drop = 0f;
        foreach (var mark in warMarks)
            if (mark.Owner.IsActive)
                drop = Math.Max(drop, (hud.Area.Top - mark.AreaIn(hud).Bottom) / kit.Scale + QuickPartyRules.FoldMarkGap - at.Y);
        return drop;
    }

    /// <summary>The lower edge of the player's and his pet's panels, in HUD units.</summary>
    float NeighboursBottom() => (ScreenSpace.Of(hud).Reach(ScreenPlace.Vitals, ScreenPlace.Figures)?.Bottom ?? 0) / kit.Scale;

    float StickTop() => hud.Owner.GetBelow<ZyrJoystick>()?.Base is { } stick
        ? (stick.AreaIn(hud).Top - hud.Area.Bottom) / kit.Scale + QuickPartyRules.WindowScreenEdge
        : 0;
}
