namespace ZyrMobile.Data;

/// <summary>Simple clothes for crowds: which side somebody is on decides about their colour.</summary>
public static class OptimizeCloth
{
    /// <summary>What the choice depends on.</summary>
    /// <param name="Relation">How his guild stands to mine in the fortress war.</param>
    /// <param name="Current">What he wears now; -1 for none.</param>
    public sealed record Inputs(
        byte MyTeam, byte TheirTeam, bool WarHere, byte Option, bool TheyHaveGuild, uint MyGuild, int Relation, bool IDefend, bool AnyDefender, int Current);

    const int Own = -1, Ally = 0, Enemy = 3, OtherAttacker = 4;
    const byte NoTeam = 255, OwnClothes = 1;

    // How guilds stand to each other in a fortress war.
    const int BothDefend = 201, SameSide = 203, Rival = 204;

    /// <summary>The uniform for one character; -1 for his own clothes, null when nothing changes.</summary>
    public static int? Pick(Inputs x)
    {
        if (x.MyTeam != NoTeam)
            return x.TheirTeam switch { 0 => Enemy, 1 => OtherAttacker, _ => null };
        if (!x.WarHere)
            return x.Current < 0 ? null : Own;
        if (x.Option == OwnClothes)
            return Own;
        if (!x.TheyHaveGuild || x.MyGuild == 0 || !x.AnyDefender)
            return Ally;
        return (x.IDefend, x.Relation) switch
        {
            (true, BothDefend) or (false, SameSide) => Ally,
            (false, Rival) => OtherAttacker,
            _ => Enemy,
        };
    }

    /// <summary>Whether anybody may wear a uniform now.</summary>
    public static bool RedressGate(byte myTeam, bool warHere) => myTeam != NoTeam || warHere;
}
