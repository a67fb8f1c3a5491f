using System.Globalization;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.Game;

/// <summary>One load of the game's reference data on worker threads.</summary>
sealed class GameDataLoad
{
    public const string BytesKey = "ZyrMobile.GameDataBytes";

    /// <summary>Expected of the first load on a computer.</summary>
    public const int DefaultBytes = 135 << 20;

    /// <summary>A file that can't be read may be held for a moment: virus scanners look at what was just installed.</summary>
    const int MostTries = 3;

    static readonly TimeSpan RetryDelay = TimeSpan.FromSeconds(1);

    readonly double startedAt = Clock.Real;
    readonly int collections = GC.CollectionCount(0);
    readonly int expected = Math.Max(Preferences.Current.Get(BytesKey, DefaultBytes), 1);
    long bytes;

    public GameDataLoad(GameFileSystem files)
    {
        Files = files;
        Task = ZyrLoads.Run("game data", Load);
    }

    public GameFileSystem Files { get; }
    public Task<GameData> Task { get; }

    /// <summary>0 to 1, by the bytes that the last load read.</summary>
    public float Progress => Task.IsCompleted ? 1 : Math.Min((float)(Interlocked.Read(ref bytes) / (double)expected), 0.99f);

    /// <summary>Time since the load began, for the log.</summary>
    public string Took => string.Create(CultureInfo.InvariantCulture, $"{Clock.Real - startedAt:0.0} s");

    /// <summary>Logs what the load took, and has the next start's progress bar expect it.</summary>
    public void Report()
    {
        var read = Interlocked.Read(ref bytes);
        Log.Info($"[ZyrMobile] start: game data loaded in {Took}, {read >> 20} MB read, {GC.CollectionCount(0) - collections} GCs");
        if (read is >= 1 and <= int.MaxValue)
            Preferences.Current.Set(BytesKey, (int)read);
    }

    GameData Load()
    {
        Files.Reading = (_, _, length) => Interlocked.Add(ref bytes, length);
        try
        {
            for (var tries = 1; ; tries++)
                try
                {
                    return GameData.Load(Files, static (part, _, seconds) =>
                        Log.Info(string.Create(CultureInfo.InvariantCulture, $"[ZyrMobile] start: {part} {seconds:0.0} s")));
                }
                catch (UnreadableFileException failure) when (tries < MostTries)
                {
                    Log.Warning($"[ZyrMobile] game data: {failure.Message}; trying again");
                    Thread.Sleep(RetryDelay);
                    Interlocked.Exchange(ref bytes, 0);
                }
        }
        finally
        {
            Files.Reading = null;
        }
    }
}
