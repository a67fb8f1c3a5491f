using System.Globalization;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Practice.Art;
using ZyrMobile.Practice.Sounds;

namespace ZyrMobile.Practice.Tables;

/// <summary>How the practice world's skills look, and how its creatures take hits.</summary>
public static class SkillEffectTable
{
    const string None = "none";
    const int CreatureColumns = 13, AniSetColumns = 27, EffectColumns = 28;

    public static void Write(PracticeFolder folder) => folder.WriteText("Media", SkillEffects.ClientFile, string.Join("\r\n",
    [
        "#section\tcharacterInfo", .. Creatures(),
        "#section\tskillaniset2", .. Motions(),
        "#section\tskilleffectset", .. Effects(), "",
    ]));

    static IEnumerable<string> Creatures()
    {
        // Size 2 shows effects as they were made.
        static string Creature(string code, string type, double size, int middle, string environment = "0", string ride = None) =>
            Row(CreatureColumns, (0, code), (1, type), (2, size), (4, ride), (8, $"0,{middle},-3"), (9, Names.Effects.RedBlood), (11, environment), (12, 0));

        for (var face = 0; face < Names.Objects.Figures; face++)
        {
            foreach (var code in new[] { Names.Objects.ManEastCode, Names.Objects.ManWestCode })
                yield return Creature(Names.Objects.FigureCode(code, face), "PLAYER", 2, 12);
            foreach (var code in new[] { Names.Objects.WomanEastCode, Names.Objects.WomanWestCode })
                yield return Creature(Names.Objects.FigureCode(code, face), "LADY", 2, 12);
        }
        yield return Creature(Names.Objects.WolfCode, "WOLF", 2, 7);
        yield return Creature(Names.Objects.BoarCode, "BOAR", 2, 7);
        yield return Creature(Names.Objects.BoarKingCode, "BOAR", 1.4, 11, $"2,{Tunes.BoarKing}");
        foreach (var (code, type) in new[] { (Names.Objects.StoutWolfCode, "WOLF"), (Names.Objects.ShoreWolfCode, "WOLF"), (Names.Objects.PaleWolfCode, "WOLF"), (Names.Objects.DeepBoarCode, "BOAR") })
            yield return Creature(code, type, 2, 7);
        yield return Creature(Names.Objects.DiggerCode, "BOAR", 1.4, 12);
        // Tall enough for his name to stand over his head in the saddle.
        yield return Creature(Names.Objects.RobberCode, "NPC", 2.6, 12, ride: Names.Models.Horse);
        yield return Creature(Names.Objects.SmithCode, "NPC", 2, 12);
        yield return Creature(Names.Objects.InnkeeperCode, "NPC", 2, 12);
        yield return Creature(Names.Objects.HorseCode, "HORSE", 2, 14);
        yield return Creature(Names.Objects.TameWolfCode, "WOLF", 2, 7);
        yield return Creature(Names.Objects.PigletCode, "BOAR", 2, 4);
    }

