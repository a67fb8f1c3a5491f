/*
 * Feeds lines to the GM console and checks what lands in the one GmConsoleOutput: packets, local
 * actions, a notice and text lines. xUnit builds the class anew for each case, so console, output
 * and files start fresh; tests put scripts into files, which the console reads through ReadFile.
 * Enter empties the output before it runs a line, and Tick does so when a queued line is due, so
 * Sent can ask for exactly one packet after each step. Waypoints, key lines, history and word
 * completion are tested on their own.
 */
using System.Text;

namespace ZyrMobile.Tests.Core.Net;

public sealed class GmConsoleTests
{
    /// <summary>
    /// Four different bytes, so that a wrong byte order shows: Tiger is sent as 04030201.
    /// </summary>
    const uint Tiger = 0x01020304, Arrows = 7;

    readonly GmConsoleOutput output = new();
    readonly Dictionary<string, byte[]> files = [];
    readonly GmConsole console;

    public GmConsoleTests() => console = new(static code => code switch
    {
        "MOB_CH_TIGER" => new() { Id = Tiger, Type = new(0, 1, 1, 2, 1, 0), Rarity = 3 },
        "ITEM_ARROWS" => new() { Id = Arrows, Type = new(0, 0, 3, 3, 1, 0), Item = new() { MaxStack = 50 } },
        _ => null,
    })
    {
        ReadFile = files.GetValueOrDefault,
        MyPlace = new(0x62A8, 100.25f, 0, -20, 1),
    };

    /// <summary>
    /// The bytes start with the command number, low byte first, and the arguments follow. Many odd
    /// numbers are bent, not refused: 300 monsters become FF, 5x becomes 1, 0 arrows become 1, 80
    /// become the MaxStack of 50 (32 in hex) and hour 24 becomes 0. /posto packs 168 and 98 into
    /// one region, A8 62. /mobkill takes the id and /bansel the name, behind an asterisk, from
    /// Selection.
    /// </summary>
    [Theory]
    [InlineData("/gotown", "0200")]
    [InlineData("/GOTOWN", "0200")]
    [InlineData("/finduser Sorrel", "01000600536F7272656C")]
    [InlineData("/zoe MOB_CH_TIGER 300", "0C0004030201FF")]
    [InlineData("/zoe MOB_CH_TIGER 5x", "0C000403020101")]
    [InlineData("/loadmonster MOB_CH_TIGER 5", "0600040302010503")]
    [InlineData("/loadmonster MOB_CH_TIGER 5 giant", "0600040302010504")]
    [InlineData("/makeitem ITEM_ARROWS 0", "07000700000001")]
    [InlineData("/makeitem ITEM_ARROWS 80", "07000700000032")]
    [InlineData("/settime 24", "0A0000")]
    [InlineData("/posto 168 98 100.5 0 -20", "1000A8620000C942000000000000A0C10100")]
    [InlineData("/mobkill 1", "1400090000000100")]
    [InlineData("/bansel", "0D0004002A4D6179")]
    [InlineData("/barena 5 1", "32000501")]
    [InlineData("/barena 7 1 2", "3200070102")]
    public void CommandsBecomeRequests(string line, string bytes)
    {
        console.Selection = new(9, Found: true, IsPlayer: true, "May", JobSuitRules.Hunter);
        console.Enter(line, output);
        var request = Assert.Single(output.Packets);
        Assert.Equal((GmConsole.CommandRequest, bytes), (request.Opcode, Convert.ToHexString(request.GetBytes())));
        Assert.Equal([line, GmConsole.SuccessText], output.Lines.Select(static each => each.Text));
    }

    /// <summary>
    /// None of these may send or do anything: a trailing space spoils /gotown, an item's code is no
    /// monster for /zoe, /mobkill has no Selection here, and /zoe2 with more than 200 lacks the
    /// last argument that lets it work in batches.
    /// </summary>
    [Theory]
    [InlineData("/gotown ")]
    [InlineData("/finduser ")]
    [InlineData("/verify")]
    [InlineData("/zoe ITEM_ARROWS 1")]
    [InlineData("/barena 6 1")]
    [InlineData("/zoe2 MOB_CH_TIGER 201")]
    [InlineData("/mobkill 1")]
    [InlineData("/hwanmode 7")]
    [InlineData("/sendmsg 20480 1")]
    [InlineData("/cf missing.txt 1")]
    [InlineData("hello")]
    [InlineData("/")]
    public void WhatIsWrongAsksNothing(string line)
    {
        console.Enter(line, output);
        Assert.Empty(output.Packets);
        Assert.Empty(output.Actions);
        Assert.Equal(GmConsole.FailureText, output.Lines[^1].Text);
    }

