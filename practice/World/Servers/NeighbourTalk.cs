using System.Text.RegularExpressions;

namespace ZyrMobile.Practice.Servers;

/// <summary>What the neighbour answers when nobody asks her to do something: something that fits, or what comes to her mind.</summary>
sealed class NeighbourTalk
{
    const string Joins = "Ask me into your party and I'll come along. Two are harder to bite.", HowToAsk = "Ask me properly: choose me, then \"Party\". I'll stay at your heels.",
        HasJoined = "Lead on, I'm in your party. Two are harder to bite.";

    /// <summary>Of what somebody sells, also with an offer for it.</summary>
    public const string AboutPrices = @"your sword|your wares|price|prices|cost|costs|how much|cheaper|discount|haggle|for sale|for \d+|\d+ gold";

    public const string Hello = "hello|hi|hey|good morning|good day|good evening",
        Bye = "bye|goodbye|good night|to bed|to sleep|have to go now|must go now|have to leave|must leave|see you tomorrow|see you later|until tomorrow";

    /// <summary>The first that fits counts.</summary>
    static readonly (string Words, string Answer)[] answers =
    [
        ("horse|horses|ride|riding|mount|bridle", "Oswin gives you a bridle if you drive the wolves off, or sells you one. Use it, and your horse comes."),
        ("level|levels|experience|stronger", "Quests bring most at first, then wolves, then boars. C shows what your new points can do."),
        ("arrow|arrows", "The smith sells them. Put them into your bag, and your bow finds them."),
        ("players|fight people|arena", "Say \"duel\", and I'll fight you. Herald Finch has a whole ring for such things."),
        ("potion|potions", "Smith Oswin sells them. Take more than you think you need."),
        (AboutPrices, "What I sell costs what's written there. I never learned to haggle."),
        ("wolf|wolves|boar|boars|hunt|hunts|hunting|fight|war", Joins),
        ("party|company|come along|come with me|together", HowToAsk),
        ("quest|quests|work|job|task|bored|next|what now|to do|do i do|can i do|should i do|do here", "Look for a \"!\" over somebody's head. Maren and Oswin can't stop needing things."),
        ("bristleback|king", "He sleeps on the far hill. He is level 8: come with friends of that level, or come back quickly."),
        ("cellar|stairs|below", "Behind the eastern house, between the stones. Mind your head."),
        ("stones|isle|island", "The stones in the east take you to Heron Isle. The herons don't ask why you came."),
        ("gold|money|rich", "Wolves carry more of it than they should. Don't ask whose it was."),
        ("academy|guardian|teacher", "Look at the board in the academy's window. They take everybody who asks nicely."),
        ("where are you|where you are", "Never far: on the square, or at the heels of whoever took me along."),
        ("where|map|way|lost", "Open your map with M. Whatever has a sign there, you can be led to."),
        ("help|stuck", "Gladly. Ask me about quests, levels, horses, arrows, wolves or the way."),
        ("who are you|your name", "Sorrel. I came for an afternoon, nine years ago."),
        ("how are you", "Dry feet, full stomach. I can't complain, though I practise."),
        ("thanks|thank|thank you", "Any time. I mostly stand here anyway."),
        (Bye, "Walk well. The square will be here."),
        (Hello, "Hello, you! Good to see you on the square."),
    ];

    static readonly string[] dry = ["A fine day for a walk, isn't it?", "Look, a heron on the well.", "I was just thinking the same. Nearly."],
        wet = ["Rain is only the brook on its way home.", "Maren's roof is dry. Most of it."],
        always = ["Say that again to Oswin, he'll make a nail of it.", "Is that so? Then I've learned something today.", "Ask me about the wolves, the cellar or the stones. Those I know."];

    const string Unknown = "That I don't know. Ask me about quests, levels, horses, wolves or the way.";

    int next;

    /// <param name="isWet">Where she stands.</param>
    /// <param name="isWithHim">In his party: she doesn't ask for what he has done.</param>
    public string Answer(string text, bool isWet, bool isWithHim)
    {
        foreach (var (words, answer) in answers)
            if (Says(text, words))
                return isWithHim && answer is (Joins or HowToAsk) ? HasJoined : answer;
        if (text.Contains('?'))
            return Unknown;
        string[] thoughts = [.. isWet ? wet : dry, .. always];
        return thoughts[next++ % thoughts.Length];
    }

    /// <summary>Whether somebody says one of the words, which a line parts. None counts inside of a longer one.</summary>
    public static bool Says(string text, string words) => Regex.IsMatch(text, $@"\b({words})\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);
}
