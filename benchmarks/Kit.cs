using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Formats;
using ZyrMobile.IO;
using ZyrMobile.Practice;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Bench;

/// <summary>What windows full of the kit's widgets cost while nothing happens, and what a busy chat costs.</summary>
static class Kit
{
    const int Slots = 300, Lists = 20, ChatLines = 200, Talks = 100;

    public static void Run()
    {
        var folder = Path.Combine(AppContext.BaseDirectory, "practice", "kit");
        PracticeFolder.Make(folder);
        using var files = GameFileSystem.Open(folder);
        using var host = new EngineHost(new("kit", Headless: true));
        ZyrUiTextures.ReadFrom(path => files.Read("Media", path));
        var canvas = (UiRect)ZyrUi.CreateCanvas("Canvas").Transform;
        var opening = Measure.Ms(() => Fill(canvas).Destroy(), 5);
        Console.WriteLine(FormattableString.Invariant($"windows of {Slots} item slots and {Lists} lists with bars: {opening:0.0} ms to make"));

        Fill(canvas);
        host.Frame(1f / 60);
        host.Frame(1f / 60);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Still();
        Console.WriteLine($"allocated in a still frame of them: {GC.GetAllocatedBytesForCurrentThread() - before} bytes");
        var still = Measure.Ms(Still);
        Console.WriteLine(FormattableString.Invariant($"updates of a still frame of them: {still * 1000:0.0} µs"));

        // The least that a chat needs is to wrap each line once.
        var chat = PcTextList.Create(PcLayoutBuilder.Place(canvas, "Chat", 0, 0, 300, 200, 1.25f), 0, Alignment.MiddleLeft, 1.25f, 15)!;
        (chat.FollowBottom, chat.MaxLines) = (true, ChatLines);
        var rows = new List<TextSpan>();
        Measure.Compare($"{Talks} lines of talk in a full chat, beside wrapping alone", () =>
        {
            for (var i = 0; i < Talks; i++)
                chat.AddLine(Line);
            chat.ScrollToBottom();
        }, () =>
        {
            rows.Clear();
            for (var i = 0; i < Talks; i++)
                UiText.Wrap(Line, 375, 0, static c => ZyrUi.Font.Advance(c, 15), rows, PcTextList.MaxRowsPerLine);
        });
    }

    const string Line = "Has anyone seen the ferry to the lake island? It should have come an hour ago, and my boots are wet.";

    static void Still()
    {
        Scene.Current.Update();
        Scene.Current.LateUpdate();
    }

    static SceneObject Fill(UiRect canvas)
    {
        var window = ZyrUi.Fill(ZyrUi.Rect(canvas, "Window"));
        var item = new ZyrItem { RefItemId = 1, Stack = 25, Ref = new() { IconPath = @"item\vale\sword.ddj" } };
        for (var i = 0; i < Slots; i++)
            new PcSlot(PcLayoutBuilder.Place(window, "Slot", i % 25 * 34, i / 25 * 34, 32, 32, 1.25f), (byte)i, null, 1.25f, null).Set(item, showCount: true);
        for (var i = 0; i < Lists; i++)
        {
            var list = PcTextList.Create(PcLayoutBuilder.Place(window, "List", i * 40, 420, 38, 100, 1.25f), 0, Alignment.MiddleLeft, 1.25f, 15)!;
            list.SetText(Line, Vector4.One);
            PcScrollBar.CreateVertical(PcLayoutBuilder.Place(window, "Bar", i * 40, 540, 16, 60, 1.25f), null, 1.25f)!.Bind(list);
        }
        return window.Owner;
    }
}
