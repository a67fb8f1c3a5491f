using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Fires and sacks that lie in wait for beasts.</summary>
sealed class Traps(Village village, Fights fights) : ISubject
{
    static readonly TimeSpan stays = TimeSpan.FromSeconds(SkillTables.TrapSeconds);

    readonly List<Trap> traps = [];

    /// <summary>He leaves a fire or a sack where he stands. What is hidden he sees by a bond to it.</summary>
    public void Lay(PracticeCharacter who, uint skill)
    {
        var trap = new Trap(village.NewId(), who, skill) { Ends = ServerTime.UtcNow + stays };
        trap.Walk.Leap(who.Walk.Place);
        traps.Add(trap);
        village.Add(trap);
        village.Look();
        if (skill == Names.Skills.Snare)
            village.ClientOf(who)?.Send(Bonds.Follows(skill, trap.Id, trap, ""));
    }

    /// <summary>A moment passes for what lies there.</summary>
    public void Live()
    {
        for (var i = traps.Count - 1; i >= 0; i--)
            if (!Waits(traps[i]))
                Clear(traps[i]);
    }

    void Clear(Trap trap)
    {
        traps.Remove(trap);
        village.Remove(trap);
        village.Look();
        if (trap.Skill == Names.Skills.Snare)
            village.ClientOf(trap.Owner)?.Send(Bonds.Ended(trap.Id));
    }

    /// <returns>Whether it goes on waiting.</returns>
    bool Waits(Trap trap)
    {
        const float near = 10;
        const uint damage = 40;

        if (ServerTime.UtcNow >= trap.Ends)
            return false;
        if (village.BeastsNear(trap, near).FirstOrDefault() is not { } beast)
            return true;
        fights.Hurt(beast, trap.Owner, damage);
        return false;
    }
}