    /// <summary>
    /// The casters' motions: getting ready, waiting for the server, and the skill itself, from the family that the weapon asks
    /// for. Only what has a row here is found by its name, so effects without a caster have one, too.
    /// </summary>
    static IEnumerable<string> Motions()
    {
        static string Set(string code, string group, string shot, string? hit = null, bool casts = false, bool trail = false, string leaves = None) =>
            Row(AniSetColumns, (0, 1), (2, code), (3, 1), (5, 0), (6, group),
                (7, casts ? "ANI_READY01" : None), (8, casts ? "ANI_WAIT01" : None), (9, shot), (14, hit ?? None),
                (15, 220), (16, "230,130,150,190"), (17, "ONE"), (18, trail ? EffectPictures.BladeTrail[EffectPictures.Folder.Length..] : None),
                (23, leaves), (25, hit != null ? 1 : 0), (26, hit != null ? 1 : 0));

        const string none = SkillAnimations.DefaultGroup, sword = "sword", spear = "spear", bow = "bow";
        foreach (var blow in new[] { Names.Skills.PunchCode, Names.Skills.BiteCode })
            yield return Set(Names.Skills.Level(blow), none, "ANI_ATTACK1", Names.Effects.HitHand);
        yield return Set(Names.Skills.Level(Names.Skills.CutCode), sword, "ANI_ATTACK1,ANI_ATTACK2", Names.Effects.HitNormal, trail: true);
        yield return Set(Names.Skills.Level(Names.Skills.ThrustCode), spear, "ANI_ATTACK1,ANI_ATTACK2", Names.Effects.HitNormal, trail: true);
        yield return Set(Names.Skills.Level(Names.Skills.LooseCode), bow, "ANI_SHOT", Names.Effects.HitBow);
        yield return Set(Names.Skills.Level(Names.Skills.SlashCode), sword, "ANI_ATTACK3", Names.Effects.HitCritical, trail: true);
        yield return Set(Names.Skills.Level(Names.Skills.WhirlCode), sword, "ANI_ATTACK4", Names.Effects.HitCritical, trail: true);
        yield return Set(Names.Skills.Level(Names.Skills.LungeCode), sword, "ANI_ATTACK2", Names.Effects.HitCritical, trail: true);
        yield return Set(Names.Skills.Level(Names.Skills.SweepCode), spear, "ANI_ATTACK4", Names.Effects.HitCritical, trail: true);
        foreach (var shot in new[] { Names.Skills.ArrowCode, Names.Skills.VolleyCode })
            yield return Set(Names.Skills.Level(shot), bow, "ANI_SHOT", Names.Effects.HitBow);
        yield return Set(Names.Skills.Level(Names.Skills.GuardCode), none, "ANI_DEFENCE");
        yield return Set(Names.Skills.Level(Names.Skills.MendCode), none, "ANI_MG_SOTHER", casts: true);
        yield return Set(Names.Skills.Level(Names.Skills.HasteCode), none, "ANI_MG_SSELF", casts: true);
        yield return Set(Names.Skills.Level(Names.Skills.HawkCode), none, "ANI_MG_SSELF");
        yield return Set(Names.Skills.Level(Names.Skills.PyreCode), none, "ANI_MG_SSELF", leaves: Names.Effects.Pyre);
        yield return Set(Names.Skills.Level(Names.Skills.SnareCode), none, "ANI_MG_SSELF", leaves: Names.Models.Sack);
        yield return Set(Names.Skills.Level(Names.Skills.BondCode), none, "ANI_MG_SOTHER");
        yield return Set(Names.Skills.Level(Names.Skills.FavourCode), none, "ANI_MG_SOTHER");
        yield return Set(Names.Skills.Level(Names.Skills.BearCode), none, "ANI_MG_SSELF");
        yield return Set(Names.Skills.Level(Names.Skills.StrideCode), none, "ANI_MG_SSELF");
        yield return Set(Names.Skills.Level(Names.Skills.EmberCode), none, "ANI_MG_SOTHER", Names.Effects.HitCritical, casts: true);
        foreach (var name in ByName.Select(static each => each.Name).Concat(ItemEffectTable.Sets.Select(static each => each.Set)).Concat(Signs.Select(static each => each.Set)).Append(Burning).Append(BerserkRules.VuveMode).Append(GivesBlessing))
            yield return Set(name, none, None);
    }

    /// <summary>What the program asks for by name.</summary>
    static readonly (string Name, string Effect, string Bone)[] ByName =
    [
        (SystemEffects.LevelUp, Names.Effects.LevelUp, None), (SystemEffects.HpPotion, Names.Effects.Heal, None), (SystemEffects.Life, Names.Effects.Heal, None),
        (SystemEffects.ReturnScroll, Names.Effects.Portal, None), (SystemEffects.Knockback, Names.Effects.Dust, None), (SystemEffects.PetAppear, Names.Effects.Dust, None),
    ];

    /// <summary>Around whoever has blessed the player.</summary>
    const string GivesBlessing = "SYSTEM_SKILL_EU_ROG_STEALTHA_CHANGE_A";

    static readonly string Burning = StateLooks.DecoSet(StateLooks.Burn)!;

