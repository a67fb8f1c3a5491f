namespace KestravaSecurityApi;

/// <summary>The packet security of one connection, for either of its ends.</summary>
public sealed class Security : IDisposable
{
    public void ChangeIdentity(string name, byte flag) => throw new NotImplementedException();
    public void GenerateSecurity(bool blowfish, bool securityBytes, bool handshake) => throw new NotImplementedException();
    public void AddEncryptedOpcode(ushort opcode) => throw new NotImplementedException();
    public void Send(Packet packet) => throw new NotImplementedException();
    public void Recv(byte[] buffer, int offset, int length) => throw new NotImplementedException();
    public List<Packet>? TransferIncoming() => throw new NotImplementedException();
    public List<(TransferBuffer Buffer, Packet Packet)>? TransferOutgoing() => throw new NotImplementedException();
    public void Dispose() => throw new NotImplementedException();
}
