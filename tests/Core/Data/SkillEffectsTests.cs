using System.Text;
using ZyrMobile.Tests.Core.Files;

namespace ZyrMobile.Tests.Core.Data;

public sealed class SkillEffectsTests
{
    /// <summary>A row whose cells are empty but for the given ones.</summary>
    static string Row(int width, params (int Cell, string Text)[] cells)
    {
        var row = new string[width];
        foreach (var (cell, text) in cells)
            row[cell] = text;
        return string.Join('\t', row);
    }

    static SkillEffects Parse(string section, params string[] rows) => SkillEffects.Parse($"#section\t{section}\r\n{string.Join("\r\n", rows)}");

    static string Motions(string key, string shot = "", string group = "") => Row(20, (0, "1"), (2, key), (6, group), (9, shot), (18, "none"));
    static string Shown(string key, string phase = "SHOT", string moment = "0", string damage = "FALSE") =>
        Row(23, (1, key), (2, phase), (3, moment), (4, damage), (13, "AT_TARGET"), (14, "MOV_NONE"));

    [Theory]
    [InlineData("utf-8", SkillEffects.ClientFile), InlineData("utf-16", SkillEffects.ClientFile)]
    [InlineData("utf-16BE", SkillEffects.ResinfoFile), InlineData("latin1", SkillEffects.ResinfoFile)]
    public void FilesAreReadByTheirMarkFromEitherPlace(string encoding, string path)
    {
        using var root = new TempFolder();
        var marked = Encoding.GetEncoding(encoding);
        var text = "#section\tcharacterInfo\r\n//\r\n" + Row(10, (0, "MOB_\u00C9"), (2, " 2.5 ")) + "\r\n#section\r\n" + Row(10, (0, "MOB_2"));
        root.Write("Media/" + path.Replace('\\', '/'), [.. marked.Preamble, .. marked.GetBytes(text)]);
        using var files = GameFileSystem.Open(root.Path);
        var effects = SkillEffects.Load(files);
        Assert.Equal(("MOB_\u00C9", 2.5f), (effects.FirstCharacterCode, Assert.Single(effects.Characters).Value.Size));
    }

    [Fact]
    public void CharactersTellHowTheyTakeHits()
    {
        var characters = Parse("characterInfo",
            Row(9, (0, "SHORT")),
            Row(10, (0, "PLAIN"), (2, "x"), (8, "1,?,3"), (9, "none")),
            Row(13, (0, "Rich"), (3, "rt_dummy"), (4, "res\\ride.bsr"), (5, "0"), (9, "blood"), (10, " deffect_flash"), (11, "3, night.ogg"), (12, " -65541x"))).Characters;
        Assert.Equal(2, characters.Count);
        var plain = characters["plain"];
        Assert.Equal((1, 255, new(1, 0, 3), null), (plain.Size, plain.RideType, plain.DamagePos, plain.BloodEffect));
        var rich = characters["RICH"];
        Assert.Equal((2, "res\\ride.bsr", null, "hiteffect\\blood.efp"), (rich.RideType, rich.Ride, rich.DieModel, rich.BloodEffect));
        Assert.Equal((true, 3, "night.ogg", -5), (rich.DeadFlash, rich.EnvironmentFlags, rich.Music, rich.RangedOffset));
    }

    [Fact]
    public void RowsOfOneSkillMakeOneAnimationSet()
    {
        var effects = Parse("skillaniset2",
            Row(27, (0, "1"), (2, "Cut"), (3, "7"), (6, "sword"), (9, "ANI_SKILL_1, nothing, ani_skill_41"), (26, "0")),
            Row(25, (0, "1"), (2, "CUT"), (3, "9"), (6, "bow"), (9, string.Join(',', Enumerable.Repeat("ANI_SHOT", 12))),
                (15, "300"), (16, "255,1,2,300"), (17, "one"), (18, "wake.ddj"), (20, "a\\tail"), (23, "trap.efp"), (24, "yaw")),
            Row(20, (0, "0"), (2, "cut")));
        var set = Assert.Single(effects.AniSets["cut"]);
        Assert.Equal(("Cut", "bow", 2, 3, 9, true), (set.Group, set.AniGroup, set.Line, set.LastLine, set.Priority, set.Blood));
        Assert.Equal([26, 123, 191, 191, 191, 191, 191, 191, 191], set.Motions(SkillAniType.Shot));
        Assert.Equal(("textures\\wake.ddj", 300 - 256, true, 255, 2, 0), (set.TrailTexture, set.TrailLifeMs, set.TrailAdditive, set.TrailA, set.TrailG, set.TrailB));
        Assert.Equal(("a\\tail.efp", "trap.efp", SkillObjects.Efp, SkillWaist.Yaw), (set.ArrowTail, set.SkillObject, set.SkillObjectKind, set.Waist));
        Assert.Contains("CUT", effects.DisabledAniSets);
    }