    /// <summary>The marks over heads: of errands, and of players.</summary>
    static readonly (string Set, string Effect)[] Signs =
    [
        (QuestNpcMarks.EffectSet(0), Names.Models.ErrandSign), (QuestNpcMarks.EffectSet(2), Names.Effects.ErrandGoing),
        (QuestNpcMarks.EffectSet(3), Names.Effects.ErrandReady), (QuestNpcMarks.EffectSet(4), Names.Effects.ErrandNew),
        (FreePvpProtocol.MarkSet(FreePvpProtocol.HelperMark)!, Names.Effects.Helper), (FreePvpProtocol.MarkSet(FreePvpProtocol.GuildWarMark)!, Names.Effects.GuildWar),
        (EffectMarkProtocol.SetOf(EffectMarkProtocol.StateMacro)!, Names.Effects.Hunting),
        .. Enumerable.Range(1, FreePvpProtocol.Teams).SelectMany(static team => new[] { FreePvpProtocol.CapeMark(team), FreePvpProtocol.JoiningMark(team) }
            .Select(mark => (FreePvpProtocol.MarkSet(mark)!, team == 1 ? Names.Models.TeamSign : Names.Effects.Team(team)))),
    ];

    static IEnumerable<string> Effects()
    {
        foreach (var blow in new[] { Names.Skills.PunchCode, Names.Skills.BiteCode, Names.Skills.CutCode, Names.Skills.ThrustCode })
            yield return Effect(blow, "SHOT", 1, "AT_DMG_POS", Names.Effects.HitHand, damage: true);
        foreach (var strike in new[] { Names.Skills.SlashCode, Names.Skills.WhirlCode, Names.Skills.LungeCode, Names.Skills.SweepCode })
        {
            yield return Effect(strike, "SHOT", 0, "AT_ONE_FOLLOW", Names.Effects.SwordFlash);
            yield return Effect(strike, "SHOT", 1, "AT_DMG_POS", Names.Effects.Hit, damage: true);
        }
        foreach (var shot in new[] { Names.Skills.LooseCode, Names.Skills.ArrowCode, Names.Skills.VolleyCode })
            yield return Effect(shot, "SHOT", 1, "AT_MOV_1TAR", Names.Effects.Arrow, damage: true, bone: Names.Bones.LeftHand, speed: 260);
        yield return Effect(Names.Skills.EmberCode, "READY", 0, "AT_ONE_FOLLOW", Names.Effects.Sparks, bone: Names.Bones.RightHand);
        yield return Effect(Names.Skills.EmberCode, "SHOT", 1, "AT_MOV_1TAR", Names.Effects.Ember, damage: true, bone: Names.Bones.RightHand, speed: 180);
        yield return Effect(Names.Skills.StrideCode, "SHOT", 0, "AT_STOP", Names.Effects.Dust);
        yield return Effect(Names.Skills.GuardCode, "SHOT", 0, "AT_ONE_FOLLOW", Names.Effects.Dust);
        yield return Effect(Names.Skills.GuardCode, "ACT_L", 0, "AT_LOOP", Names.Effects.Lantern, bone: Names.Bones.Spine);
        yield return Effect(Names.Skills.MendCode, "READY", 0, "AT_ONE_FOLLOW", Names.Effects.Sparks, bone: Names.Bones.RightHand);
        yield return Effect(Names.Skills.MendCode, "SHOT", 1, "AT_TARGET_F", Names.Effects.Heal, damage: true);
        yield return Named(Names.Skills.Level(Names.Skills.HawkCode), "ACT_L", 0, "AT_LOOP", Names.Models.Hawk, script: "SCT_MOVER");
        yield return Effect(Names.Skills.HasteCode, "SHOT", 1, "AT_ONE_FOLLOW", Names.Effects.Dust);
        yield return Effect(Names.Skills.HasteCode, "ACT_L", 0, "AT_LOOP", Names.Effects.Leaves);
        yield return Effect(Names.Skills.HasteCode, "DEACT", 0, "AT_ONE_FOLLOW", Names.Effects.Dust);
        // A light at the heart of who bears it, leaves around who gives it to himself.
        yield return Effect(Names.Skills.BondCode, "SHOT", 1, "AT_TARGET_F", Names.Effects.Heal);
        yield return Effect(Names.Skills.BondCode, "ACT_L", 0, "AT_LOOP", Names.Effects.Lantern, bone: Names.Bones.Spine);
        yield return Effect(Names.Skills.FavourCode, "ACT_L", 0, "AT_LOOP", Names.Effects.Lantern, bone: Names.Bones.Spine);
        yield return Effect(Names.Skills.BondCode, "ACT_OL", 0, "AT_LOOP", Names.Effects.Leaves);
        yield return Named(GivesBlessing, "ACT_L", 0, "AT_LOOP", Names.Effects.Sparks, bone: Names.Bones.RightHand);
        // A third taller.
        yield return Named(Names.Skills.Level(Names.Skills.BearCode), "ACT_L", 0, "AT_LOOP", Names.Effects.Dust, script: "SCT_CHAR_SCALE,1.3,600");
        yield return Effect(Names.Skills.BearCode, "DEACT", 0, "AT_ONE_FOLLOW", Names.Effects.Dust);
        yield return Named(Burning, "ACT_L", 0, "AT_LOOP", Names.Effects.Ember, bone: Names.Bones.Spine);
        yield return Named(BerserkRules.VuveMode, "ACT_S", 0, "AT_ONE_FOLLOW", Names.Effects.LevelUp);
        // Between amber and red, and a head taller.
        yield return Named(BerserkRules.VuveMode, "ACT_L", 0, "AT_LOOP", Names.Effects.Rage, script: "SCT_MAT,255,190,120,255,90,40,700,SCT_CHAR_SCALE,1.15,500");
        yield return Named(BerserkRules.VuveMode, "DEACT", 0, "AT_ONE_FOLLOW", Names.Effects.Dust);
        foreach (var (name, effect, bone) in ByName)
            yield return Named(name, "ACT_S", 0, "AT_ONE_FOLLOW", effect, bone: bone);
        foreach (var (set, effect) in ItemEffectTable.Sets)
            yield return Named(set, "ACT_S", 0, "AT_ONE_FOLLOW", effect, bone: Names.Bones.Spine);
        foreach (var (set, effect) in Signs)
            yield return Named(set, "ACT_L", 0, "AT_LOOP", effect, offset: set.Contains("QUEST", StringComparison.OrdinalIgnoreCase) ? "0,11,0" : "0,7.5,0");
    }

