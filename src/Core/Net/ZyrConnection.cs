using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>One session with a game server.</summary>
public sealed class ZyrConnection(string host, ushort port) : IDisposable
{
    public const ushort OpcodeIdentity = 0x2001, OpcodePing = 0x2002;
    public const string AgentServerName = "AgentServer";

    public static int OpenAgentSessions => throw new NotImplementedException();

    public string Host { get; } = host;
    public int Port { get; } = port;
    public string? RemoteAddress { get; set; }
    public string? PeerIdentity { get; set; }
    public Action<Packet>? Skipped { get; set; }
    public Exception? Error => throw new NotImplementedException();
    public string? CloseReason => throw new NotImplementedException();
    public string? CloseSummary => throw new NotImplementedException();
    public bool IsConnected => throw new NotImplementedException();
    public int QueueLimit { get; set; } = 100_000;
    public int QueuedCount => throw new NotImplementedException();
    public long LastHeardTicks => throw new NotImplementedException();

    public Task ConnectAsync(CancellationToken cancel = default) => throw new NotImplementedException();
    public Task ConnectAsync(TimeSpan timeout, CancellationToken cancel = default) => throw new NotImplementedException();
    public bool Send(Packet packet) => throw new NotImplementedException();
    public void ExpectReply() => throw new NotImplementedException();
    public bool TryReceive(out Packet packet) => throw new NotImplementedException();
    public Task<Packet> ReceiveAsync(TimeSpan timeout) => throw new NotImplementedException();
    public Task<Packet> ReceiveAsync(ushort opcode, TimeSpan timeout) => throw new NotImplementedException();
    public void Skip(Packet packet) => throw new NotImplementedException();
    public Exception? Closed() => throw new NotImplementedException();
    public static string? Describe(Exception? error) => throw new NotImplementedException();
    public void WriteCloseReport(TextWriter writer) => throw new NotImplementedException();
    public void Dispose() => throw new NotImplementedException();
}
