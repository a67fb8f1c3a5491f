namespace ZyrMobile.IO;

/// <summary>Several programs may play from one game folder; one at a time changes it.</summary>
static class GameFolderTurn
{
    const string FileName = ".changing";

    static readonly TimeSpan lookAgain = TimeSpan.FromSeconds(0.5);

    /// <param name="now">Tells the player why nothing goes on.</param>
    /// <returns>What ends the turn, and whether another program had one meanwhile: then the folder is no longer what it was.</returns>
    public static async Task<(IDisposable Turn, bool Waited)> Take(string root, WorkStatus now, Action<string> log, CancellationToken cancel)
    {
        Directory.CreateDirectory(root);
        try
        {
            while (true)
            {
                try
                {
                    return (new FileStream(Path.Combine(root, FileName), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None), now.Waits);
                }
                catch (IOException failure) when (LooseFiles.IsHeld(failure))
                {
                    if (!now.Waits)
                        log("another program changes this folder: waiting for it");
                    now.Waits = true;
                }
                await Task.Delay(lookAgain, cancel);
            }
        }
        finally
        {
            now.Waits = false;
        }
    }
}
