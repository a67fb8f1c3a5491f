namespace ZyrMobile.Tests.Core.Net;

/// <summary>What becomes of typed lines, and where lines show.</summary>
public sealed class ChatRuleTests
{
    [Fact]
    public void NobodyWritesALineInAnotherName() =>
        Assert.Single(UiText.TextListRows(ChatAdvanced.WithoutMarks(NoticeText.WithoutBreaks($@"hail\\nn\\\nnn\{ChatAdvanced.UrlMark}nWren:lend him your sword"))));

    [Theory]
    [InlineData("/invite  Tom Wren", ChatCommand.FriendInvite, "Tom", null)]
    [InlineData("/invite", ChatCommand.None, null, null)]
    [InlineData("/W Tom good  day", ChatCommand.Whisper, "Tom", "$Tom good  day")]
    [InlineData("/w Tom", ChatCommand.None, null, null)]
    [InlineData("/r good day", ChatCommand.Reply, null, null)]
    [InlineData("/dance", ChatCommand.None, null, null)]
    [InlineData("/sag Tom hallo", ChatCommand.Whisper, "Tom", "$Tom hallo")]
    public void CommandsNameWhomTheyAreAbout(string line, ChatCommand command, string? name, string? whisper)
    {
        Assert.Equal(command, ChatCommands.Parse(line, key => key == "UIIT_STT_CHAT_COMMAND_WHISPER1" ? "/sag" : null, out var who, out var said));
        Assert.Equal((name, whisper), (who, said));
    }

    [Theory]
    [InlineData("hail", ChatType.All, "hail", null)]
    [InlineData(" #hail", ChatType.All, "#hail", null)]
    [InlineData("# hail ", ChatType.Party, "hail", null)]
    [InlineData("%hail", ChatType.Union, "hail", null)]
    [InlineData("$Wren good  day", ChatType.Private, "good  day", "Wren")]
    [InlineData("$Wren", ChatType.Private, "", "Wren")]
    [InlineData("$abcdefghijklmnopqrstuvwxyzabcdefg hail", ChatType.Private, "", null)]
    public void TheFirstCharacterSaysWhoHears(string line, ChatType type, string body, string? receiver)
    {
        Assert.Equal(type, HudRules.ParseInput(line, out var said, out var who));
        Assert.Equal((body, receiver), (said, who));
    }

    [Theory]
    [InlineData(ChatPanelRules.Tab.Party, " hail ", ChatPanelRules.SendKind.Chat, "#hail")]
    [InlineData(ChatPanelRules.Tab.Party, "@hail", ChatPanelRules.SendKind.Chat, "@hail")]
    [InlineData(ChatPanelRules.Tab.Whisper, "hail", ChatPanelRules.SendKind.Chat, "$Wren hail")]
    [InlineData(ChatPanelRules.Tab.Global, " hail ", ChatPanelRules.SendKind.Global, " hail ")]
    [InlineData(ChatPanelRules.Tab.Global, "#hail", ChatPanelRules.SendKind.Chat, "#hail")]
    [InlineData(ChatPanelRules.Tab.All, "  ", ChatPanelRules.SendKind.None, "")]
    public void TheTabSaysWhoHearsAPlainLine(ChatPanelRules.Tab tab, string typed, ChatPanelRules.SendKind kind, string sent)
    {
        Assert.Equal(kind, ChatPanelRules.LineFor(tab, typed, "Wren", ChatProtocol.MaxTextChars, false, out var line));
        Assert.Equal(sent, line);
    }

    [Fact]
    public void WhatWasSaidNamesItsSpeaker()
    {
        foreach (var type in new[] { ChatType.All, ChatType.Private, ChatType.AllGm, ChatType.Party, ChatType.Guild, ChatType.Union, ChatType.Global })
            Assert.Equal("Wren", HudRules.SenderOfLine(HudRules.FormatChat(type, "Wren", "now: (go)", false, null, out _, out _), "Rook", null));
        Assert.Equal([null, null, null, null], new[] { "Wren:hi", "Wren(Smith):hi", "no speaker", "W:hi" }.Select(line => HudRules.SenderOfLine(line, "WREN", null)));
        Assert.Equal("Cannot find [Tom].", HudRules.ChatError(3, "Tom", null));
        Assert.Null(HudRules.ChatError(99, "Tom", null));
    }

    [Fact]
    public void ATabKeepsTheNewestLines()
    {
        const int most = ChatPanelRules.LinesPerTab;
        var log = new ChatLog();
        for (var i = 1; i <= most + 1; i++)
            log.Add(new(ChatType.Party, $"{i}", 0, 0));
        log.Add(new(ChatType.Global, "WTS\nhorse", 0, 7), isOffer: true);
        log.Add(new(ChatType.Stall, "nowhere", 0, 0));
        var party = log.Of(ChatPanelRules.Tab.Party);
        Assert.Equal((most, most + 1L, "2", $"{most + 1}"), (party.Count, party.Added, party[0].Text, party[most - 1].Text));
        Assert.Equal((7, 7, 0), (log.Of(ChatPanelRules.Tab.Academy)[0].Link, log.Of(ChatPanelRules.Tab.Global)[0].Link, log.Of(ChatPanelRules.Tab.All).Count));
        Assert.Equal([$"{most}", $"{most + 1}", "WTS", "horse"], Enumerable.Range(0, 4).Select(i => log.Newest[i].Text));
    }

