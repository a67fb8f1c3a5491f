/*
 * Checks that the player's options survive being saved and loaded, byte by byte where the place in
 * the file matters. Older and damaged files are tried as well, because a wrong length or version
 * must be refused while a strange value is only put right. The rest covers the presets for the
 * picture and the small calculations behind the menus, such as frame rate, volume and brightness.
 */
namespace ZyrMobile.Tests.Core.Data;

public sealed class OptionSetTests
{
    [Fact]
    public void EveryChoiceIsInTheFile()
    {
        var set = new OptionSet
        {
            Profile = 1, CameraView = 2, MusicVolume = 7, EffectVolume = 100, EnvironmentVolume = 0, EffectOff = true, WheelMode = 1, RenderQuality = 0, FrameRate = 30,
            Language = TextLanguage.Korean, CameraSensitivity = 90, FpsLimit = 120,
        };
        // Written to the second profile, so that mixing up the two blocks would be noticed.
        set.Video[1].Values[OptionSet.ShadowSlot] = 2;
        set.Video[1].Brightness = 4;
        set.Keys[32] = 'K';
        set[OptionSet.GameIndex.CameraRotation2] = true;

        var file = set.Save();
        Assert.Equal(276, file.Length);
        Assert.Equal("ZYRP\u0003\0\0\0\u0001"u8, file.AsSpan(0, 9));
        // The first video block starts at 9 and the second at 51, each 42 bytes long, and the
        // sounds follow at 93. A key takes four bytes, so key 32 is 128 bytes after the first. The
        // frame limit is the last byte.
        Assert.Equal((2, 4, 2, 7, 1, 'K', 1, 120), (file[51 + 1], file[51 + 33], file[93], file[94], file[107], (char)file[138 + 128], file[137], file[275]));

        var read = new OptionSet();
        Assert.True(OptionSet.TryLoad(file, read));
        // Comparing the saved bytes again covers every option in the file without naming each one.
        Assert.Equal(file, read.Save());
    }

    [Fact]
    public void OlderFilesKeepTheirPlaceAndOthersChangeNothing()
    {
        var old = new OptionSet { MusicVolume = 11, Language = TextLanguage.Japan, FpsLimit = 30 }.Save();
        var read = new OptionSet();
        // Byte 4 is the version. A file of version 1 ends after 273 bytes, so the language and the
        // frame limit get their defaults although they were set before saving.
        old[4] = 1;
        Assert.True(OptionSet.TryLoad(old.AsSpan(0, 273), read));
        Assert.Equal((11, TextLanguage.English, 0), (read.MusicVolume, read.Language, read.FpsLimit));
        // Length and version must fit together: version 2 is refused both at 274 and at 276 bytes.
        // So are version 4 and an empty file.
        foreach (var (length, version) in new[] { (274, 2), (276, 2), (276, 4), (0, 1) })
        {
            old[4] = (byte)version;
            Assert.False(OptionSet.TryLoad(old.AsSpan(0, length), read));
        }

        old[4] = 3;
        // Everything after the version becomes 255. The file still loads: some values go to their
        // highest, like the sensitivity to 100, others to 0, and a key keeps its 255.
        old.AsSpan(8).Fill(0xFF);
        Assert.True(OptionSet.TryLoad(old, read));
        Assert.Equal((1, 4, 2, 0, 255u, 100, 0), (read.Profile, read.Current.Quality, read.Current.Values[1], read.MusicVolume, read.Keys[0], read.CameraSensitivity, read.FpsLimit));
    }

    [Fact]
    public void PresetsComeAndGo()
    {
        var profile = new OptionSet().Current;
        Assert.Equal([0, 1, 2, 2, 0, 1, 1, 1, 1, 1, 1, 1, 1, 2, 0, 0], profile.Values);
        (profile.Values[10], profile.UserValues[10]) = (0, 0);
        // Preset 2 overwrites the value but not the player's own copy in UserValues. Preset 4
        // brings that copy back, so the 0 returns.
        OptionSet.ApplyPreset(profile, 2);
        Assert.Equal((1, 2), (profile.Values[10], profile.Quality));
        OptionSet.ApplyPreset(profile, 4);
        Assert.Equal((0, 4), (profile.Values[10], profile.Quality));
    }

    [Fact]
    public void ChoicesMeanWhatTheySay()
    {
        Assert.Equal([30, 60, 0], OptionSet.FpsChoices(60));
        // A limit can't exceed the display, so 90 becomes 60. 45 isn't a rate on offer and gives
        // the full 120.
        Assert.Equal((60, 60, 120), (OptionSet.FrameRateFor(0, 60), OptionSet.FrameRateFor(90, 60), OptionSet.FrameRateFor(45, 120)));
        // The slider is set from the gain again, so each step from 0 to 100 must come back as
        // itself, without a rounding error.
        Assert.All(Enumerable.Range(0, 101), static volume => Assert.Equal(volume, OptionSet.VolumeOfGain(OptionSet.Gain(volume, false))));
        Assert.True(OptionSet.GammaRampIsIdentity(2) && !OptionSet.GammaRampIsIdentity(1));
        Assert.True(OptionSet.GammaRamp(0, 0.5f) < 0.3f && OptionSet.GammaRamp(4, 0.5f) > 0.75f);
        Assert.Equal([" ", "←", "A", "F12", "`", "\\", "'"], new uint[] { 0, 8, 65, 123, 192, 220, 222 }.Select(OptionSet.KeyName));
        Assert.Equal([11, 4, 5, 7, 0], Enumerable.Range(0, 5).Select(static page => OptionSet.GamePageRows(page, desktop: true).Count));
        Assert.Equal((5, 0), ( OptionSet.ChoiceCount(0), OptionSet.ChoiceCount(16)));
    }
}
