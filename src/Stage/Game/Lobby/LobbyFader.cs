namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Fades an object with all that is below it. What can't be seen is switched off.</summary>
public sealed class LobbyFader : Component
{
    /// <summary>For most windows of the lobby, and for its screens.</summary>
    public const float UsualSeconds = 0.5f;

    /// <summary>Opacity of the shade behind a box.</summary>
    public const float Shade = 128 / 255f;

    const float LeastVisible = 0.001f, LeastSeconds = 0.0001f;

    GroupAlpha? group;
    float from, to, time, duration;

    public float Alpha => group?.Alpha ?? 1;
    public bool Fading { get; private set; }

    public static LobbyFader? Of(UiRect? rect) => Of(rect?.Owner);
    public static LobbyFader? Of(Component? component) => Of(component?.Owner);
    public static LobbyFader? Of(SceneObject? owner) => owner == null ? null : owner.Get<LobbyFader>() ?? owner.Add<LobbyFader>();

    /// <summary>Ends a fade and shows this.</summary>
    public void Set(float alpha)
    {
        Fading = false;
        Apply(Math.Clamp(alpha, 0, 1));
    }

    /// <summary>Shows an opacity. An object that fades out stays switched on until the fade has ended.</summary>
    public void Apply(float alpha)
    {
        group ??= Owner.Get<GroupAlpha>() ?? Owner.Add<GroupAlpha>();
        var isVisible = alpha > LeastVisible;
        (group.Alpha, group.TakesTouches, group.Interactable) = (alpha, isVisible, isVisible);
        if (isVisible || !Fading)
            Owner.ActiveSelf = isVisible;
    }

    public void FadeTo(float alpha, float seconds) => FadeFromTo(Alpha, alpha, seconds, 0);

    /// <param name="delay">Seconds for which the first opacity stays.</param>
    public void FadeFromTo(float from, float to, float seconds, float delay)
    {
        if (to > 0)
            Owner.ActiveSelf = true;
        (this.from, this.to) = (Math.Clamp(from, 0, 1), Math.Clamp(to, 0, 1));
        time = delay > 0 && float.IsFinite(delay) ? -delay : 0;
        duration = Math.Max(seconds, LeastSeconds);
        Fading = true;
        Apply(this.from);
    }

    protected override void Update()
    {
        if (!Fading)
            return;
        time += Clock.UnscaledDelta;
        var t = Math.Clamp(time / duration, 0, 1);
        Fading = t < 1;
        Apply(from + t * (to - from));
    }
}
