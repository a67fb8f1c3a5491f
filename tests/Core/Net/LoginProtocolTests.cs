/*
 * Feeds handwritten packets to the login code and compares the records, sentences and bytes that
 * come out. Gateway answers go through a reader first, and a refused login then passes through
 * `ZyrLogin.Describe` to become the text a player sees. Numbers in the packets are little-endian,
 * and strings carry a two-byte length in front. The image code and logout tests also run the steps
 * behind the reader: unpacking pixels and counting down time.
 */
using System.IO.Compression;
using System.Net.Sockets;

namespace ZyrMobile.Tests.Core.Net;

public sealed class LoginProtocolTests
{
    [Fact]
    public void ReadsFarmsAndServers()
    {
        // A 1 opens each row and a 0 closes each of the two lists, so the three sevens lie behind
        // the end and are only counted.
        var list = GatewayProtocol.ReadShardList(Received.Of(0xA101,
        [
            1, 5, 4, 0, .. "Farm"u8, 0,
            1, 9, 0, 8, 0, .. "Vale#$T1"u8, 2, 0, 100, 0, 1, 5,
            1, 10, 0, 1, 0, .. "B"u8, 0, 0, 0, 0, 2, 5, 0,
            7, 7, 7,
        ]));
        Assert.Equal((5, "Farm"), (Assert.Single(list.Farms).Id, list.Farms[0].Name));
        // "Vale#$T1" loses what begins at the # and is marked as tagged instead. The byte behind
        // the capacity decides the operating flag: 1 gives true, 2 gives false.
        Assert.Equal([(9, "Vale", true, true, 100), (10, "B", false, false, 0)],
            list.Shards.Select(s => ((int)s.Id, s.Name, s.Tagged, s.IsOperating, (int)s.Capacity)));
        Assert.Equal(3, list.TrailingBytes);
    }

    [Fact]
    public void ARefusedVersionCarriesTheUpdateOrWhyItIsUnreadable()
    {
        byte[] header = [2, 2, 4, 0, .. "host"u8, 1, 0, 9, 0, 0, 0];
        // In order: marker 1, id 7, file name, folder, size 100 and a last byte whose non-zero
        // value turns into true. The 0 that ends the list is added by the caller, so the cases
        // below can leave it out.
        byte[] row = [1, 7, 0, 0, 0, 5, 0, .. "a.txt"u8, 4, 0, .. "Data"u8, 100, 0, 0, 0, 7];
        var update = GatewayProtocol.ReadPatch(Received.Of(0xA100, [.. header, .. row, 0])).Update!;
        Assert.Equal(("host", 1, 9u), (update.Host, update.Port, update.Version));
        Assert.Equal(new PatchFile(7, "a.txt", "Data", 100, true), Assert.Single(update.Files));

        string? Fault(byte[] answer) => GatewayProtocol.ReadPatch(Received.Of(0xA100, answer)).UpdateError;
        Assert.Equal("the file list does not end", Fault([.. header, .. row]));
        Assert.Equal("a file row is cut short", Fault([.. header, .. row[..^1]]));
        // Three bytes stop inside the id, which gets a different message from a row that lacks
        // only its last byte.
        Assert.Equal("the update list is cut short", Fault([.. header, .. row[..3]]));
        Assert.Equal("the file list has a bad marker 2", Fault([.. header, 2]));
        // The host here is a single space, so a blank name counts as no server.
        Assert.Equal("the update has no download server", Fault([2, 2, 1, 0, 32, 1, 0, 9, 0, 0, 0]));
    }

