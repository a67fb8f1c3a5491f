using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Villagers of a guild that fights for the village's fortress: they come along, strike its sentries, then its gate, and go home afterwards.</summary>
sealed class GuildHelp(Village village, Fights fights)
{
    const int Most = 4;

    /// <summary>That a blow does.</summary>
    const float Harm = 22;

    static readonly TimeSpan lies = TimeSpan.FromSeconds(12);

    readonly List<Helper> helpers = [];

    /// <summary>Those who are in the village and have nothing else to fight for come.</summary>
    /// <returns>Their names.</returns>
    public IReadOnlyList<string> Call(PracticeGuild guild)
    {
        foreach (var member in guild.Members)
            if (helpers.Count < Most && village.Find(member.Name) is { IsDead: false, InRing: false, Sits: false } one && village.Holds(one))
            {
                one.InRing = true;
                helpers.Add(new(one, one.Walk.Place));
            }
        return [.. helpers.Select(static helper => helper.Who.Name)];
    }

    /// <param name="prey">What is still to be struck; nothing once the war is over.</param>
    public void Live(IReadOnlyList<Creature> prey)
    {
        foreach (var helper in helpers)
        {
            var one = helper.Who;
            if (one.IsDead)
            {
                helper.Rises ??= ServerTime.UtcNow + lies;
                if (prey.Count > 0 && ServerTime.UtcNow < helper.Rises)
                    continue;
                helper.Rises = null;
                fights.GetUp(one);
            }
            // Sentries first: nobody breaks a gate with them at his back.
            if (prey.OrderBy(static each => each is Fortification).ThenBy(each => Walk.Distance(one.Walk.Place, each.Walk.Place)).FirstOrDefault() is { } next)
                fights.Fight(one, next, Harm);
            else
            {
                one.InRing = false;
                one.Walk.Around(helper.Home);
                if (one.Walk.Goal is { } goal)
                    village.TellWay(one, goal);
            }
        }
        if (prey.Count == 0)
            helpers.Clear();
    }

    sealed class Helper(PracticeCharacter who, Position home)
    {
        public PracticeCharacter Who => who;
        public Position Home => home;
        public DateTime? Rises { get; set; }
    }
}
