/*
 * Follows a scripted scene from its text to the screen. `QuestScript` turns lines into commands
 * sorted by time, `QsRead` turns a command into typed values, and `QuestSceneRunner` hands out
 * what is due in each frame. Camera, shake and layers work out positions and colours from the time
 * that has passed. Chance is replaced by fixed functions, so every run gives the same result.
 */
namespace ZyrMobile.Tests.Core.Data;

/// <summary>Scripted scenes: what a file says, and what becomes of it in time.</summary>
public sealed class QuestSceneTests
{
    /// <summary>
    /// The random source answers 4 each time. Without a party there is nobody for #party to name.
    /// </summary>
    static QuestScript Parse(string text, IReadOnlyList<string>? party = null) => QuestScript.Parse(text.Split('\n'), static (_, _) => 4, party);

    [Fact]
    public void AFileGivesItsCommandsInTime()
    {
        // Times are seconds and may be negative, and the commands are sorted by them. 2.3 has no
        // exact binary form and the rest is cut off, hence 2299. The line after the closing
        // comment mark still counts, and #party(9) takes the last of the two members.
        var script = Parse("""
            2.3 S_End // then it is over
            0 S_SoundPlay "a b/c.WAV"
            /* all of this
            1 S_End
            */ -1 S_Start 0 INVISIBLE_PLAYER|INVISIBLE_USER
            #rand(1,4) S_CameraShake #party(9)
            """, ["Ann", "Bob"]);
        Assert.Empty(script.Errors);
        Assert.Equal([(-1000, "S_Start"), (0, "S_SoundPlay"), (2000, "S_CameraShake"), (2299, "S_End")], script.Commands.Select(static each => (each.TimeMs, each.Name)));
        Assert.Equal("a b/c.wav", QsRead.SoundPlay(script.Commands[1])!.Path);
        Assert.True(QsRead.Start(script.Commands[0]) is { ClonePlayer: false, HideUsers: true });
        Assert.Equal(["Bob"], script.Commands[2].Args);
    }

    [Fact]
    public void FaultyLinesAreNamedAndLeftOut()
    {
        var script = Parse($"1 s_end\n1\n3000000 S_End\n1 S_End #party(0)\n1 S_End #rand(1\n{new string('x', 3000)}\n1 S_End\nSS_LOOP 0 2\n1 S_End\nSS_LOOP 0 -1\n{{\n1 S_End\n}}\n");
        Assert.Equal([1, 2, 3, 4, 5, 6, 9, 12], script.Errors.Select(static each => each.Line).Order());
        // The endless block ended where a script is full.
        Assert.True(script.Commands.Count is > 2 and <= QuestScript.MaxCommands);
        // A name that leads out of the script folder gives no path at all.
        Assert.Null(QuestScript.PathOf(@"..\secret"));
        Assert.Equal(@"script\q_script\intro_1.txt", QuestScript.PathOf("Intro_1"));
    }

    [Fact]
    public void BlocksRepeatTheirLines()
    {
        // The first loop stands outside the braces and belongs to the second one's round. Both run
        // twice, with steps of 1 and 10, and #loop adds the counter to 5 seconds, so the outer 10
        // gives 15,000 ms.
        var script = Parse("SS_LOOP 0 2 1 %in\nSS_LOOP 0 2 10 %out\n{\n#loop(5,%out) S_CameraShake %in %out\n}");
        Assert.Empty(script.Errors);
        Assert.Equal(["5000:0,0", "5000:1,0", "15000:0,10", "15000:1,10"], script.Commands.Select(static each => $"{each.TimeMs}:{string.Join(',', each.Args)}"));
    }

    [Theory]
    [InlineData("*K,Tam,5", "Tam found 5 stones")]
    [InlineData("\"plain 5%\"", "plain 5%")]
    [InlineData("*unknown", "")]
    [InlineData("*Call,Tam", "Tam, hurry!")]
    public void TextsAreFilledIn(string text, string shown) =>
        Assert.Equal(shown, QuestScript.ExpandText(text, static key => key switch { "K" => "%s found %d stones", "Call" => "%s, hurry!", _ => null }));

