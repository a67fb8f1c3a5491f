using System.Diagnostics.CodeAnalysis;
using KestravaSecurityApi;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

// What the server tells. A reader gives false, and nothing else, for a packet that is broken or of an unknown form.
public static partial class CommunityProtocol
{
    public const ushort FriendInviteResponse = 0xB302, FriendDeleteResponse = 0xB304, FriendList = 0x3305, Notice = 0x3B07, BlockResponse = 0xB30D;
    public const ushort LetterReadResponse = 0xB308, LetterSendResponse = 0xB309, LetterDeleteResponse = 0xB30A, LetterListResponse = 0xB30B;
    public const ushort LetterSendManyResponse = 0xB30C;

    /// <summary>The other player didn't want to, or didn't answer.</summary>
    public const ushort ErrorRefused = 0x640B;
    public const byte ReasonRefused = 0, ReasonLapsed = 2;

    const byte Done = 1, Refused = 2;
    const int MaxText = 4096;

    public static bool TryReadFriendList(Packet packet, [NotNullWhen(true)] out List<Friend>? friends) => Try(packet, out friends, static packet => ReadList(packet, 11,
        static packet => new Friend { Id = packet.ReadUInt32(), Name = ReadName(packet), RefObjId = packet.ReadUInt32(), Offline = packet.ReadUInt8() != 0 }));

    public static bool TryReadRequest(Packet packet, [NotNullWhen(true)] out FriendRequest? request) =>
        Try(packet, out request, static packet => new(packet.ReadUInt32(), packet.ReadUInt32(), ReadName(packet)));

    public static bool TryReadInviteResult(Packet packet, out FriendInviteResult result) => Try(packet, out result, static packet =>
    {
        if (packet.ReadUInt8() != Refused)
            return new(true, 0, 0, "");
        var error = packet.ReadUInt16();
        var reason = error == ErrorRefused ? packet.ReadUInt8() : (byte)0;
        return new(false, error, reason, error == ErrorRefused && reason is ReasonRefused or ReasonLapsed && packet.RemainingRead() > 0 ? ReadName(packet) : "");
    });

    /// <summary>Answers to deleting a friend and sending a letter.</summary>
    /// <param name="error">0 when it is done.</param>
    public static bool TryReadResult(Packet packet, out ushort error) => Try(packet, out error, static packet => ReadError(packet));

    public static bool TryReadNotice(Packet packet, out CommunityNotice notice) => Try(packet, out notice, static packet =>
    {
        var kind = (CommunityNoticeKind)packet.ReadUInt8();
        return kind switch
        {
            CommunityNoticeKind.FriendAdded =>
                new(kind, new() { Id = packet.ReadUInt32(), Name = ReadName(packet), RefObjId = packet.ReadUInt32() }),
            CommunityNoticeKind.FriendDeleted => new(kind, FriendId: packet.ReadUInt32()),
            CommunityNoticeKind.FriendState => new(kind, FriendId: packet.ReadUInt32(), State: packet.ReadUInt8()),
            CommunityNoticeKind.Letter =>
                new(kind, Letter: new() { Sender = ReadName(packet), Id = packet.ReadUInt32(), Time = new(packet.ReadUInt32()) }),
            CommunityNoticeKind.LetterUnknown => new CommunityNotice(kind),
            _ => throw new FormatException($"community notice {kind}"),
        };
    });

    /// <param name="letters">Empty when the server refused.</param>
    public static bool TryReadLetters(Packet packet, [NotNullWhen(true)] out List<Letter>? letters, out ushort error) => Try(packet, out letters, out error,
        static packet => ReadList(packet, 11, static packet => new Letter
        {
            Sender = ReadName(packet), Id = packet.ReadUInt32(), Time = new(packet.ReadUInt32()), Read = packet.ReadUInt8() != 0,
        }), []);

    /// <param name="body">Of the letter at that place in the list.</param>
    public static bool TryReadBody(Packet packet, out (byte Index, string Text) body, out ushort error) =>
        Try(packet, out body, out error, static packet => (packet.ReadUInt8(), ZyrText.DecodePlayerText(ReadText(packet), ZyrText.PlayerTextCodePage)), ((byte)0, ""));

    public static bool TryReadLetterDeleted(Packet packet, out byte index, out ushort error) =>
        Try(packet, out index, out error, static packet => packet.ReadUInt8(), (byte)0);

    /// <param name="failed">Whom the letter didn't reach, and why.</param>
    public static bool TryReadSendManyResult(Packet packet, [NotNullWhen(true)] out List<(string Name, ushort Error)>? failed, out ushort error) =>
        Try(packet, out failed, out error, static packet => ReadList(packet, 4, static packet => (Name: ReadName(packet), Error: packet.ReadUInt16())), []);

    public static bool TryReadBlockResult(Packet packet, out BlockResult result) => Try(packet, out result, static packet =>
    {
        var (operation, answer) = (packet.ReadUInt8(), packet.ReadUInt8());
        return new(operation, answer, answer == 0 ? ReadName(packet) : "");
    });

    static bool Try<T>(Packet packet, [NotNullWhen(true)] out T? value, Func<Packet, T> read)
    {
        try
        {
            value = read(packet)!;
            return true;
        }
        catch (Exception broken) when (broken is EndOfStreamException or FormatException)
        {
            value = default;
            return false;
        }
    }

    /// <param name="nothing">The value of a refusal.</param>
    static bool Try<T>(Packet packet, [NotNullWhen(true)] out T? value, out ushort error, Func<Packet, T> read, T nothing)
    {
        var isRead = Try(packet, out (T? Value, ushort Error) answer, packet => ReadError(packet) is not 0 and var refusal ? (nothing, refusal) : (read(packet), (ushort)0));
        (value, error) = answer;
        return isRead;
    }

    static ushort ReadError(Packet packet) => packet.ReadUInt8() switch
    {
        Done => 0,
        // A refusal without a reason is none the less one.
        Refused => Math.Max(packet.ReadUInt16(), (ushort)1),
        var other => throw new FormatException($"community result {other}"),
    };

    static List<T> ReadList<T>(Packet packet, int leastSize, Func<Packet, T> read)
    {
        int count = packet.ReadUInt8();
        if (count * leastSize > packet.RemainingRead())
            throw new FormatException($"community count {count} exceeds the {packet.RemainingRead()} bytes left");
        var list = new List<T>(count);
        while (list.Count < count)
            list.Add(read(packet));
        return list;
    }

    static string ReadName(Packet packet) => PacketText.OneLine(ZyrText.CodePage(ZyrText.PlayerTextCodePage).GetString(ReadText(packet)));

    static byte[] ReadText(Packet packet)
    {
        int length = packet.ReadUInt16();
        return length <= MaxText ? packet.ReadUInt8Array(length) : throw new FormatException($"community text of {length} bytes");
    }
}
