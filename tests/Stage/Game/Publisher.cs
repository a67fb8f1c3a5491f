using System.Net;
using System.Net.Sockets;
using System.Text;
using ZyrMobile.Crypto;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>A publisher with a key of its own, who offers signed configurations on the loopback address.</summary>
sealed class Publisher : IDisposable
{
    readonly TcpListener web = new(IPAddress.Loopback, 0);
    readonly byte[] seed;

    public Publisher()
    {
        Ed25519.GenerateKeyPair(out seed, out var key);
        ZyrServerConfigGate.PublicKeysB64 = ["bm90IGEga2V5", Convert.ToBase64String(key)];
        web.Start();
        var root = $"http://127.0.0.1:{((IPEndPoint)web.LocalEndpoint).Port}/";
        ZyrServerConfigGate.Sources = [new("none", ""), new("first", root + "first"), new("second", root + "second")];
        _ = Task.Run(Serve);
    }

    public Dictionary<string, string> Pages { get; } = [];

    /// <summary>The page that the web server takes for a packed one, as after a careless upload.</summary>
    public string? WronglyMarked { get; set; }

    public string Config(int serial, int port = 15779) => SignedServerConfig.Sign(
        $"serial={serial}\nexpires=4102444800\nlocale=22\nport={port}\ngateway=127.0.0.1\n", seed);

    public void Dispose()
    {
        web.Dispose();
        (ZyrServerConfigGate.Sources, ZyrServerConfigGate.PublicKeysB64) = ([], []);
    }

    async Task Serve()
    {
        try
        {
            while (true)
            {
                using var client = await web.AcceptTcpClientAsync();
                using var reader = new StreamReader(client.GetStream(), leaveOpen: true);
                var path = (await reader.ReadLineAsync())!.Split(' ')[1].Split('?')[0];
                while (await reader.ReadLineAsync() is { Length: > 0 })
                    ;
                var found = Pages.TryGetValue(path, out var page);
                await client.GetStream().WriteAsync(Encoding.ASCII.GetBytes(
                    $"HTTP/1.1 {(found ? "200 OK" : "404 Not Found")}\r\nContent-Length: {page?.Length ?? 0}\r\n{(path == WronglyMarked ? "Content-Encoding: gzip\r\n" : "")}Connection: close\r\n\r\n{page}"));
            }
        }
        catch (SocketException)
        {
            // Disposed.
        }
    }
}
