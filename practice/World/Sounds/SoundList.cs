using System.Collections.Concurrent;

namespace ZyrMobile.Practice.Sounds;

/// <summary>Sound files, and the table that tells when they are heard.</summary>
public sealed class SoundList(PracticeFolder folder)
{
    public const string None = "-";
    const string Folder = @"prim\snd\";

    readonly ConcurrentBag<string> rows = [];

    /// <summary>Writes a file and gives the path by which rows name it.</summary>
    /// <param name="path">Below the folder of sounds, without its ending.</param>
    public string Add(string path, Sketch sound, float volume = 0.7f)
    {
        folder.Write("Data", $"{Folder}{path}.wav", sound.ToWav(volume));
        return path + ".wav";
    }

    /// <param name="volume">Percent.</param>
    /// <param name="rests">How many plays of its key it leaves out after its own.</param>
    public void Row(string what, string handle, string file, int volume, string skill = None, string event1 = None, string event2 = None, int rests = 0)
    {
        var name = file.LastIndexOf('\\') + 1;
        rows.Add($"\t{what}\t{handle}\t{skill}\t{event1}\t{event2}\t{None}\t{rests}\t{file[..name]}\t{file[name..]}\t{volume}");
    }

    public void WriteTable() => folder.WriteLatin("Media", @"resinfo\effectsound.txt", string.Join("\r\n", rows.Order()) + "\r\n");
}
