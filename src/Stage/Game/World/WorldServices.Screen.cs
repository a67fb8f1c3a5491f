namespace ZyrMobile.Stage.Game;

// What of the screen others take, for features that keep clear of it.
public sealed partial class WorldServices
{
    public required Func<float>? TopRowLeftSource { get; set; }
    public required Func<float>? TopRowTopSource { get; set; }
    public required Func<float>? TopRowBottomSource { get; set; }

    // The upper icons, to keep clear of.
    public float TopRowLeft => TopRowLeftSource?.Invoke() ?? 0;
    public float TopRowTop => TopRowTopSource?.Invoke() ?? 0;
    public float TopRowBottom => TopRowBottomSource?.Invoke() ?? 0;

    /// <summary>Where the pets' column on the right ends, in desktop pixels.</summary>
    public float RightColumnBottom => (Space?.Reach(ScreenPlace.PetPortraits, ScreenPlace.PetOrders)?.Bottom ?? 0) / HudScale;

    /// <summary>Height that the controls at the lower edge take.</summary>
    public float BottomReserved => Space?.Reach(ScreenPlace.Stick, ScreenPlace.Attack)?.Reserved ?? 0;

    public event Action? RightColumnChanged
    {
        add => Space?.Arranged += value;
        remove => Space?.Arranged -= value;
    }

    ScreenSpace? Space => HudRoot is { Owner.Gone: false } ? ScreenSpace.Of(HudRoot) : null;
}
