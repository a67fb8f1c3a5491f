/*
 * Posts a row of hostile villagers while the war lasts and turns deaths between them and others
 * into war points. Live adds or removes the whole row when it no longer matches the war. The
 * Struck handler uses the same list to tell which deaths to pass to Count.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>The people of the guild that others make war on. While there is war, some of them stand south of the square, and their falls count.</summary>
sealed class GuildFoes : ISubject
{
    // Twenty falls decide the shortest war.
    const uint PointsForFall = 250;
    const ushort North = 0x3FFF;

    static readonly TimeSpan lies = TimeSpan.FromSeconds(12);

    readonly Village village;
    readonly GuildAnswers guilds;
    readonly List<PracticeCharacter> posted = [];

    public GuildFoes(Village village, Fights fights, GuildAnswers guilds)
    {
        (this.village, this.guilds) = (village, guilds);
        fights.Struck += (by, victim) =>
        {
            // A posted foe has killed someone, so the loss goes to the dead one's guild. This must
            // come before the check below, which leaves when the victim is no foe.
            if (posted.Contains(by) && victim.IsDead)
                Count(victim, by, isLoss: true);
            if (!posted.Contains(victim))
                return;
            if (!victim.IsDead)
            {
                fights.StrikeBack(victim, by);
                return;
            }
            Count(by, victim, isLoss: false);
            village.After(lies, () => fights.GetUp(victim));
        };
    }

    public void Live()
    {
        // Equal means the row already matches: filled in war, empty in peace. Repeated calls
        // therefore add nobody twice.
        if (guilds.IsWar == posted.Count > 0)
            return;
        posted.ForEach(village.Remove);
        posted.Clear();
        if (!guilds.IsWar)
            return;
        // Places are 78 units apart: index 0 stands at x 870, index 1 at 948. Even indexes are
        // men.
        foreach (var (i, name) in Names.People.Magpies.Index())
        {
            var isMan = i % 2 == 0;
            var one = new PracticeCharacter(village.NewId(), name, Names.Objects.Figure(isMan ? Names.Objects.ManEast : Names.Objects.WomanEast, 2))
            {
                Guild = (GuildWarAnswers.EnemyId, Names.People.HostileGuild), IsAtWar = true,
                Worn = PracticeCharacter.Dressed(Names.Objects.ClothesOf(west: false, woman: !isMan), Names.Objects.Sword), Walk = new(870 + 78 * i, 740),
            };
            one.Walk.Turn(North);
            posted.Add(one);
            village.Add(one);
        }
    }

    void Count(PracticeCharacter who, PracticeCharacter foe, bool isLoss)
    {
        // Whoever has no guild, or isn't found in it by name, scores nothing.
        if (guilds.GuildOf(who) is { } guild && guild.Find(who.Name) is { } member)
            GuildWarAnswers.Score(guilds, guild, member, foe.Name, PointsForFall, isLoss);
    }
}
