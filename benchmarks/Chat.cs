using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Bench;

/// <summary>What the open chat costs a frame while 50 people talk, each once a second, beside the same frame in silence.</summary>
static class Chat
{
    const int People = 50, FramesASecond = 60;

    public static void Run()
    {
        using var host = new EngineHost(new("bench", 1280, 720, Headless: true));
        var kit = new HudKit(ZyrHud.Scale, null);
        var chat = new ChatWindow(kit, static _ => true);
        var panel = new ChatPanel((UiRect)ZyrUi.CreateCanvas("Canvas").Transform, kit, chat);
        panel.Open();
        Talk(0);
        var (silent, _) = Engine.Time(host, _ => panel.Tick());
        var (talking, bytes) = Engine.Time(host, frame =>
        {
            if (frame % FramesASecond == 0)
                Talk(frame);
            panel.Tick();
        });
        Console.WriteLine(FormattableString.Invariant(
            $"chat of {People} people: talking {talking:0.000} ms, silent {silent:0.000} ms a frame, {bytes} bytes allocated"));

        void Talk(int frame)
        {
            for (var i = 0; i < People; i++)
                chat.Add(ChatType.All, $"Visitor{i}:Line {frame} of a long tale", uint.MaxValue);
        }
    }
}
