using ZyrMobile.Formats;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.Game.Lobby;
using ZyrMobile.Stage.UI;
using static ZyrMobile.Data.NameplateRules;

namespace ZyrMobile.Stage.World;

/// <summary>The texts and pictures of one plate on the screen. They stand still below their root, which follows the head.</summary>
sealed class NameplateView
{
    // Units.
    internal const float Zoom = ZyrUi.WorldScale;
    const float BoxPadding = 2, Gap = 2, RootBelow = 10;
    /// <summary>Names closer to each other would read as one.</summary>
    const float Beside = 6;
    const float GaugesHalfWidth = QuickStateRules.Width * Zoom / 2;

    /// <summary>From its head to the upper edge of its name, in units.</summary>
    public const float NameHeight = LineHeight - RootBelow;

    /// <summary>No plate reaches higher above its head, in units.</summary>
    public const float MostHeight = 200;

    static readonly Vector4 TitleShade = new(0, 0, 0, 0.8f);
    static readonly Vector4 TitleYellow = ZyrUi.Argb(TitleColor);

    readonly UiRect root;
    readonly UiRect box, underline;
    readonly Picture underlinePicture;
    readonly PcText name;
    // Most plates have only a name: the rest is made when first needed.
    PcText? guild, stall, speech, title;
    Picture? leftIcon, rightIcon, guildIcon, topMark, speechBox;
    QuickStateView? fullGauges, halfGauges;
    Look? shown;
    float speechWidth, speechY, lift, aside;

    // In units around the head's place: half the widths of the name, of its second line, of a stall's title and of whatever stands there, and the mark's lower edge.
    float nameHalfWidth, secondHalfWidth, stallHalfWidth, upperHalfWidth, markBottom;
    bool hasGauges, isDrowned;
    Vector2 head;
    float raised;

    public NameplateView(UiRect parent)
    {
        root = UiRect.New("Plate", parent);
        (root.AnchorMin, root.AnchorMax, root.Pivot, root.SizeDelta) = (default, default, new(0.5f, 0), default);
        box = Plain("Box", LobbyNameLabel.BoxColor).Rect;
        underlinePicture = Plain("Underline", Vector4.One);
        underline = underlinePicture.Rect;
        name = NewText("Name");
    }

    /// <summary>All that decides how a plate is laid out.</summary>
    /// <param name="Version">The plate's own.</param>
    /// <param name="PetGuild">Pets show their second line.</param>
    /// <param name="MarkLift">How high the mark above stands, in units before zooming.</param>
    /// <param name="Gauges">Gauges stand over the name.</param>
    /// <param name="Room">What its neighbours leave it.</param>
    /// <param name="Scale">The canvas's: letters take whole pixels, so widths depend on it.</param>
    public readonly record struct Look(int Version, bool Name, bool Icons, bool Guild, bool PetGuild, bool Bold, float MarkLift, bool Gauges, PlateRoom Room, float Scale);

    public SceneObject Owner => root.Owner;

    /// <summary>How far from the camera its head is.</summary>
    public float Away { get; set; }

    /// <summary>Whoever it belongs to says something.</summary>
    public bool Speaks => speechWidth > 0;

    /// <summary>No wider than if all its letters were as wide as high.</summary>
    public static float MostWidth(ZyrNameplate plate)
    {
        const int icons = 4; // as letters
        var letters = Math.Max(Length(plate.Name) + Length(plate.Title), Length(plate.Guild));
        return (Math.Max(letters, Math.Max(Length(plate.Stall), Length(plate.Speech))) + 2 * icons) * LineHeight;

        static int Length(string? text) => text?.Length ?? 0;
    }

    public PlateRank Rank { get; private set; }

    /// <summary>How much of it can be read beside others.</summary>
    public PlateRoom Room { get; set; }

    public bool HasSecondLine => Room == PlateRoom.All && secondHalfWidth > 0;

