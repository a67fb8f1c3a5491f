namespace ZyrMobile.Net;

/// <summary>Where the pointer is, and when to look again at what lies under it. Times are in seconds.</summary>
public sealed class HoverPointer
{
    public const double TickSeconds = 0.25;

    double next;

    /// <summary>In pixels of the screen.</summary>
    public float X { get; private set; }
    public float Y { get; private set; }

    /// <summary>It was on the screen at least once.</summary>
    public bool Placed { get; private set; }

    /// <summary>A new press: worth a look at once.</summary>
    public void MoveTo(float x, float y, double now)
    {
        if (!float.IsFinite(x) || !float.IsFinite(y))
            return;
        (X, Y, Placed, next) = (x, y, true, now);
    }

    /// <summary>The mouse, frame by frame: looked at in its time.</summary>
    public void Follow(float x, float y, double now) => MoveTo(x, y, Placed ? next : now);

    /// <summary>True when it is time to look; the next time is then set.</summary>
    public bool Due(double now)
    {
        if (!Placed || !(now >= next))
            return false;
        next = now + TickSeconds;
        return true;
    }

    public void Lift() => (Placed, next) = (false, 0);
}
