using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>What people of the village do for a player in need: they help him up when he has fallen, and those of his party share their potions.</summary>
sealed class Kindness(Village village, Offers offers, FightAnswers fights)
{
    const uint Enough = 5, Shared = 10;
    const string ForHelp = "help|raise|revive|resurrect|rise|hand|up", Potions = "potion|potions", NotForThem = "buy|sell|sells|where|price|cost|costs|thanks|thank";

    /// <summary>A fallen player first sees what has happened, and one who wants no help isn't asked all the time.</summary>
    static readonly TimeSpan Looks = TimeSpan.FromSeconds(3), AsksAgain = TimeSpan.FromSeconds(40), SharesAgain = TimeSpan.FromMinutes(3);

    readonly Dictionary<PracticeCharacter, DateTime> fallen = [], shared = [];

    /// <summary>Somebody stands beside a friend who may have fallen.</summary>
    public void Watch(ServerClient client, PracticeCharacter by)
    {
        var (who, now) = (client.Character!, ServerTime.UtcNow);
        if (!who.IsDead)
            fallen.Remove(who);
        else if (fallen.TryAdd(who, now + Looks) || now < fallen[who])
            return;
        else
        {
            fallen[who] = now + AsksAgain;
            village.Tell(by, Notices.Says(by, "Give me your hand, I'll help you up!"));
            HelpUp(client, by);
        }
    }

    /// <summary>Whether he asks for what friends do for him.</summary>
    public static bool IsAsked(PracticeCharacter who, string text) => AsksForHelp(who, text) || AsksForPotions(text);

    static bool AsksForHelp(PracticeCharacter who, string text) => who.IsDead && (NeighbourTalk.Says(text, ForHelp) || VillageLore.Agrees(text));
    static bool AsksForPotions(string text) => NeighbourTalk.Says(text, Potions) && !NeighbourTalk.Says(text, NotForThem);

    /// <summary>Does what somebody is asked for, and gives his answer; null when it is about something else.</summary>
    /// <param name="isFriend">He is in the player's party.</param>
    public string? Answer(ServerClient client, PracticeCharacter by, string text, bool isFriend)
    {
        var who = client.Character!;
        if (AsksForHelp(who, text))
        {
            HelpUp(client, by);
            return "Hold still.";
        }
        if (!isFriend || !AsksForPotions(text))
            return null;
        if (who.Belongings.Places.Values.Where(static goods => goods.Item == Names.Objects.Potion).Sum(static goods => (long)goods.Count) >= Enough)
            return "You still have some. Call me when they run out!";
        if (shared.TryGetValue(who, out var next) && ServerTime.UtcNow < next)
            return "I need my last ones myself. Smith Oswin sells more.";
        shared[who] = ServerTime.UtcNow + SharesAgain;
        BagAnswers.Give(client, who, new(Names.Objects.Potion, Shared));
        return "Here, take ten of mine!";
    }

    void HelpUp(ServerClient client, PracticeCharacter by) => offers.AskPlayer(client, by, ResurrectProtocol.QuestionSkill, yes =>
    {
        if (yes && client.Character is { IsDead: true } who)
            fights.Raise(client, who, who.MostHealth / 2);
    });
}
