using System.Diagnostics;
using ZyrMobile.IO;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Art;
using ZyrMobile.Practice.Files;
using ZyrMobile.Practice.InterfaceArt;
using ZyrMobile.Practice.Land;
using ZyrMobile.Practice.Sounds;

return args switch
{
    ["files", var folder] => WriteFiles(folder),
    ["sheet", var path, .. var rest] => DrawSheet(path, rest),
    ["effects", var path, .. var rest] => DrawEffects(path, rest),
    ["land", var path] => DrawLand(path),
    ["cursors", var folder] => DrawCursors(folder),
    ["interface", var path, .. var rest] => DrawInterface(path, rest),
    ["own", var folder] => DrawOwn(folder),
    ["icon", var folder] => DrawIcon(folder),
    ["music", var folder] => Compose(folder),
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
    var cell = rest.Length > 1 && int.TryParse(rest[1], out var size) ? Math.Clamp(size, 32, 2000) : 120;
    Png.Save(path, Sheet.Draw(ArtWriter.Make(), rest.FirstOrDefault() ?? "", cell));
    return 0;
}

static int DrawEffects(string path, string[] rest)
{
    Png.Save(path, EffectSheet.Draw(rest.FirstOrDefault() ?? "", rest.Length > 1 && int.TryParse(rest[1], out var size) ? Math.Clamp(size, 32, 2000) : 160));
    return 0;
}

static int DrawLand(string file)
{
    var folder = Directory.CreateTempSubdirectory("practice-land");
    try
    {
        var root = Path.Combine(folder.FullName, "files");
        PracticeFolder.Make(root);
        using var files = GameFileSystem.Open(root);
        var land = new LandPicture(files, new Vale());
        foreach (var (from, to) in LandPicture.Ways)
        {
            var path = land.DrawWay(from, to);
            Console.WriteLine($"{from} to {to}: {path.Fail}, {path.Corners.Count} corners, {path.Expanded} places, {path.Milliseconds:0} ms");
        }
        Png.Save(file, land.Picture);
        Png.Save(Path.ChangeExtension(file, ".lobby.png"), new LandPicture(files, new StageLand()).Picture);
        return 0;
    }
    finally
    {
        folder.Delete(recursive: true);
    }
}

static int Usage()
{
    Console.WriteLine("""
        PracticeWorld files DIR                  write the practice game folder
        PracticeWorld sheet OUT.png [NAME [SIZE]]  draw its models and their motions, all or those of a name
        PracticeWorld effects OUT.png [NAME [SIZE]]  draw its effects and a cape in the wind
        PracticeWorld land OUT.png               draw the land from above, and the lobby's beside it
        PracticeWorld cursors DIR                draw the client's mouse cursors
        PracticeWorld music DIR                  compose the music, to be encoded
        PracticeWorld own DIR                    draw the pictures that ship with the program
        PracticeWorld icon DIR                   draw the program's icon
        PracticeWorld interface OUT.png [PART]   draw the interface's pictures, all or those whose path has the part
        """);
    return 1;
}

static int DrawCursors(string folder)
{
    CursorArt.Save(folder);
    return 0;
}

static int DrawInterface(string path, string[] rest)
{
    Png.Save(path, InterfacePictures.Sheet(rest.FirstOrDefault() ?? ""));
    return 0;
}

static int Compose(string folder)
{
    Tunes.Compose(folder);
    return 0;
}

static int DrawOwn(string folder)
{
    OwnPictures.Save(folder);
    return 0;
}

static int DrawIcon(string folder)
{
    ProgramIcon.Save(folder);
    return 0;
}
