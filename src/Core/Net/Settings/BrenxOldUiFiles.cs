using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Windows that a server may want in an older look. The program carries the files of each.</summary>
public enum OldUiSwitch { Alchemy = 0, Guild = 2, WorldMap = 3 }

/// <param name="Path">In the Media archive.</param>
public readonly record struct OldUiFile(string Path, OldUiSwitch Switch);

/// <summary>
/// Which interface files come from the program in place of the game's. A window's state is fixed for the whole run by
/// the first question for it, so that its old and new files never mix. Any thread may ask.
/// </summary>
public static class BrenxOldUiFiles
{
    public const string ResourceFolder = "ZyrDll/OldUi/";
    public const int SwitchCount = 4;

    const int LongestPath = 259;

    public static readonly IReadOnlyList<OldUiFile> Files =
    [
        .. Of(OldUiSwitch.Alchemy,
            @"icon\alchemy_slot_nothing.ddj", @"interface\alchemy\alcm_button_01_disable.ddj", @"interface\alchemy\alcm_menu_button.ddj",
            @"interface\alchemy\alcm_menu_button1.ddj", @"interface\alchemy\alcm_menu_button1_focus.ddj",
            @"interface\alchemy\alcm_menu_button1_press.ddj", @"interface\alchemy\alcm_menu_button2.ddj",
            @"interface\alchemy\alcm_menu_button2_focus.ddj", @"interface\alchemy\alcm_menu_button2_press.ddj",
            @"interface\alchemy\alcm_menu_button3.ddj", @"interface\alchemy\alcm_menu_button3_focus.ddj",
            @"interface\alchemy\alcm_menu_button3_press.ddj", @"interface\alchemy\alcm_slot_open.ddj", @"interface\alchemy\alcm_tab_off.ddj",
            @"interface\alchemy\alcm_tab_on.ddj", @"interface\alchemy\alcm_tabbutton1_off.ddj", @"interface\alchemy\alcm_tabbutton1_on.ddj",
            @"interface\alchemy\alcm_tabbutton2_off.ddj", @"interface\alchemy\alcm_tabbutton2_on.ddj", @"interface\alchemy\alcm_tabbutton3_off.ddj",
            @"interface\alchemy\alcm_tabbutton3_on.ddj", @"interface\alchemy\alcm_tabbutton4_off.ddj", @"interface\alchemy\alcm_tabbutton4_on.ddj",
            @"interface\alchemy\alcm_window_1.ddj", @"interface\alchemy\alcm_window_2.ddj", @"interface\alchemy\alcm_window_experiment.ddj",
            @"interface\alchemy\alcm_window_experiment01.ddj", @"interface\alchemy\alcm_window_experiment02.ddj",
            @"interface\alchemy\alcm_window_new.ddj", @"interface\alchemy\alcm_window_new2.ddj", @"interface\alchemy\alcm_window_quick mastery.ddj",
            @"interface\frame\mframe_alc_right_up.ddj", @"res_ui\nifenchantwnd.2dt"),
        .. Of(OldUiSwitch.Guild,
            @"interface\guild\gil_bar01.ddj", @"interface\guild\gil_windo01.ddj", @"interface\guild\gil_windo02.ddj",
            @"interface\guild\gil_windo02_off.ddj", @"interface\guild\gil_windo02_on.ddj", @"res_ui\cumunity_cut.2dt", @"res_ui\cumunity_friend.2dt",
            @"res_ui\cumunity_note.2dt", @"res_ui\guild.2dt", @"res_ui\guild_r.2dt", @"res_ui\guild_w.2dt"),
        .. Of(OldUiSwitch.WorldMap, @"res_ui\worldmapguide.2dt"),
    ];

    static readonly Dictionary<string, int> byPath = Files.Select(static (file, index) => (file.Path, index)).ToDictionary(StringComparer.OrdinalIgnoreCase);
    static readonly Lock gate = new();
    static readonly bool[] wanted = new bool[SwitchCount];
    static readonly bool?[] settled = new bool?[SwitchCount];

    /// <summary>The setting that switches a window's old look on.</summary>
    public static string? RowOf(OldUiSwitch window) => window switch
    {
        OldUiSwitch.Alchemy => "CLIENT_OLD_ALCHEMY_WINDOW",
        OldUiSwitch.Guild => "CLIENT_OLD_GUILD_WINDOW",
        OldUiSwitch.WorldMap => "CLIENT_OLD_WORLDMAP_WINDOW",
        _ => null,
    };

    /// <summary>Takes over what the server wants; what its settings leave out stays.</summary>
    /// <param name="ships">Whether the program has a resource. A window that lacks one keeps its new look.</param>
    /// <returns>The windows whose old look is wanted and missing.</returns>
    public static IReadOnlyList<OldUiSwitch> Decide(ClientSettings? settings, Func<string, bool> ships)
    {
        List<OldUiSwitch> missing = [];
        foreach (var window in Enum.GetValues<OldUiSwitch>())
        {
            if (!BrenxWorldSwitches.Row(settings, RowOf(window), out var on))
                continue;
            if (on && !Enumerable.Range(0, Files.Count).All(index => Files[index].Switch != window || ships(ResourceName(index)!)))
            {
                missing.Add(window);
                on = false;
            }
            lock (gate)
                wanted[(int)window] = on;
        }
        return missing;
    }

    public static bool IsOn(OldUiSwitch window)
    {
        if ((uint)window >= SwitchCount)
            return false;
        lock (gate)
            return settled[(int)window] ??= wanted[(int)window];
    }

    /// <summary>Place of a path in the list; -1 for all others.</summary>
    public static int Find(string? mediaPath)
    {
        if (mediaPath is not { Length: > 0 and <= LongestPath })
            return -1;
        var path = mediaPath.Replace('/', '\\');
        while (path.StartsWith(@".\", StringComparison.Ordinal))
            path = path[2..];
        return byPath.GetValueOrDefault(path.TrimStart('\\'), -1);
    }

    /// <summary>The same, but only while the window has its old look.</summary>
    public static int Served(string? mediaPath) => Find(mediaPath) is >= 0 and var index && IsOn(Files[index].Switch) ? index : -1;

    /// <summary>The program's resource with a file's old version.</summary>
    public static string? ResourceName(int index) => (uint)index < (uint)Files.Count ? ResourceFolder + Files[index].Path.Replace('\\', '/') : null;

    static IEnumerable<OldUiFile> Of(OldUiSwitch window, params string[] paths) => paths.Select(path => new OldUiFile(path, window));
}
