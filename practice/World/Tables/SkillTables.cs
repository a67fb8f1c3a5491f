using ZyrMobile.Data;
using ZyrMobile.Practice.Files;
using ZyrMobile.Practice.Servers;

namespace ZyrMobile.Practice.Tables;

/// <summary>What the servers know of a level of a skill.</summary>
/// <param name="MasteryLevel">That it takes, as the points.</param>
/// <param name="Needs">The level of another skill that comes first; 0 for none.</param>
/// <param name="Weapons">Kinds of weapons that it takes; none for any, and for bare hands.</param>
public sealed record SkillKind(uint Mastery, byte MasteryLevel, uint Points, uint Needs, int[] Weapons)
{
    /// <param name="weapon">Null for bare hands.</param>
    public bool Suits(TypeId? weapon) => Weapons.Length == 0 || weapon is { } held && Weapons.Contains(held.T4);
}

/// <summary>The skills of the practice world, and the masteries they belong to.</summary>
public static class SkillTables
{
    const int Columns = 118, NoWeapon = 255, NotLearned = 255;
    const int Passive = 0, Active = 1, Lasting = 2;
    const int ArmsTab = 0, RhymesTab = 1;

    /// <summary>What each level of a skill brings that works by itself.</summary>
    public const int FootingParries = 4, BreathHealth = 20, EyeHits = 5;

    /// <summary>What a level of Stone Wall adds to somebody's defence while it lasts.</summary>
    public static int GuardDefence(int level) => 8 + 4 * level;
    public static int GuardMagicDefence(int level) => 5 + 3 * level;

    /// <summary>Health that Mend gives back, and percent by which Tailwind makes faster.</summary>
    public static int MendHealing(int level) => 60 + 30 * level;
    public static int Haste(int level) => 25 + 5 * level;

    /// <summary>How long Tailwind lasts, also from a scroll, how long a fire or a sack waits for a beast, and how long a thrown fire burns.</summary>
    public const int HasteSeconds = 600, TrapSeconds = 30, BurnSeconds = 4;

    /// <summary>Units around whoever turns on his heel, and around the target of a flight of arrows.</summary>
    public const int RoundReach = 40, VolleyReach = 30;

    const int CompanyHealth = 30, BearHealth = 50;

    /// <summary>What a skill adds to somebody's health while it blesses him.</summary>
    public static int BlessedHealth(uint skill) => skill switch
    {
        Names.Skills.Bond or Names.Skills.Favour => CompanyHealth,
        Names.Skills.Bear => BearHealth,
        _ => 0,
    };

    /// <summary>Percent of a plain blow that the first level of a skill has; each further one has a tenth of it more.</summary>
    public const int SlashForce = 160, WhirlForce = 130, LungeForce = 250, SweepForce = 140, VolleyForce = 120, ArrowForce = 170, EmberForce = 150;

    /// <summary>What a tame wolf takes from a beast.</summary>
    public const int LeastBite = 14, MostBite = 21;

    /// <summary>What spirits can do for whoever wears them, by spirit.</summary>
    public static readonly Dictionary<uint, uint> Lent = new() { [Names.Objects.HearthSpirit] = Names.Skills.Pyre };

    // Eastern and western ones.
    static readonly object[] swords = [2, 7], bows = [6, 12], staves = [4, 11];

    /// <summary>The skills that one can learn, by id.</summary>
    public static IReadOnlyDictionary<uint, SkillKind> Kinds { get; } = Rows().Where(static row => row[34] != "0").ToDictionary(static row => uint.Parse(row[1]),
        static row => new SkillKind(uint.Parse(row[34]), byte.Parse(row[36]), uint.Parse(row[46]), row[40] == "0" ? 0 : uint.Parse(row[40]) + uint.Parse(row[43]) - 1,
            [.. new[] { row[50], row[51] }.Select(int.Parse).Where(static weapon => weapon != NoWeapon)]));