    [Fact]
    public void RefusedLoginsAreToldInWords()
    {
        string Say(params byte[] answer) => ZyrLogin.Describe(GatewayProtocol.ReadLogin(Received.Of(0xA102, answer)));

        Assert.Equal("OK", Say([1, 1, 0, 0, 0, 1, 0, .. "h"u8, 5, 0]));
        Assert.Equal("Password entry has failed 2 out of 5 times.", Say(2, 1, 5, 0, 0, 0, 2, 0, 0, 0));
        // The second number is missing, and then the 5 that did arrive is not shown either: both
        // fall back to 0.
        Assert.Equal("Password entry has failed 0 out of 0 times.", Say(2, 1, 5, 0, 0, 0));
        Assert.Equal("Login failed (code 13)", Say(2, 13));
        Assert.Equal("You have reached the ip limit.", Say(2, 11));
        // The reason is cut at the #. The end time has year 0 and month 13, which is no date, so
        // its text stays empty, just as when the time is missing altogether in the next case.
        Assert.Equal("This account has been blocked.\nBlocking reason:cheating\nCompletion time: ",
            Say([2, 2, 1, 10, 0, .. "cheating#x"u8, 0, 0, 13, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0]));
        Assert.Equal("This account has been blocked.\nBlocking reason:a\nCompletion time: ", Say([2, 2, 1, 1, 0, .. "a"u8]));

        LoginBlock.Split("reason#", out var shown, out var detail);
        Assert.Equal(("reason", null), (shown, detail));
        Assert.Equal("2027-04-03 13:05:09", LoginBlock.EndText([2027, 4, 3, 13, 5, 9]));
        Assert.Equal([true, false, false], new[] { " https://a.example/x ", "a.example", "file:///etc" }.Select(LoginBlock.IsWebAddress));
    }

    /// <summary>
    /// The flag says that the device has no network. It decides the sentence when there is no
    /// failure to go by; the agent's code, the patch result and an unreadable answer come before
    /// it. Unreadable also comes before unreachable, and a socket error is found two exceptions
    /// deep.
    /// </summary>
    public static TheoryData<Exception?, bool, string> Failures => new()
    {
        { null, true, LoginErrors.NoInternet },
        { null, false, LoginErrors.Other },
        { new ZyrLoginException("") { AgentError = 4 }, true, "The server is full, please try again later." },
        { new ZyrLoginException("") { AgentError = 2 }, true, "Failed to connect to server.(C10)" },
        { new ZyrLoginException("") { AgentError = 9 }, true, LoginErrors.Other },
        { new ZyrPatchException(new() { ErrorCode = PatchResult.UpdateNeeded }, 1), true, LoginErrors.OutOfDate },
        { new ZyrPatchException(new() { ErrorCode = PatchResult.NoDownloadServer }, 1), true, LoginErrors.Other },
        { new ZyrLoginException("") { Unreachable = true, Unreadable = true }, true, LoginErrors.BadAnswer },
        { new ZyrLoginException("") { Unreachable = true }, false, LoginErrors.Unreachable },
        { new Exception("", new Exception("", new SocketException())), false, LoginErrors.Unreachable },
        { new EndOfStreamException(), false, LoginErrors.Other },
    };

    [Theory]
    [MemberData(nameof(Failures))]
    public void EveryFailureHasAPlainSentence(Exception? failure, bool noNetwork, string sentence) =>
        Assert.Equal(sentence, LoginErrors.Plain(failure, noNetwork));

    [Fact]
    public void TheAgentLoginLowersTheNameOnly()
    {
        var packet = AgentProtocol.Auth(0x01020304, "Me", "Pass", 22, [1, 2, 3, 4, 5, 6]);
        Assert.True(packet.Encrypted);
        Assert.Equal([4, 3, 2, 1, 2, 0, .. "me"u8, 4, 0, .. "Pass"u8, 22, 1, 2, 3, 4, 5, 6], packet.Bytes());
        // The address must have six bytes, and the exception has to name the parameter `mac`.
        Assert.Throws<ArgumentException>("mac", () => AgentProtocol.Auth(1, "a", "b", 0, new byte[5]));
        // Of the two lowest bits in the first byte, 1 must be clear (a single device) and 2 set (a
        // locally assigned address).
        Assert.Equal(2, AgentProtocol.GenerateDeviceMac()[0] & 3);
    }

