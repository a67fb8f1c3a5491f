namespace ZyrMobile.Practice.Servers;

/// <summary>Whom somebody knows: his friends, the letters he got, and whose whispers he doesn't want.</summary>
public sealed class Acquaintances
{
    uint lastLetter;

    public Dictionary<string, (uint Id, uint Body)> Friends { get; } = new(StringComparer.OrdinalIgnoreCase)
    {
        [Names.People.Strollers[0]] = (9001, Names.Objects.ManEast),
        [Names.People.AwayFriend] = (9002, Names.Objects.WomanWest),
    };
    public List<PracticeLetter> Letters { get; } = [];
    public HashSet<string> Blocked { get; } = new(StringComparer.OrdinalIgnoreCase);

    public PracticeLetter Receive(string sender, byte[] text)
    {
        var letter = new PracticeLetter(++lastLetter, sender, text, DateTime.Now);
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
