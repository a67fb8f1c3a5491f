using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

enum Hint { Walk, Quests, Fight, Loot, Level, Company, Name }

/// <summary>What a beginner is told in the moment in which it helps him, each once.</summary>
static class Hints
{
    const int Beginner = 5;

    /// <summary>Time to look round first.</summary>
    static readonly TimeSpan Pause = TimeSpan.FromSeconds(5);

    /// <summary>What somebody has heard.</summary>
    sealed class Heard
    {
        public HashSet<Hint> Hints { get; set; } = [];
    }

    /// <summary>Somebody has come, who may never have been here.</summary>
    public static void Welcome(Village village, ServerClient client, PracticeCharacter who)
    {
        if (who.Errands.All.Count + who.Errands.Done.Count == 0)
            village.After(Pause, client, () => Tell(client, who, Hint.Walk));
    }

    /// <summary>Somebody has taken an errand.</summary>
    public static void SetOut(Village village, ServerClient client, PracticeCharacter who, bool fights)
    {
        Tell(client, who, Hint.Quests);
        if (fights)
            village.After(2 * Pause, client, () => Tell(client, who, Hint.Fight));
    }

    public static void Tell(ServerClient client, PracticeCharacter who, Hint hint)
    {
        // A first level up is what his points are explained at.
        if (who.Level > Beginner || hint == Hint.Walk && who.Level > 1 || hint == Hint.Level && who.Level == 1 || !who.Notes.Of<Heard>().Hints.Add(hint))
            return;
        // So short that the chat has room for them.
        client.Send(Notices.Announces(hint switch
        {
            Hint.Walk => "Click or use the arrows to walk. Click a \"!\" or press F.",
            Hint.Quests => "Q lists your quests: its arrow leads you there.",
            Hint.Fight => "Click a wolf twice to fight it, or press Space, then 1.",
            Hint.Loot => "G picks up what your prey leaves behind.",
            Hint.Company => "Hunt in company: click a player or press O, then \"Party\".",
            Hint.Name => "Name your pet: click it, top right, then \"All about it\".",
            _ => "You have points to spend: S and C show where.",
        }));
    }
}