    /// <summary>How far above its head it should stand, to be read beside others; it moves there.</summary>
    public float RaiseWanted { get; set; }

    // Of the name's block.
    float HalfWidth => Room == PlateRoom.None ? 0 : Math.Max(HasSecondLine ? Math.Max(nameHalfWidth, secondHalfWidth) : nameHalfWidth, hasGauges ? GaugesHalfWidth : 0);
    float Height => UpperBottom - UpperGap + LineHeight;
    float UpperBottom => UpperGap + (HasSecondLine ? GuildLine : 0) + (hasGauges ? GaugeGap : 0);

    /// <summary>How far above its head it stands now.</summary>
    public float Raised => raised;

    /// <summary>Lays the plate out anew the next time.</summary>
    public void Forget()
    {
        shown = null;
        Room = PlateRoom.All;
        RaiseWanted = raised = aside = 0;
        IsCovered = isDrowned = false;
        IsNew = true;
    }

    /// <summary>Its place among the others isn't found yet: until then two names would read as one.</summary>
    public bool IsNew { get; private set; } = true;

    /// <summary>Shows it where it belongs, without a way there.</summary>
    public void TakePlace()
    {
        if (!IsNew)
            return;
        (IsNew, raised) = (false, RaiseWanted);
        Stand();
    }

    /// <summary>Something of the HUD lies over its name.</summary>
    public bool IsCovered { get; set; }

    /// <summary>Where its name stands, from the screen's top left.</summary>
    /// <param name="around">Units more on every side.</param>
    public PlaceRect AreaOn(float screenHeight, float around) => new(head.X - HalfWidth - around, screenHeight - head.Y - RaiseWanted + RootBelow - Height - around,
        2 * (HalfWidth + around), Height + 2 * around);

    public bool ShowsNameAt(Vector2 screen) => box.Owner.IsActive && box.Contains(screen);

    /// <summary>How far another plate has to be raised for its name to stand above this one; null where they don't meet.</summary>
    /// <param name="by">How far the other one is raised already.</param>
    /// <param name="room">Units that must be free between them.</param>
    public float? TopIfMet(NameplateView other, float by, float room)
    {
        var (across, above) = (Math.Abs(head.X - other.head.X), other.head.Y + by - head.Y - RaiseWanted);
        float? top = null;
        Meet(0, Height, HalfWidth);
        // What isn't shown leaves its room to others.
        var (up, half) = !Speaks ? (0, upperHalfWidth) : isDrowned ? default : (lift, upperHalfWidth + Math.Abs(aside));
        Meet(UpperBottom + up, UpperBottom + up + LineHeight, half);
        Meet(markBottom, markBottom + MarkSize, other.Rank == PlateRank.Target && topMark is { Owner.ActiveSelf: true } ? MarkSize / 2 : 0);
        return top;

        void Meet(float bottom, float upper, float half)
        {
            if (half > 0)
            {
                Raise(0, other.Height, other.HalfWidth);
                Raise(other.UpperBottom, other.UpperBottom + LineHeight, other.stallHalfWidth);
            }

            void Raise(float itsBottom, float itsTop, float itsHalf)
            {
                if (itsHalf > 0 && across < half + itsHalf + Beside + room && above + itsBottom < upper + room && above + itsTop > bottom - room)
                    top = Math.Max(top ?? 0, by + upper - above - itsBottom);
            }
        }
    }

    /// <param name="at">The plate's place on the canvas.</param>
    public void Show(ZyrNameplate plate, in Look look, Vector2 at)
    {
        if (shown != look)
        {
            shown = look;
            LayOut(plate, look);
        }
        head = at;
        Rank = plate.Kind == PlateKind.Me ? PlateRank.Me
            : look.Bold ? PlateRank.Target
            : plate.Hovered && (Room == PlateRoom.None || Rank == PlateRank.Pointed) ? PlateRank.Pointed
            : plate.TopMarkPartyMember ? PlateRank.Party
            : plate.Kind == PlateKind.Npc ? PlateRank.Npc
            : PlateRank.Other;
    }