    [Fact]
    public void EffectRowsKeepTheirBounds()
    {
        var rows = Parse("skilleffectset",
            Row(28, (1, "S"), (2, " act_l "), (3, "-1"), (11, "20"), (12, "70000,-5"), (13, "AT_MOV_1TAR"), (14, "MOV_LINE, 20000,50,30"), (15, "1.5,-9999"),
                (16, "FALSE,10"), (17, "cblack\\"), (18, "ice.EFP"), (19, "Bip01"), (24, "800"), (25, "SCT_RUT,45,SCT_SHAKECAM2"), (26, "a.wav"), (27, "a.mp3")),
            Row(23, (1, "S"), (4, "false"), (13, "AT_NEW"), (14, "MOV_NONE"), (17, "none"), (18, "WEAPON")),
            Row(23, (1, "-")), Row(22, (1, "S"))).Rows["s"];
        Assert.Equal(2, rows.Count);
        var first = rows[0];
        Assert.Equal((SkillAniType.ActL, 0, true, 8), (first.Phase, first.HitIndex, first.DamageEvent, first.CreateCount));
        Assert.Equal((60_000, -5, 10_000f, 50f, 50f), (first.FadeInMs, first.FadeOutMs, first.DelayMs, first.Speed, first.SpeedMax));
        Assert.Equal((1.5f, -3600f, false, 10f), (first.Param0, first.ArcAngleMin, first.ActOption, first.OptionAngleDeg));
        Assert.Equal(("system\\cblack\\ice.EFP", "Bip01", 80f, 2), (first.Effect, first.StartBone, first.RotateDeg, first.RotateMode));
        Assert.Equal((SkillScriptFlags.Rut | SkillScriptFlags.ShakeCam2, 45f, "a.wav", null), (first.Script, first.RutDeg, first.SoundBegin, first.SoundEnd));
        Assert.True(first.Flies && !rows[1].Flies && rows[1].Weapon && !rows[1].DamageEvent);
    }

    [Fact]
    public void ScriptWordsTakeTheirNumbers()
    {
        const string Cell = "SCT_MAT,255,0,0, 0,0,255,1500,sct_char_scale,20,0,SCT_EFFECT_SCALE,500,SCT_RUT";
        Assert.Equal(SkillScriptFlags.Mat | SkillScriptFlags.CharScale | SkillScriptFlags.EffectScale | SkillScriptFlags.Rut, SkillScriptFlags.Parse(Cell, out var rut, out var scale));
        Assert.Equal((0, 100), (rut, scale));
        SkillScriptParams.Parse(Cell, out var from, out var to, out var ms, out var charScale, out var seconds);
        Assert.Equal((0xFFFF0000, 0xFF0000FF, 1500u, 10f, 0f), (from, to, ms, charScale, seconds));
    }

    [Theory]
    [InlineData(SkillScaleMode.Monster, 2, float.NaN, 3, 6), InlineData(SkillScaleMode.Monster, 2, 5, 0, 2), InlineData(SkillScaleMode.Monster, 2, 5, float.NaN, 2)]
    [InlineData(SkillScaleMode.Character, 2, 3, 9, 3), InlineData(SkillScaleMode.Character, -1, float.NaN, 9, 1), InlineData(SkillScaleMode.None, 2, 3, 4, 1)]
    public void EffectsFollowTheSizeOfTheirBearer(byte mode, float model, float info, float own, float scale) =>
        Assert.Equal(scale, SkillScaleMode.Scale(mode, model, info, own));

