/*
 * Checks how the academy's packets are read: the whole academy, its changes, the board and the
 * honour ranking; then the switch for servers without academies and the making of an emblem from a
 * bitmap. Member and Academy lay out packets by hand through GuildTests.Bytes, where an int is one
 * byte and a uint four. Cutting or overfilling such a packet shows that a failed read leaves no
 * members or entries behind.
 */
namespace ZyrMobile.Tests.Core.Net;

public class AcademyTests
{
    /// <summary>
    /// The eight raw bytes hold two-byte numbers; the last, FF FF, is the Z that reads as -1, so it
    /// is signed.
    /// </summary>
    static byte[] Member(uint id, string name, int role, int level, int offline = 0) =>
        GuildTests.Bytes(0u, id, 14717u, name, role, 0, new byte[16], 12, level, 70u, offline, 1u, new byte[] { 0xA8, 0x61, 5, 0, 6, 0, 0xFF, 0xFF }, name);

    static byte[] Academy(int count, params byte[][] members) =>
        GuildTests.Bytes([9u, new byte[16], 3, "Hello", "Learn well.\nAsk often.", count, .. members]);

    static readonly byte[] Small = Academy(3, Member(1, "Rowan", 0, 62), Member(2, "Ella", 1, 44), Member(3, "Finn", 2, 40, offline: 1));

    [Fact]
    public void AnAcademyIsReadWholeOrNotAtAll()
    {
        var academy = new ZyrMobile.Net.Academy();
        Assert.True(AcademyProtocol.TryReadInfo(Received.Of(AcademyProtocol.Info, Small), academy));
        Assert.Equal((true, 9u, 3, "Rowan"), (academy.Exists, academy.Id, academy.HonorLevel, academy.GuardianName));
        Assert.Equal(("Hello", "Learn well.\nAsk often."), (academy.NoticeTitle, academy.NoticeText));
        var finn = academy.Find(3)!;
        Assert.Equal(("Finn", 12, 40, 70u, true, -1, 4), (finn.Name, finn.Field88, finn.Level, finn.HonorPoints, finn.Offline, finn.Z, finn.Grade));
        Assert.Equal((true, false, false), (AcademyProtocol.CanGraduate(finn), AcademyProtocol.CanForceGraduate(finn), AcademyProtocol.CanGraduate(academy.Find(2))));

        // One byte short empties the academy that was read before; no half of it is kept.
        Assert.False(AcademyProtocol.TryReadInfo(Received.Of(AcademyProtocol.Info, Small[..^1]), academy));
        Assert.False(academy.Exists);
        // All nine records are whole, so this is refused for its content, not its length.
        Assert.False(AcademyProtocol.TryReadInfo(Received.Of(AcademyProtocol.Info, Academy(9, [.. Enumerable.Range(1, 9).Select(i => Member((uint)i, "M", 2, 1))])), academy));
        Assert.Empty(academy.Members);
    }

    [Fact]
    public void ChangesAreRead()
    {
        static AcademyUpdate? Update(params object[] parts) =>
            AcademyProtocol.TryReadUpdate(Received.Of(AcademyProtocol.Update, GuildTests.Bytes(parts)), out var update) ? update : null;

        Assert.Equal("Finn", Update(2, Member(3, "Finn", 2, 40))?.Member?.Name);
        // For kind 5 the byte behind the id picks the value: 1 is followed by one byte and 3 by
        // four, while 4 is refused.
        Assert.Equal((3u, 1u), (Update(5, 3u, 1, 1)!.MemberId, Update(5, 3u, 1, 1)!.Value));
        Assert.Equal(500u, Update(5, 3u, 3, 500u)!.Value);
        Assert.Equal("One\nTwo", Update(7, "News", "One\nTwo")!.Text);
        Assert.Null(Update(5, 3u, 4, 500u));
        Assert.Equal(9u, Update(10, 1, Small)!.Academy!.Id);
        Assert.Equal(0x6811, Update(10, 2, 0x11, 0x68)!.Error);
        Assert.All<int>([0, 6, 14], static kind => Assert.Null(Update(kind, 3u, 3u)));
    }

