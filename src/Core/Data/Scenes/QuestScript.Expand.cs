/*
 * Fills words into a line or text by replacing them in place. Script lines go through ExpandRand
 * and then ExpandParty, which leave the search and the limits to Expand and only say what takes a
 * mark's place. ExpandText stands apart from these: it looks up the keys in a scene's text and
 * then fills in the arguments.
 */
using System.Globalization;

namespace ZyrMobile.Data;

// What is filled into a line before it is read.
public sealed partial class QuestScript
{
    const int MaxPlaceHolders = 64;

    /// <summary>The text of a scene: "*" begins a key of the game's texts, and what follows a comma fills its place holders.</summary>
    public static string ExpandText(string? arg, Func<string, string?>? text)
    {
        var shown = arg ?? "";
        if (shown.StartsWith('"'))
            shown = shown[1..];
        if (shown.EndsWith('"'))
            shown = shown[..^1];
        // Commas of the game's own text begin no argument.
        var textEnd = 0;
        // A key runs to the next comma or the end. The search goes on behind the text found, so a
        // "*" in that text begins no key.
        for (int from = 0, keys = 0; keys < MaxPlaceHolders && shown.IndexOf('*', from) is >= 0 and var star; keys++)
        {
            var end = shown.IndexOf(',', star);
            if (end < 0)
                end = shown.Length;
            var found = text?.Invoke(shown[(star + 1)..end]) ?? "";
            (shown, from) = (shown[..star] + found + shown[end..], star + found.Length);
            if (keys == 0)
                textEnd = from;
        }
        for (int at = 0, looked = 0; looked < MaxPlaceHolders && shown.Length <= MaxLineLength && shown.IndexOf('%', at) is >= 0 and var holder; looked++)
        {
            var comma = shown.IndexOf(',', textEnd);
            if (comma < 0)
                break;
            at = holder + 1;
            if (at >= shown.Length || shown[at] is not ('s' or 'd'))
                continue;
            var next = shown.IndexOf(',', comma + 1);
            if (next < 0)
                next = shown.Length;
            var argument = shown[(comma + 1)..next];
            // A place holder behind the first comma is itself an argument.
            if (holder > comma)
                break;
            // With "*K,5" and the text "Kill %d, now", "Kill %d, now,5" becomes "Kill 5, now". The
            // argument used is cut out, so the next place holder takes the one behind it.
            shown = shown[..holder] + argument + shown[(holder + 2)..comma] + shown[next..];
            // The text's end moves with what was filled in, in that example from 12 to 11, to keep
            // its own commas out.
            if (textEnd > 0)
                textEnd += argument.Length - 2;
            at = 0;
        }
        return shown.Length > MaxLineLength ? shown[..MaxLineLength] : shown;
    }

    bool ExpandRand(ref string line, out string? fault) => Expand(ref line, "#rand(", "rand", out fault, text =>
    {
        var comma = text.IndexOf(',');
        var end = text.IndexOf(')');
        // Expand cuts the text at a blank, so "#rand(1, 4)" ends here as a fault.
        if (comma < 0 || end < comma)
            return ("a #rand( without its ',' and ')'", "", 0);
        var (low, high) = (Wtof(text[..comma]), Wtof(text[(comma + 1)..end]));
        var range = Math.Truncate(high - low);
        // The upper bound is left out: 1 and 4 give 1.0, 2.0 or 3.0. A range under 1 draws nothing
        // and gives the lower bound.
        if (range is >= 1 and <= uint.MaxValue)
            low += (rand(0, RandMax + 1) & RandMax) % (long)range;
        return (null, Math.Round(low, 1, MidpointRounding.AwayFromZero).ToString("F1", CultureInfo.InvariantCulture), end + 1);
    });

    bool ExpandParty(ref string line, out string? fault) => Expand(ref line, "#party(", "party", out fault, text =>
    {
        if (party is not { Count: > 0 })
            return ("#party( out of a party", "", 0);
        var end = text.IndexOf(')');
        if (end < 0)
            return ("a #party( without its ')'", "", 0);
        var member = Wtol(text[..end]);
        // A number outside the party, also a negative one, gives the last name.
        return (null, party[member >= 0 && member < party.Count ? member : party.Count - 1] ?? "", end + 1);
    });

    /// <param name="fill">Gets what follows the mark up to the next blank. Gives a fault, or what takes its place and how much that replaces.</param>
    static bool Expand(ref string line, string mark, string name, out string? fault, Func<string, (string? Fault, string Text, int Length)> fill)
    {
        fault = null;
        // Each round searches from the line's start, so a mark within a filled-in name is expanded
        // too and counts towards the limit.
        for (var count = 0; line.IndexOf(mark, StringComparison.Ordinal) is >= 0 and var at; count++)
        {
            if (count == MaxRandPerLine)
            {
                fault = $"more than {MaxRandPerLine} {mark} in a line";
                return false;
            }
            var from = at + mark.Length;
            var end = line.AsSpan(from).IndexOfAny(' ', '\t');
            (fault, var text, var length) = fill(end < 0 ? line[from..] : line.Substring(from, end));
            if (fault != null)
                return false;
            line = line[..at] + text + line[(from + length)..];
            if (line.Length <= MaxLineLength)
                continue;
            fault = $"a line longer than {MaxLineLength} characters after #{name}";
            return false;
        }
        return true;
    }
}
