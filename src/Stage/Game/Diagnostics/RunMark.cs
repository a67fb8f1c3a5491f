using System.Text;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// A file that is there for as long as the program runs. Whoever finds it at a start, and nobody who holds it, knows that the
/// last run ended without a word: the runtime or a driver died, or somebody ended it.
/// </summary>
sealed class RunMark(string path)
{
    FileStream? file;

    /// <returns>When the last run began, and its version; null when it ended as it should, or still runs beside this one.</returns>
    public string? Begin()
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            // Outside Windows, only this keeps a second copy out of the file of the first.
            file = new(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            var left = new StreamReader(file).ReadToEnd();
            file.SetLength(0);
            file.Write(Encoding.UTF8.GetBytes($"{DateTime.UtcNow:yyyy-MM-dd HH:mm:ss}Z, version {Device.Version}\n"));
            file.Flush();
            return left.Length > 0 ? left : null;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    public void End()
    {
        if (file == null)
            return;
        try
        {
            // Where it can't be deleted any more, an empty one tells of no death.
            using (file)
                file.SetLength(0);
            File.Delete(path);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // The folder can't be written any more. The next start may report this run; that harms nobody.
        }
        file = null;
    }
}
