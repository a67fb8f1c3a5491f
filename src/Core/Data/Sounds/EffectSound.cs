/*
 * Reads tab-separated rows into sound records, in the order of the lines; comment lines, short
 * rows and rows with a blank second cell are left out.
 */
using System.Globalization;

namespace ZyrMobile.Data;

/// <summary>One sound of the game data: the words it is known by, its file and volume (1 is full).</summary>
public sealed record EffectSound(
    string? Object, string Handle, string? Skill, string? Event1, string? Event2, string? Event3, string File, float Volume)
{
    public static List<EffectSound> Parse(string? text)
    {
        var sounds = new List<EffectSound>();
        foreach (var line in text?.Split('\n') ?? [])
        {
            var cells = line.TrimEnd('\r').Split('\t');
            // Cell 10, the volume, is read below, so a row needs eleven cells. A "-" in cell 1
            // passes and gives a null Object.
            if (cells.Length < 11 || cells[0].StartsWith("//") || cells[1].Trim() == "")
                continue;
            // A percentage: "80" becomes 0.8 and unreadable text 1, while numbers beyond 100
            // aren't clamped.
            var volume = float.TryParse(cells[10], NumberStyles.Float, CultureInfo.InvariantCulture, out var percent) ? percent / 100 : 1;
            sounds.Add(new(Word(cells[1]), Word(cells[2]) ?? "", Word(cells[3]), Word(cells[4]), Word(cells[5]), Word(cells[6]),
                cells[8].Trim() + cells[9].Trim(), volume));
        }
        return sounds;
    }

    static string? Word(string cell) => cell.Trim() is var word && word is "" or "-" ? null : cell.Trim();
}
