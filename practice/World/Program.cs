using System.Diagnostics;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Art;

return args switch
{
    ["files", var folder] => WriteFiles(folder),
    ["sheet", var path, .. var rest] => DrawSheet(path, rest),
    _ => Usage(),
};

static int WriteFiles(string folder)
{
    var clock = Stopwatch.StartNew();
    var written = PracticeFolder.Make(folder);
    var bytes = new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories).Sum(static file => file.Length);
    Console.WriteLine($"{folder}: {(written ? "written" : "up to date")}, {bytes / 1048576.0:0.0} MiB, {clock.Elapsed.TotalSeconds:0.0} s");
    return 0;
}

static int DrawSheet(string path, string[] rest)
{
    var cell = rest.Length > 1 && int.TryParse(rest[1], out var size) ? Math.Clamp(size, 32, 2000) : 200;
    Png.Save(path, Sheet.Draw(ArtWriter.Make(), rest.FirstOrDefault() ?? "", cell));
    return 0;
}

static int Usage()
{
    Console.WriteLine("""
        PracticeWorld files DIR                  write the practice game folder
        PracticeWorld sheet OUT.png [NAME [SIZE]]  draw its models and their motions, all or those of a name
        """);
    return 1;
}
