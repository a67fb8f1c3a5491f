using System.Runtime.CompilerServices;
using System.Text;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>
/// How skills look when they are used, and how each kind of character shows hits and deaths. Read once
/// from one file; found by skill id once it is indexed.
/// </summary>
public sealed partial class SkillEffects
{
    public const int MaxIndexedSkills = 1_048_576, MaxFileBytes = 67_108_864, MaxMotionsPerColumn = 9;
    public const string ClientFile = RefObjectTable.TextDataDir + "skilleffect.txt", ResinfoFile = @"resinfo\skilleffect.txt";

    public static readonly Func<SkillAniSet, bool>
        HasDamageEffect = static set => set.DamageEffect is not null,
        HasDefenseEffect = static set => set.DefenseEffect is not null,
        HasTrail = static set => set.TrailTexture is not null;

    // In the order of the file, under the keys as they are written there.
    readonly List<SkillAniSet> aniOrder = [];
    readonly List<(string Key, SkillEffectRow Row)> rowOrder = [];
    // Scripts go with their rows, some of which are made for one use.
    readonly ConditionalWeakTable<IReadOnlyList<SkillEffectRow>, SkillScript> scripts = new();
    SkillEffectIndex? index;

    /// <summary>By code name, in any letter case, as are the maps below.</summary>
    public Dictionary<string, CharacterEffectInfo> Characters { get; } = new(StringComparer.OrdinalIgnoreCase);
    public string? FirstCharacterCode { get; private set; }
    /// <summary>The one animation set of each skill or group of skills.</summary>
    public Dictionary<string, List<SkillAniSet>> AniSets { get; } = new(StringComparer.OrdinalIgnoreCase);
    public Dictionary<string, List<SkillEffectRow>> Rows { get; } = new(StringComparer.OrdinalIgnoreCase);
    /// <summary>Skills whose animation set is switched off.</summary>
    public HashSet<string> DisabledAniSets { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Whether effects can be found by skill id.</summary>
    public bool Indexed => index is not null;

    public static SkillEffects Load(GameFileSystem? fs)
    {
        var bytes = fs?.Read("Media", ClientFile) ?? fs?.Read("Media", ResinfoFile);
        if (bytes is not [0xFF, 0xFE, ..] || bytes.Length > MaxFileBytes)
            return Parse(Decode(bytes));
        // The usual encoding is read in place.
        var row = new TextRow();
        row.UseBytes(bytes, 2, bytes.Length & ~1);
        return new Reader(row).Read();
    }

    public static SkillEffects Parse(string? text)
    {
        var row = new TextRow();
        row.UseText(text);
        return new Reader(row).Read();
    }

    /// <summary>The text of a file that may begin with a byte order mark; without one it is Latin-1.</summary>
    public static string Decode(byte[]? bytes) => bytes switch
    {
        null or { Length: > MaxFileBytes } => "",
        [0xFE, 0xFF, ..] => Encoding.BigEndianUnicode.GetString(bytes, 2, (bytes.Length & ~1) - 2),
        [0xFF, 0xFE, ..] => Encoding.Unicode.GetString(bytes, 2, (bytes.Length & ~1) - 2),
        [0xEF, 0xBB, 0xBF, ..] => Encoding.UTF8.GetString(bytes, 3, bytes.Length - 3),
        _ => ZyrText.Latin1.GetString(bytes),
    };

    /// <summary>Rows deal damage unless their cell denies it.</summary>
    public static bool IsDamageEvent(ReadOnlySpan<char> cell) => cell.Trim() is not ("FALSE" or "false");

    public static int DamageRowCount(IReadOnlyList<SkillEffectRow>? rows) => rows?.Count(static row => row.DamageEvent) ?? 0;

    /// <summary>Whether the rows shoot and deal damage.</summary>
    public static bool ReturnsOnObject(IReadOnlyList<SkillEffectRow>? rows) =>
        rows is not null && rows.Any(static row => row.DamageEvent) && rows.Any(static row => row.Phase == SkillAniType.Shot);

    /// <summary>The set of the highest priority that passes a test; of equal ones the last.</summary>
    public static SkillAniSet? PickDeco(IEnumerable<SkillAniSet?>? sets, Func<SkillAniSet, bool>? test)
    {
        SkillAniSet? best = null;
        foreach (var set in sets ?? [])
            if (set is not null && test is not null && test(set) && set.Priority >= (best?.Priority ?? 0))
                best = set;
        return best;
    }

    /// <summary>Lets effects be found by skill id, once the skills are loaded.</summary>
    public void IndexSkills(SkillTable? skills)
    {
        if (skills is not null)
            IndexSkills(skills.All.Select(static skill => new SkillEffectKey(skill.Id, 0, skill.Original, skill.CodeName, skill.GroupCode)), groupsByName: true);
    }

    /// <param name="groupsByName">Skills belong together by the code of their group, else by its number.</param>
    public void IndexSkills(IEnumerable<SkillEffectKey> skills, bool groupsByName)
    {
        var built = new SkillEffectIndex(skills.Take(MaxIndexedSkills), groupsByName);
        foreach (var set in aniOrder)
            built.Add(set);
        foreach (var (key, row) in rowOrder)
            built.Add(key, row, DisabledAniSets.Contains(key));
        index = built;
    }

    public SkillEffectSet? SetFor(uint skillId) => index?.SetFor(skillId);
    public SkillEffectSet? SetFor(string? code) => TryIdOf(code, out var id) ? SetFor(id) : null;

    /// <summary>The id of a skill's code name; other keys of the file have ids that no skill has.</summary>
    public bool TryIdOf(string? code, out uint id)
    {
        id = 0;
        return code is not null && index is not null && index.TryIdOf(code, out id);
    }

    /// <summary>What a skill shows. Its group counts only before the skills are indexed.</summary>
    public List<SkillEffectRow>? RowsFor(string? code, string? group) =>
        index is not null ? SetFor(code)?.Rows :
        code is not null && Rows.TryGetValue(code, out var rows) ? rows :
        group is not null ? Rows.GetValueOrDefault(group) : null;

    /// <summary>The animation set under a key of the file, for a weapon's family of motions.</summary>
    public SkillAniSet? AniSet(string? group, string? animationGroup) => group is null ? null : Pick(AniSets.GetValueOrDefault(group), animationGroup);

    /// <summary>A skill's animation set for a weapon's family of motions.</summary>
    public SkillAniSet? AniSetFor(string? code, string? group, string? animationGroup) =>
        index is not null ? Pick(SetFor(code)?.AniSets, animationGroup) :
        (SkillEffectKey.NamesGroup(group) ? AniSet(group, animationGroup) : null) ?? AniSet(code, animationGroup);

    /// <summary>What a skill leaves on the ground; the last row of the file decides.</summary>
    public bool SkillObjectOf(uint skillId, out byte kind, out string? file)
    {
        var set = SetFor(skillId)?.AniSets.MaxBy(static each => each.LastLine);
        (kind, file) = (set?.SkillObjectKind ?? SkillObjects.None, set?.SkillObject);
        return set is not null;
    }

    public SkillScript Script(IReadOnlyList<SkillEffectRow>? rows) => rows is null ? SkillScript.Empty : scripts.GetValue(rows, SkillScript.Build);

    static SkillAniSet? Pick(List<SkillAniSet>? sets, string? animationGroup)
    {
        for (var i = 0; i < sets?.Count; i++)
            if (sets[i].AniGroup.Equals(animationGroup, StringComparison.OrdinalIgnoreCase))
                return sets[i];
        return sets?.FirstOrDefault();
    }
}
