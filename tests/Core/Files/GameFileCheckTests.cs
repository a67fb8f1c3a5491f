/*
 * Checks what is reported about a game folder that is incomplete or holds files in another format.
 * Each test makes a whole practice folder, sees that nothing is reported, then deletes or spoils
 * files step by step and looks at the reports. The damage adds up, so a later check runs on top of
 * the earlier steps. The local functions open the folder anew at each call, so that no state from
 * before hides a change.
 */
using ZyrMobile.Practice;

namespace ZyrMobile.Tests.Core.Files;

public sealed class GameFileCheckTests
{
    /// <summary>
    /// The folder ends with a separator, as file names are put straight behind it. Slashes replace
    /// the backslashes because they separate folders on all platforms of .NET.
    /// </summary>
    static readonly string Tables = "Media/" + RefObjectTable.TextDataDir.Replace('\\', '/');

    [Fact]
    public void AFolderThatWasCopiedByHalfIsNoWholeGame()
    {
        using var root = new TempFolder();
        Directory.Delete(root.Path, recursive: true);
        PracticeFolder.Make(root.Path);
        Assert.Empty(Gaps());

        var meshes = Files("Data", "*.bms");
        foreach (var mesh in meshes[..(meshes.Length / 4)])
            File.WriteAllBytes(mesh, []);
        Assert.Contains(".bms files are empty, such as Data", Assert.Single(Gaps()).Text, StringComparison.Ordinal);
        // Files returns finished arrays, so deleting doesn't disturb the loop. Places 0, 2, 4 and
        // so on are deleted.
        foreach (var file in meshes.Where(static (_, i) => i % 2 == 0).Concat(Files("Map", "*.m").Where(static (_, i) => i % 2 == 0)))
            File.Delete(file);
        Directory.Delete(Path.Combine(root.Path, "Music"), recursive: true);
        Directory.Delete(Path.Combine(root.Path, "Media", "interface"), recursive: true);
        File.Delete(Path.Combine(root.Path, "Media", "SV.T"));
        Files("Data", "*.bsk").ToList().ForEach(File.Delete);
        File.WriteAllBytes(Files("Data", "*.dof")[0], []);
        var gaps = Gaps();
        // Each text must occur in a gap of the given gravity; further gaps don't matter.
        foreach (var (text, isGrave) in (ReadOnlySpan<(string, bool)>)[("Media\\interface", true), ("SV.T", true), ("Music is missing", false), ("no .bsk", true), (".dof files are empty", false), ("regions have no ground", true), ("meshes of models are missing", true)])
            Assert.Contains(gaps, gap => gap.Text.Contains(text, StringComparison.Ordinal) && gap.IsGrave == isGrave);

        // The ordinal order makes a quarter of the files, or each second one, the same choice on
        // every file system.
        string[] Files(string archive, string kind) => [.. Directory.EnumerateFiles(Path.Combine(root.Path, archive), kind, SearchOption.AllDirectories).Order(StringComparer.Ordinal)];

        List<(string Text, bool IsGrave)> Gaps()
        {
            using var files = GameFileSystem.Open(root.Path);
            return [.. GameFileCheck.Gaps(files)];
        }
    }

    [Fact]
    public void FilesOfAnotherMakeAreNamed()
    {
        using var root = new TempFolder();
        Directory.Delete(root.Path, recursive: true);
        PracticeFolder.Make(root.Path);
        Assert.Null(StartProblem());
        File.Delete(Path.Combine(root.Path, Tables + "refavatarskill.txt"));
        using (var files = GameFileSystem.Open(root.Path))
        {
            Assert.Empty(GameFileCheck.Kinds(files));
            var missing = new List<string>();
            files.Missing = (_, path) => missing.Add(path[RefObjectTable.TextDataDir.Length..]);
            ItemTooltipData.Load(files);
            Assert.Contains("refavatarskill.txt", missing);
        }

        // Their order of bytes is another one behind the signature; one damaged file alone would not matter.
        foreach (var model in Directory.EnumerateFiles(Path.Combine(root.Path, "Data"), "*.bsr", SearchOption.AllDirectories))
        {
            var bytes = File.ReadAllBytes(model);
            // The first 12 bytes stay, so the signature still fits while the rest is turned end to
            // end.
            bytes.AsSpan(12).Reverse();
            File.WriteAllBytes(model, bytes);
        }
        Assert.EndsWith(".bsr", StartProblem(), StringComparison.Ordinal);
        using (var files = GameFileSystem.Open(root.Path))
            Assert.Contains(".bsr can't be read", Assert.Single(GameFileCheck.Kinds(files)), StringComparison.Ordinal);

        var skills = Path.Combine(root.Path, Tables + "skilldata_vale.txt");
        File.WriteAllBytes(skills, [.. File.ReadAllBytes(skills).Select(static value => (byte)(value ^ 0x55))]);
        // The models are still broken here, yet the skill table is the file that is named.
        Assert.Equal(skills, StartProblem());

        string? StartProblem()
        {
            using var files = GameFileSystem.Open(root.Path);
            // The load runs inside the recorded call, so a file that fails there is named like one
            // that fails in Start.
            return (Record.Exception(() => GameFileCheck.Start(files, GameData.Load(files))) as UnreadableFileException)?.Path;
        }
    }
}
