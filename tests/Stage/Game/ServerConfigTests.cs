using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using ZyrMobile.Stage.Game.Updater;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class ServerConfigTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("kestrava-config-").FullName;
    readonly Publisher publisher = new();

    public ServerConfigTests() => EngineHost.Options = new("config", Local: true, DataFolder: folder);

    [Fact]
    public async Task TheFirstSourceWithANewEnoughFileIsTaken()
    {
        var pages = publisher.Pages;
        (pages["/first"], pages["/second"]) = (publisher.Config(11), publisher.Config(7));
        ZyrServerConfigGate.StoreAcceptedSerial("first", 12);
        ZyrServerConfigGate.StoreAcceptedSerial("first", 3);

        var fetched = await ZyrServerConfigGate.FetchAndVerify();
        Assert.Equal((true, "second", 7), (fetched.Result.Ok, fetched.Source, fetched.Result.Serial));
        pages["/first"] = publisher.Config(12);
        Assert.Equal("first", (await ZyrServerConfigGate.FetchAndVerify()).Source);
        publisher.WronglyMarked = "/first";
        Assert.Equal("second", (await ZyrServerConfigGate.FetchAndVerify()).Source);
        publisher.WronglyMarked = null;
        pages["/first"] = pages["/second"] = publisher.Config(13).Replace("port=15779", "port=15780", StringComparison.Ordinal);
        fetched = await ZyrServerConfigGate.FetchAndVerify();
        Assert.Equal((ServerConfigError.BadSignature, null), (fetched.Result.Error, fetched.Source));
        pages.Clear();
        fetched = await ZyrServerConfigGate.FetchAndVerify();
        Assert.Equal(ServerConfigError.Network, fetched.Result.Error);
    }

    [Fact]
    public async Task ACertificateThatIsOverOnThisDateSaysSo()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=web", key, HashAlgorithmName.SHA256);
        var names = new SubjectAlternativeNameBuilder();
        names.AddIpAddress(IPAddress.Loopback);
        request.CertificateExtensions.Add(names.Build());
        using var made = request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-2), DateTimeOffset.UtcNow.AddDays(-1));
        // Windows serves no key that lives in memory only.
        using var certificate = X509CertificateLoader.LoadPkcs12(made.Export(X509ContentType.Pfx), null);
        using var web = new TcpListener(IPAddress.Loopback, 0);
        web.Start();
        ZyrServerConfigGate.Sources = [new("first", $"https://{web.LocalEndpoint}/")];

        var said = new List<string>();
        var fetching = ZyrServerConfigGate.FetchAndVerify(said.Add);
        while (await Task.WhenAny(fetching, web.AcceptTcpClientAsync(TestContext.Current.CancellationToken).AsTask()) is Task<TcpClient> come)
            try
            {
                await using var line = new SslStream((await come).GetStream());
                await line.AuthenticateAsServerAsync(certificate);
                await line.ReadExactlyAsync(new byte[1], TestContext.Current.CancellationToken);
            }
            catch (Exception refused) when (refused is AuthenticationException or IOException)
            {
            }
        Assert.Equal(ServerConfigError.Expired, (await fetching).Result.Error);
        Assert.Contains("NotTimeValid", Assert.Single(said));
    }

    [Fact]
    public void KeysThatCannotBeOneAreNamed()
    {
        var said = new List<string>();
        void Hear(LogLevel level, string text, Exception? cause)
        {
            // Other tests speak, too.
            if (text.Contains("server config"))
                said.Add(text);
        }
        var good = ZyrServerConfigGate.PublicKeysB64[^1];
        ZyrServerConfigGate.PublicKeysB64 = [" ", "no key!", good[4..], $" {good}\n"];
        Log.Written += Hear;
        var keys = ZyrServerConfigGate.Keys;
        Log.Written -= Hear;
        Assert.Equal(good, Convert.ToBase64String(Assert.Single(keys)));
        Assert.Equal(
            ["[ZyrMobile] server config public key is not base64, ignored", "[ZyrMobile] server config public key has the wrong length, ignored"],
            said);
    }

    [Fact]
    public async Task AProxyThatCannotBeReachedIsLeftOutFromThenOn()
    {
        publisher.Pages["/first"] = "here";
        var page = ZyrServerConfigGate.Sources[1].Url;
        var usual = HttpClient.DefaultProxy;
        HttpClient.DefaultProxy = new WebProxy("http://127.0.0.1:1");
        try
        {
            var said = new List<string>();
            var web = new FallbackDownloader(said.Add);
            Assert.Equal("here", await web.GetTextAsync(page, TestContext.Current.CancellationToken));
            Assert.NotEmpty(said);
            said.Clear();
            Assert.Equal("here", await web.GetTextAsync(page, TestContext.Current.CancellationToken));
            Assert.Empty(said);
        }
        finally
        {
            HttpClient.DefaultProxy = usual;
        }
    }

    public void Dispose()
    {
        publisher.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
