using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Villagers answer whoever calls one of them by name. To what is said to nobody in particular the neighbour answers, or, where
/// she doesn't hear it, the nearest of them.
/// </summary>
sealed class Bystanders(Village village, Neighbour neighbour)
{
    /// <summary>Units in which one is heard.</summary>
    const float Earshot = 300;

    const string ForCompany = "hunt|hunts|hunting|party|company|come|comes|coming|join|joins|together";

    static readonly TimeSpan thinks = TimeSpan.FromSeconds(1.2);

    /// <summary>Whether one of them answers.</summary>
    public bool Answer(ServerClient client, PracticeCharacter who, string text)
    {
        if (NeighbourTalk.Says(text, neighbour.Person.Name))
            return false;
        var near = village.All.OfType<PracticeCharacter>()
            .Where(one => one is { IsDead: false, InRing: false } && one != neighbour.Person && Distance(one) < Earshot && !GuildAnswers.AreAtWar(who, one)).OrderBy(Distance).ToList();
        var one = near.Find(one => NeighbourTalk.Says(text, one.Name));
        if (one == null && !neighbour.Hears(client, text))
            one = near.Find(IsFree) ?? near.Find(one => !IsWith(one, who));
        if (one == null)
            return false;
        village.After(thinks, client, () =>
        {
            if (village.Holds(one))
                village.Tell(one, Notices.Says(one, AnswerOf(one, who, text)));
        });
        return true;

        float Distance(PracticeCharacter one) => Walk.Distance(one.Walk.Place, who.Walk.Place);
    }

    /// <summary>What one of them answers, wherever he is.</summary>
    public string AnswerOf(PracticeCharacter one, PracticeCharacter who, string text) =>
        NeighbourTalk.Says(text, NeighbourTalk.Bye) ? $"Walk well, {who.Name}!"
        : !IsWith(one, who) && NeighbourTalk.Says(text, ForCompany) ? IsFree(one) ? "I'll come! Walk up to me, choose me, then \"Party\"." : $"I can't leave here now. Ask {neighbour.Person.Name} on the square."
        : NeighbourTalk.Says(text, NeighbourTalk.Hello) ? $"Good to see you, {who.Name}!"
        : IsWith(one, who) ? "I'm with you. Lead on!"
        : one.StallTitle != null ? "Have a look at my stall, it's all there."
        : $"Ask {neighbour.Person.Name} on the square. She knows nearly everything.";

    bool IsWith(PracticeCharacter one, PracticeCharacter who) => neighbour.Parties?.Of(who)?.Members.Contains(one) == true;

    /// <summary>He would go along if he were asked.</summary>
    bool IsFree(PracticeCharacter one) => one is { StallTitle: null, Rides: null } && !neighbour.Refuses && neighbour.Parties?.Of(one) == null;
}
