using System.Net;
using System.Net.Sockets;
using System.Text;
using ZyrMobile.Crypto;
using ZyrMobile.Engine;
using ZyrMobile.Net;
using ZyrMobile.Stage.Game;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class ServerConfigTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("kestrava-config-").FullName;
    readonly TcpListener web = new(IPAddress.Loopback, 0);
    readonly Dictionary<string, string> pages = [];
    readonly byte[] seed;

    public ServerConfigTests()
    {
        EngineHost.Options = new("config", Local: true, DataFolder: folder);
        Ed25519.GenerateKeyPair(out seed, out var key);
        ZyrServerConfigGate.PublicKeysB64 = ["bm90IGEga2V5", Convert.ToBase64String(key)];
        web.Start();
        _ = Task.Run(Serve);
    }

    [Fact]
    public async Task TheFirstSourceWithANewEnoughFileIsTaken()
    {
        var root = $"http://127.0.0.1:{((IPEndPoint)web.LocalEndpoint).Port}/";
        ZyrServerConfigGate.Sources = [new("none", ""), new("first", root + "first"), new("second", root + "second")];
        (pages["/first"], pages["/second"]) = (Config(11), Config(7));
        ZyrServerConfigGate.StoreAcceptedSerial("first", 12);
        ZyrServerConfigGate.StoreAcceptedSerial("first", 3);

        var fetched = await ZyrServerConfigGate.FetchAndVerify();
        Assert.Equal((true, "second", 7), (fetched.Result.Ok, fetched.Source, fetched.Result.Serial));
        pages["/first"] = Config(12);
        Assert.Equal("first", (await ZyrServerConfigGate.FetchAndVerify()).Source);
        pages["/first"] = pages["/second"] = Config(13).Replace("port=15779", "port=15780", StringComparison.Ordinal);
        fetched = await ZyrServerConfigGate.FetchAndVerify();
        Assert.Equal((ServerConfigError.BadSignature, null), (fetched.Result.Error, fetched.Source));
        pages.Clear();
        Assert.Equal(ServerConfigError.Network, (await ZyrServerConfigGate.FetchAndVerify()).Result.Error);
    }

    public void Dispose()
    {
        web.Dispose();
        (ZyrServerConfigGate.Sources, ZyrServerConfigGate.PublicKeysB64) = ([], []);
        Directory.Delete(folder, recursive: true);
    }

    string Config(int serial) => SignedServerConfig.Sign(
        $"serial={serial}\nexpires=4102444800\nlocale=22\nport=15779\ngateway=127.0.0.1\n", seed);

    async Task Serve()
    {
        try
        {
            while (true)
            {
                using var client = await web.AcceptTcpClientAsync();
                using var reader = new StreamReader(client.GetStream(), leaveOpen: true);
                var path = (await reader.ReadLineAsync())!.Split(' ')[1];
                while (await reader.ReadLineAsync() is { Length: > 0 })
                    ;
                var found = pages.TryGetValue(path, out var page);
                await client.GetStream().WriteAsync(Encoding.ASCII.GetBytes(
                    $"HTTP/1.1 {(found ? "200 OK" : "404 Not Found")}\r\nContent-Length: {page?.Length ?? 0}\r\nConnection: close\r\n\r\n{page}"));
            }
        }
        catch (SocketException)
        {
            // Disposed.
        }
    }
}
