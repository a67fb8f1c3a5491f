namespace KestravaSecurityApi;

/// <summary>Framed bytes that are ready to be written.</summary>
public readonly record struct TransferBuffer(byte[] Buffer, int Offset, int Size);
