/*
 * Checks the reading and writing of chat lines, and the outbox that holds what was said until the
 * server answers. The answer names only type and index, so ChatOutbox must find receiver and text
 * again by these two. Item points arrive disguised as a whisper and are picked out by the sender's
 * name.
 */
namespace ZyrMobile.Tests.Core.Net;

public sealed class ChatProtocolTests
{
    [Fact]
    public void LinesNameTheirSpeakersByIdOrName()
    {
        var nearby = ChatProtocol.Read(Received.Of(0x3026, [1, 7, 0, 0, 0, 2, 0, .. "Hi"u8]));
        Assert.Equal((ChatType.All, 7u, null, "Hi"), (nearby.Type, nearby.SenderUniqueId, nearby.SenderName, nearby.Text));
        var whisper = ChatProtocol.Read(Received.Of(0x3026, [2, 4, 0, .. "Wren"u8, 2, 0, .. "Hi"u8]));
        Assert.Equal((0u, "Wren", "Hi"), (whisper.SenderUniqueId, whisper.SenderName, whisper.Text));
        // The type decides the sender field: type 6 has a name, which is empty here and shown as
        // "???", while type 7 has none and gives null.
        Assert.Equal("???", ChatProtocol.Read(Received.Of(0x3026, 6, 0, 0, 0, 0)).SenderName);
        Assert.Null(ChatProtocol.Read(Received.Of(0x3026, 7, 0, 0)).SenderName);
        Assert.Throws<EndOfStreamException>(() => ChatProtocol.Read(Received.Of(0x3026, 2, 4, 0, 65)));

        Assert.Equal([2, 9, 4, 0, .. "Wren"u8, 2, 0, .. "Hi"u8], ChatProtocol.Say(ChatType.Private, 9, "Hi", "Wren").Bytes());
        // Type, index and a two-byte length come before the text, which is cut from 300 to the
        // limit.
        Assert.Equal(2 + 2 + ChatProtocol.MaxTextBytes, ChatProtocol.Say(ChatType.All, 1, new('x', 300)).Bytes().Length);
    }

    [Fact]
    public void WhatISaidWaitsForItsAnswer()
    {
        var outbox = new ChatOutbox();
        for (var i = 0; i < 255; i++)
            outbox.NextIndex();
        // After 255 indexes the next is 1 again, not 0.
        Assert.Equal(1, outbox.NextIndex());
        // One line more than fits pushes out the oldest, index 1, so its answer finds nothing.
        for (byte i = 1; i <= ChatOutbox.Capacity + 1; i++)
            outbox.Add(ChatType.Private, i, "Wren", $"{i}");
        // Index 5 is used again while its first line still waits; the answer must find the newer
        // one.
        outbox.Add(ChatType.Private, 5, "Rook", "again");
        Assert.Equal(ChatOutbox.Capacity, outbox.Count);
        Assert.False(outbox.Take(ChatType.Private, 1, out _, out _));

        Assert.Equal(ChatProtocol.Sent, ChatProtocol.ReadSendResult(Received.Of(0xB025, 1, 2, 5), out var type, out var index, out _));
        Assert.True(outbox.Take(type, index, out var receiver, out var text));
        Assert.Equal(("Rook", "again"), (receiver, text));
        // A refusal puts its error code, 0x200D, before type and index.
        Assert.Equal(ChatProtocol.Refused, ChatProtocol.ReadSendResult(Received.Of(0xB025, 2, 0x0D, 0x20, 2, 6), out _, out index, out var error));
        Assert.Equal((6, 0x200D), (index, error));
    }

    [Fact]
    public void ItemPointsComeAsAWhisper()
    {
        // Leading spaces and a sign are accepted, and the number ends at the first other
        // character.
        Assert.True(ItemPointsChat.TryRead(new() { Type = ChatType.Private, SenderName = "ITEM_POINTS", Text = " -12abc" }, out var points));
        Assert.Equal(-12, points);
        Assert.False(ItemPointsChat.TryRead(new() { Type = ChatType.Party, SenderName = "ITEM_POINTS", Text = "150" }, out _));
        // Numbers too large stop at the limits of int, and a text without leading digits is 0.
        Assert.Equal((int.MaxValue, int.MinValue, 0), (ItemPointsChat.Atoi("99999999999999999999"), ItemPointsChat.Atoi("-99999999999"), ItemPointsChat.Atoi("x1")));
    }
}
