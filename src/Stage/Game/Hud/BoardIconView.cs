using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The picture of an icon on the buff board with its gauges; boards use them again and again.</summary>
sealed class BoardIconView
{
    const int Width = 20, Height = 24, GaugeHeight = 4;
    const string Gauges = @"icon\stateodd\s_stateodd_time";
    const string TimeBack = Gauges + ".ddj", TimeGauge = Gauges + "_gauge.ddj", PeriodGauge = Gauges + "02_gauge.ddj";
    const string LinkPictures = @"interface\ifcommon\window_all.ddj";

    // Smaller changes of a gauge can't be seen.
    const float LeastStep = 0.004f;

    static readonly Vector4 noPicture = new(0.3f, 0.5f, 0.8f, 0.8f), noGauge = new(0.35f, 0.85f, 1, 1);

    // The frame around linked buffs within a sheet of window parts.
    static readonly Area linkPart = new(0.93164f, 1 - 0.052734f, 0.95508f - 0.93164f, 0.052734f);

    readonly float scale;
    readonly Picture link, picture, gaugeBack, time, playTime, flash;
    readonly GroupAlpha opacity;
    float timeShown, playTimeShown;

    public BoardIconView(UiRect board, float scale, Action<BoardIcon> tapped, Action<BoardIcon> rested, Action<BoardIcon> left)
    {
        this.scale = scale;
        Rect = PcLayoutBuilder.Place(board, "Buff", 0, 0, Width, Height, scale);
        Rect.Owner.Add<Picture>(static clear => clear.Color = default);
        Rect.Owner.Add<ControlTap>().Tapped = () => Tell(tapped);
        Rect.Owner.Add<BuffHold>(hold => (hold.Rested, hold.Left) = (() => Tell(rested), () => Tell(left)));
        opacity = Rect.Owner.Add<GroupAlpha>();
        link = Part("Linked", -2, -2, Width + 4, Height + 4, LinkPictures);
        link.Part = linkPart;
        picture = Part("Icon", 0, 0, Width, Width, null);
        gaugeBack = Part("Time", 0, Width, Width, GaugeHeight, TimeBack);
        time = Part("Gauge", 0, Width, Width, GaugeHeight, TimeGauge);
        playTime = Part("PlayTime", 0, Width, Width, GaugeHeight, TimeGauge);
        var (x, y) = BuffFade.Offset(Width, Width);
        flash = Part("Effect", x, y, BuffFade.FrameWidth, BuffFade.FrameHeight, null);
    }

    public UiRect Rect { get; }

    /// <summary>What the view shows now; null while it is put by.</summary>
    public BoardIcon? Icon { get; private set; }

    /// <summary>How full the gauge of the play time is.</summary>
    public float PlayTime => playTimeShown;

    public void Show(BoardIcon icon, string? ddj)
    {
        (Icon, icon.View) = (icon, this);
        SetPicture(ddj);
        link.IsEnabled = icon.Buff.Linked && link.Texture != null;
        gaugeBack.IsEnabled = gaugeBack.Texture != null;
        var isPlayed = icon.Kind == BoardTimers.TimedItem;
        time.Texture = ZyrUiTextures.Get(isPlayed ? PeriodGauge : TimeGauge);
        time.Color = time.Texture == null ? noGauge : Vector4.One;
        (timeShown, playTimeShown) = (-1, -1);
        SetGauge(playTime, ref playTimeShown, 0);
        (flash.IsEnabled, opacity.Alpha) = (false, 1);
        Rect.Owner.ActiveSelf = true;
    }

    public void PutBy()
    {
        Icon = null;
        Rect.Owner.ActiveSelf = false;
    }

    /// <summary>Calls it with the icon that shows, if any.</summary>
    public void Tell(Action<BoardIcon> handler)
    {
        if (Icon != null)
            handler(Icon);
    }

    public void SetPicture(string? ddj)
    {
        picture.Texture = ZyrUiTextures.Get(ddj);
        picture.Color = picture.Texture == null ? noPicture : Vector4.One;
    }

    public void SetTime(float fraction) => SetGauge(time, ref timeShown, fraction);
    public void SetPlayTime(float fraction) => SetGauge(playTime, ref playTimeShown, fraction);

    /// <summary>Shows one picture of the flash with which a buff goes.</summary>
    public void ShowFade(int frame)
    {
        if (frame == 0)
        {
            flash.Texture = ZyrUiTextures.Get(BuffFade.Picture);
            flash.IsEnabled = flash.Texture != null;
            gaugeBack.IsEnabled = time.IsEnabled = playTime.IsEnabled = false;
        }
        var (left, top, right, bottom) = BuffFade.Uv(frame);
        flash.Part = new(left, 1 - bottom, right - left, bottom - top);
        opacity.Alpha = BuffFade.AlphaAt(frame) / 255f;
    }

    public void MoveTo(int x, int y) => PcLayoutBuilder.Move(Rect, x, y, Width, Height, scale);

    Picture Part(string name, float x, float y, float w, float h, string? ddj) => PcLayoutBuilder.Place(Rect, name, x, y, w, h, scale).Owner
        .Add<Picture>(part => (part.Texture, part.TakesTouches, part.IsEnabled) = (ZyrUiTextures.Get(ddj), false, ddj == null));

    void SetGauge(Picture gauge, ref float shown, float fraction)
    {
        if (MathF.Abs(fraction - shown) < LeastStep && gauge.IsEnabled == fraction > 0)
            return;
        shown = fraction;
        gauge.IsEnabled = fraction > 0;
        // Cut, not squeezed.
        gauge.Part = Area.One with { Width = fraction };
        PcLayoutBuilder.Move(gauge.Rect, 0, Width, Width * fraction, GaugeHeight, scale);
    }
}

/// <summary>What one icon of the buff board stands for. Times are readings of the real clock in seconds.</summary>
sealed class BoardIcon
{
    /// <summary>Buff key, state bit, timer key or item id.</summary>
    public uint Key { get; init; }

    /// <summary>One of <see cref="BoardTimers"/>; 0 for buffs and states.</summary>
    public byte Kind { get; init; }
    public bool IsState { get; init; }

    /// <summary>Set for buffs.</summary>
    public BoardBuff Buff { get; init; }

    /// <summary>The board's own copy of a timed item.</summary>
    public BoardItemEntry? Item { get; init; }

    /// <summary>The tip of a countdown.</summary>
    public Func<long, string?>? TimerText { get; set; }
    public AbnormalState State { get; set; }

    /// <summary>0 for no end: the gauge stays full.</summary>
    public double Ends { get; set; }
    public double Total { get; set; }

    /// <summary>The buff has no effect for now.</summary>
    public bool Stopped { get; set; }

    public bool IsFading { get; set; }
    public double FadeBegan { get; set; }
    public int FadeFrame { get; set; }

    public BoardIconView View { get; set; } = null!;

    public bool IsTimer => Kind != 0;
    public bool IsBuff => !IsTimer && !IsState;
    public long TotalMs => (long)Math.Round(Total * 1000);

    /// <summary>Below 0 once it is over; null without an end.</summary>
    public double? LeftMs(double now) => Ends > 0 ? (Ends - now) * 1000 : null;
}
