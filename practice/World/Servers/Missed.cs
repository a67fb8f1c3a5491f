using KestravaSecurityApi;

namespace ZyrMobile.Practice.Servers;

/// <summary>What somebody would have heard if his line hadn't been broken: he hears it once he is back.</summary>
sealed class Missed
{
    /// <summary>He first sees where he is.</summary>
    static readonly TimeSpan looksRound = TimeSpan.FromSeconds(2);

    public List<(ushort Opcode, byte[] Content)> News { get; set; } = [];

    /// <summary>Tells somebody now or, if he isn't there, later.</summary>
    public static void Send(Village village, PracticeCharacter who, Packet news)
    {
        Keep(village, who, news);
        village.ClientOf(who)?.Send(news);
    }

    /// <summary>The same for what has been told to all who are there.</summary>
    public static void Keep(Village village, PracticeCharacter who, Packet news)
    {
        // Those who live in the village have no line.
        if (village.ClientOf(who) == null && !village.Holds(who))
            who.Notes.Of<Missed>().News.Add((news.Opcode, news.GetBytes()));
    }

    public static void Tell(Village village, ServerClient client, PracticeCharacter who)
    {
        if (who.Notes.Of<Missed>().News is { Count: > 0 })
            village.After(looksRound, client, () =>
            {
                var news = who.Notes.Of<Missed>().News;
                foreach (var (opcode, content) in news)
                    client.Send(opcode, content);
                news.Clear();
            });
    }
}
