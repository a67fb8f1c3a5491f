using ZyrMobile.Formats;

namespace ZyrMobile.Data;

/// <summary>Which files of a character's resources are read before it appears: those of standing, walking and running.</summary>
public static class ModelPrefetch
{
    const string DefaultGroup = SkillAnimations.DefaultGroup;
    const int WeaponLevel = 6;
    const uint Stand = 0, Walk = 1, Die = 4, Run = 7;

    /// <summary>The motions that a weapon asks for; null for anything else.</summary>
    public static string? WeaponGroup(TypeId type, bool european) =>
        type is { IsEquipment: true, T3: WeaponLevel } ? SkillAnimations.WeaponGroup(type.T4, european) : null;

    /// <summary>Those of the last weapon in a list.</summary>
    public static string? WeaponGroup(IEnumerable<TypeId>? equipment, bool european) =>
        equipment?.Select(type => WeaponGroup(type, european)).LastOrDefault(static group => group != null);

    public static IReadOnlyList<string> BodyGroups(string? weaponGroup) =>
        string.IsNullOrEmpty(weaponGroup) || weaponGroup.Equals(DefaultGroup, StringComparison.OrdinalIgnoreCase)
            ? [DefaultGroup]
            : [DefaultGroup, weaponGroup];

    /// <param name="partClips">For a worn part: the first clip of each motion that it has.</param>
    public static List<string> Clips(BsrResource? bsr, IEnumerable<string>? groups, bool partClips)
    {
        var clips = new List<string>();
        var known = new HashSet<string>(StringComparer.OrdinalIgnoreCase);
        foreach (var name in groups ?? [])
            foreach (var group in bsr?.AnimationGroups ?? [])
                if (group.Name.Equals(name, StringComparison.OrdinalIgnoreCase))
                    foreach (var entry in partClips ? group.Entries.DistinctBy(static entry => entry.Type) : group.Entries.Where(static entry => BodyType(entry.Type)))
                        if (bsr!.Animations[(int)entry.FileIndex] is { Length: > 0 } clip && known.Add(clip))
                            clips.Add(clip);
        return clips;
    }

    /// <summary>Adds the effects that show as long as it stands, walks or runs.</summary>
    public static void Effects(BsrResource? bsr, IEnumerable<string> groups, ISet<string> into)
    {
        if (bsr == null)
            return;
        foreach (var set in bsr.ParticleSets)
            if (set.Ambient)
                Add(set);
        foreach (var group in groups)
            foreach (var motion in (uint[])[Stand, Walk, Run])
                Add(ObjectParticles.MotionSet(bsr.ParticleSets, group, (int)motion));

        void Add(BsrParticleSet? set)
        {
            foreach (var particle in set?.Mods.SelectMany(static mod => mod) ?? [])
                if (particle.Path != "")
                    into.Add(particle.Path);
        }
    }

    static bool BodyType(uint type) => type is <= Die or Run;
}