    /// <summary>
    /// /time splits 13.5 into 13 and 30 and stops at 24; /setspeed multiplies by ten, with -1
    /// giving 500; /gncolor keeps the low byte, so 300 (0x12C) becomes 2C; /snow stops at 255.
    /// </summary>
    [Theory]
    [InlineData("/time 13.5", GmActionKind.GameTime, 13u, 30u, 0f)]
    [InlineData("/time 30", GmActionKind.GameTime, 24u, 0u, 0f)]
    [InlineData("/setspeed 3", GmActionKind.RunSpeed, 0u, 0u, 30f)]
    [InlineData("/setspeed -1", GmActionKind.RunSpeed, 0u, 0u, 500f)]
    [InlineData("/gncolor 300 0 1", GmActionKind.TitleColor, 0xFF2C0001u, 0u, 0f)]
    [InlineData("/snow 999", GmActionKind.Weather, 3u, 1u, 255f)]
    public void SomeCommandsWorkOnThisSide(string line, GmActionKind kind, uint a, uint b, float x)
    {
        console.Enter(line, output);
        Assert.Equal(new GmAction(kind, a, b, x, 0, 0, null), Assert.Single(output.Actions));
    }

    [Fact]
    public void ANoticeIsOnlyHandedOn()
    {
        Assert.True(console.Enter("~The market opens.", output));
        Assert.Equal("The market opens.", output.Notice);
        Assert.Single(output.Lines);
    }

    [Fact]
    public void BossesHaveToWait()
    {
        console.Enter("/spawnunique_loc", output);
        // Both commands share one wait of 600,000 ms, and the refused try doesn't start it again.
        console.NowMs = 599_999;
        console.Enter("/spawnunique_all", output);
        Assert.Empty(output.Packets);
        console.NowMs = 600_000;
        console.Enter("/spawnunique_all", output);
        Assert.Single(output.Packets);
    }

    [Fact]
    public void CardsArePlayedOneByOne()
    {
        console.Gacha = static () => new(1, 2, [0, 5]);
        console.Enter("/gachastart", output);
        // One packet for each slot, in Paced rather than Packets; slots 0 and 5 go out as 13 (0D)
        // and 18 (12).
        Assert.Equal(["01000000020000000D", "010000000200000012"], output.Paced.Select(static each => Convert.ToHexString(each.GetBytes())));
    }

    [Fact]
    public void AFileRunsLineByLine()
    {
        // Comments and the blank line fall away, leaving three commands. The first runs at once
        // and the others 2 seconds apart, so 1999 is too early.
        files["work.txt"] = Script("/gotown // home\r\n/* not\r\n/invisible */\r\n\r\n/worldstatus\r\n/invincible");
        console.Enter("/cf work.txt 2", output);
        Assert.Equal("0200", Sent());
        Assert.False(console.Tick(1999, output));
        Assert.True(console.Tick(2000, output));
        Assert.Equal(("0400", "[CF:2] - /worldstatus"), (Sent(), output.Lines[0].Text));
        Assert.True(console.Tick(4000, output));
        Assert.Equal("0F00", Sent());
        Assert.True(console.Tick(6000, output));
        Assert.Equal(("[CF Kill]", false), (output.Lines[0].Text, console.TimerOn));

        // /sf runs just one line, counted among the commands that are left: the third is
        // /invincible.
        console.Enter("/sf work.txt 3", output);
        Assert.Equal("0F00", Sent());

        files["work.txt"] = Script(" /gotown");
        console.Enter("/sf work.txt 1", output);
        Assert.Empty(output.Packets);
    }

