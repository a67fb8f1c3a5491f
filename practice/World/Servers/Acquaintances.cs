namespace ZyrMobile.Practice.Servers;

/// <summary>Whom somebody knows: his friends, the letters he got, and whose whispers he doesn't want.</summary>
public sealed class Acquaintances
{
    /// <summary>By name.</summary>
    public Dictionary<string, (uint Id, uint Body)> Friends { get; init => field = new(value, StringComparer.OrdinalIgnoreCase); } = new(StringComparer.OrdinalIgnoreCase);
    public List<PracticeLetter> Letters { get; init; } = [];
    public uint LastLetter { get; set; }

    public HashSet<string> Blocked { get; init => field = new(value, StringComparer.OrdinalIgnoreCase); } = new(StringComparer.OrdinalIgnoreCase);

    public PracticeLetter Receive(string sender, byte[] text)
    {
        var letter = new PracticeLetter(++LastLetter, sender, text, DateTime.Now);
        Letters.Add(letter);
        return letter;
    }
}

/// <param name="Text">As it came: the server doesn't read it.</param>
public sealed record PracticeLetter(uint Id, string Sender, byte[] Text, DateTime Sent)
{
    public bool Read { get; set; }

    public uint PackedTime => (uint)(Sent.Year % 100 | Sent.Month << 6 | Sent.Day << 10 | Sent.Hour << 15 | Sent.Minute << 20);
}
