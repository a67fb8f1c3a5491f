using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>
/// Reads the fields of a packet that may be damaged. What isn't there reads as nothing and is remembered in
/// <see cref="Missed"/>: ask that before anything is changed by what was read.
/// </summary>
sealed class KeepReader(Packet? packet)
{
    const int MaxText = 4096;

    public bool Missed { get; private set; }
    public int Left => packet?.RemainingRead() ?? 0;

    public bool Fits(int bytes)
    {
        if (Left < bytes)
            Missed = true;
        return !Missed;
    }

    public byte U8() => Fits(sizeof(byte)) ? packet!.ReadUInt8() : (byte)0;
    public ushort U16() => Fits(sizeof(ushort)) ? packet!.ReadUInt16() : (ushort)0;
    public uint U32() => Fits(sizeof(uint)) ? packet!.ReadUInt32() : 0;
    public ulong U64() => Fits(sizeof(ulong)) ? packet!.ReadUInt64() : 0;

    /// <param name="most">Bytes that it may have.</param>
    /// <param name="lines">Whether it may have several.</param>
    public string Text(int most = MaxText, bool lines = false)
    {
        var length = U16();
        if (length > most)
            Missed = true;
        return length > 0 && Fits(length) ? packet!.ReadText(length, lines) : "";
    }

    /// <summary>A number of entries; 0 when the rest can't hold them.</summary>
    /// <param name="leastSize">Bytes of the shortest entry.</param>
    public int Count(int leastSize)
    {
        var count = U8();
        return Fits(count * leastSize) ? count : 0;
    }

    public void Skip(int bytes)
    {
        if (Fits(bytes))
            packet!.SeekRead(bytes, SeekOrigin.Current);
    }

    /// <summary>A result byte and, when it refuses, the code of the reason if there is one.</summary>
    /// <param name="error">0 on success and without a reason.</param>
    public bool Accepted(out ushort error)
    {
        const byte accepted = 1;

        var result = U8();
        error = result != accepted && Left >= sizeof(ushort) ? U16() : (ushort)0;
        return result == accepted && !Missed;
    }
}
