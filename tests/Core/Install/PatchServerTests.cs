using KestravaSecurityApi;
using ZyrMobile.Practice.Servers;

namespace ZyrMobile.Tests.Core.Install;

public sealed class PatchServerTests
{
    [Fact]
    public void AnUpdateListIsReadToItsEnd()
    {
        var update = PatchProtocol.ReadUpdate(List("files.example", rows: 2, end: 0));
        Assert.Equal(("files.example", 15_881, 200u), (update.Host, update.Port, update.Version));
        Assert.Equal([new(0, "a.txt", @"Data\textdata", 100, true), new(1, "a.txt", @"Data\textdata", 100, true)], update.Files);

        // Another order of the same rows is another list.
        var fingerprint = update.Fingerprint();
        update.Files.Reverse();
        Assert.NotEqual(fingerprint, update.Fingerprint());
    }

    [Theory]
    [InlineData(" ", 0, 0, "the update has no download server")]
    [InlineData("h", 1, -1, "the file list does not end")]
    [InlineData("h", 1, 2, "the file list has a bad marker 2")]
    [InlineData("h", 1, 1, "the update list is cut short")]
    [InlineData("h", PatchProtocol.MaxFiles, 1, "the file list is longer than 200000")]
    public void ABrokenListSaysWhatIsWrong(string host, int rows, int end, string message) =>
        Assert.Equal(message, Assert.Throws<InvalidDataException>(() => PatchProtocol.ReadUpdate(List(host, rows, end))).Message);

    [Fact]
    public async Task OnlyADownloadServerThatSendsTheWholeFileWillDo()
    {
        using var gateway = new PacketServer("GatewayServer");
        var stranger = await Assert.ThrowsAsync<IOException>(() => Connect(gateway.Port));
        Assert.EndsWith("is \"GatewayServer\", not a DownloadServer", stranger.Message);

        using var server = new DownloadServer();
        server.Add("Data", "a.txt", new byte[1000]);
        var size = server.Update.Files[0].Size;
        using var link = await Connect(server.Server.Port);
        var file = new MemoryStream();
        await link.FetchAsync(1, size, file, null, default);
        Assert.Equal(size, file.Length);
        Assert.Equal($"the download server ended file 1 at {size} of {size + 1} bytes",
            (await Assert.ThrowsAsync<IOException>(() => link.FetchAsync(1, size + 1, Stream.Null, null, default))).Message);
        await Assert.ThrowsAsync<PatchRefusedException>(() => link.FetchAsync(9, 1, Stream.Null, null, default));

        server.Dispose();
        await Assert.ThrowsAsync<NetworkUnavailableException>(() => Connect(server.Server.Port));

        static Task<IPatchConnection> Connect(int port) => new DownloadServerClient().ConnectAsync(PacketServer.Host, (ushort)port, default);
    }

    /// <param name="end">The last marker; none below 0.</param>
    static Packet List(string host, int rows, int end)
    {
        var list = new Packet(0xA100, false, massive: true);
        list.WriteAscii(host);
        list.WriteUInt16(15_881);
        list.WriteUInt32(200);
        for (var i = 0; i < rows; i++)
        {
            list.WriteUInt8(1);
            list.WriteUInt32((uint)i);
            list.WriteAscii("a.txt");
            list.WriteAscii(@"Data\textdata");
            list.WriteUInt32(100);
            list.WriteUInt8(7);
        }
        if (end >= 0)
            list.WriteUInt8((byte)end);
        list.Lock();
        return list;
    }
}
