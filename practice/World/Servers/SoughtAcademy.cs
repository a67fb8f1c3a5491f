namespace ZyrMobile.Practice.Servers;

/// <summary>An academy that looks for apprentices on the board.</summary>
/// <param name="Id">Of its entry there.</param>
sealed record SoughtAcademy(uint Id, string Title, string Guardian)
{
    static readonly string[] pupils = ["Burnet", "Damson", "Fennel", "Quill", "Thistle"];

    /// <summary>As the board shows them, from the first page on.</summary>
    public static readonly SoughtAcademy[] All = [.. new[]
    {
        ("Come and learn the sword", "Orpine"), ("Herbs, broth and patience", "Figwort"), ("We train at dawn", "Wayland"), ("Beginners are welcome", "Gentian"),
        ("Quiet people, long walks", "Linden"), ("Archers, to the meadow", "Fletcher"), ("Learn to trade", "Saffron"), ("Friends of the woods", "Bistort"),
        ("No hurry, no shouting", "Alkanet"), ("Wolves? Ask us", "Hornbeam"), ("For those who like maps", "Iris"), ("Evenings by the fire", "Ashby"), ("The old school", "Medlar"),
        ("We have a cook", "Costmary"), ("Bring your own lamp", "Vetch"), ("Songs on Fridays", "Speedwell"),
    }.Select(static (each, i) => new SoughtAcademy((uint)i + 1, each.Item1, each.Item2))];

    int Number => (int)Id - 1;

    /// <summary>Of its guardian.</summary>
    public byte Level => (byte)(60 + Number);
    public uint Body => Number % 2 == 0 ? Names.Objects.ManEast : Names.Objects.WomanWest;

    /// <summary>From 1, the least, to 5.</summary>
    public byte Honour => (byte)(Number % 5 + 1);

    /// <summary>The first of them assists the guardian.</summary>
    public ReadOnlySpan<string> Pupils => pupils.AsSpan(0, Honour);
}
