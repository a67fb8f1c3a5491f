/*
 * Drives WeatherDrops with fixed frame times and checks how many drops, rings, thunders and
 * flashes come of it. The other tests cover which weather wins and how it colours the sky.
 * WeatherDrops keeps its state in the object, while WeatherEvents and FixedSky keep theirs in
 * static members, so their tests end with a Reset and must not run beside others that use them.
 */
using System.Numerics;
using ZyrMobile.Effects;

namespace ZyrMobile.Tests.Core.Effects;

public sealed class WeatherTests
{
    /// <summary>
    /// Rain brings two drops a second for each point of intensity and snow half a drop; type 4
    /// brings none.
    /// </summary>
    [Theory]
    [InlineData(WeatherDrops.TypeRain, 100, 200)]
    [InlineData(WeatherDrops.TypeSnow, 20, 10)]
    [InlineData(4, 50, 0)]
    public void DropsFallAsOftenAsTheWeatherSays(byte type, int intensity, int aSecond)
    {
        var drops = new WeatherDrops(1) { ThunderOff = true };
        drops.Set(type, intensity);
        // The weather comes up within five seconds.
        for (var i = 0; i < 320; i++)
            drops.Tick(1 / 60f, default, null, false, null);
        // Clear takes the drops away but leaves the weather at full strength, so the next 60
        // frames count one second of births.
        drops.Clear();
        for (var i = 0; i < 60; i++)
            drops.Tick(1 / 60f, default, null, false, null);
        Assert.InRange(drops.Count, aSecond - 1, aSecond + 1);
    }

    /// <summary>
    /// At 360 frames a second a frame lasts 2.78 ms. Were the fraction cut off in each, the clock
    /// would lose over a quarter of the hour, far beyond the 10 ms allowed.
    /// </summary>
    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(360)]
    public void WeatherIsTheSameOnAnyScreen(int framesPerSecond)
    {
        const int hour = 3600;
        var drops = new WeatherDrops(1);
        drops.Set(WeatherDrops.TypeRain, 0);
        var thunders = 0;
        for (var i = 0; i < hour * framesPerSecond; i++)
        {
            drops.Tick(1f / framesPerSecond, default, null, false, null);
            // ThunderThisFrame holds the number of the sound, 0 included, and is negative in a
            // quiet frame.
            thunders += drops.ThunderThisFrame >= 0 ? 1 : 0;
        }
        Assert.InRange(drops.NowMs, hour * 1000 - 10, hour * 1000 + 10);
        Assert.InRange(thunders, 45, 100);
    }

    [Fact]
    public void RainEndsInRingsOnWater()
    {
        var drops = new WeatherDrops(7);
        for (var i = 0; i < 400; i++)
            drops.Tick(1 / 60f, default, static (_, _) => 40, forced: true, null);
        // Must come first, because Assert.All is content with an empty list.
        Assert.NotEqual(0, drops.RippleCount);
        // The rings lie half a unit above the water at 40.
        Assert.All(drops.Ripples.ToArray(), static ripple => Assert.Equal(40.5f, ripple.Position.Y));
        Assert.All(drops.Drops.ToArray(), static drop => Assert.InRange(drop.Position.Y, 40, 150));
        WeatherDrops.RippleLook(600, out var scale, out var alpha);
        Assert.Equal((2f, (byte)129), (scale, alpha));
    }

    [Theory]
    [InlineData(0, 2, 0.5f)]
    [InlineData(1, 1, 1.05f)]
    [InlineData(2, 2, 0.25f)]
    public void ThunderFlashes(int sound, int flashes, float first)
    {
        var drops = new WeatherDrops(1);
        drops.Thunder(sound);
        Assert.Equal(sound, drops.ThunderThisFrame);
        var seen = 0;
        for (var (ms, wasDark) = (0, true); ms < 2000; ms += 10)
        {
            drops.Tick(0.01f, default, null, false, null);
            var isDark = drops.Fade.Color.W < 1;
            // A flash is the moment W climbs back to 1. The count goes up only then, and only the
            // first flash is held to its time: 0.25 s must come before 300 ms.
            if (wasDark && !isDark && seen++ == 0)
                Assert.True(ms < first * 1000 + 50);
            wasDark = isDark;
        }
        Assert.Equal(flashes, seen);
        Assert.True(drops.Fade.Done);
    }

    [Fact]
    public void TheSnowEventGoesBeforeTheServersWeather()
    {
        WeatherEvents.Reset();
        Assert.True(WeatherEvents.State(WeatherEvents.SnowEvent, 1, out var type, out var intensity));
        Assert.Equal((WeatherDrops.TypeSnow, 20), (type, intensity));
        // The server's weather is stored while the event runs, but the event's is still given out.
        // Ending the event brings the stored rain of 50 to light.
        WeatherEvents.Packet(WeatherDrops.TypeRain, 50, out type, out intensity);
        Assert.Equal((WeatherDrops.TypeSnow, 20), (type, intensity));
        Assert.False(WeatherEvents.State(9, 0, out _, out _));
        Assert.True(WeatherEvents.State(WeatherEvents.SnowEvent, 0, out type, out intensity));
        Assert.Equal((WeatherDrops.TypeRain, 50), (type, intensity));
        WeatherEvents.Reset();
    }

    [Fact]
    public void RainGreysTheSky()
    {
        var light = new SkyLight { SkyTop = new(0.25f, 0.5f, 0.75f), Fog = new(0.5f, 0.25f, 0.75f), Diffuse = new(1, 0.5f, 0.1f), Cloud = 1, FogStart = 0.4f };
        Assert.False(WeatherSky.Apply(WeatherDrops.TypeClear, ref light));
        Assert.True(WeatherSky.Apply(WeatherDrops.TypeRain, ref light));
        // Each colour becomes the mean of its three parts, here 0.5. The clouds go and the fog
        // starts at half its distance.
        Assert.Equal((new(0.5f), new(0.5f), 0f, 0.2f), (light.SkyTop, light.SunSky, light.Cloud, light.FogStart));
        // The light loses 0.2 in each part and stops at 0, as 0.1 does.
        Assert.True(Vector3.Distance(new(0.8f, 0.3f, 0), light.Diffuse) < 1e-6f);
    }

    [Fact]
    public void TheSkyStaysFixedUntilTheLastCreatureHasGone()
    {
        var light = new SkyLight { Gradient = 2 };
        Assert.False(FixedSky.Apply(ref light));
        // Two creatures with the flag are counted and the one with music alone is not, so one is
        // still there after the first has left.
        FixedSky.Made(FixedSky.FlagFixedSky);
        FixedSky.Made(FixedSky.FlagFixedSky | FixedSky.FlagMusic);
        FixedSky.Made(FixedSky.FlagMusic);
        FixedSky.Left(FixedSky.FlagFixedSky);
        Assert.True(FixedSky.Apply(ref light));
        Assert.Equal((1f, -0.2f), (light.Gradient, light.FogStart));

        // The server's wish stands apart from them.
        Assert.True(FixedSky.SetOption(1));
        FixedSky.Left(FixedSky.FlagFixedSky);
        // 2 is no known option: the answer is false, and the wish set by 1 stays on.
        Assert.False(FixedSky.SetOption(2));
        Assert.True(FixedSky.On);
        FixedSky.Reset();
        Assert.False(FixedSky.On);
    }
}
