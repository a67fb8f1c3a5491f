namespace ZyrMobile.Practice.Servers;

/// <summary>What somebody new has learned: to use the weapon that he chose, and the rhymes that everybody knows.</summary>
static class Apprentice
{
    static readonly uint[] rhymes = [Names.Skills.Ember, Names.Skills.Mend, Names.Skills.Haste, Names.Skills.Stride];

    public static void Teach(PracticeCharacter who)
    {
        var (mastery, skills) = Fights.BlowOf(who).Skill switch
        {
            Names.Skills.Loose => (Names.Masteries.Bows, new[] { Names.Skills.Arrow }),
            Names.Skills.Thrust => (Names.Masteries.Staves, [Names.Skills.Sweep]),
            _ => (Names.Masteries.Blades, [Names.Skills.Slash, Names.Skills.Whirl, Names.Skills.Guard]),
        };
        who.Skills.Clear();
        who.Skills.AddRange([.. skills, .. rhymes]);
        foreach (var other in who.Masteries.Keys)
            who.Masteries[other] = other == mastery ? who.Level : (byte)0;
    }
}
