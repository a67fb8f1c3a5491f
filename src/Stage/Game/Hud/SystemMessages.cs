using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;
using Compact = ZyrMobile.Data.SystemPanelRules.CompactLayout;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Lines that tell the player what happened: the newest two stand above the weapon sets and can be folded away, a tap on
/// them opens a panel with all. Sizes are HUD units.
/// </summary>
public sealed class SystemMessages
{
    const string HiddenKey = "ZyrMobile.SystemLinesHidden";
    const float SlideDistance = 46, UnplacedBottom = 90;

    readonly HudKit kit;
    readonly float scale;
    readonly SystemLineLog log = new(SystemMessageRules.MaxLines);
    readonly SystemLineRow[] rows = new SystemLineRow[SystemPanelRules.CompactLines];
    readonly SlideFade slide;
    readonly FoldPill fold;

    ScreenSpace.Piece? place;
    bool isPlaced, isStale = true, isWide, isTooWide, isCut, isNewestCut, wasNewestCut, isSettling;
    int windows;
    float weaponRowTop, weaponRowLeft, screenHeight, lowest;
    float blockWidth, wantedWidth, shownWidth, foldY, wantedHeight, givenHeight = float.PositiveInfinity;

    public SystemMessages(UiRect parent, HudKit kit)
    {
        (this.kit, scale) = (kit, Math.Max(kit.Scale, 0.01f));
        Root = ZyrUi.Rect(parent, "System lines");
        var lines = ZyrUi.Fill(ZyrUi.Rect(Root, "Lines"));
        for (var i = 0; i < rows.Length; i++)
            rows[i] = new(lines, kit, scale, () => Panel!.Open());
        slide = SlideFade.On(lines, SlideDistance * scale);
        fold = new(Root, "Fold", scale, () => SetLinesHidden(!LinesHidden), upright: true);
        (fold.Root.AnchorMin, fold.Root.AnchorMax, fold.Root.Pivot) = (Vector2.Zero, Vector2.Zero, new(1, 0.5f));
        slide.Painted = PlaceFold;

        LinesHidden = FoldPill.Kept(HiddenKey);
        fold.Turn(SystemPanelRules.FoldAngle(LinesHidden));
        slide.Play(!LinesHidden, instant: true);
        Panel = new(parent, kit, log, this);
        Root.Owner.Add<SystemLinesStep>().Messages = this;
    }

    public UiRect Root { get; }
    public SystemPanel Panel { get; }

    /// <summary>What the player wants to see; a message that didn't pass is never shown later.</summary>
    public SystemMessageRules.FilterSet Filters { get; private set; } = SystemMessageRules.FilterSet.Default;

    /// <summary>The player folded the newest lines away; that is remembered.</summary>
    public bool LinesHidden { get; private set; }

    /// <summary>Adds a line unless its filter is off.</summary>
    public void Add(string? text, uint argb, SystemMessageRules.Filter filter = SystemMessageRules.Filter.None)
    {
        if (!SystemMessageRules.IsFilter(filter))
            Keep(text, argb, SystemMessageRules.Filter.None);
        else if (Filters.Has(filter))
            Keep(text, argb, filter);
    }

    /// <summary>Adds a line with the colour and filter of its type.</summary>
    public void Write(string? text, byte lineType)
    {
        if (SystemMessageRules.Shown(lineType, Filters))
            // A hint can wait until the window is closed that lies over it.
            Keep(text, SystemMessageRules.ColorOf(lineType), SystemMessageRules.FilterOf(lineType), isNews: lineType != SystemLineKind.Notice);
    }

    public void SetFilter(SystemMessageRules.Filter filter, bool on)
    {
        Filters = Filters.With(filter, on);
        Panel.RefreshChecks();
    }

    public void SetLinesHidden(bool hidden)
    {
        if (LinesHidden == hidden)
            return;
        LinesHidden = hidden;
        FoldPill.Keep(HiddenKey, hidden);
        fold.Turn(SystemPanelRules.FoldAngle(hidden));
        slide.Play(!hidden, instant: false);
        if (hidden)
            FreshLines.On(Root).Hide();
        isStale = true;
    }

    /// <summary>Lets the newest lines give way to what else needs the room; the very newest always stays.</summary>
    public void Claim(ScreenSpace space)
    {
        place = space.Claim(ScreenPlace.Messages, Root, () => new Vector2(blockWidth + FoldPill.TouchHeight, wantedHeight) * scale,
            shrinks: () => ((Compact.BottomPad + Compact.RowHeight) * scale, SystemPanelRules.CompactLines * Compact.MaxRowsPerLine - 1), fitted: height =>
            {
                givenHeight = height / scale;
                isStale = true;
                LayOut();
            });
        place.IsNews = () => FreshLines.On(Root).IsNew;
        // With what shows at the moment it would come and go: fewer lines leave more room for all of them.
        place.Blank = () => (blockWidth + FoldPill.TouchHeight - wantedWidth) * scale;
    }

    /// <summary>Puts the lines above the weapon sets; all in canvas units.</summary>
    public void Place(float weaponRowTop, float screenHeight, float weaponRowLeft, float lowest)
    {
        (this.weaponRowTop, this.screenHeight, this.weaponRowLeft) = (weaponRowTop / scale, screenHeight / scale, weaponRowLeft / scale);
        this.lowest = Math.Max(weaponRowTop, lowest) / scale;
        (isPlaced, isStale) = (true, true);
    }

