using System.Net;
using System.Net.Sockets;
using ZyrMobile.Client;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Practice.Layouts;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Stage.Game.Lobby;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class TitleKeeperTests
{
    [Fact]
    public void APlayerWithoutInternetIsToldAndNeedsToDoNothing()
    {
        using var stage = new KitStage();
        var registry = new InterfaceRegistry(static _ => null);
        var title = TitleScreen.Show(new() { Canvas = stage.Canvas, Registry = registry }, flight: false);
        using var box = new ZyrMessageBox(stage.Canvas, registry, null, 1);
        using var servers = new PracticeServers();
        using var login = new ZyrLogin(new()
        {
            GatewayPort = (ushort)servers.Gateway.Port,
            Divisions = [new() { Name = "Only", Gateways = [PacketServer.Host] }],
        });
        var (network, sessions, now) = (Reachability.Local, 0, 0.0);
        var keeper = new ZyrTitleKeeper(() => title, () => Task.FromResult(++sessions), () => now) { Reach = () => network };
        // A session that never got anywhere is opened anew, once it is due.
        Tick(1);
        Assert.Equal(1, sessions);

        network = Reachability.None;
        Tick(0.9);
        Assert.False(box.IsOpen);
        Tick(0.3);
        Assert.True(box.IsOpen);
        Assert.Equal(1, sessions);
        network = Reachability.Carrier;
        Tick(0.1);
        Assert.Equal((false, 2), (box.IsOpen, sessions));

        Assert.Equal(LoginCheckMove.Go, Ask());
        servers.Gateway.GoAway();
        Assert.Equal(LoginCheckMove.ShowBox, Ask());

        LoginCheckMove Ask()
        {
            var asked = keeper.BeforeLogin(new(login, Task.CompletedTask, now));
            while (!asked.IsCompleted)
                stage.Frames();
            return asked.Result;
        }

        void Tick(double seconds)
        {
            for (var end = now + seconds; now < end; now += 0.1)
                keeper.Tick(0.1f, new(login, Task.FromException(new IOException("gone")), now), box);
        }
    }

    [Fact]
    public void OnlyATryThatFailedIsTold()
    {
        var folder = Directory.CreateTempSubdirectory("kestrava-keeper-");
        LayoutFiles.Write(new(folder.FullName));
        using var stage = new KitStage();
        var registry = new InterfaceRegistry(path => File.ReadAllBytes(Path.Combine(folder.FullName, "Media", path.Replace('\\', '/'))));
        var title = TitleScreen.Show(new() { Canvas = stage.Canvas, Registry = registry }, flight: false);
        using var login = new ZyrLogin(new() { Divisions = [Region("Only", 1)] });

        // The gateway has hung up on somebody who reads why it refused him.
        Assert.Null(Told(Task.CompletedTask));
        // It takes connections and says nothing.
        Assert.Contains("not answering", Told(new TaskCompletionSource().Task), StringComparison.Ordinal);
        folder.Delete(recursive: true);

        string? Told(Task attempt)
        {
            var keeper = new ZyrTitleKeeper(() => title, static () => Task.CompletedTask, static () => GatewayHealth.ConnectCapSeconds + 1) { Reach = static () => Reachability.Local };
            keeper.Tick(0.1f, new(login, attempt, StartedAt: 0), null);
            return Scene.Current.Find("GDR_TEXT_MESSAGE")!.Get<PcTextList>()!.LineText(0);
        }
    }

    [Fact]
    public void WhoseRegionIsDownCanChooseAnotherOne()
    {
        using var stage = new KitStage();
        var registry = new InterfaceRegistry(static _ => null);
        var title = TitleScreen.Show(new() { Canvas = stage.Canvas, Registry = registry }, flight: false);
        using var box = new ZyrMessageBox(stage.Canvas, registry, null, 1);
        using var servers = new PracticeServers();
        using var login = new ZyrLogin(new() { GatewayPort = 1, Divisions = [Region("Down", 1), Region("Up", servers.Gateway.Port)] });
        ZyrRegions.Save("Down");
        var now = 0.0;
        var keeper = new ZyrTitleKeeper(() => title, () => Task.CompletedTask, () => now);
        Tick(60, until: () => box.IsOpen);
        Assert.True(box.IsOpen);
        box.CloseQuestion();

        // The region is still down, but the list of regions isn't covered again at once.
        Tick(9, until: static () => false);
        Assert.False(box.IsOpen);
        ZyrRegions.Save("Up");
        Tick(20, until: static () => false);
        Assert.False(box.IsOpen);
        ZyrRegions.Save("Down");
        Tick(60, until: () => box.IsOpen);
        Assert.True(box.IsOpen);

        void Tick(double seconds, Func<bool> until)
        {
            for (var end = now + seconds; now < end && !until(); now += 0.1)
            {
                keeper.Tick(0.1f, new(login, Task.CompletedTask, now), box);
                stage.Frames();
                Thread.Sleep(2);
            }
        }
    }

    [Fact]
    public void TheQuickestRegionIsTheFirstChoice()
    {
        using var stage = new GameStage();
        using var servers = new PracticeServers();
        var info = new ClientInfo { GatewayPort = 1, Divisions = [Region("Closed", 1), Region("Open", servers.Gateway.Port)] };
        Assert.Null(ZyrRegions.Pings(info));

        // The player chooses while a server keeps everybody waiting.
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        var choosing = ZyrRegions.ChooseAsync(new() { PingPort = (ushort)((IPEndPoint)silent.LocalEndpoint).Port, Divisions = info.Divisions });
        ZyrRegions.Save("Closed");
        silent.Stop();
        Assert.Equal((0, "Closed"), (stage.Wait(choosing), ZyrRegions.Saved));
        ZyrRegions.Save(null);
        Assert.Equal((1, "Open", 1), (stage.Wait(ZyrRegions.ChooseAsync(info)), ZyrRegions.Saved, ZyrRegions.SavedIndex(info)));
        Assert.Equal([false, true], ZyrRegions.Pings(info)!.Select(static ping => ping != null));
        ZyrRegions.Save("closed");
        Assert.Equal(0, stage.Wait(ZyrRegions.ChooseAsync(info)));
    }

    static Division Region(string name, int port) => new() { Name = name, Gateways = [PacketServer.Host], Port = (ushort)port };
}
