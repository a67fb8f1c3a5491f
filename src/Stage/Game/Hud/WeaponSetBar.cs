using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The three sets of weapons that the player changes between. A tap takes a set, an icon dragged off clears a hand. It only
/// shows and asks: the world keeps the sets.
/// </summary>
public sealed partial class WeaponSetBar
{
    // Units of the big controls, from the screen's lower right corner.
    const float FromBottom = 326, FirstFromRight = 320, CellWidth = 84;

    const float Square = 58, IconSize = 47, FistSize = 40, TouchSize = 80, GlowSize = 80, BadgeIcon = 30, BadgeRing = 36;
    const int NumberFont = 17, LeastNumberFont = 8;

    /// <summary>What is chosen or pressed glows in it.</summary>
    public static readonly Vector4 SelectedColor = new(1, 204 / 255f, 88 / 255f, 1);

    // The drawn square lies a little beside the middle of what takes the taps.
    static readonly Vector2 squareOffset = new(4.318182f, 2.590909f), numberOffset = new(5, -30), numberSize = new(30, 20), badgeOffset = new(27, 26);

    /// <summary>The part of an item's icon within its border.</summary>
    static readonly Area iconPart = new(0.09375f, 0.09375f, 0.8125f, 0.8125f);

    static readonly Vector4 numberColor = new(222 / 255f, 222 / 255f, 222 / 255f, 1), frameGround = new(0, 0, 0, 0.45f), numberGround = new(0, 0, 0, 0.35f),
        badgeGround = new(0.08f, 0.07f, 0.05f, 0.9f), plateGround = new(0.05f, 0.04f, 0.03f, 0.8f);

    readonly Slot[] slots = new Slot[WeaponSetLayout.SetCount];
    int selected = -1;
    float unit = 1;

    WeaponSetBar(UiRect parent)
    {
        Root = ZyrUi.Rect(parent, "WeaponSets");
        Root.Hang(new(1, 0), default, default);
        for (var set = 0; set < slots.Length; set++)
            slots[set] = MakeSlot(set);
        (plate, left, right) = MakePlate();
        Resize(1);
    }

    public static WeaponSetBar Build(UiRect parent) => new(parent);

    public UiRect Root { get; }
    public IEnumerable<UiRect> Frames => slots.Select(static slot => slot.Frame.Rect);

    /// <summary>Upper edge of the whole bar, in canvas units from the screen's bottom.</summary>
    public float Top => (FromBottom + TouchSize / 2) * unit;

    /// <summary>Upper edge of the first set's frame, in canvas units from the screen's bottom.</summary>
    public float FrameTop => (squareOffset.Y + FromBottom + Square / 2) * unit;

    /// <summary>Left edge of the first set's frame, in canvas units from the screen's right.</summary>
    public float FrameLeft => (FirstFromRight - squareOffset.X + Square / 2) * unit;

    public Action<int>? Tapped { get; set; }

    /// <summary>Set, and whether its second hand.</summary>
    public Action<int, bool>? DraggedOff { get; set; }

    /// <summary>What a carried entry would do on a set.</summary>
    public Func<int, byte, uint, SetDrop>? DropFor { get; set; }
    public Func<int, (Texture? Main, Texture? Second)>? IconsOf { get; set; }

    /// <summary>Shows what a set has in its hands; a lone second hand takes the weapon's place.</summary>
    public void Show(int set, Texture? main, Texture? second)
    {
        if (!WeaponSetLayout.IsSet(set))
            return;
        var slot = slots[set];
        (slot.HasMain, slot.HasSecond) = (main != null, second != null);
        SetIcon(slot.Icon, main ?? second);
        SetIcon(slot.Badge, slot.HasMain ? second : null);
        slot.BadgeRing.Owner.ActiveSelf = slot is { HasMain: true, HasSecond: true };
        Light(slot.Fist, !slot.HasMain && !slot.HasSecond);
    }

    public void SetSelected(int set)
    {
        selected = set;
        for (var i = 0; i < slots.Length; i++)
            Light(slots[i].Glow, i == set, SelectedColor);
    }

    /// <param name="unit">Canvas units of one unit of the big controls.</param>
    public void Resize(float unit)
    {
        this.unit = unit = float.IsFinite(unit) && unit > 0 ? unit : 1;
        foreach (var slot in slots)
        {
            slot.Rect.AnchoredPosition = CenterOf(slot.Set) * unit;
            slot.Rect.SizeDelta = new(TouchSize * unit);
            Place(slot.Glow, squareOffset, new(GlowSize));
            Place(slot.Frame, squareOffset, new(Square));
            Place(slot.Icon, squareOffset, new(IconSize));
            Place(slot.Fist, squareOffset, new(FistSize));
            Place(slot.Refuse, squareOffset, new(Square));
            Place(slot.NumberGround, numberOffset, numberSize);
            slot.Number.Size = Math.Max(LeastNumberFont, (int)MathF.Round(NumberFont * unit));
            Place(slot.BadgeRing, badgeOffset, new(BadgeRing));
            slot.BadgeMask.SizeDelta = new(BadgeIcon * unit);
        }
        ResizePlate();
    }

