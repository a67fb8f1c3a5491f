using System.Diagnostics;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Files;
using ZyrMobile.Practice.InterfaceArt;
using ZyrMobile.Practice.Sounds;

return args switch
{
    ["files", var folder] => WriteFiles(folder),
    ["cursors", var folder] => DrawCursors(folder),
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

static int Usage()
{
    Console.WriteLine("""
        PracticeWorld files DIR                  write the practice game folder
        PracticeWorld cursors DIR                draw the client's mouse cursors
        PracticeWorld music DIR                  compose the music, to be encoded
        PracticeWorld own DIR                    draw the pictures that ship with the program
        PracticeWorld icon DIR                   draw the program's icon
        """);
    return 1;
}

static int DrawCursors(string folder)
{
    CursorArt.Save(folder);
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
