using ZyrMobile.IO;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Tells the player where the game files belong, and which of them are there.</summary>
static class MissingFilesPanel
{
    /// <param name="error">Why they can't be used, where that is known.</param>
    /// <param name="download">Offered where the game may fetch them itself.</param>
    public static SceneObject Show(UiRect canvas, string? error, Action checkAgain, Action? download)
    {
        var panel = ZyrUi.Panel(canvas, "GameFiles", ZyrUi.PanelColor, 24, 12);
        ZyrUi.Centered(panel, 960, download != null ? 630 : 560);
        ZyrUi.Label(panel, "Game files needed", 32, Alignment.MiddleCenter, ZyrUi.Gold, 50);
        ZyrUi.Label(panel, "Copy the Kestrava game files into this folder:", 20, Alignment.MiddleLeft, height: 60);
        ZyrUi.Label(panel, ClientFiles.Root, 20, Alignment.MiddleLeft, new(0.6f, 0.9f, 1, 1), 34).Bold = true;
        ZyrUi.Label(panel, DescribeArchives(), 18, Alignment.UpperLeft, height: 56);
        if (error != null)
            ZyrUi.Label(panel, error, 16, Alignment.UpperLeft, new(1, 0.55f, 0.5f, 1), 44);
        ZyrUi.Button(panel, "Check again", checkAgain, 56);
        if (download != null)
            ZyrUi.Button(panel, "Download the game files", download, 56);
        return panel.Owner;
    }

    static string DescribeArchives()
    {
        GameFileSystem? files = null;
        try
        {
            files = ClientFiles.Files;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // The folder can't be listed: below, the player reads why.
        }
        var names = string.Join(", ", ClientFiles.RequiredArchives);
        var found = ClientFiles.RequiredArchives.Select(archive => $"{archive}: {Source(archive)}     ");
        var form = ClientFiles.FoldersOnly ? "folders with those names (no .pk2)" : ".pk2 files or as folders with those names";
        return $"Needed: {names}, as {form}.\n{string.Concat(found)}";

        string Source(string archive) => files?.SourceOf(archive) is { } source ? $"found ({source})" : "missing";
    }
}
