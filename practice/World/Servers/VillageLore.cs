using System.Text.RegularExpressions;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>What everybody in the village knows, and tells whoever asks. Whoever doesn't understand names what he can be asked.</summary>
static class VillageLore
{
    const string Topics = "Ask me about quests, levels, skills, horses, shops, guilds or the way.";

    public const string Unknown = $"That I don't know. {Topics}", NotUnderstood = $"I'm not sure what you mean. {Topics}", Helps = $"Gladly! {Topics}";

    const string AsksWay = "where|way|direction|road|find|get to|go to|come to|lead me|show me";

    // The first that fits counts, here and below.
    static readonly (string Words, string Answer)[] places =
    [
        ("bristleback|king|robber|isolde|far hill|hill", $"On Far Hill. The old well on the village road takes you there for {Names.Gates.HillFee} gold."),
        ("herons?|isle|island|stones", "The stones east of the village lead to Heron Isle. The wolves there are of level 30."),
        ("cellar|vault|stairs|below|dungeon|cave", "The old cellar? Behind the eastern house, down the hatch. Mind your head."),
        ("boars?|turnips", "In the gully east of the bridge, north of the square. M opens your map: it leads you there."),
        ("wolf|wolves|woodpile", "In the gully west of the bridge, north of the square. M opens your map: it leads you there."),
        ("oswin|smith|smithy|forge", "Smith Oswin? On the west side of the square."),
        ("maren|inn|innkeeper", "Innkeeper Maren? On the south side of the square, where it smells of bread."),
        ("ysolt|warden", "Warden Ysolt? South-west of the square."),
        ("ansel|trader", "Trader Ansel? East of the square."),
        ("finch|herald|arena", "Herald Finch lets people into the arena. He stands north-east of the square."),
        ("pim|juggler|machine", "Juggler Pim? On the north-west side of the square, with his machine."),
        ("heronwatch|fortress|hedda|steward", "Heronwatch? South of the square. Hedda, before it, knows who holds it."),
        ("sedge|stall|stalls", "Sedge has her stall south of the square. On market days there are more."),
        ("bridge|gully|brook", "Follow the road north from the square."),
        ("lake", "Follow the road to the east. It's best at dusk."),
        ("the well|old well", "Beside the road, north of the square."),
        // Whoever is called by name is asked about something else.
        ($"(where is|where's|find|seen) ({string.Join('|', Names.People.Strollers)}|{string.Join('|', Names.People.Talkers)}|{Names.People.Rider}|{Names.People.Neighbour})", "Never far from the square."),
        ("where am i|where are we", "Press M: your map shows where you stand."),
    ];

    // Whoever asks for these may name a place, a level or a price beside them.
    static readonly (string Words, string Answer)[] special =
    [
        ("card|cards", "Smith Oswin and Innkeeper Maren sell cards, for Juggler Pim's machine."),
        ("flag|flags", $"Juggler Pim lets you fight for the flags from level {NpcTravelProtocol.FlagWarMinLevel} on. He stands north-west of the square."),
        ("boss|bosses", $"Old Bristleback rules Far Hill: level {Bestiary.Of(Names.Objects.BoarKing).Level}, so take a friend along. The old well on the village road leads there."),
        ("digger|the deep", $"The Digger sleeps in the deep, and is of level {Bestiary.Of(Names.Objects.Digger).Level}. Smith Oswin sells the key."),
        ("leave the party|leave my party|leave a party|quit the party", "Press P: your party has a button for it."),
        ("skill points|more points", "Every fight brings some. Press S to spend them."),
        ("hand in|turn in", "Press Q and choose your quest: its arrow leads you there."),
        ("arena", "Herald Finch lets you into the arena, whatever your level. He stands north-east of the square."),
        ("packhorse|caravan|caravans|trade goods", "Trader Ansel's wool is worth more on Far Hill. A packhorse carries it: Smith Oswin has the whistle that calls one."),
        ("pelt|pelts", "Smith Oswin buys them."),
        ("feed|is hungry", "Dried meat feeds a wolf. Smith Oswin sells it."),
        ("unlearn|reset", "Smith Oswin sells potions that make you forget a skill, and bring its points back."),
        ("hunter|hunters", "Ask Warden Ysolt, south-west of the square. Her hunters are paid for each beast."),
    ];

