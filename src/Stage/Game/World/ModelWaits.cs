using System.Globalization;

namespace ZyrMobile.Stage.Game;

/// <summary>How late people got their bodies since this was told last, and how much of that went into reading files.</summary>
sealed class ModelWaits
{
    // Milliseconds.
    double all, longest, allRead, longestRead;
    int shown, mostAwaited, mostRead;

    /// <summary>Somebody has got his body.</summary>
    public void Shown(double seconds, double readSeconds)
    {
        shown++;
        (all, longest) = (all + seconds * 1000, Math.Max(longest, seconds * 1000));
        (allRead, longestRead) = (allRead + readSeconds * 1000, Math.Max(longestRead, readSeconds * 1000));
    }

    /// <summary>So many are left after a frame.</summary>
    /// <param name="read">Those of them whose files have been read.</param>
    public void Left(int awaited, int read) => (mostAwaited, mostRead) = (Math.Max(mostAwaited, awaited), Math.Max(mostRead, read));

    public string Take()
    {
        var times = shown == 0 ? "" : string.Create(CultureInfo.InvariantCulture, $" (spawn to shown avg {all / shown:F0} ms, max {longest:F0} ms; ")
            + string.Create(CultureInfo.InvariantCulture, $"of it the files' read avg {allRead / shown:F0} ms, max {longestRead:F0} ms)");
        var line = $"models shown late {shown}{times}, waiting most {mostAwaited} (read, waiting to be built, most {mostRead})";
        (all, longest, allRead, longestRead, shown, mostAwaited, mostRead) = (0, 0, 0, 0, 0, 0, 0);
        return line;
    }
}
