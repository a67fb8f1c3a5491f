namespace ZyrMobile.IO;

/// <summary>The game's download server, as the patcher sees it.</summary>
public interface IPatchServer
{
    Task<IPatchConnection> ConnectAsync(string host, ushort port, CancellationToken cancel);
}

/// <summary>One open link; it fetches one file at a time. Disposing it ends the link.</summary>
public interface IPatchConnection : IDisposable
{
    /// <param name="received">Told the bytes written so far, on any thread.</param>
    Task FetchAsync(uint id, uint size, Stream output, Action<long>? received, CancellationToken cancel);
}

/// <summary>The server does not hand out a file.</summary>
public sealed class PatchRefusedException(string message) : IOException(message);