    static readonly (string Words, string Answer)[] facts =
    [
        ("horse|horses|ride|riding|mount|bridle", $"Oswin gives you a bridle if you drive the wolves off, or sells you one for {ShopTables.BridlePrice} gold. Use it, and your horse comes."),
        ("pet|pets|collar|acorns|piglet|tame", "Oswin has a collar that calls a wolf, and acorns that call a piglet. Use them from your bag."),
        ("skill|skills|mastery|masteries|spell|spells", "Press S: raise a mastery first, then learn the skills that it opens."),
        ("level|levels|exp|xp|experience|stronger", "Quests bring most at first, then wolves, then boars. C shows what your new points can do."),
        ("arrow|arrows|bolt|bolts", "The smith sells them. Put them into your bag, and your bow finds them."),
        ("heal|healing|health|hp|hurt|wounded", "Drink a potion, or press N: whoever sits down is soon well again."),
        ("potion|potions", "Smith Oswin sells them. Take more than you think you need."),
        ("die|died|dead|death", "Whoever falls rises in the village, and loses nothing from his bag."),
        ("storage|warehouse|bank|chest|store my|store things|store stuff", "Innkeeper Maren keeps what you don't want to carry. She is on the south side of the square."),
        ("repair|broken|worn", "Smith Oswin mends worn things."),
        ("outfit|outfits|blessing|blessings", "The item mall has outfits: press F10. Warden Ysolt blesses them."),
        ("alchemy|upgrade|enhance|strengthen|refine|elixir", "Press Y, and put your weapon in. Oswin has the elixirs, but they aren't cheap."),
        ("letter|letters|mail|write", "Press U, then \"Letters\". Everybody here writes back."),
        ("teleport|return|get back|go back|way back|back to", "A Scroll of Return takes you back to the village. Oswin sells them."),
        ("market", "Ask Innkeeper Maren: her market sells your things while you are away."),
        ("i sell|to sell|sell my|who buys|a stall|own stall", "Oswin and Maren buy what you don't need. Or press A and open a stall of your own."),
        ("shop|shops|store|buy|weapon|weapons|sword|bow|staff|shield|armou?r|clothes|gear|equipment", "Smith Oswin has weapons, clothes and potions, on the west side of the square."),
        ("i fight|to fight|i attack|to attack", "Click a beast twice, or press Space and then 1. It leaves you alone until you strike."),
        ("this place|this village|this town", "Hollowbrook, where nobody stays a stranger for long."),
        ("is there to see|worth seeing|sights", "The lake in the east is best at dusk. And Far Hill has the wider view."),
        ("trade|trading|exchange", "Choose somebody, then \"Exchange\". Trader Ansel has goods for whole caravans."),
        ("quest|quests|work|job|task|tasks|bored|next|what now|to do|do i do|can i do|should i do|do here|i go now|i go next|should i go|i start|i begin", "Look for a \"!\" over somebody's head, or press Q. Maren and Oswin can't stop needing things."),
        ("gold|money|rich", "Wolves carry more of it than they should, and every quest pays. Pelts go to the smith."),
        ("map|way|lost", "Open your map with M. Whatever has a sign there, you can be led to."),
    ];

    // What one says to a question, and what one may add to it.
    const string Yes = "yes|yeah|yep|yup|sure|ok|okay|of course|gladly|why not|me|i am|i do|i will|i'll come|i'll be there|i'm in|i'm coming|i'd love to|i can|count me in|coming",
        No = "no|nope|nah|not now|not today|not yet|not me|later|maybe|i can't|i don't|i won't|i'm not", Thanks = "thanks|thank|thx",
        Added = "please|too|and|then|well|i|am|i'm|i'll|will|come|coming|be|there|here|it|that|to|you|with|another|time|today|now|busy";

    /// <summary>Where to hunt, the hardest first.</summary>
    static readonly (uint Beast, string Where)[] hunts =
    [
        (Names.Objects.DeepBoar, "the boars under the old cellar, down its stairs"), (Names.Objects.PaleWolf, "the pale wolves in the old cellar"), (Names.Objects.ShoreWolf, "the wolves on Heron Isle"),
        (Names.Objects.StoutWolf, "the well-fed wolf on the western meadow"), (Names.Objects.Boar, "the boars in the gully, east of the bridge"), (Names.Objects.Wolf, "the wolves in the gully, west of the bridge"),
    ];

