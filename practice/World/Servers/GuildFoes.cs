using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// The people of the guild that others make war on. While there is war, some more of them stand before its fortress. Whoever
/// is struck strikes back, and gets up a while after he fell.
/// </summary>
sealed class GuildFoes
{
    // Twenty falls decide the shortest war.
    public const uint PointsForFall = 250;

    /// <summary>Part of somebody's health that a blow takes.</summary>
    const float Wound = 0.07f;
    const float GivesUp = 250;
    const ushort North = 0x3FFF;

    static readonly TimeSpan lies = TimeSpan.FromSeconds(12);

    readonly Village village;
    readonly Fights fights;
    readonly GuildAnswers guilds;
    readonly List<PracticeCharacter> posted = [];
    readonly Dictionary<PracticeCharacter, Quarrel> quarrels = [];

    public GuildFoes(Village village, Fights fights, GuildAnswers guilds)
    {
        (this.village, this.fights, this.guilds) = (village, fights, guilds);
        fights.Struck += OnStruck;
    }

    public void Live()
    {
        if (guilds.IsWar && posted.Count == 0)
            Post();
        else if (!guilds.IsWar && posted.Count > 0)
        {
            posted.ForEach(village.Remove);
            posted.Clear();
        }
        foreach (var (one, quarrel) in quarrels)
            if (one.IsDead)
            {
                if (ServerTime.UtcNow < quarrel.Rises)
                    continue;
                fights.GetUp(one);
                GoHome(one, quarrel);
            }
            else if (quarrel.With is { IsDead: false, InRing: false } foe && village.Knows(foe) && GuildAnswers.AreAtWar(foe, one) && Walk.Distance(one.Walk.Place, foe.Walk.Place) < GivesUp)
                fights.Fight(one, foe, Wound * foe.MostHealth);
            else
                GoHome(one, quarrel);
    }

    void Post()
    {
        const byte level = 60;
        const int strength = 40;

        // Whoever has grown strikes harder, so they bear more.
        var strongest = village.Players().Select(static client => (int)client.Character!.Level).DefaultIfEmpty().Max();
        var more = (Growth.Strength(strongest) - Growth.BeginnersPoints) / 2;
        foreach (var (i, name) in Names.People.Magpies.Index())
        {
            var isMan = i % 2 == 0;
            var one = new PracticeCharacter(village.NewId(), name, Names.Objects.Figure(isMan ? Names.Objects.ManEast : Names.Objects.WomanEast, 2))
            {
                Level = level, Strength = (ushort)(strength + more), Guild = (GuildWarAnswers.EnemyId, Names.People.HostileGuild), IsAtWar = true,
                // Nobody takes them for a friend. So far from the gate one sees the fight, not the gate from within.
                Worn = PracticeCharacter.Dressed(Wardrobe.Of("EAST_CRANE").FirstItem(woman: !isMan), Names.Objects.Sword), Walk = new(870 + 78 * i, 740),
            };
            one.Walk.Turn(North);
            posted.Add(one);
            village.Add(one);
        }
    }

    void GoHome(PracticeCharacter one, Quarrel quarrel)
    {
        quarrels.Remove(one);
        one.Walk.Around(quarrel.Home);
        if (one.Walk.Goal is { } goal)
            village.TellWay(one, goal);
    }

    void OnStruck(PracticeCharacter by, PracticeCharacter victim)
    {
        if (by.InRing || victim.InRing)
            return;
        if (GuildAnswers.AreAtWar(by, victim))
        {
            if (!quarrels.TryGetValue(victim, out var quarrel))
                quarrels[victim] = quarrel = new(by, victim.Walk.Place);
            if (!victim.IsDead)
                return;
            quarrel.Rises = ServerTime.UtcNow + lies;
            Count(by, victim, isLoss: false);
        }
        else if (victim.IsDead && GuildAnswers.AreAtWar(victim, by))
            Count(victim, by, isLoss: true);
    }

    void Count(PracticeCharacter who, PracticeCharacter foe, bool isLoss)
    {
        if (guilds.GuildOf(who) is { } guild && guild.Find(who.Name) is { } member)
            GuildWarAnswers.Score(guilds, guild, member, foe.Name, PointsForFall, isLoss);
    }

    /// <param name="with">Who struck him first.</param>
    /// <param name="home">Where he stood.</param>
    sealed class Quarrel(PracticeCharacter with, Position home)
    {
        public PracticeCharacter With => with;
        public Position Home => home;
        public DateTime Rises { get; set; }
    }
}
