/*
 * Times the parsing of 300 made-up window layouts and measures the memory they keep. File writes
 * the texts, which Run holds in a dictionary together with one list naming the windows; the
 * registry gets them through Read, so no disk is involved and an unknown path gives null.
 */
using System.Text;
using ZyrMobile.Formats;

namespace ZyrMobile.Bench;

/// <summary>
/// The first look at the game's windows, which reads the layouts of all of them, beside a reader that only
/// splits the same lines at their commas.
/// </summary>
static class Layouts
{
    const int Windows = 300, Controls = 60;

    public static void Run()
    {
        var files = Enumerable.Range(0, Windows).ToDictionary(i => $@"resinfo\ifwindow{i}.txt", i => File(i, i => $"GDR_CONTROL{i}", i => i % 3 == 0 ? "CIFButton" : "CIFStatic"));
        files[@"resinfo\ginterface.txt"] = File(0, i => $"GDR_WINDOW{i}", i => $"CIFWindow{i}", Windows);
        byte[]? Read(string path) => files.GetValueOrDefault(path);

        var count = 0;
        Measure.Compare($"{Windows} layouts of {Controls} controls", () => count = new InterfaceRegistry(Read).Windows.Count, () =>
        {
            foreach (var file in files.Values)
                foreach (var line in Encoding.Latin1.GetString(file).Split('\n'))
                    count += line.Split(',').Length;
        });

        // Passing true collects garbage before counting, here and after parsing, so the difference
        // is what the registry keeps and not what parsing threw away. KeepAlive below stops the
        // registry from being collected before the second count.
        var before = GC.GetTotalMemory(true);
        var registry = new InterfaceRegistry(Read);
        var kept = GC.GetTotalMemory(true) - before;
        Console.WriteLine(FormattableString.Invariant($"memory of the parsed layouts: {kept / 1024} KiB for {files.Values.Sum(file => file.Length) / 1024} KiB of text"));
        GC.KeepAlive(registry);
    }

    static byte[] File(int number, Func<int, string> name, Func<int, string> kind, int rows = Controls)
    {
        var text = new StringBuilder("#section : Create\r\n");
        // Only the left edge and the numbers in the names change from row to row: row 2 of window
        // 5 starts its rectangle with 14, 5.
        for (var i = 0; i < rows; i++)
            text.Append($"[{name(i)}, {i}, {kind(i)}, 0, 0, {{{i * 7}, {number}, 76, 24}}, {{0, 0, 0, 0}}, 64, \"UIIT_STT_{i}\", 1, 1, 0, 255, 254, 251, 216, \"interface\\\\ifcommon\\\\com_button.ddj\", {{{{0, 0}}, {{1, 0}}, {{1, 1}}, {{0, 1}}}}]\r\n");
        return Encoding.ASCII.GetBytes(text.ToString());
    }
}
