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

    bool isPlaced, isStale = true;
    float weaponRowTop, weaponRowLeft, screenHeight, lowest, blockWidth, foldY;

    public SystemMessages(UiRect parent, HudKit kit)
    {
        (this.kit, scale) = (kit, Math.Max(kit.Scale, 0.01f));
        Root = ZyrUi.Rect(parent, "System lines");
        var lines = ZyrUi.Fill(ZyrUi.Rect(Root, "Lines"));
        for (var i = 0; i < rows.Length; i++)
            rows[i] = new(lines, scale, () => Panel!.Open());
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
            Keep(text, SystemMessageRules.ColorOf(lineType), SystemMessageRules.FilterOf(lineType));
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
        isStale = true;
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
        if (!isStale)
            return;
        isStale = false;
        Span<int> wanted = stackalloc int[SystemPanelRules.CompactLines], shown = stackalloc int[SystemPanelRules.CompactLines];
        blockWidth = Compact.BlockWidthOver(isPlaced ? weaponRowLeft : 0);
        for (var back = 0; back < rows.Length; back++)
        {
            wanted[back] = 0;
            if (!log.TryNewest(back, out var line))
                continue;
            rows[back].Set(line, SystemMessageRules.NameOf(line.Category, kit.Resolve));
            wanted[back] = rows[back].Wanted(blockWidth);
        }
        var pitch = rows[0].Pitch;
        var height = Compact.FitRows(wanted, pitch, isPlaced ? Compact.Room(lowest, screenHeight) : float.PositiveInfinity, shown);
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
        var y = isPlaced ? Compact.BlockBottomFor(weaponRowTop, screenHeight, height, lowest) : UnplacedBottom;
        Root.Hang(new(1, 0), HudKit.Snap(new Vector2(-Compact.RightInset, y) * scale), HudKit.Snap(new Vector2(blockWidth, height) * scale));
        fold.Root.Owner.ActiveSelf = shown[0] > 0;
        foldY = scale * ((height - Compact.BottomPad) / 2 + Compact.BottomPad);
        PlaceFold(slide.Eased);
    }

    void Keep(string? text, uint argb, SystemMessageRules.Filter category)
    {
        foreach (var row in UiText.TextListRows(text))
        {
            var line = new SystemLine(row, argb, category);
            if (!log.Add(line))
                continue;
            Panel.OnLine(line);
            isStale = true;
        }
    }

    // Beside the lines, or at their right end while they are folded away.
    void PlaceFold(float shown) => fold.Root.AnchoredPosition = HudKit.Snap(new(blockWidth * (1 - shown) * scale, foldY));
}

/// <summary>Draws the newest system messages once a frame.</summary>
sealed class SystemLinesStep : Component
{
    public SystemMessages? Messages { get; set; }

    protected override void LateUpdate() => Messages?.Redraw();
}