    [Fact]
    public void TheBoardListsAcademies()
    {
        var entries = new List<MatchEntry>();
        byte[] page = GuildTests.Bytes(1, 2, 5, 1, 11u, 9u, 1, "Come and learn", 0u, 62, 70, 14717u, "Rowan", 4u, 3, 1u, 2u);
        Assert.True(AcademyProtocol.TryReadPage(Received.Of(AcademyProtocol.MatchPageResponse, page), entries, out var ok, out var at, out var pages, out _));
        Assert.Equal((true, 2, 5), (ok, at, pages));
        // The 0u behind the text is read past; the entry has no place for it.
        Assert.Equal([new(11, 9, 1, "Come and learn", 62, 70, 14717, "Rowan", 4, 3, 1, 2)], entries);
        Assert.False(AcademyProtocol.TryReadPage(Received.Of(AcademyProtocol.MatchPageResponse, page[..^1]), entries, out _, out _, out _, out _));
        Assert.Empty(entries);
        Assert.Equal((AcademyProtocol.MatchModify, AcademyProtocol.MatchRegister),
            (AcademyProtocol.Register(true, 11, 9, 1, "x").Opcode, AcademyProtocol.Register(false, 0, 9, 1, "x").Opcode));
    }

    [Fact]
    public void HonourIsRanked()
    {
        var rows = new List<HonorRank>();
        byte[] answer = GuildTests.Bytes(1, 1, 7u, 3, "Rowan", 62, 70, 12u, "Larks");
        Assert.True(AcademyKeeperProtocol.TryReadHonorRanking(Received.Of(AcademyKeeperProtocol.HonorRankingResponse, answer), rows, out _, out _));
        Assert.Equal([new(7, 3, "Rowan", 62, 70, 12, "Larks")], rows);
        // Ten ranks to a page, rounded up and at least one page: 11 needs 2 and 255 needs 26.
        Assert.Equal([1, 1, 2, 26], new[] { 0, 10, 11, 255 }.Select(AcademyKeeperProtocol.Pages));
    }

    [Fact]
    public void AServerCanHaveNoAcademy()
    {
        // On is static, so it is put back even when a check fails; otherwise other tests would run
        // with it set.
        try
        {
            Assert.True(NoAcademy.GuardianGuideShown(10, inAcademy: false));
            Assert.False(NoAcademy.GuardianGuideShown(10, inAcademy: true));
            NoAcademy.On = true;
            Assert.Equal([false, true, false, true, true], new ushort[] { 0xB479, 0x3C82, 0x3C83, 0x747E, 0xB483 }.Select(NoAcademy.Drops));
            // Its sign is a letter like any other there: what is said among friends stays among them.
            ChatPanelRules.LineFor(ChatPanelRules.Tab.Guild, "& the others", null, 0, jobChat: false, out var line);
            Assert.Equal("@& the others", line);
        }
        finally
        {
            NoAcademy.On = false;
        }
    }

    [Fact]
    public void APictureBecomesAnEmblem()
    {
        // Entry 1 is red, 200 and 201 are the same green, and the rest stay black.
        var palette = new byte[CrestBitmap.PaletteSize];
        (palette[3], palette[3 * 200 + 1], palette[3 * 201 + 1]) = (255, 255, 255);
        // 54 bytes of header and 16 x 16 pixels of three bytes, blue first, so offset 2 of a pixel
        // is red.
        var file = new byte[54 + 768];
        ((byte[])[(byte)'B', (byte)'M', .. new byte[8], 54]).CopyTo(file, 0);
        (file[18], file[22], file[28]) = (16, 16, 24);
        (file[54 + 2], file[54 + 3 + 1]) = (250, 250); // red, then green

        Assert.Equal(CrestBitmap.Ok, CrestBitmap.Convert(file, palette, out var crest));
        // The nearest colour wins, and the highest index among equals: green 250 takes 201, not
        // 200, and black takes 255.
        Assert.Equal([1, 201, 255], crest![..3]);
        // 256 pixels of one byte each, and three bytes more.
        Assert.Equal(259, CrestRegisterBox.Request(13, new(0), crest).GetBytes().Length);
        Assert.Equal(CrestBitmap.BadFormat, CrestBitmap.Convert(file[..^1], palette, out _));
        Assert.Equal(CrestBitmap.NoFile, CrestBitmap.Convert(null, palette, out _));
        Assert.Equal(CrestBitmap.NoBuffer, CrestBitmap.Convert(file, palette[1..], out _));
        Assert.Equal(CrestPicture.Cancelled, CrestPicture.Answer("cancel", out _));
    }
}
