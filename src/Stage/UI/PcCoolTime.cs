namespace ZyrMobile.Stage.UI;

public enum CoolTimeLook : byte
{
    /// <summary>A shade that sinks, and digits set by their width.</summary>
    Dark,

    /// <summary>The desktop's sweep, tint and digits.</summary>
    Pc,
}

/// <summary>Shows over an icon how long its skill or item still cools down. Cheap to call every frame.</summary>
public sealed class PcCoolTime
{
    public const string SweepPicture = @"interface\skill\skill_delay.ddj";
    public const int SweepColumns = 16, SweepRows = 16;

    const uint DarkHoursArgb = 0xFFFF4A4A;

    // Smaller changes of the shade can't be seen.
    const float LeastChange = 0.0005f;

    /// <summary>Over whatever cools down.</summary>
    internal static readonly Vector4 ShadeColor = new(0, 0, 0, 0.65f);

    static InkBox[]? inks;

    readonly UiRect rect;
    readonly Picture shade, sweep, tint;
    readonly Picture[] digits = new Picture[QuickSlotCoolTime.MaxDigits];
    CoolTimeLook look;
    CoolTimeBand band;
    int number = -1;
    float shown = -1, unit = -1;

    public PcCoolTime(UiRect rect, CoolTimeLook look)
    {
        (this.rect, this.look) = (rect, look);
        shade = Part("CoolShade");
        (shade.Rect.AnchorMax, shade.Color) = (new(1, 0), ShadeColor);
        (sweep, tint) = (Part("CoolSweep"), Part("CoolTint"));
        for (var i = 0; i < digits.Length; i++)
        {
            digits[i] = Part("CoolDigit");
            var at = digits[i].Rect;
            (at.AnchorMin, at.AnchorMax, at.Pivot) = (new(0.5f), new(0.5f), new(0, 1));
        }
    }

    public CoolTimeLook Look
    {
        get => look;
        set
        {
            if (look == value)
                return;
            Hide();
            look = value;
        }
    }

    /// <summary>An overlay exactly over an icon, drawn right after it.</summary>
    public static PcCoolTime? Over(UiRect? icon, CoolTimeLook look)
    {
        if (icon?.ParentRect is not { } parent)
            return null;
        var over = ZyrUi.Ignore(ZyrUi.Rect(parent, "CoolTime"));
        (over.AnchorMin, over.AnchorMax, over.Pivot) = (icon.AnchorMin, icon.AnchorMax, icon.Pivot);
        (over.SizeDelta, over.AnchoredPosition) = (icon.SizeDelta, icon.AnchoredPosition);
        over.Owner.Index = icon.Owner.Index + 1;
        return new(over, look);
    }

    /// <param name="fraction">The part of the whole time that is left.</param>
    /// <param name="leftMs">−1 when only the fraction is known; no digits show then.</param>
    public void Show(float fraction, int leftMs)
    {
        var frame = ItemSlotRules.CooldownFrame(fraction);
        var now = look == CoolTimeLook.Pc ? QuickSlotCoolTime.Band(leftMs, out var count) : QuickSlotCoolTime.MixBand(leftMs, out count);
        if (frame < 0 || look == CoolTimeLook.Dark && leftMs == 0)
        {
            Hide();
            return;
        }
        if (look == CoolTimeLook.Pc)
            Sweep(frame);
        else
            Sink(Math.Min(fraction, 1));
        var size = rect.Size.X / QuickSlotCoolTime.SlotSize;
        if (now == band && count == number && Space.Near(size, unit))
            return;
        if (now != band)
            Restyle(now);
        (band, number, unit) = (now, count, size);
        ShowDigits();
    }

    public void Hide()
    {
        if (shown < 0)
            return;
        (shown, number, band) = (-1, -1, CoolTimeBand.None);
        shade.IsEnabled = sweep.IsEnabled = tint.IsEnabled = false;
        foreach (var digit in digits)
            digit.IsEnabled = false;
    }

    static InkBox[] ReadInks()
    {
        var boxes = new InkBox[10];
        for (var i = 0; i < boxes.Length; i++)
            boxes[i] = QuickSlotCoolTime.Ink(ZyrUiTextures.Decode(PathOf(i)));
        return boxes;
    }

    static string PathOf(int digit) => QuickSlotCoolTime.DigitPicture.Replace("{0}", $"{digit}");

    Picture Part(string name)
    {
        var part = ZyrUi.Fill(ZyrUi.Rect(rect, name));
        return part.Owner.Add<Picture>(static picture => (picture.TakesTouches, picture.IsEnabled) = (false, false));
    }

    void Sweep(int frame)
    {
        shown = frame;
        sweep.Texture ??= ZyrUiTextures.Get(SweepPicture);
        sweep.Part = PcSlotAnimation.Cell(frame, SweepColumns, SweepRows);
        sweep.IsEnabled = sweep.Texture != null;
    }

    void Sink(float fraction)
    {
        shade.IsEnabled = true;
        if (Math.Abs(fraction - shown) < LeastChange)
            return;
        shown = fraction;
        shade.Rect.AnchorMax = new(1, fraction);
    }

    void Restyle(CoolTimeBand band)
    {
        tint.Texture = look == CoolTimeLook.Pc ? ZyrUiTextures.Get(QuickSlotCoolTime.Tint(band)) : null;
        tint.IsEnabled = tint.Texture != null;
        var color = ZyrUi.Argb(look == CoolTimeLook.Dark && band == CoolTimeBand.Hours ? DarkHoursArgb : QuickSlotCoolTime.Argb(band));
        foreach (var digit in digits)
            digit.Color = color;
    }

    void ShowDigits()
    {
        Span<int> values = stackalloc int[QuickSlotCoolTime.MaxDigits];
        Span<float> lefts = stackalloc float[QuickSlotCoolTime.MaxDigits];
        var count = band == CoolTimeBand.None ? 0 : QuickSlotCoolTime.Digits(number, values);
        float top = QuickSlotCoolTime.DigitTop;
        if (look == CoolTimeLook.Dark)
            top = QuickSlotCoolTime.CentredRun(values, count, inks ??= ReadInks(), lefts);
        else
            for (var i = 0; i < count; i++)
                lefts[i] = QuickSlotCoolTime.DigitLeft(i, count);
        for (var i = 0; i < digits.Length; i++)
        {
            var digit = digits[i];
            digit.IsEnabled = i < count;
            if (i >= count)
                continue;
            digit.Texture = ZyrUiTextures.Get(PathOf(values[i]));
            digit.Rect.SizeDelta = new Vector2(QuickSlotCoolTime.DigitWidth, QuickSlotCoolTime.DigitHeight) * unit;
            digit.Rect.AnchoredPosition = new Vector2(lefts[i], top) * unit;
        }
    }
}