    static Vector2 CenterOf(int set) => new(CellWidth * set - FirstFromRight, FromBottom);

    void Place(Graphic graphic, Vector2 at, Vector2 size) => (graphic.Rect.AnchoredPosition, graphic.Rect.SizeDelta) = (at * unit, size * unit);

    Slot MakeSlot(int set)
    {
        var rect = ZyrUi.Rect(Root, $"Set{set + 1}");
        rect.AnchorMin = rect.AnchorMax = new(1, 0);
        var touched = rect.Owner.Add<Picture>(static clear => clear.Color = default);
        rect.Owner.Add<Button>(button => (button.Target, button.Transition) = (touched, Transition.None))
            .Clicked += () => HudKit.Guard(() => Tapped?.Invoke(set));

        var glow = Sign(rect, "Selected", "weapon_set_glow");
        var frame = Sign(rect, "Frame", "weapon_set_frame", frameGround);
        var icon = Icon(rect);
        var (fist, refuse) = (Sign(rect, "Fist", "weapon_set_fist"), Sign(rect, "Refuse", "weapon_set_refuse"));
        var numberPlate = Sign(rect, "NumberBg", "weapon_set_number", numberGround);
        var number = ZyrUi.Label(numberPlate.Rect, $"{set + 1}", NumberFont, Alignment.MiddleCenter, numberColor);
        number.Rect.Fill();
        (number.Bold, number.TakesTouches) = (true, false);

        var ring = Sign(rect, "Badge", "weapon_set_badge", badgeGround);
        ring.TakesTouches = true;
        var mask = ZyrUi.Centered(ZyrUi.Rect(ring.Rect, "Mask"), 0, 0);
        mask.Owner.Add<CircleMask>();
        var badge = Icon(mask);
        badge.Rect.Fill();
        var slot = new Slot(set, rect, glow, frame, icon, fist, refuse, numberPlate, number, ring, mask, badge);
        Light(glow, false);
        Light(refuse, false);
        LetDragOff(ring.Rect, slot, badge, () => slot.HasSecond, () => true);
        LetDragOff(rect, slot, icon, () => slot.HasMain || slot.HasSecond, () => !slot.HasMain);
        ring.Owner.ActiveSelf = false;
        return slot;
    }

    void LetDragOff(UiRect handled, Slot slot, Picture icon, Func<bool> hasIcon, Func<bool> isSecond)
    {
        var handle = IconDragHandle.On(handled)!;
        handle.Pick = (out Graphic? dimmed, out Texture? texture, out Area uv) => IconDragHandle.PickOf(icon, out dimmed, out texture, out uv) && hasIcon();
        handle.Dropped = (_, screen) =>
        {
            if (!Covers(slot.Rect, screen))
                DraggedOff?.Invoke(slot.Set, isSecond());
        };
    }

    /// <param name="ground">A plain colour in place of a missing picture.</param>
    static SpritePicture Sign(UiRect parent, string name, string sprite, Vector4? ground = null) =>
        ZyrUi.Centered(ZyrUi.Rect(parent, name), 0, 0).Owner.Add<SpritePicture>(sign =>
        {
            (sign.Sprite, sign.TakesTouches) = (HudSprites.Get(sprite), false);
            sign.IsEnabled = sign.Sprite != null || ground != null;
            if (sign.Sprite == null && ground is { } color)
                sign.Color = color;
        });

    static Picture Icon(UiRect parent) => ZyrUi.Centered(ZyrUi.Rect(parent, "Icon"), 0, 0).Owner
        .Add<Picture>(static icon => (icon.Part, icon.TakesTouches, icon.IsEnabled) = (iconPart, false, false));

    static void SetIcon(Picture icon, Texture? texture) => (icon.Texture, icon.IsEnabled) = (texture, texture != null);

    static void Light(SpritePicture sign, bool on, Vector4? color = null)
    {
        sign.Color = color ?? sign.Color;
        sign.IsEnabled = on && sign.Sprite != null;
    }

    static bool Covers(UiRect rect, Vector2 screen) => rect.Owner is { Gone: false, IsActive: true } && rect.Contains(screen);

    sealed record Slot(int Set, UiRect Rect, SpritePicture Glow, SpritePicture Frame, Picture Icon, SpritePicture Fist, SpritePicture Refuse,
        SpritePicture NumberGround, PcText Number, SpritePicture BadgeRing, UiRect BadgeMask, Picture Badge)
    {
        public bool HasMain { get; set; }
        public bool HasSecond { get; set; }
    }
}
