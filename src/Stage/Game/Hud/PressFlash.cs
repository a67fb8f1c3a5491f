using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A glow around a control while it is pressed; red when the press is refused.</summary>
public sealed class PressFlash : Component, IPointerDown, IPointerUp
{
    /// <summary>How long the glow takes to go after the release.</summary>
    public const double FadeSeconds = 0.15;

    /// <summary>The glow's size beside that of what it surrounds.</summary>
    public const float SquareRatio = 80f / 58, RoundRatio = 1.06f;

    public static readonly Vector4 RefusedColor = new(225 / 255f, 60 / 255f, 48 / 255f, 1);

    // A ring with soft edges and a faint glow inside it; radii in pixels.
    static readonly DrawnSprite ring = new("press_ring", 128, static (x, y) =>
    {
        const float inner = 56, outer = 63, soft = 1.5f, glowWidth = 10, glow = 0.35f;
        var r = Vector2.Distance(new(x + 0.5f, y + 0.5f), new(64));
        var band = Math.Clamp(Math.Min(outer - r, r - inner) / soft + 0.5f, 0, 1);
        return DrawnSprite.White(Math.Max(band, r >= inner ? 0 : Math.Clamp(1 - (inner - r) / glowWidth, 0, 1) * glow));
    });

    SpritePicture glow = null!;
    UiRect target = null!;
    float ratio;
    bool isRound;
    Func<bool>? refused;
    double fadeFrom = -1;
    bool isHeld;

    /// <param name="around">What the glow surrounds; null for the control itself.</param>
    /// <param name="refused">Whether a press is refused now.</param>
    public static PressFlash? Add(UiRect? touch, bool round, UiRect? around = null, Func<bool>? refused = null)
    {
        if (touch is not { Owner.Gone: false })
            return null;
        var flash = touch.Owner.Add<PressFlash>();
        flash.refused = refused;
        flash.glow = ZyrUi.Centered(ZyrUi.Rect(touch, "PressFlash"), 0, 0).Owner.Add<SpritePicture>(static glow =>
            (glow.TakesTouches, glow.IsEnabled) = (false, false));
        flash.SetShape(round, around);
        return flash;
    }

    public void SetShape(bool round, UiRect? around)
    {
        target = around ?? (UiRect)Transform;
        if (glow.Owner.Parent != target.Owner)
            glow.Owner.Attach(target.Owner);
        (isRound, ratio, glow.Sprite) = (round, round ? RoundRatio : SquareRatio, null);
        if (glow.IsEnabled)
            Fit();
    }

    public void PointerDown(PointerEvent e)
    {
        if (!glow.Lives())
            return;
        var isRefused = Handlers.Ask(refused, false, "to judge a press");
        glow.Color = isRefused ? RefusedColor : WeaponSetBar.SelectedColor;
        Fit();
        glow.Owner.Index = int.MaxValue;
        (glow.IsEnabled, isHeld, fadeFrom) = (true, true, -1);
    }

    public void PointerUp(PointerEvent e)
    {
        if (isHeld)
            (isHeld, fadeFrom) = (false, Clock.UnscaledTime);
    }

    protected override void Update()
    {
        if (fadeFrom < 0)
            return;
        var gone = (float)((Clock.UnscaledTime - fadeFrom) / FadeSeconds);
        if (gone >= 1)
            Stop();
        else
            glow.Color = glow.Color with { W = 1 - gone };
    }

    protected override void Disabled() => Stop();

    void Stop()
    {
        (isHeld, fadeFrom) = (false, -1);
        if (glow.Lives())
            glow.IsEnabled = false;
    }

    // The picture is made for the first press.
    void Fit()
    {
        glow.Sprite ??= (isRound ? null : HudSprites.Get("weapon_set_glow")) ?? ring.Sprite;
        glow.Rect.SizeDelta = target.Size * ratio;
    }
}
