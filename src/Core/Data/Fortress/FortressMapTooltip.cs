using ZyrMobile.Formats;
using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>Explains the signs of fortresses on the world map.</summary>
public static class FortressMapTooltip
{
    public const uint White = 0xFFFFFFFF;

    /// <param name="link">Of the sign on the map, to the map of the fortress.</param>
    /// <param name="mapOf">Gives the map of a link.</param>
    public static List<TooltipLine> Lines(int link, Func<int, WorldMapInfo?> mapOf, FortressWorlds worlds, FortressBook? book, Func<string, string?> text)
    {
        if (mapOf(link) is not { } map)
            return [];
        var fortress = worlds.FortressOfCode(map.FortWorldId);
        var row = worlds.Row(fortress);
        var lines = new List<TooltipLine>();
        Add($"{(row?.NameStrId is { } name ? Say(name) : "")}({Say(row is { Scale: not 0 } ? "UIIT_STT_FORT_SCALE_SMALL" : "UIIT_STT_FORT_SCALE_BIG")})");
        var owner = book?.OwnerOf(fortress);
        Add($"{Say("UIIT_STT_FORT_OFFICAL_OCCUPYGUILD")} : {(string.IsNullOrEmpty(owner) ? Say("UIIT_STT_NONE") : owner)}");
        if (string.IsNullOrEmpty(owner))
            return lines;
        Add(GameTextFormat.Fill(Say("UIIT_STT_MAP_FORTRESS_GUILD_MASTER"), [book!.MasterOf(fortress)]));
        if (book.NoteOf(fortress) is { Length: > 0 } note)
            Add(note);
        return lines;

        void Add(string line) => lines.Add(new(line, White));
        string Say(string key) => text(key) ?? "";
    }
}
