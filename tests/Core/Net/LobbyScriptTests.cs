/*
 * Checks the lobby's text formats, namely the intro script, numbers and client options, and the
 * camera path flown through the script's keys. The parsers are lenient: a line that makes no sense
 * is dropped and the rest is kept, so the inputs mix good lines with bad ones.
 */
using System.Text;

namespace ZyrMobile.Tests.Core.Net;

public sealed class LobbyScriptTests
{
    const string Key = "S_CameraInsert 0 81 105 60 -15 700 0.1 3 0 30";

    [Fact]
    public void ScriptTellsOfFlightHourAndEffects()
    {
        // Lines outside a known section are ignored, and section names may be in any case. A
        // camera key's time is the number after the command, not the one before it, and the keys
        // come out sorted by it. Time 3600, region 81.5, hour 25 and an effect with a 0 before its
        // last number are dropped. A later area replaces an earlier one.
        var script = LobbyIntroScript.Parse($"""
            5 {Key}
            [camera]
            AREA = lost
            area= Meadow
            7 S_CameraInsert 2.5x 81 105 1 2 3 0 0 0 9
            5 {Key}
            5 S_CameraInsert 3600 81 105 60 -15 700 0.1 3 0 30
            5 S_CameraInsert 1 81.5 105 60 -15 700 0.1 3 0 30
            5 S_SetWorldTime 9
            [SCRIPT]
            0 S_SetWorldTime 6
            0 S_SetWorldTime 25
            1.5 S_EffectCreate "a fire" env\fire.efp 81 105 1 2 3 90 2 1
            1.5 S_EffectCreate none env\fire.efp 81 105 1 2 3 90 0 1
            [END]
            5 {Key}
            """.Replace("\n", "\r\n"));

        Assert.Equal([new LobbyCameraKey(0, 81, 105, 60, -15, 700, 0.1f, 3, 0, 30), new(2.5f, 81, 105, 1, 2, 3, 0, 0, 0, 9)], script.Keys);
        Assert.Equal([new LobbyScriptEffect(1.5f, "a fire", @"env\fire.efp", 81, 105, 1, 2, 3, 90, 2, true)], script.Effects);
        Assert.Equal(("Meadow", 6f), (script.Area, script.WorldHour));
        // An hour of -1 means that the script sets none.
        Assert.Equal((0, -1f), (LobbyIntroScript.Parse(null).Keys.Count, LobbyIntroScript.Parse("").WorldHour));

        var long1 = string.Concat(Enumerable.Repeat($"5 {Key}\n", LobbyIntroScript.MaxKeys + 1));
        Assert.Equal(LobbyIntroScript.MaxKeys, LobbyIntroScript.Parse("[CAMERA]\n" + long1).Keys.Count);
    }

    /// <summary>
    /// Reading stops at the first character that doesn't fit, so "3e" is 3. A leading blank, a sign
    /// without digits and a value too large for a float are refused.
    /// </summary>
    [Theory]
    [InlineData("12.5abc", 12.5f)]
    [InlineData("3e", 3f)]
    [InlineData("-.5e1", -5f)]
    [InlineData("1e99", null)]
    [InlineData(" 35", null)]
    [InlineData("-", null)]
    public void NumbersEndWhereTheyMakeNoSense(string text, float? number) =>
        Assert.Equal(number, LobbyIntroScript.Number(text, out var value) ? value : null);

    [Fact]
    public void OptionsComeInEitherEncoding()
    {
        // Lines without a key or an equals sign are skipped, and key=2 replaces KEY because case
        // doesn't matter. A quoted value ends at its closing quote, which drops the c, or at the
        // end of the line if there is none.
        const string text = "// Language = None\r\n=lost\r\nlost\r\nKEY = 1\r\nkey=2\r\nIntroName = \"a b\" c\r\nopen = \"to the end\r\nempty =\r\n";
        foreach (var bytes in new[] { Encoding.Latin1.GetBytes(text), [0xFF, 0xFE, .. Encoding.Unicode.GetBytes(text)] })
            Assert.Equal(
                new() { ["KEY"] = "2", ["IntroName"] = "a b", ["open"] = "to the end", ["empty"] = "" },
                LobbyClientOptions.Parse(LobbyClientOptions.Decode(bytes)));
        Assert.Empty(LobbyClientOptions.Parse(LobbyClientOptions.Decode(null)));
    }

    [Fact]
    public void CameraFliesPastItsKeys()
    {
        // The key times run 0, 5, 3, and the duration is the greatest of them.
        var path = new LobbyCameraPath([At(0, 3, 81), At(5, -3, 82), At(3, -3, 82)], shortestYaw: true);
        Assert.Equal((3, 5f, 82), (path.Count, path.Duration, path.OriginX));
        var values = new float[LobbyCameraPath.Values];
        path.Sample(-1, values);
        // A time before the start is held at the first key. Its region 81 lies one region of 1920
        // units west of the origin 82, so 10 - 1920 = -1910.
        Assert.Equal((-1910f, 3f), (values[0], values[4]));
        path.Sample(2.5f, values);
        Assert.InRange(values[0], -1910 + 900, 10);
        Assert.InRange(values[4], 3, 3.284f);
        path.Sample(5, values);
        // From yaw 3 to -3 the short way leads on past π, so the path ends at -3 + 2π = 3.2832
        // instead of turning back through 0.
        Assert.Equal((10f, 3.2832f), (values[0], MathF.Round(values[4], 4)));

        // A path without keys leaves the values untouched, so the 10 from before survives. A span
        // one value too short must be put up with, not throw.
        new LobbyCameraPath(null, false).Sample(0, values);
        path.Sample(0, values.AsSpan(1));
        Assert.Equal(10, values[0]);

        static LobbyCameraKey At(float time, float yaw, byte region) => new(time, region, 105, 10, 0, 0, 0, yaw, 0, 30);
    }
}