    [Theory]
    [InlineData("/sf self.txt 1")]
    [InlineData("/cf self.txt 1")]
    public void AFileThatRunsItselfComesToAnEnd(string line)
    {
        // Both lines call the file again, so without a limit the runs would never end.
        files["self.txt"] = Script(line + "\r\n" + line);
        console.Enter(line, output);
        for (var second = 1; second < 20; second++)
            console.Tick(second * 1000, output);
        Assert.InRange(console.Queued, 0, GmConsole.MaxQueued);
    }

    [Theory]
    [InlineData(450, 50, 2)]
    [InlineData(400, 200, 1)]
    [InlineData(200, 200, 0)]
    public void ManyMonstersComeInBatches(int count, byte first, int waiting)
    {
        // What is left over from full batches of 200 goes first: 450 sends 50 (32 in hex) and
        // leaves two batches of 200 (C8). When nothing waits, Tick leaves the output alone, so the
        // first packet is still there.
        console.Enter($"/zoe2 MOB_CH_TIGER {count} 1", output);
        Assert.Equal(($"0C0004030201{first:X2}", waiting), (Sent(), console.Queued));
        console.Tick(1000, output);
        Assert.Equal(waiting > 0 ? "0C0004030201C8" : $"0C0004030201{first:X2}", Sent());
    }

    [Fact]
    public void PreparedTextsAreFoundByName()
    {
        files["ChatString.txt"] = "##\"rain\"\r\nIt will rain.|\r\n##\"sun\"\r\nSun!"u8.ToArray();
        console.Enter("/cm rain", output);
        // Run adds to the output where Enter would empty it, so both texts are still there at the
        // end.
        console.Run("/cm sun", output);
        console.Run("/cm snow", output);
        Assert.Equal(["It will rain.", "Sun!"], output.Actions.Select(static each => each.Text));
        Assert.Contains(output.Lines, static line => line.Text == "ChatString Error. -> snow");
    }

    [Fact]
    public void PlacesHaveNames()
    {
        console.Enter("/addwp well", output);
        Assert.True(output.WaypointsChanged);
        console.Enter("/wp well", output);
        Assert.Equal("1000A8620080C842000000000000A0C10100", Sent());
        console.Enter("/getcurpos", output);
        Assert.Equal("Pos : rx=168,rz=98 (100.3, 0.0,-20.0)", output.Lines[1].Text);
        console.Enter("/delwp well", output);
        console.Enter("/wp well", output);
        Assert.Empty(output.Packets);
    }

    [Fact]
    public void WaypointsSurviveTheirFile()
    {
        var record = Convert.FromHexString("0300000077656CA8620100" + "0000803F0000004000004040" + "02000300");
        // The count claims nine places, but the second has a name length of 300 (44 + 256), over
        // the limit, so reading stops and keeps the first; Save then writes the true count.
        byte[] file = [9, 0, 0, 0, .. record, 44, 1, 0, 0, .. new byte[400]];
        GmWaypoints places = new();
        places.Load(file);
        Assert.Equal(("wel", new GmPlace(0x62A8, 1, 2, 3, 2, 1, 3)), Assert.Single(places.All));
        Assert.Equal([1, 0, 0, 0, .. record], places.Save());
        Assert.False(places.Add(new('x', 256), default));
        // Letters of any language.
        places.Add("Москва", default);
        GmWaypoints again = new();
        again.Load(places.Save());
        Assert.True(again.TryGet("Москва", out _));
    }

    [Fact]
    public void NamesStandInTheOrderOfTheirTable()
    {
        // These are the values of 32-bit FNV-1, which multiplies before it xors; the other order
        // gives a different hash for abc.
        Assert.Equal((0x811C9DC5u, 0x439C2F4Bu), (VcHashShape.Fnv(""), VcHashShape.Fnv("abc")));
        Assert.Equal(["gachastart", "mobkill", "soloposto", "liename", "makeitem", "null", "script_cw_export", "snow"], GmConsole.MapOrder[..8]);
        Assert.Equal(["realname", "reg_draw", "removeq", "script_object_create", "sf"], GmConsole.MapOrder[^5..]);
    }