    public static void Write(PracticeFolder folder)
    {
        Table("skillmasterydata.txt",
            Mastery(Names.Masteries.Blades, "BLADES", 5, ArmsTab, "slash"), Mastery(Names.Masteries.Bows, "BOWS", 2, ArmsTab, "arrow"),
            Mastery(Names.Masteries.Staves, "STAVES", 1, ArmsTab, "sweep"),
            Mastery(Names.Masteries.Mending, "MENDING", 2, RhymesTab, "mend"), Mastery(Names.Masteries.Embers, "EMBERS", 1, RhymesTab, "ember"));
        Table("skillgroup.txt",
            Line(Names.Masteries.Blades, 0, "STRIKES", "slash"), Line(Names.Masteries.Blades, 1, "ROUNDS", "whirl"), Line(Names.Masteries.Blades, 2, "STANCES", "guard"),
            Line(Names.Masteries.Blades, 3, "FOOTWORK", "footing"), Line(Names.Masteries.Blades, 4, "BREATH", "breath"), Line(Names.Masteries.Bows, 0, "SHOTS", "arrow"),
            Line(Names.Masteries.Bows, 1, "STANCES", "eye"), Line(Names.Masteries.Staves, 0, "STRIKES", "sweep"), Line(Names.Masteries.Mending, 0, "CARE", "mend"),
            Line(Names.Masteries.Mending, 1, "ROAD", "haste"), Line(Names.Masteries.Embers, 0, "FIRE", "ember"));
        Table(SkillDataCrypto.ListFile, "skilldata_vale.txt");
        byte[] skills = [0xFF, 0xFE, .. System.Text.Encoding.Unicode.GetBytes(TableRow.File(Rows()))];
        folder.Write("Media", RefObjectTable.TextDataDir + "skilldata_vale.txt", SkillDataCrypto.Scramble(skills));

        void Table(string file, params string[] rows) => folder.WriteText("Media", RefObjectTable.TextDataDir + file, string.Join("\r\n", rows) + "\r\n");
    }

    static string Mastery(uint id, string name, int lines, int tab, string icon) =>
        $"{id}\t0\tSN_MASTERY_{name}\t{lines}\tSN_MASTERY_{name}_DESC\t{(tab == ArmsTab ? "SN_TAB_ARMS" : "SN_TAB_VALE")}\t{tab}\t0\t0\t0\t0\t{IconFile.Of($"{IconArt.Skills}{icon}.ddj")}\t{IconFile.Of($"{IconArt.Skills}{icon}.ddj")}";

    static string Line(uint mastery, int row, string name, string icon) => $"1\t0\t{mastery}\t0\t{row}\tSN_LINE_{name}\t{IconArt.Skills}{icon}.ddj";

