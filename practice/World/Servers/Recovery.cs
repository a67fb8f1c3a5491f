namespace ZyrMobile.Practice.Servers;

/// <summary>Health and mana come back by themselves: slowly on one's feet, soon to whoever sits down. Wounds close only after the fight, also those of tame wolves.</summary>
sealed class Recovery(Village village)
{
    /// <summary>One part of all that he can have, each time.</summary>
    const uint OnFeet = 50, Sitting = 8;

    static readonly TimeSpan Breath = TimeSpan.FromSeconds(3), FightIsOver = TimeSpan.FromSeconds(5);

    DateTime next;

    public void Live()
    {
        if (ServerTime.UtcNow < next)
            return;
        next = ServerTime.UtcNow + Breath;
        foreach (var client in village.Players())
            if (client.Character is { IsDead: false } who)
                Recover(client, who);
        foreach (var wolf in village.All.OfType<TameWolf>())
            if (wolf is { IsDead: false, Foe: null, Health: < TameWolf.MostHealth } && ServerTime.UtcNow - wolf.NextBlow >= FightIsOver && ServerTime.UtcNow - wolf.Owner.FoughtAt >= FightIsOver)
            {
                wolf.Health = Math.Min(wolf.Health + TameWolf.MostHealth / OnFeet, TameWolf.MostHealth);
                village.Tell(wolf, Notices.Health(wolf));
            }
    }

    void Recover(ServerClient client, PracticeCharacter who)
    {
        var part = who is { Sits: true, Walk.Moves: false } ? Sitting : OnFeet;
        if (who.Mana < who.MostMana)
        {
            who.Mana += who.MostMana / part;
            client.Send(Notices.Mana(who));
        }
        if (who.Health < who.MostHealth && !who.IsPoisoned && ServerTime.UtcNow - who.FoughtAt >= FightIsOver)
        {
            who.Health += who.MostHealth / part;
            village.Tell(who, Notices.Health(who));
        }
    }
}
