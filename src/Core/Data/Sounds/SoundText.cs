using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>The text of a sound table, wherever the game files keep it.</summary>
static class SoundText
{
    public static string Read(GameFileSystem? files, string path, string elsewhere, int mostBytes)
    {
        // Only a table that is in neither place counts as missing.
        if (files is { } all && !all.Exists("Media", path) && all.Exists("Media", elsewhere))
            path = elsewhere;
        return files?.Read("Media", path) is { } bytes && bytes.Length <= mostBytes ? SkillEffects.Decode(bytes) : "";
    }
}
