/*
 * Runs two ends of Security against each other in memory, through the private class Link. A test
 * makes a Link with the server's options and calls Shake for the handshake. Packets sent at one
 * end then become frames, which go into Recv at the other end, and TransferIncoming hands out the
 * packets. Ordinary packets pass only after the handshake, so tests of a working line begin with
 * Shake. Others stop halfway, or split, change or repeat the bytes and expect a certain refusal.
 */
using System.Buffers.Binary;
using System.Text;
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core;

public sealed class SecurityTests
{
    public static IEnumerable<object[]> AllOptions =>
        from blowfish in new[] { false, true }
        from checks in new[] { false, true }
        from exchange in new[] { false, true }
        select new object[] { blowfish, checks, exchange };

    [Theory]
    [MemberData(nameof(AllOptions))]
    public void BothEndsUnderstandEachOtherAfterTheHandshake(bool blowfish, bool checks, bool exchange)
    {
        var link = new Link(blowfish, checks, exchange);
        link.Client.Send(Filled(0x7001, 3)); // waits for the handshake
        Assert.Null(link.Client.TransferOutgoing());
        link.Shake();

        // 0x7FFF is the largest payload of a single frame; a massive packet may be longer, or
        // empty.
        var arrived = link.ToServer(Filled(0x6102, 5), Filled(0x7002, 0), Filled(0x7003, 0x7FFF), Filled(0x7004, 10_000, massive: true), Filled(0x7005, 0, massive: true));
        // The identity 0x2001 goes ahead of 0x7001, though that packet was handed over before the
        // handshake. TakeLast leaves out what the key exchange may have put in front.
        Assert.Equal([0x9000, 0x2001, 0x7001, 0x6102, 0x7002, 0x7003, 0x7004, 0x7005], arrived.Select(p => (int)p.Opcode).TakeLast(8));
        var identity = arrived.Single(p => p.Opcode == 0x2001);
        Assert.Equal(("ZYR_Client", 0), (identity.ReadAscii(), identity.ReadUInt8()));
        Assert.Equal(blowfish, identity.Encrypted);
        // Nobody asked for encryption of 0x6102; its opcode alone has it enciphered where there is
        // a cipher.
        Assert.Equal(blowfish, arrived.Single(p => p.Opcode == 0x6102).Encrypted);
        Assert.All(arrived.Where(p => p.Opcode is > 0x7000 and < 0x9000 or 0x6102), AssertFilled);

        // A piece holds 4089 bytes of data, so this message fills exactly two.
        var answers = link.ToClient(Filled(0xB001, 9, encrypted: blowfish), Filled(0xB002, 4089 * 2, massive: true));
        Assert.Equal([0xB001, 0xB002], answers.Select(p => (int)p.Opcode));
        Assert.All(answers, AssertFilled);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void PasswordsArriveAndAreEncipheredWhereTheLineHasACipher(bool blowfish)
    {
        const string secret = "735190";
        Packet[] packets =
        [
            GatewayProtocol.Login(22, "rowan", secret, 1),
            AgentProtocol.Auth(1, "rowan", secret, 22, new byte[6]),
            SecondaryPasscode.GatewayCreate(secret.ToCharArray(), secret.Length)!,
            SecondaryPasscode.AgentCreate(secret.ToCharArray(), secret.Length)!,
            AccountLockProtocol.Password(AccountLockProtocol.ActionUnlock, secret, AccountLockProtocol.State.Default)!,
            AccountLockProtocol.ChangePassword(secret, secret, AccountLockProtocol.State.Default)!,
        ];
        // What servers expect enciphered; a frame of any other kind that is summed so ends the line.
        Assert.Equal([0x2001, 0x6100, 0x6101, 0x6102, 0x6103, 0x6107, 0x704C], Opcodes.AlwaysEnciphered.Select(static opcode => (int)opcode).Order());
        var link = new Link(blowfish, true, true);
        link.Shake();
        foreach (var packet in packets)
        {
            // The frames are made packet by packet, so a find belongs to this packet. Without a
            // cipher the ASCII bytes of the secret must be in the frame; with one they must not.
            var frame = link.Frames(link.Client, [packet]);
            Assert.Equal(blowfish, frame.AsSpan().IndexOf(Encoding.ASCII.GetBytes(secret)) < 0);
            link.Server.Recv(frame);
        }
        var arrived = new List<Packet>();
        link.Server.TransferIncoming(arrived);
        Assert.Equal(packets.Select(static packet => packet.Opcode), arrived.TakeLast(packets.Length).Select(static packet => packet.Opcode));
    }

    [Fact]
    public void FramesMayArriveInAnyPieces()
    {
        var link = new Link(true, true, true);
        link.Shake();
        // A packet can not be both massive and encrypted, hence the second look at i % 3: i = 1 is
        // massive, i = 15 only encrypted.
        var packets = Enumerable.Range(0, 200).Select(i => Filled((ushort)(0x7000 + i), i * 37, encrypted: i % 3 == 0, massive: i % 7 == 1 && i % 3 != 0));
        var stream = link.Frames(link.Client, packets);
        var random = new Random(5);
        var arrived = new List<Packet>();
        for (var at = 0; at < stream.Length;)
        {
            // About three in four pieces have 1 to 3 bytes, which splits even the six bytes of a
            // frame's head. The others have up to 19,999 and may hold many frames, or have none at
            // all.
            var piece = Math.Min(stream.Length - at, random.Next(4) == 0 ? random.Next(20_000) : random.Next(1, 4));
            link.Server.Recv(stream.AsSpan(at, piece));
            link.Server.TransferIncoming(arrived);
            at += piece;
        }
        Assert.Equal(Enumerable.Range(0x7000, 200), arrived.Select(p => (int)p.Opcode).TakeLast(200));
        Assert.All(arrived.TakeLast(200), AssertFilled);
    }

    [Fact]
    public void FramesHaveTheirWireForm()
    {
        var link = new Link(false, false, false);
        link.Shake();
        // Size, opcode, count byte and check byte, then the payload. The count and check bytes are
        // zero because this line has no checks.
        Assert.Equal([3, 0, 1, 0x70, 0, 0, 0, 1, 2], link.Frames(link.Client, [Filled(0x7001, 3)]).TakeLast(9));

        link = new Link(true, false, false);
        link.Shake();
        var enciphered = link.Frames(link.Server, [Filled(0x7001, 4, encrypted: true), Filled(0x7001, 5, encrypted: true)]);
        // The size stays readable, and its top bit marks an enciphered frame. The rest is filled
        // up to blocks of eight: 4 + 4 bytes make 8, or 10 with the size; 4 + 5 make 16, or 18.
        Assert.Equal((10 + 18, 4, 0x80), (enciphered.Length, enciphered[0], enciphered[1]));

        // A row: how many frames of which opcode, then pieces behind a zero byte.
        var massive = link.Frames(link.Server, [Filled(0x7004, 10_000, massive: true)]);
        Assert.Equal([5, 0, 0x0D, 0x60, 0, 0, 1, 3, 0, 4, 0x70, 0xFA, 0x0F, 0x0D, 0x60, 0, 0, 0], massive[..18]);
        // The data goes out as 4089 + 4089 + 1822 bytes. The first frame has 6 + 5 bytes, and each
        // piece adds 6 + 1 to its data.
        Assert.Equal(11 + 3 * 7 + 10_000, massive.Length);

        // 0x8000 would need the top bit of the size, which marks encipherment. Send still takes
        // the packet; the refusal comes when its frame is made.
        link.Server.Send(Filled(0x7001, 0x8000));
        Assert.Equal("[SecurityAPI::FormatPacket] Payload is too large!", Assert.Throws<ArgumentException>(link.Server.TransferOutgoing).Message);
        Assert.Throws<ArgumentException>(() => link.Client.Send(new(0x9000)));
    }

    [Theory]
    [InlineData(false, "[SecurityAPI::Recv] CRC byte mismatch.")]
    [InlineData(true, "[SecurityAPI::Recv] Count byte mismatch.")]
    public void TheServerNoticesChangedAndRepeatedFrames(bool repeats, string expected)
    {
        // Both are single bytes of random seeds: now and then a wrong frame fits by chance.
        var noticed = 0;
        for (var i = 0; i < 40; i++)
        {
            var link = new Link(true, true, true);
            link.Shake();
            var frame = link.Frames(link.Client, [Filled(0x7001, 20)]);
            if (repeats)
                link.Server.Recv(frame);
            else
                frame[^1] ^= 1;
            // For a repeat only the last 26 bytes go in again, 6 of head and 20 of payload, after
            // the server's count has moved on.
            if (Record.Exception(() => link.Server.Recv(repeats ? frame.AsSpan()[^26..] : frame)) is not { } refusal)
                continue;
            Assert.Equal(expected, refusal.Message);
            noticed++;
        }
        Assert.InRange(noticed, 20, 40);
    }

    /// <summary>
    /// In the 0x5000 rows a flag byte follows the six bytes of the head. Behind flag 04 come two
    /// 32-bit numbers, and the second, 00 01 00 00, is the 256 of the message. The size 01 80 has
    /// the top bit set, so that frame claims to be enciphered.
    /// </summary>
    public static TheoryData<string, string> BadServers => new()
    {
        { "00 00 00 90 00 00", "[SecurityAPI::Handshake] Received an illogical handshake packet (programmer error)." },
        { "01 00 00 50 00 00 01 01 00 00 50 00 00 01", "[SecurityAPI::Handshake] Received an illogical handshake packet (duplicate 0x5000)." },
        { "09 00 00 50 00 00 10 01 02 03 04 05 06 07 08", "[SecurityAPI::Handshake] Received an illogical handshake packet (out of order 0x5000)." },
        { "15 00 00 50 00 00 08 01 02 03 04 05 06 07 08 05 00 00 00 01 00 00 00 01 00 00 00", "[SecurityAPI::Handshake] Received an illogical handshake packet (modulus 1)." },
        { "09 00 00 50 00 00 04 00 00 00 00 00 01 00 00", "There is no check table 256" },
        { "01 80 01 70 00 00 00", "[SecurityAPI::Recv] An enciphered frame arrived, but no cipher was agreed on." },
        { "01 00 0D 60 00 00 00", "[SecurityAPI::Recv] A malformed 0x600D packet was received." },
    };

    /// <summary>
    /// A Security without a call of GenerateSecurity acts as the client, so each row is the first
    /// thing it hears.
    /// </summary>
    [Theory]
    [MemberData(nameof(BadServers))]
    public void TheClientRefusesWhatNoServerSends(string bytes, string message) =>
        Assert.Equal(message, Fails(() => new Security().Recv(Convert.FromHexString(bytes.Replace(" ", "")))));

    [Fact]
    public void ProofsAreChecked()
    {
        // Frames without packets just takes what an end has waiting. So the server opens, the
        // client answers and the server sends its proof, whose last byte is then changed by one
        // bit. After the refusal the client has nothing to send.
        var forgedServer = new Link(true, false, true);
        forgedServer.Client.Recv(forgedServer.Frames(forgedServer.Server, []));
        forgedServer.Server.Recv(forgedServer.Frames(forgedServer.Client, []));
        var proof = forgedServer.Frames(forgedServer.Server, []);
        proof[^1] ^= 1;
        Assert.Equal("[SecurityAPI::Handshake] Server signature error.", Fails(() => forgedServer.Client.Recv(proof)));
        Assert.Null(forgedServer.Client.TransferOutgoing());

        var forgedClient = new Link(true, false, true);
        forgedClient.Client.Recv(forgedClient.Frames(forgedClient.Server, []));
        proof = forgedClient.Frames(forgedClient.Client, []);
        proof[^1] ^= 1;
        Assert.Equal("[SecurityAPI::Handshake] Client signature error.", Fails(() => forgedClient.Server.Recv(proof)));

        Assert.Equal("[SecurityAPI::Recv] The client has not accepted the handshake.",
            Fails(() => new Link(true, false, true).Server.Recv([0, 0, 1, 0x70, 0, 0])));
    }

    [Fact]
    public void JoinedMessagesAreBounded()
    {
        var link = new Link(false, false, false);
        link.Shake();
        // Exactly the maximum still arrives; one byte more is refused at the receiving end.
        Assert.Equal(Security.MaxMassiveBytes, link.ToClient(Filled(1, Security.MaxMassiveBytes, massive: true)).Single().RemainingRead());
        Assert.Equal("[SecurityAPI::Recv] A 0x600D message is larger than 4194304 bytes.",
            Fails(() => link.ToClient(Filled(1, Security.MaxMassiveBytes + 1, massive: true))));
    }

    [Fact]
    public void ChangedBytesEndInARefusal()
    {
        var random = new Random(11);
        var refused = 0;
        for (var round = 0; round < 3000; round++)
        {
            var link = new Link(round % 2 == 0, round % 3 == 0, round % 5 == 0);
            link.Shake();
            var stream = link.Frames(link.Server, [Filled(1, 40, encrypted: true), Filled(2, 40, massive: true), Filled(3, 300)]);
            // One to three bytes get a random value, which may be the old one. Only the three
            // listed kinds of exception count as a refusal; any other fails the test.
            for (var i = random.Next(1, 4); i > 0; i--)
                stream[random.Next(stream.Length)] = (byte)random.Next(256);
            try
            {
                link.Client.Recv(stream);
            }
            catch (Exception refusal) when (refusal is InvalidDataException or EndOfStreamException or ArgumentException)
            {
                refused++;
            }
        }
        // Some rounds must also pass: a line without checks can not notice a changed payload byte.
        Assert.InRange(refused, 1, 2999);
    }

    /// <summary>
    /// The shift binds before the XOR, so byte 255 is FF and byte 256 is 01 rather than 00 again.
    /// Data moved by 256 bytes is noticed that way.
    /// </summary>
    static Packet Filled(ushort opcode, int length, bool encrypted = false, bool massive = false) =>
        new(opcode, encrypted, massive, [.. Enumerable.Range(0, length).Select(i => (byte)(i ^ i >> 8))]);

    /// <summary>
    /// Nothing may have been read from the packet, as RemainingRead stands for its full length
    /// here.
    /// </summary>
    static void AssertFilled(Packet packet) => Assert.Equal(Filled(0, packet.RemainingRead()).GetBytes(), packet.GetBytes());

    static string Fails(Action act) => Assert.ThrowsAny<Exception>(act).Message;

    /// <summary>Both ends of a connection without a network between them.</summary>
    sealed class Link
    {
        /// <summary>
        /// Only the server is given the options; the client learns them from the server's first
        /// frame.
        /// </summary>
        public Link(bool blowfish, bool checks, bool exchange) => Server.GenerateSecurity(blowfish, checks, exchange);

        public Security Client { get; } = new();
        public Security Server { get; } = new();

        /// <summary>Until the client has accepted; its acceptance still waits to be sent.</summary>
        public void Shake()
        {
            Client.Recv(Frames(Server, []));
            var answer = Frames(Client, []);
            Server.Recv(answer);
            // Bytes 2 and 3 of a frame are its opcode. With 0x5000 the client answers a key
            // exchange, which needs a second round: the server's proof, then the client's reply to
            // it.
            if (BinaryPrimitives.ReadUInt16LittleEndian(answer.AsSpan(2)) == 0x5000)
            {
                Client.Recv(Frames(Server, []));
                Server.Recv(Frames(Client, []));
            }
            // Throws away what the handshake left at the client, so that ToClient later returns
            // only the packets of the test.
            Client.TransferIncoming([]);
        }

        public byte[] Frames(Security from, IEnumerable<Packet> packets)
        {
            foreach (var packet in packets)
                from.Send(packet);
            return [.. (from.TransferOutgoing() ?? []).SelectMany(sent => sent.Frame)];
        }

        public List<Packet> ToServer(params Packet[] packets) => Pass(Client, Server, packets);
        public List<Packet> ToClient(params Packet[] packets) => Pass(Server, Client, packets);

        /// <summary>
        /// Hands out whatever waits at the receiver, so the first ToServer also returns packets
        /// from the handshake.
        /// </summary>
        List<Packet> Pass(Security from, Security to, Packet[] packets)
        {
            to.Recv(Frames(from, packets));
            var arrived = new List<Packet>();
            to.TransferIncoming(arrived);
            return arrived;
        }
    }
}
