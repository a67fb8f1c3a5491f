namespace ZyrMobile.IO;

/// <summary>Fetches a file once more when it came down damaged.</summary>
static class DamagedDownload
{
    /// <param name="attempt">Fetches and checks it. Null when it is whole, else a line for the log.</param>
    /// <param name="reason">What was wrong the last time, for whoever reads of the failure.</param>
    /// <exception cref="InvalidDataException">It came down damaged twice.</exception>
    public static async Task Retry(string file, Func<Task<string?>> attempt, Action<string> log, Func<string>? reason = null)
    {
        if (await attempt() is not { } fault)
            return;
        log(fault + ", downloading it again");
        if (await attempt() is not { } last)
            return;
        log(last);
        throw new InvalidDataException($"{file} came down damaged twice{reason?.Invoke()}");
    }
}