    /// <summary>Moves to where it has found room, and along with its head.</summary>
    public void Rise()
    {
        const float speed = 240; // units a second

        raised += Math.Clamp(RaiseWanted - raised, -speed * Clock.UnscaledDelta, speed * Clock.UnscaledDelta);
        Stand();
    }

    // On whole pixels, whatever the scale: then all that the plate is made of only moves along.
    void Stand()
    {
        var scale = shown!.Value.Scale;
        root.AnchoredPosition = Canvas.Round((head + new Vector2(0, raised - RootBelow)) * scale) / scale;
    }

    /// <summary>Shows the gauges over the name, or none; for after <see cref="Show"/>.</summary>
    /// <param name="build">Makes a window of gauges at its first use; null when there is none.</param>
    public void ShowGauges(in QuickStateBar bar, Func<UiRect, QuickStateWindow, QuickStateView?> build)
    {
        var window = bar.Drawn && Room != PlateRoom.None ? bar.Window : QuickStateWindow.None;
        if (window != QuickStateWindow.Full)
            fullGauges?.Show(false);
        if (window != QuickStateWindow.Half)
            halfGauges?.Show(false);
        var gauges = window switch
        {
            QuickStateWindow.Full => fullGauges ??= build(root, window),
            QuickStateWindow.Half => halfGauges ??= build(root, window),
            _ => null,
        };
        if (gauges == null)
            return;
        gauges.Show(true);
        gauges.Set(bar.Hp, bar.Mp);
        gauges.Place(LineHeight, HasSecondLine, Zoom);
    }

    void LayOut(ZyrNameplate plate, in Look look)
    {
        var (named, hasRoom) = (plate.Name.Length > 0, look.Room != PlateRoom.None);
        var nameShown = named && look.Name && hasRoom;
        name.Bold = look.Bold;
        var width = Write(name, nameShown ? plate.Name : null, plate.NameColor, 0, 0);
        if (named && !nameShown)
        {
            // Title and icons keep their places beside a name that the options hide.
            name.Text = plate.Name;
            width = MathF.Ceiling(name.PreferredWidth);
        }
        var titleWidth = Write(ref title, "Title", named ? plate.Title : null, plate.TitleColor ?? TitleYellow, 0, 0);
        var (nameAt, titleRoom) = (0f, 0f);
        if (titleWidth > 0)
        {
            // Title and name stand side by side, their middle over the head.
            var left = -(width + titleWidth + TitleGap) / 2;
            Place(title!.Rect, left + titleWidth / 2, 0);
            title.Owner.ActiveSelf = hasRoom;
            nameAt = MathF.Round(left + titleWidth + TitleGap + width / 2);
            titleRoom = titleWidth / 2 + TitleGap;
            Place(name.Rect, nameAt, 0);
        }

        box.Owner.ActiveSelf = nameShown;
        underline.Owner.ActiveSelf = nameShown && plate.Hovered;
        if (nameShown)
        {
            Place(box, nameAt, 0);
            box.SizeDelta = new(width + BoxPadding, LineHeight);
            Place(underline, nameAt, 0);
            underline.SizeDelta = new(width, 1);
            underlinePicture.Color = plate.NameColor;
        }
        var icons = named && hasRoom && look.Icons;
        Draw(ref leftIcon, "Left icon", icons ? plate.LeftIcon : null, -width / 2 - Gap - titleRoom - LeftIconGap - IconSize, 0, IconSize);
        Draw(ref rightIcon, "Right icon", icons ? plate.RightIcon : null, nameAt + width / 2 + RightIconGap, 0, IconSize);

        var secondWanted = plate.Kind == PlateKind.Cos ? look is { Name: true, PetGuild: true } : look.Guild || !plate.GuildByOption;
        var secondWidth = Write(ref guild, "Guild", secondWanted ? plate.Guild : null, plate.GuildColor, 0, GuildLine);
        (nameHalfWidth, secondHalfWidth, hasGauges) = (named && look.Name ? (width + titleWidth) / 2 : 0, secondWidth / 2, look.Gauges);
        // A crown would else stand on a neighbour's letters.
        if (leftIcon is { Owner.ActiveSelf: true })
            nameHalfWidth = Math.Max(nameHalfWidth, -leftIcon.Rect.AnchoredPosition.X);
        if (rightIcon is { Owner.ActiveSelf: true })
            nameHalfWidth = Math.Max(nameHalfWidth, rightIcon.Rect.AnchoredPosition.X + IconSize);
        guild?.Owner.ActiveSelf = HasSecondLine;
        Draw(ref guildIcon, "Fortress icon", HasSecondLine ? plate.GuildRightIcon : null, secondHalfWidth + GuildIconGap, GuildLine, IconSize);

        var stallWidth = Write(ref stall, "Stall", plate.Stall, plate.StallColor ?? ZyrEntity.StallSignColor, 0, UpperBottom);
        Say(string.IsNullOrEmpty(plate.Stall) ? plate.Speech : null, plate.SpeechColor, UpperBottom);
        (stallHalfWidth, upperHalfWidth) = (stallWidth / 2, Math.Max(stallWidth, speechWidth) / 2);
        markBottom = look.MarkLift * Zoom + MarkGap - MarkSize;
        Draw(ref topMark, "Fortress mark", plate.TopMark, -MarkSize / 2, markBottom, MarkSize);
    }

