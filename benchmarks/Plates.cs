/*
 * Times how long 300 name plates take to change colour when all their guilds enter or leave a war.
 * Run sets up visitors, guilds and a full store of known names, then sends the war list through
 * the router to the guild feature and draws a frame. The peer changes the colours on the same
 * plates directly and draws the same frame.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Net;
using ZyrMobile.Practice;
using ZyrMobile.Stage;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Bench;

/// <summary>All guilds in sight begin a war with the player's: their lines turn red at once, beside writing the same plates anew.</summary>
static class Plates
{
    const int People = 300, Guilds = 200;

    public static void Run()
    {
        using var host = new EngineHost(new("bench", 1280, 720, Headless: true));
        Interface.FillNoPixels();
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Transform.LocalPosition = new(0, 60, -150);
        camera.Transform.LocalRotation = Space.Turn(15, 0, 0);

        var people = Enumerable.Range(1, People).Select(Somebody).ToArray();
        var feature = new ZyrGuildFeature();
        var router = new PacketRouter();
        feature.Attach(new() { EntitiesSource = () => people, FindEntity = id => people.FirstOrDefault(one => one.UniqueId == id) }, router);
        // The guild is the id modulo 200, so visitors 1 and 201 share Guild1 and the guilds 101 to
        // 199 have a single visitor each.
        foreach (var one in people)
            one.SetGuild(GuildOf(one.UniqueId), null, mine: false);
        // Whoever else was met.
        for (var id = People + 1u; feature.NameColors.HolderCount < GuildNameColors.MaxHolders; id++)
            feature.NameColors.Set(id, GuildOf(id), isMe: false);

        var isWar = false;
        // The feature asks this delegate about wars, so flipping isWar changes the answer for all
        // guilds at once. Each run flips it, and thus has real work to do.
        ZyrGuildFeature.AtWarWith = _ => isWar;
        var wars = new Packet(GuildWarProtocol.WarList);
        wars.WriteUInt8(0);
        wars.Lock();
        Measure.Compare($"{People} plates when a war begins or ends, with {GuildNameColors.MaxHolders:N0} people known", () =>
        {
            isWar = !isWar;
            router.Notify(wars);
            feature.Tick(0);
            host.Frame(0.016f);
        }, () =>
        {
            foreach (var one in people)
            {
                // Mirrors the red share so that the colour differs from the last run: 0.25 becomes
                // 0.75 and then 0.25 again.
                one.Plate!.GuildColor = one.Plate.GuildColor with { X = 1 - one.Plate.GuildColor.X };
                one.Plate.Changed();
            }
            host.Frame(0.016f);
        }, 100);
        Console.WriteLine($"of them {ZyrNameplates.Drawn} are drawn");
        // The delegate is static and would otherwise outlive this run, with its captured variable.
        ZyrGuildFeature.AtWarWith = null;
        feature.Detach();
    }

    static ZyrEntity Somebody(int number)
    {
        var one = new SceneObject($"Visitor {number}").Add<ZyrEntity>();
        one.Init((uint)number, SpawnKind.Player, $"Visitor{number}", $"Visitor{number}", null);
        // Rows of 20, 8 apart: visitor 21 stands at x -72, z 8.
        one.Transform.LocalPosition = new(number % 20 * 8 - 80, 0, number / 20 * 8);
        return one;
    }

    static string GuildOf(uint id) => $"Guild{id % Guilds}";
}
