/*
 * Checks the parts around a connection that need no socket, using plain values. The router hands a
 * packet to its one owner through Dispatch and to the watchers through Notify, while the trace
 * keeps a bounded history for a report. The watchdog gets its time as tick counts from the caller,
 * so no test has to wait. The remaining tests cover NAT64 address synthesis and the text shown
 * after a disconnect.
 */
using System.Net;
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>What a session relies on beside its socket: the router, the trace, the watchdog and address translation.</summary>
public sealed class SessionToolsTests
{
    const ushort Opcode = 0x7021;

    [Fact]
    public void OneHandlerOwnsAndTheNewestWatcherComesFirst()
    {
        var router = new PacketRouter();
        var log = new List<string>();
        var failures = new List<string>();
        router.Failed += (_, failure) => failures.Add(failure.Message);
        var packet = new Packet(Opcode, false, false, [7]);
        packet.Lock();
        Assert.False(router.Dispatch(packet));

        var owner = router.On(Opcode, p => log.Add($"owner {p.ReadUInt8()}"));
        Assert.Equal("0x7021 already has a handler", Assert.Throws<InvalidOperationException>(() => router.On(Opcode, _ => { })).Message);
        router.Observe(Opcode, p => log.Add($"early {p.ReadUInt8()}"), early: true);
        router.Observe(Opcode, p => log.Add($"a {p.ReadUInt8()}"));
        var b = router.Observe(Opcode, p => log.Add($"b {p.ReadUInt8()}"));
        IDisposable? self = null;
        // This watcher removes b and itself in the middle of a round and then throws. In that same
        // round b must be skipped, a must still run, and the exception must end up in Failed
        // instead of reaching the caller.
        self = router.Observe(Opcode, p =>
        {
            log.Add($"c {p.ReadUInt8()}");
            b.Dispose();
            self!.Dispose();
            throw new FormatException("c failed");
        });

        Assert.True(router.Dispatch(packet));
        router.Notify(packet);
        router.Notify(packet);
        // Every reader gets 7, so the read position of one doesn't carry over to the next. In the
        // second round early and a are left.
        Assert.Equal(["owner 7", "early 7", "c 7", "a 7", "early 7", "a 7"], log);
        Assert.Equal(["c failed"], failures);

        owner.Dispose();
        router.On(Opcode, _ => { });
        owner.Dispose(); // stale: the new owner stays
        Assert.True(router.Owns(Opcode));
        router.Clear();
        Assert.False(router.Owns(Opcode));
    }

    [Fact]
    public void TheTraceKeepsTheLastPacketsButNoSecrets()
    {
        var trace = new PacketTrace();
        for (var i = 0; i < PacketTrace.Capacity + 1; i++)
            trace.Record(PacketTrace.Direction.In, (ushort)i, false, false, [(byte)i]);
        // With 65 records for 64 places, number 0 falls out and 0x0001 becomes the oldest, while
        // Total still counts them all.
        Assert.Equal((64, 65), (trace.Count, trace.Total));
        Assert.EndsWith("Z IN  0x0001         1 B: 01", trace.Snapshot()[0]);

        trace.Clear();
        trace.Record(PacketTrace.Direction.Out, new(0x2002), false);
        trace.Record(PacketTrace.Direction.Out, 0x7001, true, false, new byte[256]);
        trace.Record(PacketTrace.Direction.In, 0x3013, false, true, new byte[300]);
        // For these opcodes the report may show the length, 7 for this text, but not the bytes.
        // These eleven records and the three above make up the 14 in the heading.
        foreach (ushort secret in new[] { 0x5000, 0x6102, 0x6103, 0xA102, 0x123B, 0x123D, 0x7007, 0x74E8, 0x74CC, 0x7025, 0x3026 })
            trace.Record(PacketTrace.Direction.Out, secret, true, false, "hunter2"u8);

        var report = new StringWriter { NewLine = "\n" };
        trace.WriteTo(report);
        var lines = report.ToString().Split('\n');
        Assert.Equal("last 14 of 14 packets (oldest first, UTC, first 256 bytes):", lines[0]);
        Assert.Matches(@"^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d\.\d{3}Z OUT 0x2002         0 B$", lines[1]);
        Assert.Matches(@"Z OUT 0x7001 enc   256 B:( 00){256}$", lines[2]);
        // A body of 256 bytes is printed whole; one of 300 is cut there and marked with an
        // ellipsis, but keeps its real length.
        Assert.Matches(@"Z IN  0x3013     massive   300 B:( 00){256} …$", lines[3]);
        Assert.All(lines[4..15], line => Assert.EndsWith("enc     7 B: [not kept]", line));
    }