    /// <summary>Lifts what is said above the words and names of others, or they would be printed over each other.</summary>
    /// <param name="nearer">Who speaks and has his place.</param>
    /// <param name="named">Whose names have their place.</param>
    public void KeepApart(ReadOnlySpan<NameplateView> nearer, ReadOnlySpan<NameplateView> named)
    {
        var (at, lifted) = (root.AnchoredPosition, 0f);
        for (var i = 0; i < nearer.Length + named.Length; i++)
        {
            var speaks = i < nearer.Length;
            var other = speaks ? nearer[i] : named[i - nearer.Length];
            if (speaks && other.isDrowned)
                continue;
            var its = other.root.AnchoredPosition;
            var (half, bottom, tall) = speaks ? (other.speechWidth / 2, other.speechY + other.lift, LineHeight) : (other.HalfWidth, 0, other.Height);
            var above = its.Y + bottom - at.Y - speechY;
            if (MathF.Abs(its.X + (speaks ? other.aside : 0) - at.X - aside) >= speechWidth / 2 + half + Gap || above >= lifted + LineHeight || lifted >= above + tall)
                continue;
            // Over all names of a crowd nobody would find who speaks.
            if (!speaks && (half == 0 || !other.Owner.ActiveSelf || above + tall > ZyrNameplates.MostRaise))
                continue;
            // What it met before may be in the way again.
            lifted = above + tall;
            i = -1;
        }
        if (lifted == lift)
            return;
        lift = lifted;
        PlaceSpeech();
    }

    /// <summary>
    /// Moves what is said out from under the pieces of the screen, but never from above whoever says it: where there is no room, it is read in the chat alone.
    /// </summary>
    /// <param name="sway">How much more room it needs to come back.</param>
    public void KeepClear(Vector2 screen, float sway, Func<PlaceRect, bool> covers)
    {
        const float step = 10;

        if (IsClear(0, aside == 0 && !isDrowned ? 0 : sway))
            MoveTo(0);
        else if (isDrowned || aside == 0 || !IsClear(aside, 0))
        {
            for (var far = step; far <= speechWidth / 2; far += step)
                if (IsClear(far, 0) || IsClear(-far, 0))
                {
                    MoveTo(IsClear(far, 0) ? far : -far);
                    return;
                }
            isDrowned = true;
            ShowSpeech();
        }

        bool IsClear(float by, float around)
        {
            var at = root.AnchoredPosition;
            var (left, width) = (at.X + by - speechWidth / 2 - around, speechWidth + 2 * around);
            return left >= 0 && left + width <= screen.X && !covers(new(left, screen.Y - at.Y - speechY - lift - LineHeight, width, LineHeight));
        }

        void MoveTo(float by)
        {
            if (aside == by && !isDrowned)
                return;
            (aside, isDrowned) = (by, false);
            ShowSpeech();
            PlaceSpeech();
        }
    }

