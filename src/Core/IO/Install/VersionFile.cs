using ZyrMobile.Client;

namespace ZyrMobile.IO;

/// <summary>The version of the game files, which the gateway compares with its own.</summary>
static class VersionFile
{
    public const string Archive = "Media", Name = "sv.t";

    public static void Write(string root, uint version, Action<string> log)
    {
        var file = GameFolderGuard.Check(root, new LooseFiles(root).Of(Archive, [Name]), log);
        var part = GameFolderGuard.Check(root, file + ".part", log);
        var old = Read(file);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(part, ClientInfo.EncodeVersion(version));
        LooseFiles.Put(part, file);
        var now = ClientInfo.ParseVersion(File.ReadAllBytes(file));
        log($"SV.T: {old} -> {now} ({file})");
        if (now != version)
            throw new InvalidDataException($"SV.T reads {now} after writing {version}");
    }

    /// <summary>Takes a later version back: older files have come to stand beside the newer ones.</summary>
    public static void LowerTo(string root, uint version, Action<string> log)
    {
        if (Of(root) > version)
            Write(root, version, log);
    }

    /// <summary>0 for none, or a damaged one.</summary>
    public static uint Of(string root) => Read(new LooseFiles(root).Of(Archive, [Name]));

    static uint Read(string file)
    {
        try
        {
            return ClientInfo.ParseVersion(File.ReadAllBytes(file));
        }
        catch (Exception)
        {
            return 0;
        }
    }
}
