using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>The text of a sound table, wherever the game files keep it.</summary>
static class SoundText
{
    public static string Read(GameFileSystem? files, string path, string elsewhere, int mostBytes) =>
        (files?.Read("Media", path) ?? files?.Read("Media", elsewhere)) is { } bytes && bytes.Length <= mostBytes ? SkillEffects.Decode(bytes) : "";
}
