namespace ZyrMobile.Practice.Servers;

/// <summary>
/// What one hears in the village: two who sit together talk now and then, others say a word in passing. Nothing comes again
/// before all was said, and nobody speaks up while players talk.
/// </summary>
sealed class VillageTalk(Village village, IReadOnlyList<PracticeCharacter> sitting, IReadOnlyList<PracticeCharacter> passing)
{
    /// <summary>Seconds from a line to its answer, between two talks, and after a player's own words.</summary>
    const double Breath = 5, ShortestPause = 80, LongestPause = 160, Respect = 45;

    /// <summary>The two take turns.</summary>
    static readonly string[][] talks =
    [
        ["The wolves were loud last night.", "They were singing. You snored along."],
        ["Have you seen the lake this morning?", "Yes. It was still there."],
        ["My boots want mending again.", "Your boots want a holiday."],
        ["The bridge will need new planks by spring.", "It has needed them since I was born. It likes to be asked."],
        ["Maren hums when the stew turns out well.", "Then let us sit where we can hear her."],
        ["Sorrel talks to everybody who comes by.", "She came by once herself. It suited her."],
        ["Who let the sheep out of the fold?", "It has a stile. They worked it out."],
        ["What lies under the old cellar?", "A deeper one. Somebody could not stop digging."],
        ["The herald says that the weather will change.", "It always does. There is no living with him."],
        ["Oswin has been hammering since dawn.", "He is making a nail.", "All day?", "It is a very good nail."],
        ["I dreamt of the far hill.", "What was it like?", "Far."],
        ["There is snow on the northern hill.", "There always is. It waits for us."],
        ["A heron stood on the well today.", "Did it order anything?"],
        ["Comfrey's mare has more sense than Comfrey.", "She also sings better."],
        ["Oswin has a wolf collar for sale.", "And the wolf?", "Comes by itself, once you use it."],
        ["How old is that oak?", "Older than the quarrel about whose it is."],
        ["Did you shut the hens in?", "They did it themselves. They have heard about the fox."],
        ["Campionfield has walked past three times.", "He is thinking.", "Can't he do that at home?"],
        ["This winter I shall learn the flute.", "This winter I shall visit my sister."],
        ["Why does the road bend at the brook?", "It wanted to see the water."],
        ["Quiet today.", "It was."],
    ];

    static readonly string[] remarks =
    [
        "Forty-one, forty-two... now I have lost count of my steps.", "If anybody asks about a brown goat, I was never here.", "Warm bread at the inn. Follow your nose.",
        "I only came out for salt.", "That cloud looks like Oswin.", "A long way to the bridge, a short way home.", "The frogs in the pond have opinions tonight.",
        "Whoever finds a left glove: I have the right one.", "Good boots, those. You'll go far.", "The wind smells of snow. Or of Melilot's cheese.",
    ];

    // Each hour begins with something else, and runs that are compared with each other hear the same.
    readonly Random random = new(DateTime.Now.DayOfYear * 24 + DateTime.Now.Hour);
    Queue<string[]> topics = new();
    string[] talk = [];
    int next;
    PracticeCharacter? passer;

    /// <summary>What somebody in a crowd may say.</summary>
    public static string Anything(Random random) => remarks[random.Next(remarks.Length)];

    /// <summary>Somebody says the next line, if it is quiet enough.</summary>
    /// <returns>Seconds until it is worth asking again.</returns>
    public double Speak()
    {
        if (village.QuietFor < Respect)
        {
            next = talk.Length; // too late for an answer
            return Respect - village.QuietFor;
        }
        if (next == talk.Length)
        {
            if (topics.Count == 0)
            {
                string[][] all = [.. talks, .. remarks.Select(static remark => new[] { remark })];
                random.Shuffle(all);
                topics = new(all);
            }
            (talk, next) = (topics.Dequeue(), 0);
            passer = talk.Length == 1 ? passing[random.Next(passing.Count)] : null;
        }
        var speaker = passer ?? sitting[next % sitting.Count];
        if (speaker.InRing || speaker.IsDead || passer == null && !sitting.All(static one => one.Sits))
        {
            next = talk.Length; // he has other things to think of
            return ShortestPause;
        }
        village.Tell(speaker, Notices.Says(speaker, talk[next++]));
        return next < talk.Length ? Breath : ShortestPause + random.NextDouble() * (LongestPause - ShortestPause);
    }
}