    static readonly SkillEffectKey[] Skills =
    [
        new(1, 0, 0, "CUT_1", "CUT"), new(2, 0, 0, "CUT_2", "CUT"), new(3, 0, 1, "COPY", "xxx"), new(4, 0, 0, "LONE", "xxx"), new(5, 0, 0, "BARE", null),
    ];

    [Fact]
    public void TheFirstSkillOfAGroupSpeaksForAll()
    {
        var effects = SkillEffects.Parse(string.Join('\n',
            ["#section\tskillaniset2", Motions("CUT_2"), Motions("cut_1", group: "sword"), Motions("LONE"), Motions("DECO"), Row(20, (0, "0"), (2, "OFF")),
             "#section\tskilleffectset", Shown("CUT_1"), Shown("CUT_1"), Shown("DECO"), Shown("BARE"), Shown("OFF")]));
        Assert.Equal((false, 2), (effects.Indexed, effects.RowsFor("nobody", "CUT_1")!.Count));
        Assert.Null(effects.SetFor(1));

        effects.IndexSkills(Skills, groupsByName: true);
        var cut = effects.SetFor(1)!;
        Assert.Equal(("cut_1", 2), (cut.Key, cut.Rows.Count));
        Assert.Same(cut, effects.SetFor(2));
        Assert.Same(cut, effects.SetFor(3));
        Assert.Same(cut.AniSets[0], effects.AniSetFor("CUT_2", null, "bow"));
        Assert.Null(effects.RowsFor("nobody", "CUT_1"));
        Assert.Null(effects.RowsFor("BARE", null));
        Assert.True(effects.TryIdOf("deco", out var made) && made == 0xC0000000 && effects.SetFor(made)!.Rows.Count == 1);
        Assert.False(effects.TryIdOf("OFF", out _));
        Assert.True(effects.SkillObjectOf(4, out var kind, out var file) && kind == SkillObjects.None && file is null);
        Assert.False(effects.SkillObjectOf(5, out _, out _));
    }

    [Fact]
    public void GroupsMayGoByNumber()
    {
        var effects = Parse("skillaniset2", Motions("A"), Motions("C"));
        effects.IndexSkills([new(1, 7, 0, "A", null), new(2, 7, 0, "B", null), new(3, 0, 0, "C", "A")], groupsByName: false);
        Assert.Same(effects.SetFor(1), effects.SetFor(2));
        Assert.NotSame(effects.SetFor(1), effects.SetFor("C"));
    }

    [Fact]
    public void AScriptSortsRowsIntoTheirMoments()
    {
        var effects = Parse("skilleffectset",
            Shown("S"), Shown("S", moment: "2", damage: "TRUE"), Shown("S", moment: "2", damage: "TRUE"), Shown("S", moment: "32", damage: "TRUE"),
            Shown("S", "ACT_S"), Shown("S", "ACT_L"), Shown("S", "DEACT"));
        var rows = effects.Rows["S"];
        var script = effects.Script(rows);
        Assert.Same(script, effects.Script(rows));
        var shot = script.Phases[SkillAniType.Shot];
        Assert.Equal((3, true, 2, false), (shot.Length, shot[1] is null, shot[2]!.Rows.Count, shot[2]!.CarriesDamage));
        Assert.Equal((1, 3, 1, 1), (script.DamageEvents, script.HitSlots, script.ActStart.Count, script.ActLoop.Count));
        Assert.True(SkillEffects.ReturnsOnObject(rows));
        Assert.Same(SkillScript.Empty, effects.Script(null));
    }

    [Fact]
    public void TheHighestLookShowsAndOfEqualOnesTheLast()
    {
        SkillAniSet low = new() { TrailTexture = "a" }, first = new() { Priority = 3, TrailTexture = "b" }, second = new() { Priority = 3, TrailTexture = "c" };
        Assert.Same(second, SkillEffects.PickDeco([first, second, low, new() { Priority = 9 }], SkillEffects.HasTrail));
        Assert.Null(SkillEffects.PickDeco([low], SkillEffects.HasDamageEffect));
    }
}
