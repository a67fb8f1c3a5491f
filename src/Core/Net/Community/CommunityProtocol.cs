using System.Buffers;
using KestravaSecurityApi;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>Friends, letters, and those who may not whisper to the player: what the player asks of the server.</summary>
public static partial class CommunityProtocol
{
    public const ushort FriendInvite = 0x7302, FriendAnswer = 0x3303, FriendDelete = 0x7304, Block = 0x730D;
    public const ushort LetterRead = 0x7308, LetterSend = 0x7309, LetterDelete = 0x730A, LetterList = 0x730B, LetterSendMany = 0x730C;

    public const byte BlockAdd = 1, BlockRemove = 2;

    // Servers take these for the end of a text.
    static readonly SearchValues<char> letterQuotes = SearchValues.Create("\"';");

    /// <summary>Asks somebody to be friends.</summary>
    public static Packet Invite(string? name) => Named(new(FriendInvite), name);

    public static Packet Answer(FriendRequest request, bool accept)
    {
        var packet = new Packet(FriendAnswer);
        packet.WriteUInt32(request.First);
        packet.WriteUInt32(request.Second);
        packet.WriteUInt8(accept);
        return packet;
    }

    public static Packet Delete(uint friendId)
    {
        var packet = new Packet(FriendDelete);
        packet.WriteUInt32(friendId);
        return packet;
    }

    public static Packet RequestLetters() => new(LetterList);

    /// <param name="index">In the server's list.</param>
    public static Packet Read(byte index) => OfLetter(LetterRead, index);
    public static Packet DeleteLetter(byte index) => OfLetter(LetterDelete, index);

    public static Packet Send(string? receiver, string? text)
    {
        var packet = Named(new(LetterSend), CleanLetterText(receiver));
        WriteLetterText(packet, text);
        return packet;
    }

    public static Packet BlockWhisper(bool block, string? name)
    {
        var packet = new Packet(Block);
        packet.WriteUInt8(block ? BlockAdd : BlockRemove);
        return Named(packet, name);
    }

    public static string CleanLetterText(string? text)
    {
        if (text.AsSpan().IndexOfAny(letterQuotes) < 0)
            return text ?? "";
        return string.Create(text!.Length, text, static (clean, text) =>
        {
            text.CopyTo(clean);
            clean.ReplaceAny(letterQuotes, ' ');
        });
    }

    /// <summary>Names in job suits begin so; nobody can write to them.</summary>
    public static bool IsAliasReceiver(string? receiver) => receiver?.StartsWith(JobSuitRules.Mark, StringComparison.Ordinal) == true;

    /// <summary>The code page where it has all the letters, as servers expect; other languages go as player text does elsewhere.</summary>
    internal static void WriteLetterText(Packet packet, string? text)
    {
        text = CleanLetterText(text);
        var codePage = ZyrText.CodePage(ZyrText.PlayerTextCodePage);
        var bytes = codePage.GetBytes(text);
        if (codePage.GetString(bytes) != text)
            bytes = ZyrText.EncodePlayerText(text, ZyrText.PlayerTextCodePage);
        packet.WriteUInt16(bytes.Length);
        packet.WriteUInt8Array(bytes);
    }

    static Packet Named(Packet packet, string? name)
    {
        packet.WriteAscii(name ?? "");
        return packet;
    }

    static Packet OfLetter(ushort opcode, byte index)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt8(index);
        return packet;
    }
}