    [Fact]
    public void ReadsBothKindsOfImageCode()
    {
        // An end marker FF D9 also stands in the middle. The picture must run to the last one,
        // while the bytes before FF D8 and after the end are dropped.
        byte[] jpeg = [0xFF, 0xD8, 0xFF, 1, 0xFF, 0xD9, 2, 0xFF, 0xD9];
        var photo = ImageCode.Read([9, 9, .. jpeg, 7]);
        Assert.Equal("jpeg", photo.Format);
        Assert.Equal(jpeg, photo.Jpeg);

        // 40 x 10 pixels in 48 bytes: twelve whole words hold 384 of the 400 bits.
        var bits = new byte[48];
        bits[0] = 1;
        var packed = new MemoryStream();
        // The stream has to be closed before `packed` is read, since closing writes out the
        // remaining compressed data; `leaveOpen` keeps the memory usable afterwards.
        using (var zlib = new ZLibStream(packed, CompressionLevel.Optimal, leaveOpen: true))
            zlib.Write(bits);
        byte[] Payload(int width) => [0, 0, 0, (byte)packed.Length, 0, 48, 0, (byte)width, (byte)(width >> 8), 10, 0, .. packed.ToArray()];
        var picture = ImageCode.Read(Payload(40));
        Assert.Equal("zlib-1bit", picture.Format);
        var rgba = picture.Bitmap!.Rgba!;
        // The lowest bit of the first byte is the first pixel: set gives white, clear gives opaque
        // black. Pixel 384 has no bit behind it and stays transparent.
        Assert.Equal([255, 255, 255, 255, 0, 0, 0, 255], rgba[..8]);
        Assert.Equal([0, 0, 0, 255, 0, 0, 0, 0], rgba[(383 * 4)..(385 * 4)]);

        Assert.Equal("unknown (implausible size 1025x10)", ImageCode.Read(Payload(1025)).Format);
        var damaged = Payload(40);
        // Eleven bytes of header come first, so index 11 is where the zlib stream begins.
        damaged[11] = 0x58;
        Assert.Equal("unknown (no zlib header)", ImageCode.Read(damaged).Format);
        Assert.StartsWith("unknown (", ImageCode.Read([1, 2]).Format);
        damaged = Payload(40);
        // From index 13 on, the two zlib header bytes survive and the compressed data does not;
        // the failure must come back as a format text, not as an exception.
        damaged.AsSpan(13).Fill(0xFF);
        Assert.StartsWith("unknown (", ImageCode.Read(damaged).Format);

        Assert.True(ImageCode.AnswerItself(null));
        Assert.False(ImageCode.AnswerItself(new ClientSettings([KeyValuePair.Create<string, string?>(ImageCode.DisableRow, "0")])));
    }

    [Fact]
    public void TheLogoutCountsDownInWholeSeconds()
    {
        Assert.True(LogoutProtocol.ReadResponse(Received.Of(0xB005, 1, 5, 2), out var seconds, out var kind, out _));
        Assert.False(LogoutProtocol.ReadResponse(Received.Of(0xB005, 2, 2, 8), out _, out _, out var error));
        Assert.Equal("UIIT_MSG_LOGOUT_ERR_CANT_LOGOUT_WHILE_TELEPORT_WORKING", LogoutProtocol.ErrorKey(error, out var isLine));
        Assert.True(isLine);

        var countdown = new LogoutCountdown();
        Assert.Equal(-1, countdown.Tick(5000));
        countdown.Start(kind, seconds);
        // Five seconds: 999 ms finish none, 1 more leaves 4, and a negative step changes nothing.
        // The 4500 ms pass all that is left, yet the value told is 1, while the countdown itself
        // stands at 0 and has stopped.
        Assert.Equal([-1, 4, -1, 1], new[] { 999, 1, -5, 4500 }.Select(countdown.Tick));
        Assert.Equal((false, 0), (countdown.Running, countdown.Seconds));
    }

    /// <summary>
    /// A 1 or a 3 is success. An empty answer is no success either, but has error 0, as does a 2
    /// whose two-byte code is cut short.
    /// </summary>
    [Theory]
    [InlineData(new byte[] { 1 }, true, 0)]
    [InlineData(new byte[] { 3 }, true, 0)]
    [InlineData(new byte[] { 2, 0x34, 0x12 }, false, 0x1234)]
    [InlineData(new byte[] { 2, 0x34 }, false, 0)]
    [InlineData(new byte[0], false, 0)]
    public void OnlyATwoRefuses(byte[] answer, bool success, ushort error)
    {
        Assert.Equal(success, ServerResult.Read(Received.Of(1, answer), out var found));
        Assert.Equal(error, found);
    }
}
