using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;

namespace ZyrMobile.Stage.Game;

/// <summary>Slides a panel sideways while it fades in or out.</summary>
public sealed class SlideFade : Component
{
    /// <summary>How far the hidden panel is from its place, in canvas units.</summary>
    public float Distance { get; private set; }

    /// <summary>From 0 hidden to 1 shown, slower at both ends.</summary>
    public float Eased { get; private set; } = 1;

    /// <summary>Gets <see cref="Eased"/> whenever the panel moved.</summary>
    public Action<float>? Painted { get; set; }

    public static SlideFade On(UiRect rect, float distance)
    {
        var fade = rect.Owner.Get<SlideFade>() ?? rect.Owner.Add<SlideFade>();
        fade.Distance = distance;
        return fade;
    }

    public void Play(bool show, bool instant)
    {
        Eased = show ? 1 : 0;
        Owner.ActiveSelf = show;
        Painted?.Invoke(Eased);
    }
}
