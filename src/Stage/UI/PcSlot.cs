namespace ZyrMobile.Stage.UI;

/// <summary>
/// An item in a slot of a window: its icon with everything that tells of its state. The many pictures are made when
/// a state first needs them, and a slot costs nothing in frames in which nothing moves in it.
/// </summary>
public sealed partial class PcSlot
{
    const int MaxCount = 99_999, Digits = 5, DigitSide = 8, BestBadge = 20;

    /// <summary>How often a slot looks whether its item has begun to cool down, and how a rent stands, in seconds.</summary>
    const double CooldownCheck = 0.1, RentCheck = 1;

    // In the order of the layers.
    static readonly string[] layerNames =
    [
        "Empty", "Icon", "Tint", "Lock shade", "Exchange lock", "Rent shade", "Pet edge", "Rare edge", "Spirit edge", "Cooldown", "Mark",
        "Fortress mark", "Repair", "Transgender", "Life", "Digit", "Degree", "Best slot", "Select", "Select", "Block",
    ];

    readonly string? emptyPicture;
    readonly float scale;
    readonly int firstLayer;
    readonly Picture?[] layers = new Picture?[layerNames.Length];
    readonly double[] effectStarts = [double.NaN, double.NaN, double.NaN]; // no number: none runs

    Picture[]? digits;
    PcSlotAnimation? animation;
    Func<ZyrItem, float>? cooldown;
    bool selected, blocked, locked, exchangeLocked, fortressDisabled, bestSlot;
    bool spiritGlows, rentDark, badgeLocked;
    ItemSlotMark mark;
    int count = -1, degree;

    /// <summary>At which frame the edges of rare items, called pets and spirits began; null without one.</summary>
    int? rarePhase, petPhase, spiritPhase;
    uint tint;
    double nextRentCheck, nextCooldownCheck;

    /// <param name="emptyPicture">Shown while there is no item; null for none.</param>
    public PcSlot(UiRect rect, byte slot, string? emptyPicture, float scale, Action<PcSlot>? tapped)
    {
        (Rect, Slot, this.emptyPicture, this.scale) = (rect, slot, emptyPicture, scale);
        var touched = rect.Owner.Get<Graphic>() ?? rect.Owner.Add<Picture>();
        (touched.Color, touched.TakesTouches) = (default, true);
        var button = rect.Owner.Get<Button>() ?? rect.Owner.Add<Button>();
        (button.Target, button.Transition) = (touched, Transition.None);
        if (tapped != null)
            button.Clicked += () =>
            {
                if (IsTarget || !Handlers.Ask(CursorTap, this, false, "to take a tapped slot"))
                    tapped(this);
            };
        firstLayer = rect.Owner.Children.Count;
        // Windows hang drag handles and cool-downs on it before there is any item.
        layers[(int)Layer.Icon] = Make(Layer.Icon, 0);
        Refresh();
    }

    /// <summary>Asked before a slot's owner: a cursor that picks a target may take the tap.</summary>
    public static Func<PcSlot, bool>? CursorTap { get; set; }

    /// <summary>The server's time as rents count it; the world sets it.</summary>
    public static Func<long> ServerNow { get; set; } = static () => ItemWearer.Unknown;

    public UiRect Rect { get; }

    /// <summary>Its owner answers taps himself while a cursor picks a target.</summary>
    public bool IsTarget { get; init; }
    public byte Slot { get; set; }
    public ZyrItem? Item { get; set; }

    public bool Selected { get => selected; set => Change(ref selected, value); }
    public bool Blocked { get => blocked; set => Change(ref blocked, value); }
    public bool Locked { get => locked; set => Change(ref locked, value); }
    public bool ExchangeLocked { get => exchangeLocked; set => Change(ref exchangeLocked, value); }
    public bool FortressDisabled { get => fortressDisabled; set => Change(ref fortressDisabled, value); }

    /// <summary>The item is better than the one that is worn.</summary>
    public bool BestSlot { get => bestSlot; set => Change(ref bestSlot, value); }
    public ItemSlotMark Mark { get => mark; set => Change(ref mark, value); }