    [Fact]
    public void CommandsSayWhatTheyDo()
    {
        // Values that are left out become 0 and false, but a written 7 and a written 0 both come
        // out as 1.
        Assert.Equal(new QsObjectEquipSetIndex("a", 9, 0, 0, false), QsRead.ObjectEquipSetIndex(Of("S_ObjectEquipSetIndex a 9")));
        Assert.Equal(new QsObjectEquipSetIndex("a", 9, 1, 1, true), QsRead.ObjectEquipSetIndex(Of("S_ObjectEquipSetIndex a 9 7 0 1")));
        Assert.Equal(new QsObjectOptionSet("a", QsObjectOptionSet.WalkSpeed, 2.5f), QsRead.ObjectOptionSet(Of("S_ObjectOptionSet a *SCR_OBJ_WALKSPEED 2.5")));
        Assert.Equal(new QsObjectAniToIndex("a", false, 1, "ANI_SKILL_41", 123), QsRead.ObjectAniToIndex(Of("S_ObjectAniToIndex a *SCR_ANI_NOBLEND 1 *ANI_SKILL_41")));
        Assert.Equal(-1, QsRead.ObjectAniToIndex(Of("S_ObjectAniToIndex a x 1 ANI_WALK"))!.AnimationType);
        Assert.Equal([0, 190, 192, 191, 0, -1], new[] { "ANI_STAND1", "ANI_ATTACK9", "ANI_ATTACK10", "ANI_SHOT", "ANI_STAND", "ANI_walk" }.Select(QsRead.AnimationType));
        // The delay turns from seconds into milliseconds. The path is made small, but the bone
        // keeps its capitals, as it is a name in the model.
        Assert.Equal(new QsDecoEftAdd("a", 1, 2, 3, true, 1, 500, "effect one.efp", "Bip01 Head"),
            QsRead.DecoEftAdd(Of("""S_DecoEftAdd a 1 2 3 1 1 0.5 "Effect One.efp" "Bip01 Head" """)));
        // The 300 has to fit into one byte: 300 - 256 = 44.
        Assert.Equal(44, QsRead.Lighting(Of("S_Lighting 5 255 0 0 0 3 300 1 1"))!.InSeconds);
        Assert.Equal("CHAR_EU_WOMAN_WITCH", QsRead.ObjectCreateIndex(Of("S_ObjectCreateIndex a 51"))!.Code);
        Assert.Null(QsRead.ObjectRelease(Of("S_ObjectRelease")));

        var helmet = false;
        Assert.Equal(["ITEM_CH_BLADE_05_A_RARE", "ITEM_CH_SHIELD_05_A_RARE", "ITEM_CH_M_LIGHT_05_CA_A"],
            QsEquip.ItemCodes(0, male: true, new("a", 41, 2, 3, true), null, ref helmet).Take(3));
        Assert.Equal([1, 2, 13, 14], new[] { 0, 8, 163, 164 }.Select(QsEquip.Degree));
    }

    [Fact]
    public void ASceneAlwaysEnds()
    {
        // The teleport ends its frame, so the sound at the same time comes one frame later. The
        // list is emptied for each frame.
        var runner = new QuestSceneRunner(Parse("0 S_CameraTeleport\n0 S_SoundPlay a\n40 S_SoundPlay b\n900 S_End"));
        List<QuestScriptCommand> due = [];
        runner.Frame(16, due);
        Assert.Equal(["S_CameraTeleport"], due.Select(static each => each.Name));
        runner.Frame(16, due);
        Assert.Equal(["S_SoundPlay"], due.Select(static each => each.Name));
        // A text may stand for a while before anything else happens; an end that comes in a quarter of an hour keeps nobody.
        Assert.False(runner.IsOver(busy: false));
        for (var ms = 0; ms < 45_000; ms += 1000)
            runner.Frame(1000, due);
        // The next command is still far away at 900 s, so a scene with nothing going on is over
        // already. Something busy holds it for now.
        Assert.Equal((false, true), (runner.IsOver(busy: true), runner.IsOver(busy: false)));
        // Far more time than the script has, so that even a busy scene can't hold the player for
        // good.
        for (var frame = 0; frame < 300; frame++)
            runner.Frame(60_000, due);
        Assert.True(runner.IsOver(busy: true));
    }

