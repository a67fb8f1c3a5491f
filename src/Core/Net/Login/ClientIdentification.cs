using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Who the client says it is, and the gateway's check of it, as the title screen tells it.</summary>
public static class ClientIdentification
{
    /// <summary>The name with which the client introduces itself. Another one parts it from every server that expects this one.</summary>
    public const string ClientName = "ZYR_Client";

    public const ushort Opcode = 0xAA4E;
    public const string SuccessKey = "BRENX_GATEWAY_MSG_IDENTIFICATION_SUCCESS";
    public const string SuccessText = "Client verification compeleted successfully, you may login now.";
    public const string FailedKey = "BRENX_GATEWAY_MSG_IDENTIFICATION_FAILED";
    public const string FailedText = "Login is not permitted! Failed to process your PC securities. Error Code: %d";
    public const uint SuccessArgb = 0xFF00FF7F, FailedArgb = 0xFFFF671D;
    public const int ErrorNone = 0, ErrorNoSource = 1, ErrorRead = 2, ErrorEmpty = 3;

    const int FirstBytes = 12, SecondBytes = 3, ThirdBytes = 2;

    /// <param name="Code">Why it failed.</param>
    /// <param name="Whole">The packet that told of success was complete.</param>
    public sealed record Line(bool Success, int Code, bool Whole)
    {
        public uint Argb => Success ? SuccessArgb : FailedArgb;

        public string Message(Func<string, string?>? text) => Success ? SuccessMessage(text) : FailedMessage(Code, text);
    }

    /// <summary>The looked-up text, or the English one where the lookup fails, gives nothing or echoes the key.</summary>
    public static string Resolve(Func<string, string?>? text, string key, string english)
    {
        string? found;
        try
        {
            found = text?.Invoke(key);
        }
        catch (Exception failure) when (failure is not OutOfMemoryException)
        {
            return english;
        }
        return string.IsNullOrEmpty(found) || found == key ? english : found;
    }

    public static string SuccessMessage(Func<string, string?>? text) => Resolve(text, SuccessKey, SuccessText);

    public static string FailedMessage(int code, Func<string, string?>? text)
    {
        var message = Resolve(text, FailedKey, FailedText);
        return GameTextFormat.Fill(message, [code]);
    }

    /// <summary>Whether the packet is as long as its layout asks; its read position stays.</summary>
    public static bool IsWhole(Packet? packet)
    {
        if (packet is null)
            return false;
        var bytes = packet.GetBytes();
        var at = bytes.Length - packet.RemainingRead();
        return Skip(bytes, ref at, FirstBytes) && SkipString(bytes, ref at)
            && Skip(bytes, ref at, SecondBytes) && SkipString(bytes, ref at)
            && Skip(bytes, ref at, ThirdBytes) && SkipString(bytes, ref at);
    }

    static bool Skip(byte[] bytes, ref int at, int count)
    {
        if (count > bytes.Length - at)
            return false;
        at += count;
        return true;
    }

    static bool SkipString(byte[] bytes, ref int at) =>
        Skip(bytes, ref at, sizeof(ushort)) && Skip(bytes, ref at, BitConverter.ToUInt16(bytes, at - sizeof(ushort)));
}
