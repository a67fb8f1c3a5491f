using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What those in a stall say to each other.</summary>
public static class StallChat
{
    public enum Verdict { Nothing, Restricted, Send }

    public const ChatType Type = ChatType.Stall;
    public const uint LineColor = SystemMessageRules.ColorSystem;

    /// <summary>Lines that the window keeps.</summary>
    public const int MaxLines = 50;

    /// <param name="restricted">Whether a text has words that nobody may say. When it fails, the server still looks.</param>
    public static Verdict Check(string? text, Func<string, bool>? restricted)
    {
        if (string.IsNullOrEmpty(text))
            return Verdict.Nothing;
        try
        {
            return restricted?.Invoke(text) == true ? Verdict.Restricted : Verdict.Send;
        }
        catch (Exception)
        {
            return Verdict.Send;
        }
    }

    public static Packet Say(byte index, string? text) => ChatProtocol.Say(Type, index, text);

    public static string Line(string? sender, string? text) => $"{sender}:{text}";
}