    static string Effect(string skill, string phase, int moment, string attach, string path, bool damage = false, string bone = None, int speed = 0) =>
        Named(Names.Skills.Level(skill), phase, moment, attach, path, damage, bone, speed);

    static string Named(
        string name, string phase, int moment, string attach, string path, bool damage = false, string bone = None, int speed = 0, string offset = "0,0,0",
        string script = None)
    {
        var file = path.LastIndexOf('\\') + 1;
        // Marks of blows lie as the weapon strikes.
        script = attach == "AT_DMG_POS" ? "SCT_RUT,-1" : script;
        return Row(EffectColumns, (0, 1), (1, name), (2, phase), (3, moment), (4, damage ? "TRUE" : "FALSE"), (6, "CHAR_BASE"),
            (7, 0), (9, 0), (10, 0), (11, 1), (12, "0,200"), (13, attach), (14, $"MOV_{(speed > 0 ? "LINE" : "NONE")},0,{speed},{speed}"),
            (15, "0,0,0"), (16, "FALSE,0,0,0"), (17, path[..file]), (18, path[file..]), (19, bone), (20, offset), (22, "0,0,0"), (24, 0), (25, script));
    }

    /// <summary>Cells that nobody sets say none.</summary>
    static string Row(int width, params ReadOnlySpan<(int Column, object Value)> values)
    {
        var cells = new string[width];
        Array.Fill(cells, None);
        foreach (var (column, value) in values)
            cells[column] = Convert.ToString(value, CultureInfo.InvariantCulture)!;
        return string.Join('\t', cells);
    }
}
