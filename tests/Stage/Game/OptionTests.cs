using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Tests.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class OptionTests : IDisposable
{
    readonly ModelStage stage = new();

    public OptionTests() => Forget();

    public void Dispose()
    {
        Forget();
        ZyrOptions.Apply();
        stage.Dispose();
    }

    [Fact]
    public void WhatWasConfirmedIsInForceAndComesBack()
    {
        ZyrOptions.SetGame(OptionSet.GameIndex.HideObject, true);
        var edited = new OptionSet { MusicVolume = 100, EffectOff = true, CameraView = 2, RenderQuality = 0 };
        edited.Current.Values[OptionSet.DynamicAnimationSlot] = edited.Current.Values[OptionSet.LightEffectSlot] = 0;
        var heard = 0;
        Action fails = static () => throw new InvalidOperationException("for a test"), counts = () => heard++;
        ZyrOptions.Changed += fails;
        ZyrOptions.Changed += counts;
        ZyrOptions.Commit(edited);
        ZyrOptions.Changed -= fails;
        ZyrOptions.Changed -= counts;

        Assert.False(ZyrCloth.On || ZyrEffectProbes.On);
        Assert.Equal((1, 1, 0, 2), (heard, ZyrAudio.MusicVolume, ZyrAudio.SoundVolume, ZyrOptions.CameraView));
        ZyrOptions.Load();
        Assert.Equal((100, true, 0), (ZyrOptions.Current.MusicVolume, ZyrOptions.Current.EffectOff, ZyrOptions.Current.RenderQuality));
        Assert.True(ZyrOptions.Get(OptionSet.GameIndex.HideObject));

        // The region decides, and gives back what was chosen meanwhile.
        ZyrOptions.SetRegionCamera(1);
        edited.CameraView = 0;
        ZyrOptions.Commit(edited);
        Assert.Equal(1, ZyrOptions.CameraView);
        Assert.False(ZyrOptions.SetViewInUse(2));
        ZyrOptions.SetRegionCamera(0);
        Assert.Equal(0, ZyrOptions.CameraView);
    }

    [Fact]
    public void TheSmallWindowStandsInForTheOptionWindow()
    {
        ZyrOptions.Current.MusicVolume = 25;
        ZyrOptions.Current.MusicOff = true;
        ZyrOptions.Current.EffectVolume = 25;
        var window = new ZyrSettingsWindow((UiRect)ZyrUi.CreateCanvas("UI").Transform);
        window.Toggle();
        Assert.True(window.IsOpen);

        // The ends of a slider lead from ten to ten, and its lower end is silence.
        Tap("Sound", "Next");
        Assert.Equal((40, 0.4f), (ZyrOptions.Current.EffectVolume, ZyrAudio.SoundVolume));
        Tap("Music", "Next");
        Assert.Equal((10, false), (ZyrOptions.Current.MusicVolume, ZyrOptions.Current.MusicOff));
        Tap("Music", "Prev");
        Assert.Equal(0, ZyrAudio.MusicVolume);

        ZyrSettings.Quality = 0;
        Tap("Graphics", "Prev");
        Assert.Equal(2, ZyrSettings.Quality);
        window.Toggle();
        Assert.False(window.IsOpen);
        ZyrOptions.Load();
        Assert.Equal((40, true), (ZyrOptions.Current.EffectVolume, ZyrOptions.Current.MusicOff));

        // The topmost button at that end of the row.
        void Tap(string row, string end)
        {
            var buttons = new List<Button>();
            window.Root.Owner.CollectBelow(buttons);
            buttons.Last(button => button.Owner.Name == end && button.Transform.Parent!.Parent!.Owner.Name == row).Tap(new());
        }
    }

    [Fact]
    public void AFileOfALaterVersionIsKept()
    {
        var later = new byte[300];
        Directory.CreateDirectory(Path.GetDirectoryName(ZyrOptions.FilePath)!);
        File.WriteAllBytes(ZyrOptions.FilePath, later);
        ZyrOptions.Load();
        ZyrOptions.Save();
        Assert.Equal(later, File.ReadAllBytes(Assert.Single(Directory.GetFiles(Path.GetDirectoryName(ZyrOptions.FilePath)!, "*.damaged-*"))));
        Assert.Contains("is not a saved option set", Assert.Single(stage.Warnings));
    }

    [Fact]
    public void AFileThatWasLockedForAMomentLosesNothing()
    {
        ZyrOptions.Current.Keys[0] = 'K';
        ZyrOptions.Save();
        using (new FileStream(ZyrOptions.FilePath, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            ZyrOptions.Load();
            Assert.Equal('C', ZyrOptions.Current.Keys[0]);
            ZyrOptions.SetGame(OptionSet.GameIndex.Whisper, false);
            Assert.False(ZyrOptions.Save());
        }
        ZyrOptions.SetGame(OptionSet.GameIndex.OwnName, false);
        ZyrOptions.Load();
        Assert.Equal('K', ZyrOptions.Current.Keys[0]);
        Assert.False(ZyrOptions.Get(OptionSet.GameIndex.Whisper) || ZyrOptions.Get(OptionSet.GameIndex.OwnName));
    }

    [Fact]
    public void TwoWindowsOfTheGameKeepEachOthersChoices()
    {
        ZyrOptions.Save();
        var other = new OptionSet();
        Assert.True(OptionSet.TryLoad(File.ReadAllBytes(ZyrOptions.FilePath), other));
        other.Keys[0] = 'K';
        File.WriteAllBytes(ZyrOptions.FilePath, other.Save());
        for (var i = 0; i < 2; i++)
        {
            ZyrOptions.SetGame(OptionSet.GameIndex.Whisper, i == 1);
            Assert.True(ZyrOptions.Save());
            Assert.Equal('C', ZyrOptions.Current.Keys[0]);
        }
        ZyrOptions.SetGame(OptionSet.GameIndex.OwnName, false);
        ZyrOptions.Load();
        Assert.Equal(('K', true, false), (ZyrOptions.Current.Keys[0], ZyrOptions.Get(OptionSet.GameIndex.Whisper), ZyrOptions.Get(OptionSet.GameIndex.OwnName)));
    }

    static void Forget()
    {
        if (Directory.Exists(Path.GetDirectoryName(ZyrOptions.FilePath)))
            Directory.Delete(Path.GetDirectoryName(ZyrOptions.FilePath)!, recursive: true);
        ZyrOptions.Load();
    }
}