    public void Relayout(float screenWidth) => Panel.Relayout(screenWidth);

    /// <summary>The newest lines would stand beside themselves in the open panel.</summary>
    internal void PanelShown(bool open) => Root.Owner.ActiveSelf = !open;

    /// <summary>Places the newest lines if anything changed, however many came in this frame.</summary>
    internal void Redraw()
    {
        if (windows != OpenWindows.All.Length)
            (windows, isWide, isTooWide, isStale) = (OpenWindows.All.Length, false, false, true);
        // Only once the screen was shared out, and they have stood there for a frame, can be told whether they have room.
        if (!isStale && !isSettling)
            Widen();
        isSettling = false;
        LayOut();
    }

    void LayOut()
    {
        if (!isStale)
            return;
        (isStale, isSettling) = (false, true);
        Span<int> wanted = stackalloc int[SystemPanelRules.CompactLines], shown = stackalloc int[SystemPanelRules.CompactLines];
        blockWidth = Compact.BlockWidthOver(isPlaced ? weaponRowLeft : 0);
        // Wider ones would lie over the player's character and his gauges.
        var widest = Root.ParentRect is { Size: var layer } ? ScreenPlan.SideWidth(layer.X, layer.Y) / scale - Compact.RightInset - FoldPill.TouchHeight : float.PositiveInfinity;
        for (var back = 0; back < rows.Length; back++)
        {
            wanted[back] = 0;
            if (!log.TryNewest(back, out var line))
                continue;
            rows[back].Set(line, SystemMessageRules.NameOf(line.Category, kit.Resolve));
            wanted[back] = 1;
            blockWidth = isWide ? Math.Clamp(rows[back].WholeWidth, blockWidth, Math.Max(blockWidth, Math.Min(widest, Compact.MaxBlockWidth))) : rows[back].LeastWidth(blockWidth);
        }
        wantedWidth = 0;
        for (var back = 0; back < rows.Length; back++)
            if (wanted[back] > 0)
                (wanted[back], wantedWidth) = (rows[back].Wanted(blockWidth), Math.Max(wantedWidth, rows[back].WantedWidth(blockWidth)));
        var pitch = rows[0].Pitch;
        // Whoever shares the screen out knows what stands above.
        var room = isPlaced && place == null ? Compact.Room(lowest, screenHeight) : float.PositiveInfinity;
        wantedHeight = Compact.FitRows(wanted, pitch, room, shown);
        var height = givenHeight < wantedHeight ? Compact.FitRows(wanted, pitch, givenHeight, shown) : wantedHeight;
        (isCut, isNewestCut) = (!shown.SequenceEqual(wanted), shown[0] < wanted[0]);
        var bottom = Compact.BottomPad;
        for (var i = 0; i < rows.Length; i++)
        {
            if (shown[i] < 1)
            {
                rows[i].Hide();
                continue;
            }
            rows[i].Show(blockWidth, shown[i], pitch, bottom);
            bottom += Compact.EntryHeight(shown[i], pitch);
        }
        var y = isPlaced ? Compact.BlockBottomFor(weaponRowTop, screenHeight, wantedHeight, lowest) : UnplacedBottom;
        shownWidth = rows.Max(static row => row.Width);
        Root.Hang(new(1, 0), HudKit.Snap(new Vector2(-Compact.RightInset, y) * scale), HudKit.Snap(new Vector2(shownWidth, height) * scale));
        fold.Root.Owner.ActiveSelf = shown[0] > 0;
        foldY = scale * ((height - Compact.BottomPad) / 2 + Compact.BottomPad);
        PlaceFold(slide.Eased);
    }

    /// <summary>Messages that get fewer rows than they need have longer ones, where there is room beside the windows and the newest loses nothing by it.</summary>
    void Widen()
    {
        isTooWide |= isWide && (place is { Place: null } || isNewestCut && !wasNewestCut ||
            FreshLines.On(Root) is { IsCovered: true, IsNew: var isNew } && !(isNew && wasNewestCut));
        if (isWide == (!isTooWide && (isWide || isCut)))
            return;
        (isWide, wasNewestCut, isStale) = (!isWide, isNewestCut, true);
    }

    void Keep(string? text, uint argb, SystemMessageRules.Filter category, bool isNews = true)
    {
        foreach (var row in UiText.TextListRows(text))
        {
            var line = new SystemLine(row, argb, category);
            if (!log.Add(line))
                continue;
            Panel.OnLine(line);
            if (isNews && !LinesHidden)
                FreshLines.On(Root).Show();
            (isWide, isTooWide, isStale) = (false, false, true);
        }
    }

    // Beside the block, however short its lines are, or at their right end while they are folded away.
    void PlaceFold(float shown) => fold.Root.AnchoredPosition = HudKit.Snap(new((shownWidth - blockWidth * shown) * scale, foldY));
}

/// <summary>Draws the newest system messages once a frame.</summary>
sealed class SystemLinesStep : Component
{
    public SystemMessages? Messages { get; set; }

    protected override void LateUpdate() => Messages?.Redraw();
}
