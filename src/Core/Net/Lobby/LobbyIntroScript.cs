/*
 * Reads the title scene's script into camera keys, effects, an area and an hour. Parse walks the
 * lines, and each heading switches the method that receives the lines after it. Those methods
 * split a line into tokens, check the command in the second token and pass the rest to ReadKey or
 * ReadEffect, which accept a line whole or not at all. Number is the base of all numeric reading.
 * Once all lines are read, the keys are sorted by time.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace ZyrMobile.Net;

/// <summary>An effect of the title's scene.</summary>
/// <param name="Time">Seconds into the title's flight.</param>
/// <param name="Path">The effect's file.</param>
/// <param name="X">This and the next two lie in the region.</param>
/// <param name="Angle">Degrees about the vertical axis.</param>
public readonly record struct LobbyScriptEffect(
    float Time, string Name, string Path, byte RegionX, byte RegionZ, float X, float Y, float Z, float Angle, float Scale, bool Loop);

/// <summary>What the title's scene shows: the camera's flight, the hour and effects, line by line. Wrong lines count for nothing.</summary>
public sealed partial class LobbyIntroScript
{
    public const int MaxKeys = 256, MaxEffects = 64;

    /// <summary>
    /// LeastTokens is also where the numbers end: a key and an effect both have their last one at
    /// index 11.
    /// </summary>
    const int LongestPath = 259, LeastTokens = 12;
    const float LongestTime = 3600, LargestScale = 1000, HoursPerDay = 24;
    const string AreaMark = "AREA=";

    public List<LobbyCameraKey> Keys { get; } = [];
    public List<LobbyScriptEffect> Effects { get; } = [];
    public string? Area { get; private set; }

    /// <summary>Hour of the day, or -1 when the script sets none.</summary>
    public float WorldHour { get; private set; } = -1;

    public static LobbyIntroScript Parse(string? text)
    {
        var script = new LobbyIntroScript();
        // Null before the first heading and after [END], so lines there are skipped.
        Action<string>? section = null;
        foreach (var part in (text ?? "").AsSpan().Split('\n'))
        {
            var line = text.AsSpan()[part].Trim();
            if (line.IsEmpty)
                continue;
            // Headings are compared by their beginning and without case, so text after the bracket
            // does no harm.
            if (Begins(line, "[CAMERA]"))
                section = script.ReadCameraLine;
            else if (Begins(line, "[SCRIPT]"))
                section = script.ReadScriptLine;
            else if (Begins(line, "[END]"))
                section = null;
            else
                section?.Invoke(line.ToString());
        }
        // LobbyCameraPath raises a time that is lower than the one before instead of sorting, so
        // unsorted keys would distort the flight. The sort isn't stable: keys of equal time may
        // change places.
        script.Keys.Sort(static (a, b) => a.Time.CompareTo(b.Time));
        return script;
    }

    /// <summary>The words of a line; double quotes hold spaces together.</summary>
    public static List<string> Tokens(string? line)
    {
        List<string> tokens = [];
        var token = new StringBuilder();
        var quoted = false;
        foreach (var c in line ?? "")
        {
            // Quotes only switch the mode and are dropped: a"b c"d is the one token ab cd. An
            // empty pair yields no token, so the later ones move up by one index.
            if (c == '"')
                quoted = !quoted;
            else if (quoted || c is not (' ' or '\t'))
                token.Append(c);
            else
                End();
        }
        // Takes the last word, which no space follows; an unclosed quote runs to the line's end.
        End();
        return tokens;

        void End()
        {
            if (token.Length > 0)
                tokens.Add(token.ToString());
            token.Clear();
        }
    }

    /// <summary>Reads the number that a text begins with.</summary>
    public static bool Number(string? text, out float value)
    {
        value = 0;
        // Only the start has to be a number: 12abc gives 12, and 1e gives 1. A leading space
        // fails, and so does a number too large for a float, which parses as infinity.
        return FirstNumber().Match(text ?? "") is { Success: true } number
            && float.TryParse(number.ValueSpan, NumberStyles.Float, CultureInfo.InvariantCulture, out value) && float.IsFinite(value);
    }

    public static bool Byte(string? text, out byte value)
    {
        // Whole numbers only: 12.0 passes, 12.5 and 256 don't.
        var isByte = Number(text, out var number) && number is >= byte.MinValue and <= byte.MaxValue && number == MathF.Floor(number);
        value = isByte ? (byte)number : (byte)0;
        return isByte;
    }

    public static bool ReadKey(IReadOnlyList<string>? tokens, out LobbyCameraKey key)
    {
        key = default;
        // Token 2 is the time, 3 and 4 the region, 5 to 11 the seven floats. The count is tested
        // first because Numbers indexes without checking.
        if (tokens is not { Count: >= LeastTokens } || !Numbers(tokens, 5, out var n) || !IsTime(tokens[2], out var time)
            || !Byte(tokens[3], out var x) || !Byte(tokens[4], out var z))
            return false;
        key = new(time, x, z, n[0], n[1], n[2], n[3], n[4], n[5], n[6]);
        return true;
    }

    public static bool ReadEffect(IReadOnlyList<string>? tokens, out LobbyScriptEffect effect)
    {
        effect = default;
        // Here the time is token 0 and six numbers start at token 6; the fifth is the scale, which
        // must lie above 0 and below 1000, and any sixth but 0 means loop.
        if (tokens is not { Count: >= LeastTokens } || !Numbers(tokens, 6, out var n) || !IsTime(tokens[0], out var time)
            || !Byte(tokens[4], out var x) || !Byte(tokens[5], out var z)
            || tokens[3].Length is 0 or > LongestPath || n[4] is not (> 0 and < LargestScale))
            return false;
        effect = new(time, tokens[2], tokens[3], x, z, n[0], n[1], n[2], n[3], n[4], n[5] != 0);
        return true;
    }

    void ReadCameraLine(string line)
    {
        if (Begins(line, AreaMark))
            Area = line[AreaMark.Length..].Trim();
        else if (Keys.Count < MaxKeys && Tokens(line) is [_, "S_CameraInsert", ..] tokens && ReadKey(tokens, out var key))
            Keys.Add(key);
    }

    void ReadScriptLine(string line)
    {
        // A line that fails its guard matches no case and changes nothing. The last valid hour
        // wins, and 24 is accepted as well as 0.
        switch (Tokens(line))
        {
            case [_, "S_SetWorldTime", var hour, ..] when Number(hour, out var world) && world is >= 0 and <= HoursPerDay:
                WorldHour = world;
                break;
            case [_, "S_EffectCreate", ..] tokens when Effects.Count < MaxEffects && ReadEffect(tokens, out var effect):
                Effects.Add(effect);
                break;
        }
    }

    static bool IsTime(string text, out float time) => Number(text, out time) && time is >= 0 and < LongestTime;

    static bool Numbers(IReadOnlyList<string> tokens, int from, [NotNullWhen(true)] out float[]? numbers)
    {
        // From 5 this makes seven numbers, from 6 six.
        numbers = new float[LeastTokens - from];
        for (var i = 0; i < numbers.Length; i++)
            if (!Number(tokens[from + i], out numbers[i]))
                return false;
        return true;
    }

    static bool Begins(ReadOnlySpan<char> line, string mark) => line.StartsWith(mark, StringComparison.OrdinalIgnoreCase);

    [GeneratedRegex(@"^[+-]?([0-9]+\.?[0-9]*|\.[0-9]+)([eE][+-]?[0-9]+)?")]
    private static partial Regex FirstNumber();
}