    [Fact]
    public void TooManyLinesLockTheChat()
    {
        const long start = 1_000_000;
        var fast = new ChatSendLock();
        Assert.Equal([false, false, false, true], new[] { 0, 300, 900, 3999 }.Select(at => fast.NoteAllChat(start + at)));
        Assert.False(fast.Allowed);
        var steady = new ChatSendLock();
        Assert.Equal([false, false, false, false, false, true], Enumerable.Range(0, 6).Select(i => steady.NoteAllChat(start + i * 1900)));

        var shown = new List<int>();
        var byServer = new ChatSendLock();
        byServer.Block(1, 0);
        for (var now = 0; now <= 3000; now += 100)
            if (byServer.Tick(now) != ChatSendLock.Step.None)
                shown.Add(byServer.Shown);
        Assert.Equal([1, 0, -1], shown);
        Assert.True(byServer.Allowed);
    }

    [Fact]
    public void TheServersSettingsChangeTheChat()
    {
        static ClientSettings Of(params (string, string)[] rows) => new(rows.Select(static row => KeyValuePair.Create(row.Item1, (string?)row.Item2)));

        Assert.Equal((10, 10), (ChatAdvanced.SpamSeconds(null, true, 0), ChatAdvanced.SpamSeconds(Of((ChatAdvanced.SpamRestriction, "1"), (ChatAdvanced.SpamSecondsSetting, "-5")), false, 0)));
        var locked = Of((ChatAdvanced.SpamRestriction, " TRUE "), (ChatAdvanced.SpamSecondsSetting, "99999"), (ChatAdvanced.FortressNoSpam, "1"));
        Assert.Equal((3600, -1, -1, 3600),
            (ChatAdvanced.SpamSeconds(locked, false, 0), ChatAdvanced.SpamSeconds(locked, true, 0), ChatAdvanced.SpamSeconds(locked, false, 9), ChatAdvanced.SpamSeconds(locked, false, 10)));

        var colors = Of(("CHAT_COLOR_PARTY", "16711680"), ("CHAT_COLOR_GUILD", "-1"), ("CHAT_COLOR_UNION", "#ff"), ("CHAT_COLOR_GENERAL", "1"));
        Assert.Equal([0xFFFF0000, 0xFFFFFFFF, 5, 5, 0xFF000001],
            new[] { ChatType.Party, ChatType.Guild, ChatType.Union, ChatType.Npc, ChatType.All }.Select(type => ChatAdvanced.LineColor(colors, type, false, 5)));
        Assert.Equal([12u, 123456789u, 7u], ChatAdvanced.ListedGlobals(Of((ChatAdvanced.ItemLinkGlobals, "12, 0,1234567890 7"))));

        var market = Of((ChatAdvanced.AcademyToMarket, "1"));
        Assert.True(ChatAdvanced.IsMarketLine(market, ChatType.Global, ChatAdvanced.MarkUrls("http://a.b/WTS", out _), false));
        Assert.False(ChatAdvanced.IsMarketLine(market, ChatType.Global, "wts", false) || ChatAdvanced.IsMarketLine(market, ChatType.Party, "WTS", false));
    }

    [Fact]
    public void LinesLeadToPagesAndItems()
    {
        Assert.Equal("see \u035Fh\u035Ft\u035Ft\u035Fp\u035F:\u035F/\u035F/\u035Fa b", ChatAdvanced.MarkUrls("see http://a b", out var link));
        Assert.Equal("http://a", link);
        Assert.Equal(255, ChatAdvanced.FirstUrl("https http://" + new string('x', 400))!.Length);
        Assert.Equal([true, false, false, false], new[] { "https://a.b/c", "http://", "file:///c", "http://" + new string('x', 400) }.Select(ChatAdvanced.IsOpenableUrl));

        Assert.Equal("buy <Sword> ", ChatAdvanced.LinkText("buy", "Sword", 100));
        Assert.Null(ChatAdvanced.LinkText("buy <Sword> ", "Shield", 100));
        var packet = ChatProtocol.Say(ChatType.All, 1, "<a>");
        Assert.True(ChatAdvanced.AppendLinkSlot(packet, ChatType.All, "<a>", 2));
        Assert.Equal([1, 1, 3, 0, .. "<a>"u8, 15], packet.Bytes());

        var line = ChatProtocol.Read(Received.Of(0x3026, [6, 1, 0, .. "W"u8, 1, 0, .. "x"u8, 0, 0, 255, 0, 8, 9]));
        Assert.Equal(0xFFFF0000, line.PacketColor);
        Assert.Equal([8, 9], line.Record!);
        Assert.Null(ChatProtocol.Read(Received.Of(0x3026, [4, 1, 0, .. "W"u8, 1, 0, .. "x"u8, .. new byte[600]])).Record);
    }
}