    /// <summary>Whether somebody only says yes, in whatever words.</summary>
    public static bool Agrees(string text) => !text.Contains('?') && IsOnly(text, Yes);

    /// <summary>A fitting word for whoever answers a question or asks back in a word or two; null for all that says more.</summary>
    public static string? Reply(string text) => IsOnly(text, "when|what time") ? "Whenever you like. I'm here all day."
        : IsOnly(text, "where") ? "Here in the vale. Your map (M) leads you to whatever has a sign there."
        : text.Contains('?') ? null
        : IsOnly(text, No) ? "Another time, then."
        : NeighbourTalk.Says(text, Thanks) ? "Any time."
        : Agrees(text) ? "Glad to hear it!"
        : null;

    /// <summary>Whether it begins with one of the words, and nothing follows that could be about something else.</summary>
    static bool IsOnly(string text, string words) => Regex.IsMatch(text.Replace('’', '\''), $@"^\W*(sorry\W+)?({words})(\W+({Yes}|{No}|{Thanks}|{Added}))*\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant | RegexOptions.NonBacktracking);

    /// <summary>What somebody answers about himself and the village; null when it is about something else.</summary>
    public static string? Answer(PracticeCharacter one, PracticeCharacter who, string text)
    {
        return Says("feast") ? "On Sunday, on the square, when the bell rings. I'll be there!"
            : Says("your level|what level are you|which level are you|level are you") ? $"I'm level {one.Level}."
            : Find(special, text) is { } known ? known
            : Says("guild|guilds") ? AboutGuilds(one, who)
            : Says("academy|academies|guardian|teacher|mentor") ? AboutAcademies(one, who)
            : Says("how are you|how is it going|how's it going|how do you do|are you ok|are you well") ? "Dry feet, full stomach. I can't complain, though I practise."
            : Says("are you real|are you human|are you a player|are you a person|a bot|an npc") ? "I live here in the vale. No player leads me."
            : Says("anyone here|anybody here|anyone there|anybody there|anyone around") ? $"I am! {Topics}"
            : Says("are you doing") ? "Looking after the village. Mostly I look at it."
            : Says("what|where|which") && Says("hunt|hunting|fight|beasts|monsters") ? HuntFor(who)
            // Where one can buy or sell something is about shops.
            : Says(AsksWay) && !Says("buy|sell") && Find(places, text) is { } place ? place
            : Find(facts, text);

        bool Says(string words) => NeighbourTalk.Says(text, words);
    }

    /// <summary>Whether it names something that one can learn about from anybody.</summary>
    public static bool Knows(string text) => (Find(special, text) ?? Find(facts, text)) != null;

    /// <summary>About a place that somebody only names, or a friendly word for one.</summary>
    public static string? About(string text) => Find(places, text) ?? (NeighbourTalk.Says(text, "nice|cool|great|lol|haha|wow|good luck") ? "Always glad of a word." : null);

    static string AboutGuilds(PracticeCharacter one, PracticeCharacter who) => (one.Guild, who.Guild) switch
    {
        ({ } hers, { } his) when hers.Id == his.Id => "I'm in yours, and glad of it.",
        ({ } hers, null) => $"I'm with the {hers.Name}. Maren founds a guild of your own for 1,000 gold.",
        ({ } hers, _) => $"I'm with the {hers.Name}.",
        (_, null) => "I'm in no guild. Maren founds one for 1,000 gold: then invite me!",
        _ => "I'm in no guild yet. Invite me into yours, and I'll come.",
    };

    static string AboutAcademies(PracticeCharacter one, PracticeCharacter who) => AcademyAnswers.FellowsOf(who)?.Contains(one.Name) switch
    {
        true => "I'm in your academy already, and I learn every day.",
        false => "I'd like to join yours! Choose me, press L, then \"Invite\".",
        null => "Press L and look at the board. Academies take everybody who asks nicely.",
    };

    static string HuntFor(PracticeCharacter who)
    {
        var hunt = Array.FindIndex(hunts, each => Bestiary.Of(each.Beast).Level <= who.Level);
        return $"How about {hunts[hunt < 0 ? ^1 : hunt].Where}? Your map (M) knows the way.";
    }

    static string? Find((string Words, string Answer)[] all, string text) => Array.Find(all, each => NeighbourTalk.Says(text, each.Words)).Answer;
}
