/*
 * Checks the rules behind sounds, music and camera views against small inputs written into the
 * tests. Two tests parse table text and then query the parsed result, so a row's fate shows in
 * counts, picks and blocks. The music and camera tests drive one object through a sequence of
 * calls, where each result rests on the calls before it and the order can't be changed. The
 * remaining tests call static functions and compare plain values.
 */
namespace ZyrMobile.Tests.Core.Data;

public sealed class SoundRuleTests
{
    [Fact]
    public void ASoundRestsAfterItsTurn()
    {
        // The first row has an empty cell before its words, the second one none, the third names no file and the last one has a number and a cell to spare.
        var table = EffectSoundTable.Parse(
            "//\tcomment\n\tPLAYER\tSND_Swing1\tslash_01\tSWORD\t-\t-\t2\tPeople\\\tSwing.wav\t80\r\n" +
            "WOLF snd_death - - - - 0 beasts\\ dies.wav 0x32\nWOLF snd_help - - - - 0 - none.wav 100\nWOLF short\n" +
            "WOLF\tsnd_walk\t-\t-\t-\t-\t0\tbeasts\\\twalks.wav\t90\t\n7\tWOLF\tsnd_run\t-\t-\t-\t-\t0\tbeasts\\\truns.wav\t90\n");
        // The comment line and "WOLF short" are left out, while the row that names no file still
        // counts, which leaves swing, death, help, walk and run.
        Assert.Equal((5, 5), (table.RowCount, table.KeyCount));
        // Written in other letter case than the row, so the lookup has to ignore case.
        var key = EffectSoundTable.Key("PLAYER", "snd_swing1", "SLASH_01", "SWORD", "-", "-");
        // The swing row has 2 before its folder: after a turn the key rests for two picks, so
        // picks 0 and 3 give a sound and 1, 2 and 4 give null. The picks share the table's state
        // and must run in this order.
        Assert.Equal([true, false, false, true, false], Enumerable.Range(0, 5).Select(_ => table.Pick(key, null) != null));
        // A key can also be given as its six words joined by colons. The volume 0x32 is
        // hexadecimal for 50, and 50 of 100 gives 0.5.
        var dies = table.Pick("WOLF:snd_death:-:-:-:-", Random.Shared)!;
        Assert.Equal((@"prim\snd\beasts\dies.wav", 0.5f), (dies.File, dies.Volume));
        Assert.True(table.Has("WOLF:snd_walk:-:-:-:-") && table.Has("WOLF:snd_run:-:-:-:-"));
        // A folder of "-" leaves the key known but with nothing to play, so Has and Pick differ
        // here.
        Assert.True(table.Has("WOLF:snd_help:-:-:-:-") && table.Pick("WOLF:snd_help:-:-:-:-", null) == null);
    }

    [Fact]
    public void ZonesHaveMusicAndSoundsOfDayAndNight()
    {
        // A <3> line belongs to the <2> block above it. "lost.wav" comes before the first block
        // and the first "owl.wav" has no range with "~", so neither turns up in the lists below.
        var table = EnvSoundTable.Parse(
            "<1> Mill\r\n \"mill.ogg\" \r\n<3> \"lost.wav\" 0 ~ 0\n<2> ³·\n<3>\t\"wind.wav\"\t0 ~ 0\n<3> \"cuckoo.wav\" 10 ~ 20\n<2> 밤\n<3> \"owl.wav\" 5\n<3> \"owl.wav\" 7 ~ 7\n<1> Far\nno music\n");
        var mill = table.Zone("Mill")!;
        // "no music" has no quotes, so Far counts as a zone but its Music is null.
        Assert.Equal(("mill.ogg", null, 2), (mill.Music, table.Zone("Far")!.Music, table.Count));
        Assert.Equal([new(@"prim\snd\env\wind.wav", 0, 0), new(@"prim\snd\env\cuckoo.wav", 10, 20)], mill.Blocks[EnvSoundTable.Day]);
        Assert.Equal([new(@"prim\snd\env\owl.wav", 7, 7)], mill.Blocks[EnvSoundTable.Night]);
        // Index 1 is the cuckoo with 10 ~ 20. The upper end is excluded, so 19 is the longest wait
        // accepted.
        Assert.InRange(EnvSoundTable.NextWait(mill.Blocks[0][1], Random.Shared), 10, 19);
    }

    [Fact]
    public void TheHighestChannelIsHeard()
    {
        var channels = new MusicChannels();
        Assert.Equal("zone.ogg", channels.Track("zone.ogg"));
        Assert.True(channels.Play("king.ogg", MusicChannels.CharacterChannel));
        // False because the character channel lies above the war: what is heard stays king.ogg.
        // The war is remembered all the same and comes up once that channel stops.
        Assert.False(channels.FortressWar(true));
        Assert.Equal("king.ogg", channels.Track("zone.ogg"));
        Assert.False(channels.Stop(MusicChannels.SceneChannel));
        Assert.Equal("king.ogg", channels.Track("zone.ogg"));
        Assert.True(channels.Stop(MusicChannels.CharacterChannel));
        Assert.Equal(MusicChannels.FortressWarFile, channels.Track("zone.ogg"));

        // A scene may want silence, and another one its own track, whatever a loading screen cut short.
        Assert.True(channels.Play("", MusicChannels.SceneChannel));
        // An empty name is a track of its own that yields null, and it covers the war and the zone
        // below it.
        Assert.Null(channels.Track("zone.ogg"));
        channels.Loading();
        // The war was still on before the loading, yet the zone's music is heard: loading takes
        // off the war's music along with the scene's.
        Assert.Equal("zone.ogg", channels.Track("zone.ogg"));
        channels.Play("first.ogg", MusicChannels.SceneChannel);
        channels.Loading();
        channels.Play("second.ogg", MusicChannels.SceneChannel);
        Assert.Equal("second.ogg", channels.Track("zone.ogg"));

        // The war ended while its music was off.
        channels.Loading();
        channels.FortressWar(false);
        channels.Play("king.ogg", MusicChannels.CharacterChannel);
        channels.Stop(MusicChannels.SceneChannel);
        channels.Stop(MusicChannels.CharacterChannel);
        Assert.Equal("zone.ogg", channels.Track("zone.ogg"));
    }