    /// <summary>Gives the part of an item's cool-down that is still to run.</summary>
    public Func<ZyrItem, float>? Cooldown
    {
        get => cooldown;
        set
        {
            cooldown = value;
            Refresh();
        }
    }

    /// <summary>Whether an item must show no degree; once it says so, the slot shows none until it is reset.</summary>
    public Func<ZyrItem, bool>? BadgeLock { get; set; }

    public void ResetBadgeLock() => badgeLocked = false;

    public static void ResetBadgeLocks(IEnumerable<PcSlot?>? slots)
    {
        foreach (var slot in slots ?? [])
            slot?.ResetBadgeLock();
    }

    public void Set(ZyrItem? item, bool showCount) => Set(item, showCount, showCount);

    public void Set(ZyrItem? item, bool showCount, bool showBadge)
    {
        var isOther = item != Item;
        Item = item;
        if (item == null)
            (mark, fortressDisabled) = (ItemSlotMark.None, false);
        rarePhase = Phase(rareEdge, item?.Ref?.Item?.Sealed == true, rarePhase);
        petPhase = Phase(petEdge, ItemSlotRules.PetOut(item), isOther ? null : petPhase);
        spiritPhase = Phase(spiritEdge, DevilSpirit.IsSpirit(item), isOther ? null : spiritPhase);
        UpdateTimed(force: true);
        badgeLocked |= item != null && LocksBadge(item);
        degree = showBadge && !badgeLocked ? ItemSlotRules.DegreeBadge(item?.Ref) : 0;
        count = showCount ? ItemSlotRules.Count(item) : -1;
        nextCooldownCheck = 0;
        Refresh();
    }

    /// <summary>Plays a short animation once.</summary>
    public void Play(ItemSlotEffect effect)
    {
        effectStarts[(int)effect] = Clock.UnscaledTime;
        Refresh();
    }

    /// <summary>The hidden digits of a stack's count, for windows that draw cells of their own.</summary>
    public static Picture[] MakeDigits(UiRect rect, float scale) =>
        [.. Enumerable.Range(0, Digits).Select(_ => Hidden(PcLayoutBuilder.Place(rect, "Digit", 0, 2, DigitSide, DigitSide, scale)))];

    /// <summary>The hidden badge of a degree.</summary>
    public static Picture MakeBadge(UiRect rect, float scale) => Hidden(PcLayoutBuilder.Place(rect, "Degree", 2, 20, 24, 9, scale));

    /// <param name="count">Below 0 for no digits.</param>
    public static void ShowCount(Picture[]? digits, int count, float scale)
    {
        if (digits == null)
            return;
        Span<int> values = stackalloc int[Digits];
        var length = count < 0 ? 0 : QuickSlotCoolTime.Digits(Math.Min(count, MaxCount), values);
        for (var i = 0; i < digits.Length; i++)
        {
            var digit = digits[i];
            digit.Texture = i < length ? ZyrUiTextures.Get(digitPaths[values[i]]) : null;
            digit.IsEnabled = digit.Texture != null;
            if (digit.IsEnabled)
                digit.Rect.AnchoredPosition = PcLayoutBuilder.Snap(new((5 * i - length + 3) * scale, -2 * scale));
        }
    }

    public static void ShowBadge(Picture badge, int degree)
    {
        badge.Texture = degree is > 0 and <= BestBadge ? ZyrUiTextures.Get(badgePaths[degree]) : null;
        badge.IsEnabled = badge.Texture != null;
    }

    /// <summary>One frame; false when nothing moves any more.</summary>
    internal bool Tick(double now)
    {
        if (UpdateTimed(force: false))
            Refresh();
        else
            Animate(now);
        return Moves;
    }

    bool Moves => Item != null && !blocked &&
        ((rarePhase ?? petPhase ?? spiritPhase) != null || mark == ItemSlotMark.Warning || cooldown != null || Item.RentType != 0 || bestSlot ||
            Array.Exists(effectStarts, double.IsFinite));

    // Edges side by side don't flicker as one.
    static int? Phase(in Sheet edge, bool shows, int? before) => shows ? before ?? Random.Shared.Next(edge.Frames) : null;

