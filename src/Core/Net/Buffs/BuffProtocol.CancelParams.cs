namespace ZyrMobile.Net;

public static partial class BuffProtocol
{
    /// <summary>What a skill says about ending its buff by hand.</summary>
    public readonly record struct CancelParams(bool Nbuf, bool Lnks, bool Cbuf);
}