    [Fact]
    public void EachPacketStandsOnceInTheTable() => Assert.Equal(Opcodes.All.Distinct(), Opcodes.All);

    [Fact]
    public void SilenceCountsFromTheOldestRequestWhileTheProgramRuns()
    {
        var second = TimeSpan.TicksPerSecond;
        var dog = new ReplyWatchdog(TimeSpan.FromSeconds(6));
        dog.Received(100);
        dog.Arm(100);
        Assert.False(dog.Armed); // the answer came first
        dog.Arm(101);
        // A second request doesn't move the start, which stays at 101. At exactly 6 s the wait
        // hasn't expired; one tick later it has.
        dog.Arm(101 + second);
        Assert.False(dog.Expired(101 + 3 * second));
        Assert.False(dog.Expired(101 + 6 * second));
        Assert.True(dog.Expired(102 + 6 * second));

        // After a gap of more than five seconds between checks the wait starts over.
        Assert.False(dog.Expired(103 + 11 * second));
        // The wait now counts from 103 + 11 s, so this check comes 4 s into it and the next one 6
        // s and one tick.
        Assert.False(dog.Expired(103 + 15 * second));
        Assert.True(dog.Expired(104 + 17 * second));
        dog.Received(105 + 17 * second);
        Assert.False(dog.Expired(106 + 17 * second));

        dog.Arm(-5);
        Assert.False(dog.Armed);
        Assert.Throws<ArgumentOutOfRangeException>(() => new ReplyWatchdog(TimeSpan.Zero));
    }

    [Theory]
    [InlineData("64:ff9b::c000:aa", "203.0.113.5", "64:ff9b::cb00:7105")]
    [InlineData("2001:db8:1:2:c0:0:ab00:0", "192.0.2.33", "2001:db8:1:2:c0:2:2100:0")]
    [InlineData("2001:db8:1c0::aa:0:0:0", "192.0.2.33", "2001:db8:1c0:2:21::")] // 40 bits
    [InlineData("2001:db8:c000:aa::", "192.0.2.33", "2001:db8:c000:221::")] // 32 bits
    [InlineData("2001:db8:1:2:1c0:0:aa00:0", "192.0.2.33", null)] // byte 8 must be zero
    [InlineData("192.0.0.170", "192.0.2.33", null)]
    public void NetworksThatTranslateShowWhereAnAddressGoes(string answer, string address, string? expected)
    {
        // The same answer is passed twice and must give one address, not two.
        var made = Nat64.Synthesize([IPAddress.Parse(answer), IPAddress.Parse(answer)], IPAddress.Parse(address));
        Assert.Equal(expected is null ? [] : [IPAddress.Parse(expected)], made);
    }

    [Fact]
    public async Task LiteralAddressesAreNotLookedUp()
    {
        Assert.Equal([IPAddress.IPv6Loopback], await Nat64.ResolveAsync("::1", new(true)));
        Assert.Empty(await Nat64.SynthesizeAsync(IPAddress.IPv6Loopback, default));
    }

    [Theory]
    [InlineData("  ", "You have been disconnected from the server.")]
    [InlineData(" Bye ", "Bye")]
    public void ADisconnectHasALineForThePlayer(string gameText, string expected) =>
        Assert.Equal(expected, DisconnectText.ForPlayer(gameText));
}
