/*
 * Checks the bytes of the macro settings protocol and the store that loads and saves the settings
 * texts over it. Begin gives the load request, OnReply takes in Config replies until Done makes
 * the store ready, and after that Save queues changed texts. Tick and FlushAll hand the queued
 * packets to Send, which keeps their bytes in sent for the tests to look at. Time is passed in as
 * seconds.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Macro;

public sealed class ConfigStoreTests
{
    readonly MacroConfigStore store = new();
    readonly List<byte[]> sent = [];

    void Send(Packet packet) => sent.Add(packet.GetBytes());

    /// <summary>
    /// The packet must be locked before MacroConfigProtocol.Read can read from it.
    /// </summary>
    static Packet Reply(params byte[] bytes)
    {
        var packet = new Packet(MacroConfigProtocol.Reply, false, false, bytes);
        packet.Lock();
        return packet;
    }

    [Fact]
    public void PacketsHaveTheirLayout()
    {
        Assert.Equal([0xFD, 4], MacroConfigProtocol.Load().GetBytes());
        // After 0xFD and 3 come the type, the length as two bytes with the low one first, and the
        // text.
        Assert.Equal([0xFD, 3, 2, 2, 0, (byte)'{', (byte)'}'], MacroConfigProtocol.Save(MacroConfigType.Hunt, "{}").GetBytes());
        Assert.Equal([0x88, 0x5D, 0, 0, 0x81, 0x5D, 0, 0], MacroHuntProtocol.EnergyOfLife(MacroHunt.EnergyOfLife, MacroHunt.EnergyOfLifeFill).GetBytes());

        // A lone 0xE9 has to come out as é, which a strict UTF-8 reading would not give.
        Assert.Equal(MacroConfigProtocol.ReplyKind.Config, MacroConfigProtocol.Read(Reply(0xFD, 4, 5, 1, 0, 0xE9), out var type, out var json));
        Assert.Equal((MacroConfigType.AutoParty, "é"), (type, json));
        Assert.Equal(MacroConfigProtocol.ReplyKind.Done, MacroConfigProtocol.Read(Reply(0xFD, 5), out _, out _));
        Assert.Equal(MacroConfigProtocol.ReplyKind.NotMacro, MacroConfigProtocol.Read(Reply(0xFC, 5), out _, out _));
        // In turn: an unknown second byte, a type past the last one, a length of 2 with one byte
        // left, and an end before the length.
        foreach (var bytes in (byte[][])[[0xFD, 6], [0xFD, 4, 6, 0, 0], [0xFD, 4, 5, 2, 0, 0], [0xFD, 4, 1]])
            Assert.Equal(MacroConfigProtocol.ReplyKind.Unknown, MacroConfigProtocol.Read(Reply(bytes), out _, out _));
    }

    [Fact]
    public void ASilentServerIsAskedThreeTimes()
    {
        Assert.NotNull(store.Begin(0));
        Assert.Null(store.Begin(1));
        // ToList runs the ticks once and in order. Without it, each look at events would tick the
        // store again.
        var events = Enumerable.Range(0, 20).Select(second => store.Tick(second, Send)).ToList();
        Assert.Equal([4, 8, 12], Enumerable.Range(0, 20).Where(second => events[second] != MacroConfigStore.TickEvent.None));
        // The first request is the packet Begin returned, which does not pass through Send.
        // Seconds 4 and 8 repeat it, and second 12 gives up without sending.
        Assert.Equal(2, sent.Count);
        Assert.True(store.Failed);
        Assert.Equal(MacroConfigStore.SaveResult.NotReady, store.Save(MacroConfigType.Hunt, "{}", out _));
        // Better late than never.
        Assert.True(store.OnReply(MacroConfigProtocol.ReplyKind.Done, default, null));
        Assert.True(store is { Ready: true, Failed: false });
    }

    [Fact]
    public void ChangedTextsAreSavedOneAfterTheOther()
    {
        store.Begin(0);
        store.OnReply(MacroConfigProtocol.ReplyKind.Config, MacroConfigType.Hunt, "old");
        store.OnReply(MacroConfigProtocol.ReplyKind.Done, default, null);

        Assert.Equal(MacroConfigStore.SaveResult.TooLarge, store.Save(MacroConfigType.Skill, new('x', 3501), out var bytes));
        Assert.Equal(3501, bytes);
        Assert.Equal(MacroConfigStore.SaveResult.Queued, store.Save(MacroConfigType.Hunt, "new", out _));
        // The server already has "old", so going back to it also takes the queued "new" out, as
        // HasPending shows.
        Assert.Equal(MacroConfigStore.SaveResult.Unchanged, store.Save(MacroConfigType.Hunt, "old", out _));
        Assert.False(store.HasPending);
        foreach (var type in (MacroConfigType[])[MacroConfigType.AutoParty, MacroConfigType.Potion, MacroConfigType.Skill])
            store.Save(type, "new", out _);
        store.Tick(1, Send);
        // Only 0.9 seconds have passed since the last packet, so nothing is sent. The next one
        // goes out at 2.
        store.Tick(1.9f, Send);
        store.Save(MacroConfigType.Potion, "newer", out _);
        store.Tick(2, Send);
        Assert.Equal([0, 1], sent.Select(static each => (int)each[2]));
        store.FlushAll(Send);
        // The third byte is the type. Waiting texts go out by type number and not in the order
        // they were saved. Potion, type 0, goes twice because it changed again after its first
        // sending.
        Assert.Equal([0, 1, 0, 5], sent.Select(static each => (int)each[2]));
        Assert.Equal("newer", store.Get(MacroConfigType.Potion));
    }

    [Fact]
    public void NamesOfAllLanguagesComeBack()
    {
        var party = new MacroPartyBuffs();
        party.Add("Nguyễn é");
        store.Begin(0);
        store.OnReply(MacroConfigProtocol.ReplyKind.Done, default, null);
        store.Save(MacroConfigType.PartyBuff, party.ToJson(), out _);
        store.FlushAll(Send);
        // A save packet and a Config reply are alike from the third byte on, so swapping the first
        // two bytes turns what was sent into what the server would answer.
        Assert.Equal(MacroConfigProtocol.ReplyKind.Config, MacroConfigProtocol.Read(Reply([0xFD, 4, .. sent[0][2..]]), out _, out var json));
        var loaded = new MacroPartyBuffs();
        loaded.Load(json);
        Assert.Equal("Nguyễn é", loaded.Entries[0].Name);
    }
}