    static IEnumerable<TableRow> Rows() =>
    [
        .. Blow(Names.Skills.Punch, Names.Skills.PunchCode, "punch", [NoWeapon, NoWeapon], 3, 6),
        .. Blow(Names.Skills.Cut, Names.Skills.CutCode, "slash", swords, 12, 18),
        .. Blow(Names.Skills.Thrust, Names.Skills.ThrustCode, "punch", staves, 12, 18),
        .. Blow(Names.Skills.Loose, Names.Skills.LooseCode, "arrow", bows, 11, 17),
        .. Blow(Names.Skills.Bite, Names.Skills.BiteCode, "punch", [NoWeapon, NoWeapon], LeastBite, MostBite),

        .. Skill(Names.Skills.Slash, Names.Skills.SlashCode, "slash", Names.Masteries.Blades, 0, 0, 5, 1, 9, 3000, static level => [Code("att"), 4, Force(SlashForce, level), 0, 0], AtEnemy, swords),
        .. Skill(Names.Skills.Whirl, Names.Skills.WhirlCode, "whirl", Names.Masteries.Blades, 1, 0, 3, 1, 16, 8000, static level => [Code("att"), 4, Force(WhirlForce, level), 0, 0, Code("efr"), 1, RoundReach], AtEnemy, swords),
        .. Skill(Names.Skills.Lunge, Names.Skills.LungeCode, "lunge", Names.Masteries.Blades, 0, 1, 3, 5, 14, 5000, static level => [Code("att"), 4, Force(LungeForce, level), 0, 0], AtEnemy, swords, needs: Names.Skills.Slash),
        .. Skill(Names.Skills.Guard, Names.Skills.GuardCode, "guard", Names.Masteries.Blades, 2, 0, 3, 1, 20, 5000, static level => [Code("dura"), 300000, Code("defp"), GuardDefence(level), GuardMagicDefence(level)], AtSelf, activity: Lasting),
        .. Skill(Names.Skills.Footing, Names.Skills.FootingCode, "footing", Names.Masteries.Blades, 3, 0, 3, 3, 0, 0, static level => [Code("er"), FootingParries * level], activity: Passive),
        .. Skill(Names.Skills.Breath, Names.Skills.BreathCode, "breath", Names.Masteries.Blades, 4, 0, 3, 2, 0, 0, static level => [Code("hpi"), BreathHealth * level], activity: Passive),

        .. Skill(Names.Skills.Arrow, Names.Skills.ArrowCode, "arrow", Names.Masteries.Bows, 0, 0, 5, 1, 12, 4000, static level => [Code("att"), 4, Force(ArrowForce, level), 0, 0], AtEnemy, bows),
        .. Skill(Names.Skills.Volley, Names.Skills.VolleyCode, "volley", Names.Masteries.Bows, 0, 1, 3, 2, 20, 7000, static level => [Code("att"), 4, Force(VolleyForce, level), 0, 0, Code("efr"), 1, VolleyReach], AtEnemy, bows, needs: Names.Skills.Arrow + 1),
        .. Skill(Names.Skills.Eye, Names.Skills.EyeCode, "eye", Names.Masteries.Bows, 1, 0, 3, 2, 0, 0, static level => [Code("hr"), EyeHits * level], activity: Passive),
        .. Skill(Names.Skills.Hawk, Names.Skills.HawkCode, "hawk", Names.Masteries.Bows, 1, 1, 1, 4, 15, 8000, static _ => [Code("dura"), 300000], AtSelf, activity: Lasting),
        // Beasts don't see it, nor does anybody but who has laid it.
        .. Skill(Names.Skills.Snare, Names.Skills.SnareCode, "snare", Names.Masteries.Bows, 1, 2, 1, 5, 10, 6000, static _ => [Code("dura"), TrapSeconds * 1000, Code("hidn"), 4, 1, Code("lnks"), 1, 1, 0], AtSelf, activity: Lasting),
        .. Skill(Names.Skills.Sweep, Names.Skills.SweepCode, "sweep", Names.Masteries.Staves, 0, 0, 3, 1, 13, 5000, static level => [Code("att"), 4, Force(SweepForce, level), 0, 0, Code("efr"), 1, RoundReach], AtEnemy, staves),

        .. Skill(Names.Skills.Mend, Names.Skills.MendCode, "mend", Names.Masteries.Mending, 0, 0, 3, 1, 25, 6000, static level => [Code("heal"), MendHealing(level), 0], static row => row.Set(22, 1).Set(26, 1, 1, 1)),
        .. Skill(Names.Skills.Haste, Names.Skills.HasteCode, "haste", Names.Masteries.Mending, 1, 0, 3, 1, 30, 10000, static level => [Code("dura"), HasteSeconds * 1000, Code("hste"), Haste(level)], AtSelf, activity: Lasting),
        .. Skill(Names.Skills.Stride, Names.Skills.StrideCode, "stride", Names.Masteries.Mending, 1, 1, 1, 1, 12, 6000, static _ => [Code("tele"), 400, 60]),
        // It tells whether one gave it to oneself, and its time may grow.
        .. Skill(Names.Skills.Bond, Names.Skills.BondCode, "bond", Names.Masteries.Mending, 1, 2, 1, 3, 15, 3000, static _ => [Code("dura"), Bonds.Seconds * 1000, Code("hpi"), CompanyHealth, Code("lnks"), 1, Bonds.Most, 1, Code("efta"), 1, Code("getv"), Code("RPBU"), 0],
            static row => row.Set(22, 1).Set(27, 1, 1), activity: Lasting),
        // Whoever gets it sees from whom.
        .. Skill(Names.Skills.Favour, Names.Skills.FavourCode, "bond", Names.Masteries.Mending, 1, 3, 1, 9, 15, 3000, static _ => [Code("dura"), Bonds.Seconds * 1000, Code("hpi"), CompanyHealth, Code("hitm")], static row => row.Set(22, 1).Set(27, 1, 1), activity: Lasting),
        .. Skill(Names.Skills.Ember, Names.Skills.EmberCode, "ember", Names.Masteries.Embers, 0, 0, 4, 1, 18, 5000, static level => [Code("att"), 8, Force(EmberForce, level), 0, 0, Code("bu"), BurnSeconds * 1000, 100, 1], AtEnemy),
        .. Skill(Names.Skills.Pyre, Names.Skills.PyreCode, "ember", Names.Masteries.Embers, 0, 1, 1, 4, 14, 6000, static _ => [Code("dura"), TrapSeconds * 1000], AtSelf),
        .. Skill(Names.Skills.Bear, Names.Skills.BearCode, "bear", Names.Masteries.Embers, 0, 2, 1, 4, 20, 3000, static _ => [Code("dura"), 60000, Code("hpi"), BearHealth], AtSelf, activity: Lasting),
    ];