    [Fact]
    public void TheCameraFliesPastItsKeysAndThenFollows()
    {
        var camera = new QuestSceneCamera();
        // The keys come out of order and 2.004 is almost the same as 2. The camera sorts them, and
        // X stops at 200, not at 200.4.
        foreach (var time in new[] { 2f, 1, 2.004f })
            camera.Insert(new(time, 168, 97, time * 100, 0, 0, 0, 0, 0, 50));
        camera.Start();
        camera.Frame(1.5);
        // Halfway between 100 at one second and 200 at two. The region is put together from 97 and
        // 168, which are 0x61 and 0xA8.
        Assert.Equal((150f, (ushort)0x61A8, true, false), (camera.X, camera.Region, camera.Moves, camera.Follows));
        camera.Frame(10);
        camera.Release();
        Assert.Equal((200f, false, true), (camera.X, camera.Moves, camera.Follows));

        var shake = new QuestSceneShake();
        shake.Start(new(1, 50, 1000, 100));
        shake.Frame(100, static () => 0);
        Assert.Equal((0f, -0.45f), (shake.OffsetX, shake.OffsetY));
        // 100 + 900 ms is the whole length of the shake, and on reaching it the shake stops.
        shake.Frame(900, static () => 0);
        Assert.False(shake.Running);
    }

    [Fact]
    public void BarsColoursAndPicturesFollowTheirTimes()
    {
        var bars = new QsSubTitle(QsSubTitle.Comes, 1500, 80);
        Assert.Equal((40, 80, 40, 0), (QuestSceneLayers.BarHeight(bars, 750), QuestSceneLayers.BarHeight(bars, 1500),
            QuestSceneLayers.BarHeight(bars with { Mode = QsSubTitle.Goes }, 750), QuestSceneLayers.BarHeight(bars with { Mode = QsSubTitle.Goes }, 1500)));
        // Mode 0 fades from 255 to 0 in two seconds and mode 1 is its mirror, so the middle is 127
        // in one and 128 in the other. -1 means that there is nothing left to draw, which differs
        // from 0 at the exact end. Mode 2 keeps the given 9.
        Assert.Equal((255, 127, 0, -1), (Light(0, 0), Light(0, 1000), Light(0, 2000), Light(0, 2001)));
        Assert.Equal((0, 128, 255, 9), (Light(1, 0), Light(1, 1000), Light(1, 2000), Light(2, 5)));
        Assert.Equal((127, 255, -1), (QuestSceneLayers.Fade(1000, 1000, 1000, 500, false), QuestSceneLayers.Fade(0, 1000, 1000, 999, false), QuestSceneLayers.Fade(0, 1000, 1000, 2000, false)));
        // The picture grows until it fills the height: 900 / 600 = 1.5, so 800 becomes 1200, and
        // the 400 left over are split between both sides.
        Assert.Equal((200f, 0f, 1200f, 900f), QuestSceneLayers.PictureRect(new("a", 1, 1, 1, 1, 800, 600, 0, 0, 0, 0, 0, ""), 1600, 900));

        static int Light(byte mode, int at) => QuestSceneLayers.LightingAlpha(new(2, 9, 0, 0, 0, mode), at);
    }

    /// <summary>
    /// Puts time 0 in front, as a line without a time would be an error and leave no command to
    /// return.
    /// </summary>
    static QuestScriptCommand Of(string line) => Parse("0 " + line).Commands[0];
}
