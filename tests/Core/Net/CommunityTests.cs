namespace ZyrMobile.Tests.Core.Net;

public sealed class CommunityTests
{
    [Fact]
    public void RequestsAreWrittenAsServersReadThem()
    {
        Assert.Equal([1, 0, 0, 0, 2, 0, 0, 0, 1], CommunityProtocol.Answer(new(1, 2, "Wren"), accept: true).Bytes());
        Assert.Equal([2, 4, 0, .. "Wren"u8], CommunityProtocol.BlockWhisper(false, "Wren").Bytes());
        Assert.Equal([4, 0, .. "Wren"u8, 5, 0, .. "a b c"u8], CommunityProtocol.Send("Wren", "a;b'c").Bytes());
        Assert.Equal([1, 1, 4, 0, .. "Wren"u8, 2, 0, .. "Hi"u8], MultiLetter.Send(MultiLetter.Mode.Guild, ["Wren"], "Hi").Bytes());
        Assert.Equal((0x730C, 255), (MultiLetter.Send(MultiLetter.Mode.Single, new string[300], "").Opcode, MultiLetter.Send(MultiLetter.Mode.Single, new string[300], "").Bytes()[0]));
    }

    [Theory]
    [InlineData("déjà vu, said she")]
    [InlineData("สวัสดีทุกคน")]
    [InlineData("Xin chào, hẹn gặp ở cổng phía bắc")]
    [InlineData("مرحبا بالجميع")]
    [InlineData("북문에서 만나요")]
    public void LettersArriveInEveryLanguage(string text)
    {
        var sent = CommunityProtocol.Send("Wren", text).Bytes();
        Assert.True(CommunityProtocol.TryReadBody(Received.Of(0xB308, [1, 3, .. sent[6..]]), out var body, out _));
        Assert.Equal((3, text), (body.Index, body.Text));
    }

    [Fact]
    public void AnswersAreCheckedOnce()
    {
        Assert.True(CommunityProtocol.TryReadFriendList(Received.Of(0x3305, [1, 7, 0, 0, 0, 4, 0, .. "Wren"u8, 9, 0, 0, 0, 1]), out var friends));
        Assert.Equal((7u, "Wren", 9u, true), (friends[0].Id, friends[0].Name, friends[0].RefObjId, friends[0].Offline));
        Assert.False(CommunityProtocol.TryReadFriendList(Received.Of(0x3305, [3, .. new byte[32]]), out friends));
        Assert.Null(friends);

        Assert.True(CommunityProtocol.TryReadInviteResult(Received.Of(0xB302, [2, 0x0B, 0x64, 0, 4, 0, .. "Wren"u8]), out var invited));
        Assert.Equal(new(false, CommunityProtocol.ErrorRefused, CommunityProtocol.ReasonRefused, "Wren"), invited);
        Assert.True(CommunityProtocol.TryReadInviteResult(Received.Of(0xB302, 2, 8, 0x64), out invited));
        Assert.Equal([true, true, false], new[] { 1, 2, 3 }.Select(result => CommunityProtocol.TryReadResult(Received.Of(0xB309, (byte)result, 8, 0x64), out _)));
        Assert.False(CommunityProtocol.TryReadNotice(Received.Of(0x3B07, 5, 0, 0, 0, 0), out _));

        Assert.True(CommunityProtocol.TryReadLetters(Received.Of(0xB30B, [1, 1, 1, 0, .. "W"u8, 5, 0, 0, 0, 9, 0, 0, 0, 1]), out var letters, out _));
        Assert.Equal(("W", 5u, 9u, true), (letters[0].Sender, letters[0].Id, letters[0].Time.Packed, letters[0].Read));
        Assert.True(CommunityProtocol.TryReadLetters(Received.Of(0xB30B, 2, 0x0D, 0x64), out letters, out var error));
        Assert.Equal((0, 0x640D), (letters.Count, error));
        Assert.True(CommunityProtocol.TryReadSendManyResult(Received.Of(0xB30C, [1, 1, 1, 0, .. "W"u8, 0x0D, 0x64]), out var failed, out _));
        Assert.Equal(("W", (ushort)0x640D), failed[0]);
        Assert.Equal("Note refused (code 0x0001)", CommunityRefusal.Text(CommunityRefusal.LetterMessages, 1, null));
    }