    /// <summary>That of a level, in percent.</summary>
    public static int Force(int first, int level) => first * (9 + level) / 10;

    /// <summary>What a level takes.</summary>
    public static int Mana(int first, int level) => first + level - 1;

    static int Code(string letters) => SkillParams.Code(letters);

    // Columns 22 on: a target is needed, a creature; 26 self, 27 ally, 28 party, 29 enemy.
    static void AtEnemy(TableRow row) => row.Set(22, 1, 1).Set(29, 1);
    static void AtSelf(TableRow row) => row.Set(26, 1);

    /// <summary>What everybody can do without learning it.</summary>
    static IEnumerable<TableRow> Blow(uint id, string code, string icon, object[] weapons, int least, int most) =>
        Skill(id, code, icon, 0, 0, 0, 1, 1, 0, 0, _ => [Code("att"), 4, 100, least, most], AtEnemy, weapons).Select(static row => row.Set(57, NotLearned));

    /// <param name="place">Within its line of the mastery.</param>
    /// <param name="levels">How many it has.</param>
    /// <param name="masteryLevel">That the first one takes; each further one takes two more.</param>
    /// <param name="parameters">Of a level.</param>
    /// <param name="weapons">None for any.</param>
    /// <param name="needs">The level of another skill that has to be learned before.</param>
    static IEnumerable<TableRow> Skill(uint id, string code, string icon, uint mastery, int line, int place, int levels, int masteryLevel, int mana, int reuseMs,
        Func<int, object[]> parameters, Action<TableRow>? target = null, object[]? weapons = null, int activity = Active, uint needs = 0)
    {
        for (var level = 1; level <= levels; level++)
        {
            const string key = "SN_";
            var takes = masteryLevel + 2 * (level - 1);
            var row = new TableRow(Columns)
                .Set(1, id + (uint)level - 1, id, Names.Skills.Level(code, level), code, code)
                .Set(7, level, activity).Set(14, reuseMs)
                .Set(34, mastery).Set(36, takes).Set(46, takes * 8)
                .Set(50, weapons ?? [NoWeapon, NoWeapon]).Set(53, mana == 0 ? 0 : Mana(mana, level))
                .Set(57, mastery is Names.Masteries.Mending or Names.Masteries.Embers ? RhymesTab : ArmsTab, 0, line, place,
                    $"{IconArt.Skills}{icon}.ddj", key + code, key + code + "_TT_DESC", key + code + "_TT_DESC", key + code + "_STUDY")
                .Set(68, parameters(level));
            if (needs != 0 && level == 1)
                row.Set(40, Names.Skills.First(needs)).Set(43, Names.Skills.LevelOf(needs));
            target?.Invoke(row);
            yield return row;
        }
    }
}
