namespace ZyrMobile.Net;

/// <summary>A letter that the player received.</summary>
public sealed class Letter
{
    public string Sender { get; init; } = "";
    public uint Id { get; init; }
    public LetterTime Time { get; init; }
    public bool Read { get; set; }

    /// <summary>Null until the server has told it.</summary>
    public string? Body { get; set; }
}

/// <summary>When a letter was sent, as the server packs it.</summary>
public readonly record struct LetterTime(uint Packed)
{
    const int Noon = 12;

    public uint Year => Packed & 63;
    public uint Month => Packed >> 6 & 15;
    public uint Day => Packed >> 10 & 31;
    public uint Hour => Packed >> 15 & 31;
    public uint Minute => Packed >> 20 & 63;

    /// <summary>Grows with time, which the packed form doesn't.</summary>
    public uint Order => (((Year * 16 + Month) * 32 + Day) * 32 + Hour) * 64 + Minute;

    /// <summary>For players. The hour after noon still counts as forenoon, as they know it from the game.</summary>
    public string Format(string? forenoon, string? afternoon)
    {
        var isLate = Hour > Noon;
        return FormattableString.Invariant($"{Year:00}-{Month:00}-{Day:00} {(isLate ? afternoon : forenoon)} {(isLate ? Hour - Noon : Hour):00}:{Minute:00}");
    }
}