    /// <summary>
    /// A first byte of 1 is an answer, followed by the command number; 2 is a refusal, whose code
    /// is 4 here. The last two are cut short, in the text and in the number, and give neither line
    /// nor code.
    /// </summary>
    [Theory]
    [InlineData("0104000100000002000000FFFFFFFF", 0, "Player:1, NPC_Mob:2, DroppedItem:-1")]
    [InlineData("0119000300" + "4D6179", 0, "-> May")]
    [InlineData("020400", 4, null)]
    [InlineData("0101000900" + "4D", 0, null)]
    [InlineData("0104", 0, null)]
    public void AnswersAreRead(string bytes, int refusal, string? line)
    {
        List<GmConsoleLine> lines = [];
        GmConsole.ReadReply(Received.Of(GmConsole.CommandReply, Convert.FromHexString(bytes)), null, lines, out var code);
        Assert.Equal((refusal, line), (code, lines.Select(static each => each.Text).SingleOrDefault()));
    }

    [Fact]
    public void TheTraceNumbersWhatLeaves()
    {
        Assert.Null(console.SentLine(0x7010));
        console.Enter("/msgshow", output);
        Assert.Equal("(000) Message : 0x7010", console.SentLine(0x7010));
        Assert.Equal("(001) Message : 0xb0a1", console.SentLine(0xB0A1));
    }

    [Fact]
    public void HistoryGoesUpAndDown()
    {
        GmConsoleHistory history = new();
        foreach (var line in (string[])["a", "b", ""])
            history.Add(line);
        // The empty line isn't stored. Past the oldest comes one empty text, then null; Down then
        // starts from the oldest.
        Assert.Equal("b|a||none", Four(history.Up));
        Assert.Equal("a|b||none", Four(history.Down));

        static string Four(Func<string?> next) => string.Join('|', Enumerable.Range(0, 4).Select(_ => next() ?? "none"));
    }

    [Fact]
    public void KeysKeepTheirLines()
    {
        GmConsoleMacros keys = new();
        keys.Set(7, "/gotown");
        keys.Set(8, "~Café");
        // The file has a line for each key from 5 to 12, with the word empty for an unset one; key
        // 13 doesn't exist and gives null.
        Assert.StartsWith("empty\r\nempty\r\n/gotown\r\n~Café\r\nempty", Encoding.Latin1.GetString(keys.Save()));
        GmConsoleMacros read = new();
        read.Load([.. keys.Save(), .. "more"u8]);
        Assert.Equal(("/gotown", "~Café", "", null), (read.Get(7), read.Get(8), read.Get(12), read.Get(13)));
        keys.Set(9, "~Перерыв");
        read.Load(keys.Save());
        Assert.Equal(("~Café", "~Перерыв"), (read.Get(8), read.Get(9)));
    }

    [Fact]
    public void WordsAreCompleted()
    {
        // The word runs from its start to the caret: at 8 that is MOB from 5, at 2 just /z.
        Assert.Equal((5, "MOB"), (GmConsolePopup.WordStart("/zoe MOB 5", 8, out var word), word));
        Assert.Equal((0, "/z"), (GmConsolePopup.WordStart("/zoe MOB", 2, out word), word));
        Assert.Equal(0, GmConsolePopup.WordStart("", 0, out _));
        Assert.Equal("/zoe MOB_CH_TIGER 5", GmConsolePopup.Picked("/zoe MOB 5", 5, 8, "MOB_CH_TIGER"));
        Assert.Equal(["/zoe", "/zoe2"], GmConsolePopup.Commands("/ZOE").Select(static row => row.Pick).Order());
        // The search looks at keys and names and ignores case; A has no name and is found by its
        // key.
        Assert.Equal(["A", "B", "C"], GmConsolePopup.ByName([new("B", "SN_B", "Grey WOLF"), new("A", "SN_WOLF", null), new("C", "SN_C", "Wolf")], "wolf").Select(static row => row.Pick));
        Assert.Equal(new GmPopupRow("SKILL_A".PadRight(50) + " Blow(10)", "10"), GmConsolePopup.Skills([(9, "SKILL_B", "Blow"), (10, "SKILL_A", "Blow")], "B")[0]);
    }

    string Sent() => Convert.ToHexString(Assert.Single(output.Packets).GetBytes());

    /// <summary>
    /// Puts the UTF-16 mark FF FE in front of the text, whose characters have the low byte first.
    /// </summary>
    static byte[] Script(string text) => [0xFF, 0xFE, .. Encoding.Unicode.GetBytes(text)];
}
