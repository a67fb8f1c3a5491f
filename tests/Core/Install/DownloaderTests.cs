using System.Net;
using System.Net.Sockets;

namespace ZyrMobile.Tests.Core.Install;

public sealed class DownloaderTests
{
    [Fact]
    public async Task AnAddressThatStaysSilentHoldsNothingUp()
    {
        // Only Linux leaves whoever comes to a full queue without an answer.
        if (!OperatingSystem.IsLinux())
            return;
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start(0);
        var port = ((IPEndPoint)silent.LocalEndpoint).Port;
        using var good = new TcpListener(IPAddress.Parse("127.0.0.2"), port);
        good.Start();
        using var waiting = new TcpClient();
        await waiting.ConnectAsync(IPAddress.Loopback, port);

        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(10));
        await using var line = await HttpRangeDownloader.Connect([IPAddress.Loopback, IPAddress.Parse("127.0.0.2")], port, limit.Token);
        using var reached = await good.AcceptTcpClientAsync(limit.Token);
        await line.WriteAsync(new byte[] { 7 }, limit.Token);
        Assert.Equal(7, reached.GetStream().ReadByte());

        // What nobody can reach ends with whoever gives up.
        using var impatient = new CancellationTokenSource(TimeSpan.FromSeconds(1));
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => HttpRangeDownloader.Connect([IPAddress.Loopback], port, impatient.Token));
    }

    [Fact]
    public async Task ADownloadGoesOnOnceAScannerLetsGoOfWhatCame()
    {
        using var game = new GameFolders();
        var zip = game.Manifest.Zips[0];
        var file = game.Of("begun");
        File.WriteAllBytes(file, new byte[10]);
        Task download;
        using (new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.None))
        {
            download = new HttpRangeDownloader().DownloadAsync($"{game.Mirror.Url}download/{zip.ZipName}", file, zip.Size, null, default);
            await Task.WhenAny(download, Task.Delay(300));
        }
        await download;
        Assert.Equal(zip.Size, new FileInfo(file).Length);
    }
}