    static Picture Hidden(UiRect rect) => rect.Owner.Add<Picture>(static picture => (picture.TakesTouches, picture.IsEnabled) = (false, false));

    void Change<T>(ref T state, T value)
    {
        if (EqualityComparer<T>.Default.Equals(state, value))
            return;
        state = value;
        Refresh();
    }

    bool LocksBadge(ZyrItem item)
    {
        try
        {
            return !badgeLocked && BadgeLock?.Invoke(item) == true;
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] an item's degree could not be judged", failure);
            BadgeLock = null;
            return false;
        }
    }

    /// <returns>Whether something that shows has changed.</returns>
    bool UpdateTimed(bool force)
    {
        // The server counts on while the game stands still.
        var now = Clock.Real;
        var left = spiritPhase != null ? ItemSlotRules.UseTimeLeft(Item, now) : 0;
        var isDark = rentDark && Item is { RentType: not 0 };
        if (Item is { RentType: not 0 } && (force || now >= nextRentCheck))
        {
            nextRentCheck = now + RentCheck;
            var serverNow = ServerNow();
            ItemSlotRules.RentMeterTick(Item, serverNow, now);
            isDark = ItemSlotRules.RentShaded(Item, serverNow);
        }
        var wanted = (ItemSlotRules.Tint(Item, left), ItemSlotRules.SpiritGlows(Item, left), isDark);
        if (wanted == (tint, spiritGlows, rentDark))
            return force;
        (tint, spiritGlows, rentDark) = wanted;
        return true;
    }

    void Refresh()
    {
        var icon = IconFile.Of(Item?.Ref?.IconPath);
        var shown = Show(Layer.Icon, !blocked && icon != null, icon);
        Show(Layer.Empty, !shown && !blocked, emptyPicture);
        Shade(Layer.Tint, shown && tint != 0, tint);
        Shade(Layer.LockShade, locked && !blocked, ItemSlotRules.Shade);
        Show(Layer.ExchangeLock, exchangeLocked && !blocked, ExchangePicture);
        Shade(Layer.RentShade, shown && rentDark, ItemSlotRules.Shade);
        Show(Layer.PetEdge, shown && petPhase != null, petEdge.Path);
        Show(Layer.RareEdge, shown && rarePhase != null, rareEdge.Path);
        Show(Layer.SpiritEdge, shown && spiritGlows, spiritEdge.Path);
        Show(Layer.Mark, shown && mark != ItemSlotMark.None, PictureOf(mark));
        if (layers[(int)Layer.Mark] is { } still && mark != ItemSlotMark.Warning)
            still.Part = Area.One;
        Show(Layer.FortressMark, shown && fortressDisabled, DisabledPicture);
        Show(Layer.BestSlot, shown && bestSlot, bestPaths[1]);
        Show(Layer.Select, selected, SelectPicture);
        Show(Layer.SelectAgain, selected, SelectPicture);
        Show(Layer.Block, blocked, BlockPicture);
        ShowNumbers(shown);
        if (Moves)
            (animation ??= Rect.Owner.Get<PcSlotAnimation>() ?? Rect.Owner.Add<PcSlotAnimation>()).Run(this);
        else
            animation?.Run(null);
        Animate(Clock.UnscaledTime);
    }

    void ShowNumbers(bool shown)
    {
        var visible = blocked ? -1 : count;
        if (visible >= 0 && digits == null)
        {
            var at = PlaceOf(Layer.Digits);
            digits = MakeDigits(Rect, scale);
            for (var i = 0; i < digits.Length; i++)
                digits[i].Owner.Index = at + i;
        }
        ShowCount(digits, visible, scale);
        ref var badge = ref layers[(int)Layer.Badge];
        if (badge == null && shown && degree > 0)
        {
            var at = PlaceOf(Layer.Badge);
            badge = MakeBadge(Rect, scale);
            badge.Owner.Index = at;
        }
        if (badge != null)
            ShowBadge(badge, shown ? degree : 0);
    }

    void Animate(double now)
    {
        Loop(rareEdge, rarePhase, now);
        Loop(petEdge, petPhase, now);
        Loop(spiritEdge, spiritPhase, now);
        // The warning's seventeen steps show sixteen pictures: one rests a little.
        if (mark == ItemSlotMark.Warning)
            Frame(warning, (int)(now / warning.Step % warning.Frames) * (warning.Frames - 1) / warning.Frames);
        if (layers[(int)Layer.BestSlot] is { IsEnabled: true } best)
            best.Texture = ZyrUiTextures.Get(bestPaths[EquipRecommendation.Frame(DateTime.UtcNow.Millisecond)]) ?? best.Texture;
        ShowCooldown(now);
        for (var i = 0; i < effects.Length; i++)
            PlayOn(effects[i], ref effectStarts[i], now);
    }

    void Loop(in Sheet sheet, int? phase, double now)
    {
        if (phase is { } first)
            Frame(sheet, (int)((first + (long)(now / sheet.Step)) % sheet.Frames));
    }

    void Frame(in Sheet sheet, int frame)
    {
        if (layers[(int)sheet.Layer] is { IsEnabled: true } picture)
            picture.Part = PcSlotAnimation.Cell(frame, sheet.Columns, sheet.Rows);
    }

    void ShowCooldown(double now)
    {
        if (now < nextCooldownCheck && Item != null && !blocked)
            return;
        var frame = Item == null || blocked ? -1 : ItemSlotRules.CooldownFrame(CooldownLeft(Item));
        if (frame < 0)
            nextCooldownCheck = now + CooldownCheck;
        if (Show(Layer.Cooldown, frame >= 0, PcCoolTime.SweepPicture))
            layers[(int)Layer.Cooldown]!.Part = PcSlotAnimation.Cell(frame, PcCoolTime.SweepColumns, PcCoolTime.SweepRows);
    }

    float CooldownLeft(ZyrItem item)
    {
        try
        {
            return cooldown?.Invoke(item) ?? 0;
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] an item's cool-down could not be told", failure);
            cooldown = null;
            return 0;
        }
    }

    void PlayOn(in Sheet sheet, ref double start, double now)
    {
        if (double.IsNaN(start))
            return;
        var frame = (int)((now - start) / sheet.Step);
        var plays = frame < sheet.Frames && Item != null && !blocked;
        if (!plays)
            start = double.NaN;
        if (Show(sheet.Layer, plays, sheet.Path, sheet.Reach))
            Frame(sheet, frame);
    }

    /// <returns>Whether the picture shows now.</returns>
    bool Show(Layer layer, bool visible, string? path, float reach = 0)
    {
        ref var picture = ref layers[(int)layer];
        if (picture == null && !visible)
            return false;
        picture ??= Make(layer, reach);
        if (visible)
            picture.Texture = ZyrUiTextures.Get(path);
        return picture.IsEnabled = visible && picture.Texture != null;
    }

    void Shade(Layer layer, bool visible, uint argb)
    {
        ref var picture = ref layers[(int)layer];
        if (picture == null && !visible)
            return;
        picture ??= Make(layer, 0);
        (picture.Color, picture.IsEnabled) = (ZyrUi.Argb(argb), visible);
    }

    Picture Make(Layer layer, float reach)
    {
        var at = PlaceOf(layer);
        var rect = ZyrUi.Rect(Rect, layerNames[(int)layer]);
        rect.Fill(new(-reach * scale));
        rect.Owner.Index = at;
        return Hidden(rect);
    }

    /// <summary>Behind the layers above it and before those below.</summary>
    int PlaceOf(Layer layer)
    {
        for (var lower = layer - 1; lower >= 0; lower--)
            if ((lower == Layer.Digits ? digits?[^1] : layers[(int)lower]) is { } found)
                return found.Owner.Index + 1;
        return firstLayer;
    }

    /// <summary>From the lowest to the topmost.</summary>
    enum Layer
    {
        Empty, Icon, Tint, LockShade, ExchangeLock, RentShade, PetEdge, RareEdge, SpiritEdge, Cooldown, Mark,
        FortressMark, Repair, Transgender, Life, Digits, Badge, BestSlot, Select, SelectAgain, Block,
    }
}
