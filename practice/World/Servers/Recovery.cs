using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Health and mana come back by themselves; wounds close only after the fight.</summary>
sealed class Recovery(Village village) : ISubject
{
    /// <summary>Of all that he can have, each time.</summary>
    const uint Part = 20;

    static readonly TimeSpan Breath = TimeSpan.FromSeconds(3), FightIsOver = TimeSpan.FromSeconds(5);

    DateTime next;

    public void Live()
    {
        if (ServerTime.UtcNow < next)
            return;
        next = ServerTime.UtcNow + Breath;
        foreach (var client in village.Players())
        {
            if (client.Character is not { IsDead: false } who)
                continue;
            if (who.Mana < who.MostMana)
            {
                who.Mana += who.MostMana / Part;
                client.Send(Notices.Mana(who));
            }
            if (who.Health < who.MostHealth && !who.IsPoisoned && ServerTime.UtcNow - who.FoughtAt >= FightIsOver)
            {
                who.Health += who.MostHealth / Part;
                village.Tell(who, Notices.Health(who));
            }
        }
    }
}
