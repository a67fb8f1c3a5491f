using System.Text.RegularExpressions;

namespace ZyrMobile.Practice.Servers;

/// <summary>What the neighbour answers when nobody asks her to do something.</summary>
static class NeighbourTalk
{
    const string Joins = "Ask me into your party and I'll come along. Two are harder to bite.", HowToAsk = "Ask me properly: choose me, then \"Party\". I'll stay at your heels.",
        HasJoined = "Lead on, I'm in your party. Two are harder to bite.";

    /// <summary>Of what somebody sells, also with an offer for it.</summary>
    public const string AboutPrices = @"your sword|your wares|price|prices|cost|costs|how much|cheaper|discount|haggle|for sale|for \d+|\d+ gold";

    public const string WhatOneSells = "you sell|you selling|you have to sell|your stall|your goods";

    public const string Hello = "hello|hi|hey|good morning|good day|good evening",
        Bye = "bye|goodbye|good night|to bed|to sleep|have to go now|must go now|have to leave|must leave|see you tomorrow|see you later|until tomorrow";

    /// <summary>Before she thinks of what everybody knows. The first that fits counts, here and below.</summary>
    static readonly (string Words, string Answer)[] first =
    [
        (WhatOneSells, "My old things are on the players' market. Ask Innkeeper Maren to show it to you."),
        ("players|fight people|pvp", "Say \"duel\", and I'll fight you. Herald Finch has a whole ring for such things."),
        ("where are you|where you are", "Never far: on the square, or at the heels of whoever took me along."),
        ("who are you|your name", "Sorrel. I came for an afternoon, nine years ago."),
    ];

    static readonly (string Words, string Answer)[] then =
    [
        ("help me|help us|help", VillageLore.Helps),
        ($"party|company|come along|{Neighbour.ToTakeAlong}|come with me|join|together|call me", HowToAsk),
        ("wolf|wolves|boar|boars|hunt|hunts|hunting|fight|war", Joins),
        (Bye, "Walk well. The square will be here."),
        (Hello, "Hello, you! Good to see you on the square."),
    ];

    /// <param name="isWet">Where she stands.</param>
    /// <param name="isWithHim">In his party: she doesn't ask for what he has done.</param>
    public static string Answer(PracticeCharacter she, PracticeCharacter who, string text, bool isWet, bool isWithHim)
    {
        var answer = VillageLore.Reply(text) ?? (Haggles(text) ? "What I sell costs what's written there. I never learned to haggle." : null) ?? Find(first) ?? (Says(text, "weather|rain|raining|snow|snowing") ? isWet ? "Wet. It's only the brook on its way home." : "Dry, and a fine day for a walk." : null)
            ?? VillageLore.Answer(she, who, text) ?? Find(then) ?? VillageLore.About(text);
        return isWithHim && answer is (Joins or HowToAsk) ? HasJoined
            : answer ?? (text.Contains('?') ? VillageLore.Unknown : VillageLore.NotUnderstood);

        string? Find((string Words, string Answer)[] all) => Array.Find(all, each => Says(text, each.Words)).Answer;
    }

    /// <summary>Whether somebody speaks of the price of what he is offered, not of something that shops have.</summary>
    public static bool Haggles(string text) => Says(text, AboutPrices) && (Says(text, "you|your|haggle|discount|cheaper") || !VillageLore.Knows(text));

    /// <summary>Whether somebody asks something, rather than for something.</summary>
    public static bool Asks(string text) => Regex.IsMatch(text, @"^\W*(\w+\W+)?(how|what|where|when|who|which|why)\b(?! about)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);

    /// <summary>Whether somebody says one of the words, which a line parts. None counts inside of a longer one.</summary>
    public static bool Says(string text, string words) => Regex.IsMatch(text, $@"\b({words})\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);
}
