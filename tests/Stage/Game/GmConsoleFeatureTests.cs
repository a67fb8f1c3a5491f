using System.Text;
using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class GmConsoleFeatureTests : IDisposable
{
    const byte GameMaster = 1;

    readonly string folder = Directory.CreateTempSubdirectory("gm").FullName;
    readonly string data;
    readonly KitStage stage;
    readonly PacketRouter router = new();
    readonly List<Packet> sent = [];
    readonly List<string> told = [];
    readonly MyCharacter me = new() { AccountFlags = GameMaster };
    readonly WorldServices world;
    readonly ZyrGmConsoleFeature console = new(static () => null);

    public GmConsoleFeatureTests()
    {
        data = Directory.CreateDirectory(Path.Combine(folder, "data")).FullName;
        stage = new(data: data);
        world = new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Me = me, SendPacket = sent.Add, SystemLineSource = (line, _) => told.Add(line), SystemLineArgbSource = (line, _) => told.Add(line),
        };
        console.Attach(world, router);
    }

    public void Dispose()
    {
        console.Detach();
        stage.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void WhoeverIsNoGameMasterFindsNothing()
    {
        me.AccountFlags = 0;
        Assert.False(console.ToggleConsole());
        console.Enter("/gotown");
        Assert.Empty(sent);
        Assert.Empty(told);
        Assert.Null(Find());
    }

    [Fact]
    public void OneTypesAndFindsItAgain()
    {
        Assert.True(console.ToggleConsole());
        stage.Wait(0.5f);
        stage.Type("/gotown");
        stage.Press(Key.Enter);
        Assert.Equal([2, 0], Assert.Single(sent).GetBytes());
        stage.Press(Key.Up);
        Assert.Equal("/gotown", Line());

        // Enter and Escape first end the choice, and nothing else.
        stage.Press(Key.F1);
        stage.Press(Key.Enter);
        stage.Frames(2);
        Assert.Equal("/gotown", Line());
        stage.Press(Key.F1);
        stage.Press(Key.Escape);
        stage.Frames(2);
        Assert.True(console.ConsoleOpen);
        stage.Press(Key.Escape);
        stage.Wait(0.5f);
        Assert.False(console.ConsoleOpen);
        Assert.Single(sent);
        Assert.Null(Find());
    }

    [Fact]
    public void KeysKeepTheirLinesForTheNextGame()
    {
        console.ToggleConsole();
        stage.Wait(0.5f);
        stage.Type("/gotown");
        stage.Host.Window.Script.Key(Key.Control, down: true);
        stage.Press(Key.F7);
        stage.Host.Window.Script.Key(Key.Control, down: false);
        console.Detach();
        console.Attach(world, router);
        console.ToggleConsole();
        stage.Wait(0.5f);
        stage.Press(Key.F7);
        Assert.Equal("/gotown", Line());
    }

    [Theory]
    [InlineData("own.txt", true)]
    [InlineData("../outside.txt", false)]
    [InlineData("..\\outside.txt", false)]
    [InlineData("..", false)]
    public void CommandFilesComeFromTheDataFolderAlone(string name, bool runs)
    {
        byte[] script = [0xFF, 0xFE, .. Encoding.Unicode.GetBytes("/gotown")];
        File.WriteAllBytes(Path.Combine(data, "own.txt"), script);
        File.WriteAllBytes(Path.Combine(folder, "outside.txt"), script);
        console.Enter($"/sf {name} 1");
        console.Enter($"/sf {Path.Combine(folder, "outside.txt")} 1");
        Assert.Equal(runs ? 1 : 0, sent.Count);
    }

    [Fact]
    public void EachLineOfACommandFileKnowsWhereOneIsByThen()
    {
        File.WriteAllBytes(Path.Combine(data, "walk.txt"), Encoding.Unicode.GetBytes("/getcurpos\r\n/getcurpos"));
        world.Player = new SceneObject("me").Add<ZyrEntity>();
        var region = 0x6201;
        world.RegionOfSource = (Vector3 _, out Vector3 local) =>
        {
            local = default;
            return region;
        };
        console.Enter("/cf walk.txt 0.001");
        region = 0x6202;
        Thread.Sleep(5);
        console.Tick(0);
        Assert.Equal(["Pos : rx=1,rz=98 (0.0, 0.0,0.0)", "Pos : rx=2,rz=98 (0.0, 0.0,0.0)"], told.Where(static line => line.StartsWith("Pos")));
    }

    [Fact]
    public void TheServersRefusalIsTold()
    {
        world.Data = new() { Names = TextTable.Parse(TextFiles.Quest, ["1\tUIIT_STT_ERR_COMMON_TOO_FAR\t0\t\t\t0\t\t\tToo far"]) };
        var reply = new Packet(GmConsole.CommandReply, encrypted: false, massive: false, [2, 4, 0]);
        reply.Lock();
        router.Dispatch(reply);
        Assert.Equal(["Too far"], told);
    }

    ZyrGmConsoleHost? Find()
    {
        var found = new List<ZyrGmConsoleHost>();
        Scene.Current.Collect(found);
        return found.FirstOrDefault();
    }

    string Line() => Find()!.Owner.GetBelow<PcEdit>(inactiveToo: true)!.Text;
}
