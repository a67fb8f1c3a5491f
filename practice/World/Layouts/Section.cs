using System.Text;

namespace ZyrMobile.Practice.Layouts;

/// <summary>A section of a layout file, written control by control; the uppermost come first.</summary>
sealed class Section(string name)
{
    readonly StringBuilder text = new($"#section : {name}\n");

    public Section Add(string control, int id, string kind, int x, int y, int width, int height, string color, string key = "", int across = 0, string picture = "")
    {
        text.Append($"[{control}, {id}, {kind}, 0, 0, {{{x}, {y}, {width}, {height}}}, {{0, 0, 0, 0}}, 0, \"{key}\", {across}, 1, 0, {color}, \"{picture}\"]\n");
        return this;
    }

    public override string ToString() => text.ToString();
}
