namespace ZyrMobile.Engine.Platform;

/// <summary>Tells from the times of a display server, whose clock began at some other moment, how long ago its events happened.</summary>
public sealed class DisplayClock
{
    /// <summary>Milliseconds from its clock to ours: the fewest seen, since events come late but never early.</summary>
    int? behind;

    /// <summary>Both count milliseconds and begin anew after 49 days.</summary>
    /// <returns>Milliseconds.</returns>
    public int Ago(uint happened, uint now)
    {
        var late = (int)(now - happened);
        if (behind is not { } least || late - least < 0)
            behind = least = late;
        return late - least;
    }
}
