namespace ZyrMobile.IO;

/// <summary>
/// Which release the game files are from: an archive's mark names the zip that all its files came with. Updates may have
/// changed some since. Whoever replaces files takes the mark away until all are there.
/// </summary>
sealed class ArchiveMarks(string root, Action<string> log)
{
    public bool Has(GameManifest.Zip zip) => LooseFiles.ReadMarker(Of(zip.Archive)) == zip.Sha256;

    public void Put(GameManifest.Zip zip)
    {
        if (Has(zip))
            return;
        Directory.CreateDirectory(Path.Combine(root, GameInstaller.InstallDir));
        File.WriteAllText(Of(zip.Archive), zip.Sha256);
    }

    public void Drop(string archive)
    {
        if (File.Exists(Of(archive)))
            File.Delete(Of(archive));
    }

    /// <summary>Files of a release come to stand beside others, which may be newer.</summary>
    public void BeginReplacing(GameManifest release)
    {
        // A patch that was under way took its rows from other files.
        GamePatcher.Forget(root);
        // Whenever the program dies, the gateway must not take the files for newer than the oldest of them.
        VersionFile.LowerTo(root, release.Version, log);
    }

    string Of(string archive) => GameFolderGuard.Check(root, Path.Combine(root, GameInstaller.InstallDir, archive + ".ok"), log);
}
