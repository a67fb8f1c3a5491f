using System.Text;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The last lines of the log, on disk for as long as the program runs. Whoever finds them at a start knows that the last run
/// ended without a word: the runtime or a driver died, or somebody ended it.
/// </summary>
sealed class RunLog(string path)
{
    const int MaxBytes = 64 << 10;

    FileStream? file;

    /// <returns>What the last run left; null when it ended as it should, or still runs beside this one.</returns>
    public string? Begin()
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            // Unbuffered: a line that waits in this program would die with it.
            file = new(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.Read, bufferSize: 0);
            var left = new byte[Math.Min(file.Length, MaxBytes * 2)];
            file.ReadExactly(left);
            file.SetLength(0);
            Write([$"{DateTime.UtcNow:yyyy-MM-dd HH:mm:ss}Z, version {Engine.Platform.Device.Version}"]);
            return left.Length > 0 ? Encoding.UTF8.GetString(left) : null;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <param name="last">The newest line last. Those before it are written again where the file would grow too long.</param>
    public void Write(IEnumerable<string> last)
    {
        if (file == null)
            return;
        try
        {
            var restarts = file.Length > MaxBytes;
            if (restarts)
                file.SetLength(0);
            file.Seek(0, SeekOrigin.End);
            file.Write(Encoding.UTF8.GetBytes(string.Join('\n', restarts ? last : last.TakeLast(1)) + "\n"));
        }
        catch (Exception failure) when (failure is IOException or ObjectDisposedException)
        {
            // A full disk, or the program is ending.
        }
    }

    public void End()
    {
        if (file == null)
            return;
        file.Dispose();
        file = null;
        File.Delete(path);
    }
}
