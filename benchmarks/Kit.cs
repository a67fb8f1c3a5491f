/*
 * Times building windows from the kit's widgets, updating them while nothing changes, and pouring
 * lines into a full chat. Run opens the files and a headless host, then lets Windows measure a
 * window built from a layout and the cost of closed ones. Windows empties the canvas at its end,
 * so what Fill puts there afterwards is measured without leftovers. Still does the updates that
 * the still measurements count, and Part keeps a built window as a flat list from which the same
 * rectangles can be made by hand.
 */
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
    /// <summary>
    /// At 25 slots a row, 300 slots make 12 rows of 34; the last one starts at 374 and is 32 high,
    /// so it ends above the lists, which Fill places at 420.
    /// </summary>
    const int Slots = 300, Lists = 20, ChatLines = 200, Talks = 100, ClosedWindows = 50;

    public static void Run()
    {
        using var files = GameFileSystem.Open(PracticeFolder.Original());
        using var host = new EngineHost(new("kit", Headless: true));
        ZyrUiTextures.ReadFrom(path => files.Read("Media", path));
        var canvas = (UiRect)ZyrUi.CreateCanvas("Canvas").Transform;
        Windows(host, canvas, InterfaceRegistry.Shared(files));
        var opening = Measure.Ms(() => Fill(canvas).Destroy(), 5);
        Console.WriteLine(FormattableString.Invariant($"windows of {Slots} item slots and {Lists} lists with bars: {opening:0.0} ms to make"));

        Fill(canvas);
        // Two frames pass first, so that what new widgets do in their first updates isn't taken
        // for the cost of a still frame.
        host.Frame(1f / 60);
        host.Frame(1f / 60);
        // This counts the current thread only; what an update allocated on another thread wouldn't
        // show.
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
            // A run adds 100 lines and the chat is limited to 200, so it is full after two runs.
            // The warming in Compare gets it there before the timed rounds begin.
            for (var i = 0; i < Talks; i++)
                chat.AddLine(Line);
            chat.ScrollToBottom();
        }, () =>
        {
            rows.Clear();
            // The width of 375 is the chat's 300 at its scale of 1.25, and 15 is the size the chat
            // was given too. Change them together, or the two sides wrap different rows.
            for (var i = 0; i < Talks; i++)
                UiText.Wrap(Line, 375, 0, static c => ZyrUi.Font.Advance(c, 15), rows, PcTextList.MaxRowsPerLine);
        });
    }

    const string Line = "Has anyone seen the ferry to the lake island? It should have come an hour ago, and my boots are wet.";

    /// <summary>Building a large window, beside making its pictures and texts by hand; and what closed windows cost.</summary>
    static void Windows(EngineHost host, UiRect canvas, InterfaceRegistry layouts)
    {
        const string File = "ifpracticebag.txt";
        PcWindow Build() => PcLayoutBuilder.Build(canvas, layouts, File, "Create", static key => key, 1.25f);
        var parts = new List<Part>();
        var model = Build().Root;
        // The model is only needed to list its parts and is closed at once. The parts go on
        // holding its graphics, and Make copies from them in each round, long after their window
        // was destroyed.
        Part.Collect(model, -1, parts);
        Close(model);
        var rects = new UiRect[parts.Count];
        // So much code takes longer to become optimised.
        Measure.Ms(() => Close(Build().Root), 5000);
        Measure.Compare($"a window of {layouts.Layout(File)!.Sections[0].Controls.Count} controls, beside its {parts.Count} parts made by hand",
            () => Close(Build().Root), () =>
            {
                // One pass is enough because Collect lists a parent before its children: when part
                // i is made, the rectangle at its Parent index is already in place. The root has
                // the parent -1 and goes on the canvas.
                for (var i = 0; i < rects.Length; i++)
                    rects[i] = parts[i].Make(parts[i].Parent < 0 ? canvas : rects[parts[i].Parent]);
                Close(rects[0]);
            }, rounds: 1000);

        for (var i = 0; i < ClosedWindows; i++)
            Build().Root.Owner.ActiveSelf = false;
        host.Frame(1f / 60);
        host.Frame(1f / 60);
        var closed = Measure.Ms(Still);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Still();
        var allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        // ToArray copies the list, as destroying a window may change the children being walked
        // through. Afterwards the same updates are timed again as the figure without closed
        // windows.
        foreach (var window in canvas.Owner.Children.ToArray())
            window.Destroy();
        host.Frame(1f / 60);
        Console.WriteLine(FormattableString.Invariant(
            $"{ClosedWindows} closed windows: {closed * 1000:0.0} µs and {allocated} bytes a frame; without them {Measure.Ms(Still) * 1000:0.0} µs"));

        // Both sides of the comparison end with this, so each pays for its own clearing up and no
        // round leaves its window to the next.
        static void Close(UiRect window)
        {
            window.Owner.Destroy();
            Scene.Current.Free();
        }
    }

    /// <summary>
    /// Runs the two update steps directly instead of through the host's Frame, so the figure holds
    /// neither the host's part of a frame nor its drawing.
    /// </summary>
    static void Still()
    {
        Scene.Current.Update();
        Scene.Current.LateUpdate();
    }

    static SceneObject Fill(UiRect canvas)
    {
        var window = ZyrUi.Fill(ZyrUi.Rect(canvas, "Window"));
        // One item serves all the slots, so its making hardly counts in the time of the window.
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

    /// <summary>One rectangle of a window, with the picture or text on it.</summary>
    sealed record Part(int Parent, string Name, Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Pivot, Vector2 Position, Vector2 Size, Graphic? Graphic)
    {
        /// <summary>
        /// Goes down depth first and notes its own index before adding itself, which the children
        /// then get as their parent. A root with the children A and C, where A holds B, gives root,
        /// A, B, C with the parents -1, 0, 1, 0.
        /// </summary>
        public static void Collect(UiRect rect, int parent, List<Part> into)
        {
            var own = into.Count;
            into.Add(new(parent, rect.Owner.Name, rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.AnchoredPosition, rect.SizeDelta, rect.Owner.Get<Graphic>()));
            foreach (var child in rect.Owner.Children)
                Collect((UiRect)child.Transform, own, into);
        }

        public UiRect Make(UiRect parent)
        {
            var rect = UiRect.New(Name, parent);
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.AnchoredPosition, rect.SizeDelta) = (AnchorMin, AnchorMax, Pivot, Position, Size);
            // A part without a graphic, or with one of another kind, stays a bare rectangle. Texts
            // are made as PcText, whichever Label they were copied from.
            switch (Graphic)
            {
                case Picture picture:
                    rect.Owner.Add<Picture>(made => (made.Texture, made.Part, made.Color) = (picture.Texture, picture.Part, picture.Color));
                    break;
                case SpritePicture picture:
                    rect.Owner.Add<SpritePicture>(made => (made.Sprite, made.Color) = (picture.Sprite, picture.Color));
                    break;
                case Label label:
                    rect.Owner.Add<PcText>(made => (made.Font, made.Text, made.Size, made.Alignment, made.Color) = (label.Font, label.Text, label.Size, label.Alignment, label.Color));
                    break;
            }
            return rect;
        }
    }
}
