using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// Villagers of a guild that fights for the village's fortress: they wait before it for whoever plays, strike what he strikes, and
/// go home afterwards. Without him they win no war.
/// </summary>
sealed class GuildHelp
{
    const int Most = 4;

    /// <summary>That a blow does.</summary>
    const float Harm = 22;

    /// <summary>So long after a player's blow they go on.</summary>
    static readonly TimeSpan follow = TimeSpan.FromSeconds(10);
    static readonly TimeSpan lies = TimeSpan.FromSeconds(12);

    /// <summary>Units from his post.</summary>
    const float Near = 25;

    readonly Village village;
    readonly Fights fights;
    readonly List<Helper> helpers = [];
    readonly Dictionary<Creature, DateTime> struck = [];

    /// <summary>The player who struck last: they help him, and what falls is his.</summary>
    PracticeCharacter? leader;

    public GuildHelp(Village village, Fights fights)
    {
        (this.village, this.fights) = (village, fights);
        fights.Wounded += (by, prey, _, _) =>
        {
            if (prey is Sentry or Fortification && village.ClientOf(by) != null)
                (struck[prey], leader) = (ServerTime.UtcNow, by);
        };
    }

    /// <summary>Those who are in the village and have nothing else to fight for come.</summary>
    /// <returns>Their names.</returns>
    public IReadOnlyList<string> Call(PracticeGuild guild)
    {
        foreach (var member in guild.Members)
            if (helpers.Count < Most && village.Find(member.Name) is { IsDead: false, InRing: false, Sits: false, Rides: null, StallTitle: null } one && village.Holds(one))
            {
                one.InRing = true;
                helpers.Add(new(one, one.Walk.Place, Walk.OnLand(900 + 32 * helpers.Count, 760)));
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
            if (prey.Where(IsWanted).OrderBy(static each => each is Fortification).ThenBy(each => Walk.Distance(one.Walk.Place, each.Walk.Place)).FirstOrDefault() is { } next)
                fights.Fight(one, next, Harm, leader);
            else if (prey.Count == 0)
            {
                one.InRing = false;
                Go(one, helper.Home);
            }
            else if (!one.Walk.Moves && Walk.Distance(one.Walk.Place, helper.Post) > Near)
                Go(one, helper.Post);
        }
        if (prey.Count > 0)
            return;
        helpers.Clear();
        struck.Clear();
    }

    bool IsWanted(Creature prey) => prey is Sentry { Foe: not null } || struck.TryGetValue(prey, out var at) && ServerTime.UtcNow - at < follow;

    void Go(PracticeCharacter one, Position place)
    {
        fights.Run(one);
        one.Walk.Around(place);
        if (one.Walk.Goal is { } goal)
            village.TellWay(one, goal);
    }

    /// <param name="post">Where he waits before the fortress.</param>
    sealed class Helper(PracticeCharacter who, Position home, Position post)
    {
        public PracticeCharacter Who => who;
        public Position Home => home;
        public Position Post => post;
        public DateTime? Rises { get; set; }
    }
}
