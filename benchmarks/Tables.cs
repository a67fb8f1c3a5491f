/*
 * Generates about 135 MiB of game tables in a temporary folder and measures how long GameData
 * takes to load them and how much memory it uses. A first load, not timed, records through the
 * Reading hook which files are read, so that Count goes through just these. Then each round times
 * one load and one count, and the medians are printed. The generator below writes rows whose
 * values follow from their ids alone, so each run gets the same tables.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using ZyrMobile.Data;
using ZyrMobile.IO;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Bench;

/// <summary>
/// The load of all game data, beside six workers that read the same files and only count their tabs and
/// line ends with the framework's search.
/// </summary>
static class Tables
{
    const int Rounds = 5, Workers = 6, RowsPerFile = 5000;
    const long MiB = 1_048_576, Size = 135 * MiB;

    public static void Run()
    {
        var root = Directory.CreateTempSubdirectory("kestrava-tables-").FullName;
        try
        {
            var size = Generate(Path.Combine(root, "Media", RefObjectTable.TextDataDir.Replace('\\', Path.DirectorySeparatorChar)));
            var files = GameFileSystem.Open(root);
            var read = new HashSet<string>();
            files.Reading = (_, path, _) =>
            {
                // The lock lets the hook be called from several threads at once, which a HashSet
                // by itself doesn't allow.
                lock (read)
                    read.Add(path);
            };
            GameData.Load(files);
            files.Reading = null;
            // A round for practice: after it and the load above, both sides have run once before
            // anything is timed.
            Count(files, read);

            var load = new double[Rounds];
            var count = new double[Rounds];
            // Each round overwrites these, so the last one's are printed, while the times are
            // medians.
            long allocated = 0, kept = 0;
            for (var round = 0; round < Rounds; round++)
            {
                (load[round], allocated, kept) = Load(files);
                var clock = Stopwatch.StartNew();
                Count(files, read);
                count[round] = clock.Elapsed.TotalMilliseconds;
            }
            Array.Sort(load);
            Array.Sort(count);
            double ours = load[Rounds / 2], peer = count[Rounds / 2];
            Console.WriteLine($"game data load of {size / (double)MiB:0} MiB: ours {ours:0} ms, six workers counting tabs {peer:0} ms, ratio {ours / peer:0.00}");
            Console.WriteLine($"allocations of the load: ours {allocated / MiB} MiB, finished tables {kept / MiB} MiB, ratio {(double)allocated / kept:0.00}");
        }
        finally
        {
            Directory.Delete(root, recursive: true);
        }
    }

    // On its own, so that no earlier round's tables are still in reach when memory is counted.
    [MethodImpl(MethodImplOptions.NoInlining)]
    static (double Ms, long Allocated, long Kept) Load(GameFileSystem files)
    {
        // A full collection first, so that what is left of earlier work isn't in the baseline.
        var before = GC.GetTotalMemory(forceFullCollection: true);
        var allocatedBefore = GC.GetTotalAllocatedBytes(precise: true);
        var clock = Stopwatch.StartNew();
        var data = GameData.Load(files);
        // Read before memory is counted, because the forced collection below would otherwise be
        // part of the time.
        var ms = clock.Elapsed.TotalMilliseconds;
        var allocated = GC.GetTotalAllocatedBytes(precise: true) - allocatedBefore;
        var kept = GC.GetTotalMemory(forceFullCollection: true) - before;
        // Without this the tables could be collected before the line above has counted them, and
        // kept would come out far too small.
        GC.KeepAlive(data);
        return (ms, allocated, kept);
    }

    /// <summary>Shares the files out by size, so that no worker waits long for another.</summary>
    static void Count(GameFileSystem files, IEnumerable<string> paths)
    {
        // Largest first, then dealt out like cards: worker 0 takes the files 0, 6, 12 and so on,
        // worker 1 takes 1, 7, 13. So the large files end up with different workers.
        var bySize = paths.OrderByDescending(path => new FileInfo(files.LoosePath("Media", path)!).Length).ToArray();
        long total = 0;
        Parallel.For(0, Workers, worker =>
        {
            // One for each worker, used again from file to file, so that the peer allocates
            // little.
            byte[]? buffer = null;
            long found = 0;
            for (var i = worker; i < bySize.Length; i += Workers)
            {
                var length = files.ReadInto("Media", bySize[i], ref buffer, LoadReadBuffer.Grow);
                // The tables are UTF-16, two bytes to a character. Only the first length bytes are
                // this file's; the rest of the buffer may hold an earlier one's.
                var text = MemoryMarshal.Cast<byte, char>(buffer.AsSpan(0, length));
                // Each find cuts the text off behind the mark, until none is left and IndexOfAny
                // gives -1.
                for (int next; (next = text.IndexOfAny('\t', '\n')) >= 0; text = text[(next + 1)..])
                    found++;
            }
            // Workers count on their own and add up once at the end, so they don't contend for
            // total while they search.
            Interlocked.Add(ref total, found);
        });
        if (total == 0)
            throw new InvalidDataException("nothing was counted");
    }

    /// <summary>Writes tables whose sizes stand to each other as in a full game.</summary>
    static long Generate(string folder)
    {
        Directory.CreateDirectory(folder);
        long written = 0;
        // The five shares add up to 1, so together the tables come to about Size.
        Write("itemdata", 0.34, Item);
        Write("skilldata", 0.31, Skill);
        Write("textdataname", 0.19, Text);
        Write("characterdata", 0.11, Character);
        WriteSkillEffects(0.05);
        return written;

        void WriteSkillEffects(double share)
        {
            using var file = new StreamWriter(Path.Combine(folder, "skilleffect.txt"), append: false, System.Text.Encoding.Unicode);
            var size = (long)(Size * share);
            Section("skillaniset2", size / 8, SkillMotions);
            Section("skilleffectset", size * 7 / 8, SkillEffect);

            // Writes rows until the section's size is used up; the last row may go a little beyond
            // it.
            void Section(string name, long left, Func<int, string> row)
            {
                file.WriteLine($"#section\t{name}");
                for (var id = 0; left > 0; id++)
                {
                    var line = row(id);
                    file.WriteLine(line);
                    left -= line.Length * 2;
                    written += line.Length * 2;
                }
            }
        }

        // Splits a table into parts of at most RowsPerFile rows, such as itemdata_0.txt and
        // itemdata_1.txt, and then writes itemdata.txt, which holds nothing but the names of the
        // parts.
        void Write(string name, double share, Func<int, string> row)
        {
            var parts = new List<string>();
            // Goes on from part to part, so that no id comes twice in a table.
            var id = 1;
            for (long left = (long)(Size * share); left > 0;)
            {
                var part = $"{name}_{parts.Count}.txt";
                using (var file = new StreamWriter(Path.Combine(folder, part), append: false, System.Text.Encoding.Unicode))
                    for (var i = 0; i < RowsPerFile && left > 0; i++)
                    {
                        var line = row(id++) + "\r\n";
                        file.Write(line);
                        // Two bytes for each character, line end included: a line of 100
                        // characters takes 200.
                        left -= line.Length * 2;
                        written += line.Length * 2;
                    }
                parts.Add(part);
            }
            File.WriteAllLines(Path.Combine(folder, name + ".txt"), parts, System.Text.Encoding.Unicode);
        }
    }

    static string Item(int id)
    {
        var row = Object(ItemInfoRows.Columns, id, "ITEM", new(0, 0, 3, id % 3 == 0 ? 3 : 1, id % 11 + 1, id % 6 + 1))
            .Set(16, 1, 1).Set(20, 128).Set(26, id * 7).Set(30, 10, id).Set(32, 1, id % 100).Set(57, 1, 2, 0, 0, id % 12 + 1);
        // Items whose id divides by three go without stats; they also have a 3 in their type where
        // the others have a 1. The rest get eight stats of three columns each: for id 91 these are
        // 1.5, 10.25 and 1.5.
        if (id % 3 != 0)
            for (var stat = 0; stat < 8; stat++)
                row.Set(ItemInfoRows.FirstStat + stat * 3, id % 90 + 0.5, id % 90 + 9.25, 1.5);
        return row.Set(ItemInfoRows.FirstParam, id % 50, -1).Set(ItemInfoRows.FirstDesc, $"SN_ITEM_{id}_TT_DESC", "xxx", "xxx").ToString();
    }

    static string Character(int id) => Object(98, id, "MOB", new(0, 1, 1, 2, 1, 1))
        .Set(46, 16, 50, 100, 18, 4).Set(57, id % 100, -1, id * 10, id * 5).Set(71, id, id).Set(83, id, id + 1).ToString();

    /// <summary>
    /// The columns that items and characters have in common. Three ids in a row share a model and a
    /// picture, as id / 3 names both: 3, 4 and 5 all get kind_1.
    /// </summary>
    static TableRow Object(int width, int id, string kind, TypeId type) => new TableRow(width)
        .Set(1, id, $"{kind}_REGION_{id % 40}_KIND_{id:00000}", "xxx", "xxx", $"SN_{kind}_{id:00000}")
        .Set(7, 0, type.Bionic ? 1 : 0, type.T1, type.T2, type.T3, type.T4)
        .Set(52, $"{kind.ToLowerInvariant()}\\region{id % 40}\\kind_{id / 3}.bsr", $"item\\drop\\{id % 90}.bsr", $"{kind.ToLowerInvariant()}\\region{id % 40}\\kind_{id / 3}.ddj");

    static string Skill(int id)
    {
        // Twenty levels to a skill: id 45 is level 6 of skill 2, so its code is SKILL_KIND_0002_06
        // and its group SKILL_GROUP_0000.
        int level = id % 20 + 1, skill = id / 20;
        return new TableRow(118)
            .Set(1, id, skill, $"SKILL_KIND_{skill:0000}_{level:00}", $"SKILL_KIND_{skill:0000}", $"SKILL_GROUP_{skill / 3:0000}", 0, level, 1)
            .Set(14, 3000).Set(22, 1).Set(29, 1).Set(34, 257 + skill % 20, 0, level).Set(46, level * 100).Set(50, 6, 255, 0, level * 9)
            .Set(57, 0, 0, skill % 8, skill % 6, $"skill\\region{skill % 40}\\kind_{skill}.ddj", $"SN_SKILL_{skill}", $"SN_SKILL_{skill}_TT", $"SN_SKILL_{skill}_TT_DESC", "xxx")
            .Set(68, SkillParams.Code("att"), 4, 100 + level, level * 10, level * 15, SkillParams.Code("dura"), level * 1000, SkillParams.Code("hste"), level)
            .ToString();
    }

    /// <summary>
    /// The code is that of a skill's first level in Skill, so id 2 belongs to SKILL_KIND_0002_01.
    /// </summary>
    static string SkillMotions(int id) =>
        $"1\t0\tSKILL_KIND_{id:0000}_01\t1\t0\t0\tsword\tANI_READY01\tANI_WAIT01\tANI_SKILL_{id % 100 + 1}\tnone\tnone\tnone\tnone\tnone\t200\t255,90,120,200\tONE\t" +
        $"trail_{id % 40}.ddj\t0\tnone\tnone\t0\tnone\tYaw\t1\t1";

    /// <summary>
    /// Six effects in a row belong to one skill: ids 12 to 17 all name SKILL_KIND_0002_01.
    /// </summary>
    static string SkillEffect(int id) =>
        $"1\tSKILL_KIND_{id / 6:0000}_01\tSHOT\t{id % 4}\tTRUE\tnone\tCHAR_BASE\t0\t0\t0\t0\t1\t100,200\tAT_TARGET\tMOV_NONE,0,{id % 300},0\t0,0,0\tFALSE,0,0,0\t" +
        $"skill\\region{id % 40}\\\tkind_{id / 9}.efp\tBip01 R Hand\t0,{id % 9},0\tBip01 Spine1\t0,4.5,0\t0\t0\tSCT_SHAKECAM1\tnone\tnone";

    static string Text(int id)
    {
        var row = new TableRow(16).Set(1, $"SN_ITEM_{id:00000}_TT_DESC");
        // Fourteen languages, of which 3 and 4 have a bare 0 in place of a text.
        for (var language = 2; language < 16; language++)
            row.Set(language, language is 3 or 4 ? "0" : $"Text {id} of language {language}, as long as names are");
        return row.ToString();
    }
}
