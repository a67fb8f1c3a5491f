using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// What villagers answer, aloud or in any other chat. Whoever is called by name does; to what is said to nobody in particular the
/// neighbour answers, or, where she doesn't hear it, the nearest of them.
/// </summary>
sealed class Bystanders(Village village, Neighbour neighbour)
{
    /// <summary>Units in which one is heard.</summary>
    const float Earshot = 300;

    const string ForCompany = "hunt|hunts|hunting|party|company|come|comes|coming|join|joins|together";

    public static readonly TimeSpan Thinks = TimeSpan.FromSeconds(1.2);

    /// <summary>Whether one of them answers what is said to all around.</summary>
    public bool Answer(ServerClient client, PracticeCharacter who, string text)
    {
        if (NeighbourTalk.Says(text, neighbour.Person.Name))
            return false;
        var near = village.All.OfType<PracticeCharacter>()
            .Where(one => one is { IsDead: false, InRing: false } && one != neighbour.Person && Distance(one) < Earshot && !GuildAnswers.AreAtWar(who, one)).OrderBy(Distance).ToList();
        var one = near.Find(one => NeighbourTalk.Says(text, one.Name)) ?? (Kindness.IsAsked(who, text) ? near.Find(one => neighbour.AreTogether(who, one)) : null);
        if (one == null && !neighbour.Hears(client, text))
            one = near.Find(IsFree) ?? near.Find(one => !neighbour.AreTogether(who, one));
        if (one == null)
            return false;
        village.After(Thinks, client, () =>
        {
            if (village.Holds(one))
                village.Tell(one, Notices.Says(one, AnswerOf(client, who, one, text)));
        });
        return true;

        float Distance(PracticeCharacter one) => Walk.Distance(one.Walk.Place, who.Walk.Place);
    }

    /// <summary>Does what he is asked for, if it is in his power, and gives his answer.</summary>
    /// <param name="busy">What he says to whoever isn't in his party, where many hear it who aren't here.</param>
    public string AnswerOf(ServerClient client, PracticeCharacter who, PracticeCharacter one, string text, string? busy = null)
    {
        var isFriend = neighbour.AreTogether(who, one);
        return neighbour.Kindness?.Answer(client, one, text, isFriend) is { } kind ? kind
            : VillageLore.Reply(text) is { } reply ? reply
            : Says(NeighbourTalk.Bye) ? $"Walk well, {who.Name}!"
            : Says(NeighbourTalk.WhatOneSells) ? one.StallTitle != null ? "Have a look at my stall, it's all there." : "Nothing. Smith Oswin has weapons, clothes and potions."
            : NeighbourTalk.Haggles(text) ? "The price stays as it's written, I'm afraid."
            : Says("who are you|your name") ? $"{one.Name}. I live here in the vale."
            // What friends say to each other on their way needs no lesson.
            : (!isFriend || text.Contains('?') || Says("where|what|which|how|who|when|can i")) && VillageLore.Answer(one, who, text) is { } known ? known
            : Says("help me|help us") ? VillageLore.Helps
            : !isFriend && Says(ForCompany) ? busy ?? (IsFree(one) ? "I'll come! Choose me, then \"Party\"." : $"I can't leave here now. Ask {neighbour.Person.Name} on the square.")
            // Whoever also asks something wants to hear about that.
            : !text.Contains('?') && Says(NeighbourTalk.Hello) ? $"Good to see you, {who.Name}!"
            : isFriend ? text.Contains('?') && (Says("what|where|which") || !Says("you|who|ready")) ? "I don't know. You lead, I follow." : "Right behind you."
            : busy != null ? busy
            : Says("duel|fight") ? DuelAnswers.NotMe
            : VillageLore.About(text) ?? (text.Contains('?') ? VillageLore.Unknown : VillageLore.NotUnderstood);

        bool Says(string words) => NeighbourTalk.Says(text, words);
    }

    /// <summary>He would go along if he were asked.</summary>
    bool IsFree(PracticeCharacter one) => PartyAnswers.HasTime(one) && !neighbour.Refuses && neighbour.Parties?.Of(one) == null;
}
