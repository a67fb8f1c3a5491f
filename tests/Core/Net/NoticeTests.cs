/*
 * Checks which lines each server announcement adds to the system chat and the notice bar. Of
 * builds a message from typed values, a NoticeProtocol reader appends to the shared list, and
 * Taken empties that list so the next call starts clean. A reader's result says whether the
 * message could be read, not whether it produced a line, so the two are asserted separately. The
 * test framework creates a new instance for each test, so changes to texts or lines do not carry
 * over.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>What the server announces, and how it is worded.</summary>
public sealed class NoticeTests
{
    /// <summary>
    /// These are uint because Of chooses the field width from the value's type.
    /// </summary>
    const uint Boar = 7, Tiger = 8;

    readonly List<NoticeLine> lines = [];

    // Texts are their keys and the arguments, so that both can be seen.
    readonly NoticeTexts texts = new()
    {
        Text = static key => key.StartsWith("UIIT_MSG") ? key + " %s %s" : key,
        ObjectNameKey = static id => id switch { Boar => "SN_BOAR", Tiger => "SN_MOB_CH_TIGERWOMAN", _ => null },
        FortressNameKey = static id => $"FORT{id}",
        MyName = "Rowan",
        MyTeam = 1,
    };

    /// <summary>
    /// The stub text has two places, and an unfilled one becomes empty, which explains the trailing
    /// spaces. A killer named "???" counts as unknown and selects the text without a killer. The
    /// tiger has texts of its own that do not take the monster's name.
    /// </summary>
    [Fact]
    public void RareMonsters()
    {
        World(3077, Boar).Both("UIIT_MSG_APPEAR_UNIC SN_BOAR ");
        // An id without a name is still read successfully but shows nothing.
        World(3077, 9u).None();
        World(3078, Boar, "???").Both("UIIT_MSG_DEAD_UNIC SN_BOAR ");
        World(3078, Boar, "Wren").Both("UIIT_MSG_ANYONE_DEAD_UNIC Wren SN_BOAR");
        World(3078, Tiger, "???").Both("UIIT_MSG_DEAD_TIGER_GIRL  ");
        World(3078, Tiger, "Wren").Both("UIIT_MSG_ANYONE_DEAD_TIGER_GIRL Wren ");
    }

    [Fact]
    public void NewsOfTheWorld()
    {
        World(3094, "FAIR").Both("FAIR");
        World(3092, (byte)0).Both("UIIT_MSG_QUEST_ROC_BERSERKER_START 0 ");
        World(3096, (byte)1, (byte)0).Both("UIIT_MSG_EGYPT_SHRINE_ENTRANCE_UNION_ALARM_04 UIIT_STT_EGYPT_SHRINE_ENTRANCE_UNION_ALL SN_ZONE_21836_4");
        World(3095, (byte)3, (byte)5).None();
        World(3079, (byte)5, "Wren").None();
        World(3100, (byte)2, "HERE").Only(NoticeLine.ToSystem(0, "HERE"));

        // Others may have a text for what is not known here.
        Assert.True(NoticeProtocol.ReadUniqueNotify(Of((ushort)3080), texts, lines, out var code));
        // A kind that is not handled is handed back through code so the caller can try elsewhere;
        // handled kinds leave it at 0, as World asserts.
        Assert.Equal((3080, 0), (code, lines.Count));
    }

    [Fact]
    public void HalfANoticeShowsNothing()
    {
        // This earlier line proves that a failed read takes back only what it added itself.
        lines.Add(NoticeLine.ToSystem(0, "before"));
        // 6, 12 is kind 3078 in little-endian order. The name claims four letters, but only one
        // follows.
        Assert.False(NoticeProtocol.ReadUniqueNotify(Received.Of(NoticeProtocol.UniqueNotify, 6, 12, 7, 0, 0, 0, 4, 0, 65), texts, lines, out _));
        // The invitation's first line is there before its end is missed.
        Assert.False(NoticeProtocol.ReadFortressWar(Received.Of(NoticeProtocol.FortressWar, 14, 0, 1, 0, 65), texts, lines));
        Assert.Equal("before", Assert.Single(lines).Text);
    }

    [Fact]
    public void WarsAndArena()
    {
        // Messages here carry the opcode of UniqueNotify, whichever reader gets them; the readers
        // go by the body alone.
        Assert.True(NoticeProtocol.ReadArena(Of((byte)15, (byte)1, (ushort)0x60), texts, lines));
        Assert.Equal(["UIIT_MGS_ARENA_JOIN_ING2", "UIIT_MGS_ARENA_JOIN_ING2", "UIIT_MGS_ARENA_JOIN_GUIDANCE"], Taken().Select(static line => line.Text));
        Assert.True(NoticeProtocol.ReadFortressWar(Of((byte)4), texts, lines));
        new Told(Taken()).Both("UIIT_MSG_FORT_WAR_BEFOREEND 20 ");
        // The name comes from texts.MyName, as the message holds only bytes.
        Assert.True(NoticeProtocol.ReadFortressWar(Of((byte)14, (byte)1, (byte)3), texts, lines));
        new Told(Taken()).Both("UIIT_MSG_FORT_BATTLERANK_GRANT Rowan SN_SKILL_CENTURION");

        // A recognised message may have nothing to say: it reads as true and leaves the list
        // empty.
        Assert.True(NoticeProtocol.ReadFlagWorld(Of((byte)255, (byte)11, 3u, (byte)2, "Wren"), texts, lines));
        Assert.Empty(Taken());
        // The verbatim string holds a backslash and an n, not a line break. The bar shows one
        // line, so the pair becomes a space there, while the system chat receives it unchanged.
        texts.Text = static _ => @"two\nlines";
        Assert.True(NoticeProtocol.ReadFlagWorld(Of((byte)4), texts, lines));
        Assert.Equal([NoticeLine.ToBar(NotifyKind.Quest, "two lines"), NoticeLine.ToSystem(0, @"two\nlines")], Taken());

        Assert.True(NoticeProtocol.ReadFlagWorldZone(Of((byte)4), out var clear, out var zone) && clear);
        Assert.True(NoticeProtocol.ReadFlagWorldZone(Of((byte)255, (byte)11, 3u), out clear, out zone) && !clear && zone == 3);
        // Without the four bytes of the zone the read fails instead of reporting zone 0.
        Assert.False(NoticeProtocol.ReadFlagWorldZone(Of((byte)255, (byte)11), out _, out _));
    }

    [Fact]
    public void TheArenaTellsItsPlayers()
    {
        uint won = 0;
        // Keys used as arguments get no places of their own, or their "%s" would show up inside
        // the finished line.
        texts.Text = static key => key.EndsWith("PARTY") || key.EndsWith("BLUE") ? key : key + " %s %s";
        Tells("UIIT_MGS_ARENA_CANCEL_DISPLAY UIIT_STT_ARENA_PARTY", (byte)0, (byte)2, (byte)1);
        Tells("UIIT_MGS_ARENA_SCORE_ACQUISITION 30", (byte)64, 30u);
        Assert.Equal(30u, won);
        Tells("UIIT_MGS_ARENA_FLAGWAR_INSTALLED_DISPLAY UIIT_MGS_ARENA_FLAGWAR_BLUE Wren", (byte)132, (byte)5, "Wren");
        // With no arguments to fill in, the text is shown as it stands, places included.
        Tells("UIIT_MGS_ARENA_FLAGWAR_PLAYER_PUTDOWN_FLAG %s %s", (byte)134);
        Tells("UIIT_MGS_ARENA_END_GUIDANCE 10", (byte)241);
        Tells(null, (byte)130);
        Assert.False(NoticeProtocol.ReadArena(Of((byte)255, (byte)128, (ushort)9), texts, lines));
        Assert.Empty(lines);

        void Tells(string? line, params object[] message)
        {
            Assert.True(NoticeProtocol.ReadArena(Of([(byte)255, .. message]), texts, lines, score => won = score));
            // Trim removes the blank that an unfilled second place leaves behind.
            Assert.Equal(line == null ? [] : [line], Taken().Select(static told => told.Text.Trim()));
        }
    }

    /// <summary>
    /// The end time is packed into one uint: year since 2000 in 6 bits, month in 4, day in 5, hour
    /// in 5, then the minute from bit 20. Hours past noon are told on a twelve-hour clock, so 15
    /// becomes 3, but 12 stays 12 and midnight stays 0.
    /// </summary>
    [Theory]
    [InlineData(15, "UIIT_STT_LETTER_AFTEMOON 3")]
    [InlineData(12, "UIIT_STT_LETTER_AFTEMOON 12")]
    [InlineData(0, "UIIT_STT_LETTER_FORENOON 0")]
    public void PunishmentsEndAtATime(int hour, string told)
    {
        texts.Text = static key => key == "UIIT_MSG_GM_PUNISHMENT_CHAT_BLOCK" ? "%d-%d-%d %s %d:%d" : key;
        Assert.True(NoticeProtocol.ReadGmPunishment(Of((byte)0, (uint)(26 | 12 << 6 | 24 << 10 | hour << 15 | 7 << 20)), texts, lines));
        Assert.Equal([NoticeLine.ToBar(NotifyKind.Warning, $"2026-12-24 {told}:7"), NoticeLine.ToSystem(5, $"2026-12-24 {told}:7")], lines);
    }

    [Fact]
    public void EventsThatTheGameKnows()
    {
        Assert.True(NoticeProtocol.ReadEventState(Of(1u, (byte)1), texts, lines, static id => id == 1));
        new Told(Taken()).Both("UIIT_MSG_EVENT_START %s %s");
        // An event the game does not know is accepted silently, so its message is not treated as
        // broken.
        Assert.True(NoticeProtocol.ReadEventState(Of(1u, (byte)1), texts, lines, static _ => false));
        Assert.Empty(lines);
    }

    [Fact]
    public void WrittenNotices()
    {
        // The first break is a written backslash and n, the second a real newline. Both are
        // removed without a space in their place, so the blanks in the result are the sender's
        // own.
        Assert.True(NoticeProtocol.ReadChatNotice(Of((byte)7, "Fair\\n at\n six"), out var text));
        Assert.Equal("Fair at six", text);
        Assert.False(NoticeProtocol.ReadChatNotice(Of((byte)6, "Fair"), out _));
        // The bytes 1, 16 give a length of 4097 and all of them are present, so it is the size
        // that is refused.
        Assert.False(NoticeProtocol.ReadChatNotice(Received.Of(ChatProtocol.Receive, [7, 1, 16, .. new byte[4097]]), out _));

        // The same call shows once while one talks to whoever calls.
        var gate = new TalkNoticeGate();
        // The gate keeps state, so the order of the calls matters. The third call shows because
        // nobody is talking, yet the fourth is still held back as a repeat.
        Assert.Equal([true, false, true, false], new[] { true, true, false, true }.Select(talking => gate.ShouldShow("A", talking)));
        // The outer quotes go only when the text spans several lines.
        Assert.Equal("two\nlines", NoticeProtocol.Quoted("\"two\nlines\""));
        Assert.Equal("\"one\"", NoticeProtocol.Quoted("\"one\""));
        Assert.True(NoticeProtocol.IsStallLookChange(new(0x21ED)) && !NoticeProtocol.IsStallLookChange(new(0x21EE)));
    }

    [Fact]
    public void ProgressInAJob()
    {
        texts.Text = static key => key == "UIIT_STT_JOB_LVUP_THIEF_CLASS" ? "now %s" : key;
        Assert.Equal("now UIIT_STT_CLASS_EU_THIEF_4", NoticeProtocol.JobLevelUpText(texts, JobProtocol.Thief, 1, 3, 4));
        Assert.Null(NoticeProtocol.JobLevelUpText(texts, JobProtocol.Thief, 1, 4, 4));

        // Level 3 needs 1000 for a hunter, the last column. Rising from 900 to 50 in level 4 gains
        // 100 + 50 = 150; falling from there to 0 in level 3 loses 50 + 1000 = 1050.
        var levels = LevelTable.Parse(["3\t10\t0\t0\t0\t0\t500\t800\t1000"]);
        Assert.Equal(["Job Experience Point [150] gained.", "Job Experience Point [1050] lost.", null], new[]
        {
            ExpMessages.JobExp(JobProtocol.Hunter, (3, 900), (4, 50), levels, static _ => null),
            ExpMessages.JobExp(JobProtocol.Hunter, (4, 50), (3, 0), levels, static _ => null),
            ExpMessages.JobExp(JobProtocol.Hunter, (4, 50), (4, 50), levels, static _ => null),
        }.Select(static line => line?.Text));
    }

    Told World(ushort kind, params object[] rest)
    {
        Assert.True(NoticeProtocol.ReadUniqueNotify(Of([kind, .. rest]), texts, lines, out var code));
        Assert.Equal(0, code);
        return new(Taken());
    }

    /// <summary>
    /// The lines are copied before clearing, since clearing the same list would also empty the
    /// result.
    /// </summary>
    List<NoticeLine> Taken()
    {
        List<NoticeLine> taken = [.. lines];
        lines.Clear();
        return taken;
    }

    /// <summary>
    /// Width follows the runtime type, so callers must cast: a bare int literal would match none of
    /// the numeric cases and be written as text.
    /// </summary>
    static Packet Of(params object[] parts) => Received.Of(NoticeProtocol.UniqueNotify, packet =>
    {
        foreach (var part in parts)
            switch (part)
            {
                case byte value: packet.WriteUInt8(value); break;
                case ushort value: packet.WriteUInt16(value); break;
                case uint value: packet.WriteUInt32(value); break;
                default: packet.WriteAscii(part); break;
            }
    });

    readonly record struct Told(List<NoticeLine> Lines)
    {
        /// <summary>
        /// The order is part of the check: the system line comes first, then the bar.
        /// </summary>
        public void Both(string text) => Assert.Equal([NoticeLine.ToSystem(0, text), NoticeLine.ToBar(NotifyKind.Warning, text)], Lines);
        public void Only(NoticeLine line) => Assert.Equal([line], Lines);
        public void None() => Assert.Empty(Lines);
    }
}
