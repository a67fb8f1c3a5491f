namespace ZyrMobile.Stage.Game.Trade;

/// <summary>What the server answers only every few seconds. Whoever asks sooner needn't ask again: it follows as soon as it may.</summary>
sealed class PacedRequest(double seconds)
{
    double until;
    int restsSeen;

    /// <summary>Seconds until it may go out again, 0 when it may.</summary>
    public int Rests => (int)Math.Ceiling(Math.Max(0, until - Clock.Real));

    /// <summary>The player has asked for it meanwhile.</summary>
    public bool Follows { get; private set; }

    /// <summary>The player asks for it; true when it goes out now.</summary>
    public bool Begin()
    {
        Follows = Rests > 0;
        if (!Follows)
            until = Clock.Real + seconds;
        return !Follows;
    }

    /// <summary>Once a frame; true whenever <see cref="Rests"/> has changed.</summary>
    public bool Tick()
    {
        var before = restsSeen;
        return (restsSeen = Rests) != before;
    }

    public void Reset() => (until, Follows) = (0, false);
}
