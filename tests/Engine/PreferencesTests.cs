using ZyrMobile.Engine;

namespace ZyrMobile.Tests.Engine;

public sealed class PreferencesTests : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("preferences");

    string File => Path.Combine(folder.FullName, "preferences.json");

    public void Dispose() => folder.Delete(recursive: true);

    [Fact]
    public void ValuesComeBackWithTheirTypes()
    {
        var first = new Preferences(File);
        first.Set("name", "Żółw \"한\"");
        first.Set("count", int.MinValue);
        first.Set("volume", 0.8f);
        first.Set("gone", 1);
        first.Delete("gone");
        first.Save();

        var second = new Preferences(File);
        Assert.Equal("Żółw \"한\"", second.Get("name", ""));
        Assert.Equal(int.MinValue, second.Get("count", 0));
        Assert.Equal(0.8f, second.Get("volume", 0f));
        Assert.False(second.Has("gone"));
        Assert.Equal(7, second.Get("name", 7));
        Assert.Equal("none", second.Get("count", "none"));
    }

    [Fact]
    public void TwoRunningCopiesKeepEachOthersValues()
    {
        var (one, other) = (new Preferences(File), new Preferences(File));
        Assert.False(one.Has("a") || other.Has("b"));
        one.Set("a", 1);
        other.Set("b", 2);
        one.Save();
        other.Save();
        Assert.Equal((1, 2), (new Preferences(File).Get("a", 0), new Preferences(File).Get("b", 0)));
    }

    [Fact]
    public void WhatAnotherCopyHasSavedIsInUseThereAloneUntilItIsAskedFor()
    {
        var (one, other) = (new Preferences(File), new Preferences(File));
        one.Set("volume", 1);
        one.Save();
        other.Set("volume", 0);
        other.Save();
        one.Set("other", 1);
        one.Save();
        Assert.Equal(1, one.Get("volume", 2));
        one.Refresh("volume");
        Assert.Equal(0, one.Get("volume", 2));
    }

    [Theory]
    [InlineData("{\"a\": 1, \"b")]
    [InlineData("")]
    [InlineData("[1]")]
    public void DamageIsSetAsideAndTheLastGoodFileReturns(string damage)
    {
        var preferences = new Preferences(File);
        preferences.Set("a", 1);
        preferences.Save();
        preferences.Set("b", 2);
        preferences.Save();
        System.IO.File.WriteAllText(File, damage);

        var next = new Preferences(File);
        Assert.Equal(1, next.Get("a", 0));
        next.Set("c", 3);
        next.Save();
        Assert.Equal((1, 3), (new Preferences(File).Get("a", 0), new Preferences(File).Get("c", 0)));
        Assert.Equal(damage, System.IO.File.ReadAllText(Assert.Single(folder.GetFiles("*damaged*")).FullName));
    }

    [Fact]
    public void WhatOthersWroteIsKeptOrHarmless()
    {
        // With an editor's byte order mark, a number beyond all measure and what another version may keep.
        System.IO.File.WriteAllText(File, "{\"a\": 1, \"endless\": 1e999, \"later\": [true, {\"x\": 2}]}", System.Text.Encoding.UTF8);
        var preferences = new Preferences(File);
        Assert.Equal((1, 5), (preferences.Get("a", 0), preferences.Get("endless", 5)));
        preferences.Set("b", 2);
        preferences.Save();
        Assert.Contains("\"later\":[true,{\"x\":2}]", System.IO.File.ReadAllText(File).ReplaceLineEndings("").Replace(" ", ""));
    }

    [Fact]
    public void AFailedSaveIsToldAndKeepsTheFile()
    {
        var preferences = new Preferences(File);
        preferences.Set("a", 1);
        preferences.Save();
        using (System.IO.File.Open(File + ".next", FileMode.Create, FileAccess.Write, FileShare.None))
        {
            preferences.Set("a", 2);
            Assert.False(preferences.Save());
        }
        Assert.Equal(1, new Preferences(File).Get("a", 0));
        Assert.True(preferences.Save());
        Assert.Equal(2, new Preferences(File).Get("a", 0));
    }

    [Fact]
    public void AFileThatCanNeverBeReplacedHoldsUpThePictureOnlyOnce()
    {
        Directory.CreateDirectory(File);
        var preferences = new Preferences(File);
        var started = Clock.Ticks;
        for (var i = 0; i < 20; i++)
        {
            preferences.Set("a", i);
            Assert.False(preferences.Save());
        }
        Assert.InRange(System.Diagnostics.Stopwatch.GetElapsedTime(started).TotalSeconds, 0, 5);
    }

    [Fact]
    public void CopiesThatSaveAtTheSameMomentLoseNothing()
    {
        const int copies = 4, saves = 50;
        Parallel.For(0, copies, new ParallelOptions { MaxDegreeOfParallelism = copies }, copy =>
        {
            var preferences = new Preferences(File);
            for (var i = 1; i <= saves; i++)
            {
                preferences.Set($"copy {copy}", i);
                Assert.True(preferences.Save());
            }
        });
        var kept = new Preferences(File);
        Assert.Equal(Enumerable.Repeat(saves, copies), Enumerable.Range(0, copies).Select(copy => kept.Get($"copy {copy}", 0)));
        Assert.Empty(folder.GetFiles("*damaged*"));
    }
}
