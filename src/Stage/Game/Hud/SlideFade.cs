using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Slides a panel sideways while it fades in or out.</summary>
public sealed class SlideFade : Component
{
    /// <summary>Seconds.</summary>
    public const float Duration = 0.18f;

    GroupAlpha group = null!;
    Vector2 home;
    float progress = 1;

    /// <summary>How far the hidden panel is from its place, in canvas units.</summary>
    public float Distance { get; private set; }
    public bool Showing { get; private set; } = true;

    /// <summary>From 0 hidden to 1 shown, slower at both ends.</summary>
    public float Eased => progress * progress * (3 - 2 * progress);

    /// <summary>Gets <see cref="Eased"/> whenever the panel moved.</summary>
    public Action<float>? Painted { get; set; }

    /// <summary>Lets a panel slide from where it is now.</summary>
    public static SlideFade On(UiRect rect, float distance)
    {
        var fade = rect.Owner.Get<SlideFade>() ?? rect.Owner.Add<SlideFade>(static fade => fade.IsEnabled = false);
        fade.group = rect.Owner.Get<GroupAlpha>() ?? rect.Owner.Add<GroupAlpha>();
        (fade.home, fade.Distance, fade.IsEnabled) = (rect.AnchoredPosition, distance, false);
        return fade;
    }

    public void Play(bool show, bool instant)
    {
        Showing = group.TakesTouches = show;
        if (show)
            Owner.ActiveSelf = true;
        if (instant || !Owner.IsActive)
            progress = Target;
        else
            IsEnabled = true;
        Apply();
    }

    protected override void Update()
    {
        var step = Clock.UnscaledDelta / Duration;
        progress = Math.Abs(Target - progress) <= step ? Target : progress + (Showing ? step : -step);
        Apply();
    }

    // Somebody hid the panel while it moved.
    protected override void Disabled()
    {
        if (progress == Target)
            return;
        progress = Target;
        Paint();
    }

    float Target => Showing ? 1 : 0;

    void Apply()
    {
        Paint();
        if (progress != Target)
            return;
        IsEnabled = false;
        if (!Showing)
            Owner.ActiveSelf = false;
    }

    void Paint()
    {
        group.Alpha = progress;
        ((UiRect)Transform).AnchoredPosition = home + new Vector2((1 - Eased) * Distance, 0);
        Handlers.Run(Painted, Eased, "while a panel slid");
    }
}
