using KestravaSecurityApi;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>Where the player reads what the server tells.</summary>
[Collection("engine")]
public sealed class NoticeFeatureTests
{
    readonly List<string> shown = [];
    readonly List<Packet> sent = [];
    readonly PacketRouter router = new();
    readonly WorldServices world;
    Action? closed;

    public NoticeFeatureTests() => world = new()
    {
        Data = new()
        {
            Names = TextTable.Parse(TextFiles.Quest, [Text("CALL", "Come here!"), Text("UIIT_MSG_FORT_WAR_CONQUER", "%s holds %s")]),
        },
        NotifySource = (kind, text) => shown.Add($"{kind}: {text}"),
        SystemLineSource = (text, _) => shown.Add(text),
        SystemLineArgbSource = (text, _) => shown.Add(text),
        TitledNoteBoxSink = (_, text, then) =>
        {
            shown.Add(text);
            closed = then;
            return true;
        },
    };

    [Fact]
    public void AnnouncementsReachTheirBanners()
    {
        var feature = new ZyrNoticeFeature(static _ => true, static () => null);
        feature.Attach(world, router);
        Receive(ChatProtocol.Receive, [7, 4, 0, .. "Fair"u8]);
        Receive(NoticeProtocol.TalkNotice, [4, 0, .. "CALL"u8]);
        Assert.Equal(["Notice: Fair", "Quest: Come here!"], Taken());
        feature.Detach();
        Receive(ChatProtocol.Receive, [7, 4, 0, .. "Fair"u8]);
        Assert.Empty(shown);
    }

    [Fact]
    public void ConquestsWaitForTheirTurn()
    {
        var feature = new ZyrSystemLinesFeature(static _ => 0);
        feature.Attach(world, router);
        Receive(NoticeProtocol.FortressWar, [8, 1, 0, 0, 0, 5, 0, .. "Larks"u8]);
        feature.Tick(4);
        Assert.Empty(shown);
        feature.Tick(2);
        Assert.Equal(["Larks holds ", "Warning: Larks holds "], Taken());
        feature.Detach();
    }

    [Fact]
    public void NothingCoversTheNewsThatTheSealsAreGone()
    {
        var feature = new ZyrFortressCountdownFeature();
        feature.Attach(world, router);
        router.Observe(FortressBook.Opcode, packet => world.Models.Fortresses.Read(packet, out _));
        Observed(FortressBook.List, [1, 3, .. new byte[25], 0, 0, FortressBook.War, 3, 0, 0, 0]);
        Observed(FortressBook.SealsReleased, [3, 0, 0, 0]);
        // The towers that kept them fall in the same moment.
        Observed(FortressBook.StructureChanged, [.. new byte[12], 1, 0]);
        Assert.Empty(shown);
        // Whoever comes later is told how long he has to wait.
        feature.Detach();
        feature.Attach(world, router);
        feature.Tick(0);
        Assert.Equal("Warning: It is allowed to attack Fortress Heart after 180 seconds.", Assert.Single(shown));
        feature.Detach();

        void Observed(byte kind, byte[] body)
        {
            Receive(FortressBook.Opcode, [kind, .. body]);
            feature.Tick(0);
        }
    }

    [Fact]
    public void WhoeverClosesTheWarningIsThere()
    {
        world.SendPacket = sent.Add;
        var feature = new ZyrEventMessageFeature();
        feature.Attach(world, router);
        for (var i = 0; i < 2; i++)
            Whisper("EVENT_AFK_WARNING");
        Assert.Single(Taken());
        closed!();
        Assert.Equal(ChatProtocol.SendRequest, Assert.Single(sent).Opcode);

        Whisper("CTF_CANNOT_PICK_MASTERKEY_TWICE_ERROR");
        Assert.Equal(["Your team already picked the master key.", "Quest: Your team already picked the master key."], Taken());

        // The world that was warned is gone.
        Whisper("EVENT_AFK_WARNING");
        feature.Detach();
        closed!();
        Assert.Single(sent);

        void Whisper(string text)
        {
            var packet = new Packet(ChatProtocol.Receive);
            packet.WriteUInt8((byte)ChatType.Private);
            packet.WriteAscii(EventMessage.Sender);
            packet.WriteAscii(text);
            packet.Lock();
            router.Notify(packet);
        }
    }

    static string Text(string key, string english) => string.Join('\t', "1", key, "0", "", "", "0", "", "", english);

    string[] Taken()
    {
        string[] taken = [.. shown];
        shown.Clear();
        return taken;
    }

    void Receive(ushort opcode, params byte[] body)
    {
        var packet = new Packet(opcode, encrypted: false, massive: false, body);
        packet.Lock();
        router.Dispatch(packet);
        router.Notify(packet);
    }
}
