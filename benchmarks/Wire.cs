/*
 * Times the packet layer by passing frames between two Security objects in memory, with no socket
 * between them. Connect finishes their handshake first, and both measurements begin with such a
 * pair. Pass sends batches from client to server and sets them beside Blowfish alone, while
 * SmallFrames gives the client one long stream of short frames and reports time and allocation.
 */
using KestravaSecurityApi;
using Org.BouncyCastle.Crypto.Engines;
using Org.BouncyCastle.Crypto.Parameters;

namespace ZyrMobile.Bench;

/// <summary>The packet layer from one end to the other, beside the bare cipher over the same bytes.</summary>
static class Wire
{
    const int Block = 8;
    const int Batch = 50; // packets that leave together

    public static void Run()
    {
        // Rounds down to whole batches, since Ours sends nothing less: 60 bytes give 66,666 and so
        // 66,650 packets.
        foreach (var size in new[] { 60, 500, 8000 })
            Pass(size, packets: 4_000_000 / size / Batch * Batch);
        foreach (var count in new[] { 1_000, 100_000 })
            SmallFrames(count);
    }

    // Framing, summing and enciphering at the client; deciphering and checking at the server.
    static void Pass(int size, int packets)
    {
        var (client, server) = Connect();
        var payload = new byte[size];
        var arrived = new List<Packet>();
        void Ours()
        {
            for (var sent = 0; sent < packets; sent += Batch)
            {
                for (var i = 0; i < Batch; i++)
                    client.Send(new(0x7001, true, false, payload));
                foreach (var (frame, _) in client.TransferOutgoing()!)
                    server.Recv(frame);
                server.TransferIncoming(arrived);
                if (arrived.Count != Batch)
                    throw new InvalidOperationException("Packets were lost");
                // The list is used again, and the check above must count one batch only.
                arrived.Clear();
            }
        }

        BlowfishEngine sending = new(), receiving = new();
        sending.Init(true, new KeyParameter(new byte[Block]));
        receiving.Init(false, new KeyParameter(new byte[Block]));
        // Whole blocks for the payload and four bytes more, rounded up: 60 gives 71 / 8 = 8
        // blocks, or 64 bytes.
        var blocks = (size + 4 + Block - 1) / Block;
        var bytes = new byte[blocks * Block];
        // One engine enciphers in place and the other deciphers, so the bytes are as before when
        // the next packet begins.
        void Peer()
        {
            for (var i = 0; i < packets; i++)
                foreach (var cipher in new[] { sending, receiving })
                    for (var at = 0; at < bytes.Length; at += Block)
                        cipher.ProcessBlock(bytes, at, bytes, at);
        }

        Measure.Compare($"{packets:N0} enciphered packets of {size} bytes, sent and received", Ours, Peer);
    }

    static void SmallFrames(int count)
    {
        var (client, server) = Connect();
        for (var i = 0; i < count; i++)
            server.Send(new(0x3015, false, false, new byte[6]));
        // Joined before the clock starts, so that only receiving is timed.
        var stream = server.TransferOutgoing()!.SelectMany(sent => sent.Frame).ToArray();
        var arrived = new List<Packet>(count);

        void Receive()
        {
            arrived.Clear();
            client.Recv(stream);
            client.TransferIncoming(arrived);
        }
        // Milliseconds for all become nanoseconds for each: 2 ms over 100,000 frames are 20 ns.
        var time = Measure.Ms(Receive) * 1e6 / count;

        var before = GC.GetAllocatedBytesForCurrentThread();
        Receive();
        var received = GC.GetAllocatedBytesForCurrentThread();
        // Makes as many packets by hand to learn what they cost themselves; putting them into
        // existing places of the list allocates nothing more.
        for (var i = 0; i < count; i++)
            arrived[i] = new(0x3015, false, false, new byte[6], 0, 6);
        // On a 64-bit runtime an array of 6 bytes takes 24 more for its header and length, rounded
        // up to 32.
        var made = (GC.GetAllocatedBytesForCurrentThread() - received) - count * 32L; // without the array that is copied
        Console.WriteLine(FormattableString.Invariant($"{count:N0} small frames in one read, each: {time:0} ns"));
        Console.WriteLine(FormattableString.Invariant($"{count:N0} small frames, allocated beyond their packets: {received - before - made} bytes"));
    }

    public static (Security Client, Security Server) Connect()
    {
        Security client = new(), server = new();
        server.GenerateSecurity(true, true, true);
        for (var i = 0; i < 2; i++)
        {
            Pump(server, client);
            Pump(client, server);
        }
        // Empties what the handshake may have left, which would otherwise count among the first
        // packets of a measurement.
        server.TransferIncoming([]);
        client.TransferIncoming([]);
        return (client, server);

        static void Pump(Security from, Security to)
        {
            foreach (var (frame, _) in from.TransferOutgoing() ?? [])
                to.Recv(frame);
        }
    }
}