    void Say(string? text, Vector4 color, float y)
    {
        if (speechBox == null && !string.IsNullOrEmpty(text))
            speechBox = Plain("Speech box", ZyrEntity.SpeechGround);
        speechWidth = Write(ref speech, "Speech", text, color, 0, y);
        if (speechBox == null)
            return;
        ShowSpeech();
        speechBox.Rect.SizeDelta = new(speechWidth + BoxPadding, LineHeight);
        speechY = y;
        PlaceSpeech();
    }

    void ShowSpeech() => speechBox!.Owner.ActiveSelf = speech!.Owner.ActiveSelf = Speaks && !isDrowned;

    void PlaceSpeech()
    {
        Place(speechBox!.Rect, aside, speechY + lift);
        Place(speech!.Rect, aside, speechY + lift);
    }

    /// <returns>The text's width, 0 without one.</returns>
    float Write(ref PcText? line, string called, string? text, Vector4 color, float x, float y)
    {
        if (line == null)
        {
            if (string.IsNullOrEmpty(text))
                return 0;
            line = NewText(called);
            if (called == "Title")
            {
                line.Bold = true;
                line.Owner.Add<Shadow>(static shade => shade.Color = TitleShade);
            }
        }
        return Write(line, text, color, x, y);
    }

    static float Write(PcText line, string? text, Vector4 color, float x, float y)
    {
        line.Owner.ActiveSelf = !string.IsNullOrEmpty(text);
        if (string.IsNullOrEmpty(text))
            return 0;
        (line.Text, line.Color) = (text, color);
        Place(line.Rect, x, y);
        return MathF.Ceiling(line.PreferredWidth);
    }

    void Draw(ref Picture? icon, string called, string? path, float x, float y, float size)
    {
        var texture = string.IsNullOrEmpty(path) ? null : ZyrUiTextures.Get(path);
        if (texture == null)
        {
            if (icon != null)
                icon.Owner.ActiveSelf = false;
            return;
        }
        icon ??= Plain(called, Vector4.One);
        (icon.Texture, icon.Owner.ActiveSelf) = (texture, true);
        icon.Rect.Pivot = default;
        icon.Rect.SizeDelta = new(size);
        Place(icon.Rect, x, y);
    }

    Picture Plain(string called, Vector4 color)
    {
        var rect = Piece(called);
        return rect.Owner.Add<Picture>(picture => (picture.Color, picture.TakesTouches) = (color, false));
    }

    PcText NewText(string called)
    {
        var rect = Piece(called);
        rect.SizeDelta = new(0, LineHeight);
        var made = rect.Owner.Add<PcText>(static text =>
        {
            (text.Font, text.Size, text.Alignment) = (ZyrUi.Font, ZyrUi.FontSize(UiText.FontPixels(0), Zoom), Alignment.MiddleCenter);
            (text.Wrap, text.CutsHeight, text.RichText, text.TakesTouches) = (false, false, false, false);
        });
        // Names of people who stand close together lie over each other. A title has its shade.
        if (called != "Title")
            ChatPanel.AddOutline(made);
        return made;
    }

    UiRect Piece(string called)
    {
        var rect = UiRect.New(called, root);
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new(0.5f, 0);
        return rect;
    }

    static void Place(UiRect rect, float x, float y) => rect.AnchoredPosition = Canvas.Round(new(x, y));
}