    [Fact]
    public void VolumesFollowDistanceAndFade()
    {
        // Full volume up to 100, then 15 less for each unit of distance down to -3000. NaN counts
        // as too far instead of spreading into the result.
        Assert.Equal([0, -1500, -3000, -3000], new[] { 100, 200, 300, float.NaN }.Select(PcSoundMix.DistanceVolume));
        // Volumes are in hundredths of a decibel. Null means there is nothing to play, which is
        // already so at -3000.
        Assert.Equal((-1000, null, null), (PcSoundMix.PlayVolume(0, -1000, 1), PcSoundMix.PlayVolume(-3000, 0, 1), PcSoundMix.PlayVolume(0, PcSoundMix.Silent, 1)));
        Assert.Equal((0, -2000), (PcSoundMix.MasterFromSlider(100), PcSoundMix.MasterFromSlider(0)));
        Assert.True(PcSoundMix.Balance(-50) < -0.8f && PcSoundMix.Balance(1) is > 0 and < 0.05f);
        Assert.Equal((0.1f, 1), (PcSoundMix.TallFactor(400), PcSoundMix.TallFactor(200)));

        // Each step takes off 300, and 1 more on top: step 5 gives -1501. Step 10 would give
        // -3001, below the lowest volume, so the fade ends with null.
        Assert.Equal([-301, -1501, -2701, null], new[] { 1, 5, 9, 10 }.Select(static step => MusicSwitch.FadeMb(0, step)));
        // Music that can't be heard any more doesn't come back to fade.
        Assert.Null(MusicSwitch.FadeMb(PcSoundMix.Silent, 1));
        // Half the gain is 20 * log10(0.5) = -6.02 decibels, hence -602. Zero has no logarithm and
        // needs the Silent value.
        Assert.Equal((0, -602, PcSoundMix.Silent), (MusicSwitch.GainToMb(1), MusicSwitch.GainToMb(0.5f), MusicSwitch.GainToMb(0)));
    }

    [Fact]
    public void ThingsAndSkillsHaveTheirWords()
    {
        static TypeId Thing(int second, int third, int fourth) => new(0, 0, 3, second, third, fourth);
        // The last two have no word: one has an unlisted kind, the other has 1 where Thing puts 0
        // in the second number.
        Assert.Equal(["SHIELD", "GLOVES", "GREAVE", "RING", "WAND", "THIEF", "POTION", "GOLD", "", ""],
            new[] { Thing(1, 4, 2), Thing(1, 9, 4), Thing(1, 3, 6), Thing(1, 12, 3), Thing(1, 6, 15), Thing(1, 7, 2), Thing(3, 1, 3), Thing(3, 5, 0), Thing(3, 9, 1), new(0, 1, 3, 1, 4, 1) }
                .Select(SoundWords.ItemKind));
        // The number beside the thing matters for the weapon, which is RARE with 6 and wordless
        // with 1. Gold keeps its own word whatever that number is here.
        Assert.Equal(["GOLD:-:-", "ELIXIR:-:-", "RARE:-:-", "-:-:-"],
            new[] { (Thing(3, 5, 0), 2), (Thing(3, 10, 4), 0), (Thing(1, 6, 2), 6), (Thing(1, 6, 2), 1) }.Select(static each => SoundWords.DropTail(each.Item1, each.Item2)));

        // Skill 2 has no name of its own and borrows that of skill 1 through Original. Skill 3
        // points to itself, so following Original must end there instead of looping; it yields
        // "-", as does the unknown skill 9.
        Dictionary<uint, SkillInfo> skills = new() { [1] = new() { CodeName = "SLASH", GroupCode = "BLADES" }, [2] = new() { Original = 1 }, [3] = new() { Original = 3 } };
        Assert.Equal(["SLASH", "BLADES", "-", "-"], new[] { (2u, false), (2u, true), (3u, false), (9u, false) }.Select(each => SoundWords.SkillWord(skills.GetValueOrDefault, each.Item1, each.Item2)));
        Assert.Equal((SoundHandler.SkillSwing, SoundHandler.None), (SoundHandlers.Of("snd_swing_s2"), SoundHandlers.Of("SND_WALK1")));
    }

    [Fact]
    public void ARegionsCameraGivesThePlayersOwnBack()
    {
        var rule = new RegionCameraRule();
        Assert.Equal(1, rule.SetRegion(1, viewInUse: 2));
        // Region 1 holds the view at 1, so the wish for 0 is refused and 1 comes back.
        Assert.Equal((1, false), (rule.Request(0, out var accepted), accepted));
        Assert.Equal(1, rule.Commit(0, viewInUse: 1));
        // Leaving the region gives 0, the view wished for inside it, and not the 2 that was in use
        // on entering.
        Assert.Equal(0, rule.SetRegion(0, viewInUse: 1));
        // With no region holding the view, 7 is accepted but brought down to 2.
        Assert.Equal((2, true), (rule.Request(7, out accepted), accepted));
    }
}
