/*
 * Measures what the HUD costs a frame, at rest and in a fight, by timing three kinds of frames in
 * one headless host. The empty frame comes first, before anything is built, and is subtracted from
 * both others. The HUD, its target and the chat are then timed with nothing changing, and last
 * with a row of buffs and one change a frame. Step ticks the parts by hand in both cases, so the
 * ratio shows what the buffs and the changes add.
 */
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Practice;
using ZyrMobile.Stage;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Bench;

/// <summary>Everything over the world while its player fights, with a change in each frame, beside the same at rest.</summary>
static class Hud
{
    const uint MyUid = 7, FirstBuff = 100;
    const int Buffs = 20, FullHealth = 9000;

    public static void Run()
    {
        using var host = new EngineHost(new("bench", 1280, 720, Headless: true));
        // Needs the host's graphics context, so it comes after the host is made and before the
        // first timing.
        Interface.FillNoPixels();
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var (empty, _) = Engine.Time(host, static _ => { });

        var hud = ZyrHud.Build((UiRect)ZyrUi.CreateCanvas("Canvas").Transform, new(static _ => true, None, None, None, None, None, None, None, None, None));
        var root = (UiRect)hud.Root.Transform;
        hud.UseCombatPanel(ZyrUnderBar.Build(root, static _ => null, ZyrHud.Scale)!);
        var wolf = new SceneObject("wolf").Add<ZyrEntity>();
        wolf.Init(MyUid + 1, SpawnKind.Monster, "Hill Wolf", null, null);
        wolf.Hp = wolf.MaxHp = FullHealth;
        var board = new BuffBoard(root, ZyrHud.Scale, static _ => null);
        SkillInfo[] skills = [.. Enumerable.Range(1, 8).Select(static id => new SkillInfo { Id = (uint)id, IconPath = @"item\vale\sword.ddj", ReuseDelayMs = 5000 })];
        hud.Combat!.SetSkills(skills, static _ => { });
        hud.ShowTarget(wolf);
        for (var i = 0; i < 20; i++)
            hud.AddChat(ChatType.All, "Tansy", $"Line {i}", outgoing: false);
        var (rest, restBytes) = Engine.Time(host, _ => Step());

        // The buffs join only after the rest was timed, so their cost counts towards the fight.
        // Their keys run from 100 to 119, and the fight finds them again by these.
        for (var i = 0u; i < Buffs; i++)
            board.Add(new() { Key = FirstBuff + i, SkillId = i + 1, Picture = @"icon\item\vale\shield.ddj", Ends = Clock.Real + 600, Total = 600 });
        var (fight, fightBytes) = Engine.Time(host, frame =>
        {
            // Four kinds of change take turns, so each comes every fourth frame. Health runs from
            // 9000 down and starts over before it reaches 0, so neither the player nor the wolf is
            // ever shown dead.
            switch (frame % 4)
            {
                case 0:
                    hud.PlayerInfo!.SetVitals(FullHealth - frame % FullHealth, FullHealth, 500, 500);
                    hud.MyHp!.Set(FullHealth - frame % FullHealth, FullHealth, showNumbers: true);
                    break;
                case 1:
                    wolf.Hp = (uint)(FullHealth - frame % FullHealth);
                    hud.ShowTarget(wolf);
                    break;
                case 2:
                    // In frame 6 this sets buff 106 to 499,994.
                    board.SetLeft(FirstBuff + (uint)frame % Buffs, 500_000 - frame % 1000);
                    break;
                default:
                    // Frames 3, 7 and 11 start skills 0, 1 and 2; after 32 frames the first has
                    // its turn again.
                    hud.Combat.StartCooldown(skills[frame / 4 % skills.Length]);
                    break;
            }
            Step();
        });
        // With 1.5 ms fighting, 0.8 at rest and 0.3 empty, the ratio is 1.2 / 0.5 = 2.40.
        Console.WriteLine(FormattableString.Invariant(
            $"the HUD, a change a frame: fighting {fight - empty:0.000} ms, at rest {rest - empty:0.000} ms, ratio {(fight - empty) / (rest - empty):0.00}; {fightBytes} and {restBytes} bytes a frame"));

        void Step()
        {
            hud.Tick();
            hud.Combat.Tick();
            board.Tick();
        }
    }

    static void None() { }
}
