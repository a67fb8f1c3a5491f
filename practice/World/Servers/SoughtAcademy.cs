namespace ZyrMobile.Practice.Servers;

/// <summary>An academy that looks for apprentices on the board.</summary>
/// <param name="Id">Of its entry there.</param>
sealed record SoughtAcademy(uint Id, string Title, string Guardian)
{
    /// <summary>As the board shows them, from the first page on.</summary>
    public static readonly SoughtAcademy[] All = [.. new[]
    {
        "Come and learn the sword", "Herbs, broth and patience", "We train at dawn", "Beginners are welcome", "Quiet people, long walks", "Archers, to the meadow",
        "Learn to trade", "Friends of the woods", "No hurry, no shouting", "Wolves? Ask us", "For those who like maps", "Evenings by the fire", "The old school",
        "We have a cook", "Bring your own lamp", "Songs on Fridays",
    }.Select(static (title, i) => new SoughtAcademy((uint)i + 1, title, Names.People.Guardians[i]))];

    int Number => (int)Id - 1;

    /// <summary>Of its guardian.</summary>
    public byte Level => (byte)(60 + Number);
    public uint Body => Number % 2 == 0 ? Names.Objects.ManEast : Names.Objects.WomanWest;

    /// <summary>From 1, the least, to 5.</summary>
    public byte Honour => (byte)(Number % 5 + 1);

    /// <summary>The first of them assists the guardian.</summary>
    public ReadOnlySpan<string> Pupils => Names.People.Pupils.AsSpan(0, Honour);
}
