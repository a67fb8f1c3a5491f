using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The value that signs elixir requests, and when to ask for it. Times are milliseconds of one clock.</summary>
public sealed class AlchemySecret
{
    public const long MaxAgeMs = 3_600_000, AskGapMs = 3_000;

    uint secret;
    long? takenAt, askedAt;

    public bool Have => takenAt != null;

    public void Drop() => (secret, takenAt) = (0, null);

    /// <summary>True notes that it is asked for now.</summary>
    /// <param name="force">However short ago it was asked for.</param>
    public bool MayAsk(long now, bool force)
    {
        if (!force && now - askedAt < AskGapMs)
            return false;
        askedAt = now;
        return true;
    }

    public bool Stale(long now) => takenAt is not { } at || now - at >= MaxAgeMs;

    /// <summary>Reads the server's answer; a bad one changes nothing.</summary>
    public bool Take(Packet? packet, long now)
    {
        if (!AlchemySign.ReadSecret(packet, out var value))
            return false;
        (secret, takenAt) = (value, now);
        return true;
    }

    /// <summary>The packet as it has to leave: unchanged when it takes no signature or no value is known.</summary>
    public Packet Sign(Packet packet) =>
        Have && AlchemySign.IsSignable(packet) ? AlchemySign.Signed(packet, secret, AlchemySign.NextSeq()) ?? packet : packet;
}