    [Theory]
    [InlineData(0, "24-12-25 AM 00:05")]
    [InlineData(12, "24-12-25 AM 12:05")]
    [InlineData(13, "24-12-25 PM 01:05")]
    public void LettersTellWhenTheyWereSent(uint hour, string shown) =>
        Assert.Equal(shown, new LetterTime(24 | 12 << 6 | 25 << 10 | hour << 15 | 5 << 20).Format("AM", "PM"));

    [Fact]
    public void TheServersWordCounts()
    {
        var community = new CommunityState();
        community.SetFriends([new() { Id = 1, Name = "Wren" }]);
        community.Apply(new(CommunityNoticeKind.FriendAdded, new() { Id = 1, Name = "Wren" }), out _);
        community.Apply(new(CommunityNoticeKind.FriendState, FriendId: 1, State: 1), out var left);
        Assert.Equal((1, "Wren", true), (community.Friends.Count, left!.Name, left.Offline));
        community.Apply(new(CommunityNoticeKind.FriendDeleted, FriendId: 1), out _);
        Assert.False(community.IsFriend("Wren"));

        // A letter that comes before the list isn't the server's oldest.
        var first = new Letter { Sender = "Wren" };
        community.Apply(new(CommunityNoticeKind.Letter, Letter: first), out _);
        Assert.Equal(-1, community.PlaceOf(first));

        community.SetLetters([new() { Sender = "Wren" }]);
        Assert.Null(community.Opened(1, "lost"));
        community.RemoveLetter(1);
        Assert.Equal(("Hail", true), (community.Opened(0, "Hail")!.Body, community.Letters[0].Read));

        // A list that comes late takes no letter out of the player's hand.
        community.SetLetters([new() { Id = 7, Sender = "Wren" }]);
        var chosen = community.Letters[0];
        community.SetLetters([new() { Id = 8, Sender = "Rook" }, new() { Id = 7, Sender = "Wren", Read = true }]);
        Assert.Equal((1, true), (community.PlaceOf(chosen), chosen.Read));

        community.Apply(new BlockResult(CommunityProtocol.BlockAdd, 0, "Rook"));
        community.Apply(new BlockResult(CommunityProtocol.BlockAdd, 0, "ROOK"));
        community.Apply(new BlockResult(CommunityProtocol.BlockAdd, 3, ""));
        Assert.Equal(["Rook"], community.BlockedWhispers);
        community.Apply(new BlockResult(CommunityProtocol.BlockRemove, 0, "rook"));
        Assert.Empty(community.BlockedWhispers);
    }

    [Fact]
    public void BlockedNamesAreKeptInLines()
    {
        var names = BlockedNames.Read($"Wren\n wren \n\nTooLongForAName{string.Concat(Enumerable.Range(0, 150).Select(static i => $"\nRook{i}"))}");
        Assert.Equal((BlockedNames.Limit, "TooLongForANa"), (names.All.Count, names.All[1]));
        Assert.False(names.Add("Finch"));
        names.Remove("WREN");
        Assert.True(names.Add("Finch") && names.Holds("finch") && !names.Holds(""));
        Assert.Equal(names.All, BlockedNames.Read(names.Write()).All);
    }

    [Fact]
    public void ALetterReachesThoseChosenWhoAreStillThere()
    {
        var guild = new Guild { Exists = true, Id = 1, Level = 3, Members = { new() { Id = 9, Name = "Wren" }, new() { Id = 4, Name = "Rook" }, new() { Id = 9, Name = "Wren" } } };
        Assert.Equal((true, false, false), (MultiLetter.GuildLetterOn(guild), MultiLetter.UnionLetterOn(guild), MultiLetter.GuildLetterOn(null)));
        var list = new MultiLetterList();
        list.Fill(guild, MultiLetter.Mode.Guild);
        Assert.Equal([4u, 9u], list.Entries.Select(static entry => entry.Id));
        list.SetChecked(4, true);
        list.ToggleAll();
        guild.Members.RemoveAll(static member => member.Id == 9);
        Assert.Equal(["Rook"], list.Receivers(guild));
        list.Fill(guild, MultiLetter.Mode.Guild);
        list.ToggleAll();
        Assert.True(list.Entries[0].Checked);
    }
}
