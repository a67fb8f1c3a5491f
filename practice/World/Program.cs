using System.Diagnostics;
using ZyrMobile.Practice;

return args switch
{
    ["files", var folder] => WriteFiles(folder),
    _ => Help(),
};

static int WriteFiles(string folder)
{
    var clock = Stopwatch.StartNew();
    var written = PracticeFolder.Make(folder);
    var bytes = new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories).Sum(static file => file.Length);
    Console.WriteLine($"{folder}: {(written ? "written" : "up to date")}, {bytes / 1048576.0:0.0} MiB, {clock.Elapsed.TotalSeconds:0.0} s");
    return 0;
}

static int Help()
{
    Console.WriteLine("PracticeWorld files DIR   write the practice game folder");
    return 1;
}
