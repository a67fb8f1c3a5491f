namespace ZyrMobile.Data;

/// <summary>Simple clothes for crowds: which side somebody is on decides about their colour.</summary>
public static class OptimizeCloth
{
    /// <summary>What the choice depends on.</summary>
    /// <param name="Relation">How his guild stands to mine in the fortress war.</param>
    /// <param name="Current">What he wears now; -1 for none.</param>
    public sealed record Inputs(
        byte MyTeam, byte TheirTeam, bool WarHere, byte Option, bool TheyHaveGuild, uint MyGuild, int Relation, bool IDefend, bool AnyDefender, int Current);
}
