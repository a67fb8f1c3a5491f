using System.Text;
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Stage.UI;

[Collection("engine")]
public sealed class GameWindowTests : IDisposable
{
    readonly string data = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(data, recursive: true);

    [Fact]
    public void AWindowStopsClicksAndOpensInTheMiddle()
    {
        using var stage = new KitStage(data: data);
        var behind = 0;
        PcLayoutBuilder.TextButton(stage.Canvas, "Leave", 0, 0, 1280, 720, 1, () => behind++);
        var window = new Bag(Context(stage));
        window.Open();
        stage.Frames();
        // In the middle: 200 x 100 from 540, 310.
        stage.Tap(700, 380);
        Assert.Equal((0, 0), (behind, window.Pressed));
        stage.Tap(560, 370);
        Assert.Equal(1, window.Pressed);

        stage.Down(640, 320);
        stage.Move(700, 420);
        stage.Move(340, 220);
        stage.Up(340, 220);
        Assert.Equal(new Vector2(240, -210), window.Place);
        stage.Press(Key.Escape);
        Assert.False(window.IsOpen);
        stage.Tap(300, 290);
        Assert.Equal(1, behind);
        window.Open();
        Assert.Equal(new Vector2(540, -310), window.Place);
    }

    [Fact]
    public void TheWheelScrollsTheRowsThatThePointerIsOn()
    {
        using var stage = new KitStage(data: data);
        new Bag(Context(stage)).Open();
        var window = (UiRect)Scene.Current.Find("SORT")!.Parent!.Transform;
        PcScrollBar[] bars = [.. new[] { 80, 180 }.Select(x => PcLayoutBuilder.AddScrollBar(window, null, "Scroll", x, 16, 10, 1))];
        stage.Frames();
        // In the middle: 200 x 100 from 540, 310. The last row reaches further down than the bars.
        Turn(600, -3);
        Turn(640, -1);
        // Rows that all show scroll nothing beside them.
        bars[0].Interactable = false;
        Turn(600, -1);
        Assert.Equal([3, 1], bars.Select(static bar => bar.Value));

        void Turn(int x, int notches)
        {
            stage.Host.Window.Script.Wheel(KitStage.At(x, 390), notches);
            stage.Frames(2);
        }
    }

    [Fact]
    public void AWindowWithoutItsLayoutFileSaysSoAndStaysAway()
    {
        using var stage = new KitStage(data: data);
        var told = new List<string>();
        var failures = 0;
        Log.Written += Hear;
        var window = new Bag(new() { Root = stage.Canvas, Layouts = new(static _ => null), Tell = told.Add });
        window.Open();
        window.Toggle();
        Log.Written -= Hear;
        Assert.Equal((false, 2, 1), (window.IsOpen, told.Count, failures));

        void Hear(LogLevel level, string text, Exception? cause) => failures++;
    }

    [Fact]
    public void AQuestionStaysAboveTheWindowThatWaitsForIt()
    {
        using var stage = new KitStage(data: data);
        Bag window = new(Context(stage)), question = new(Context(stage), asks: true);
        window.Open();
        question.Open();
        question.Place += new Vector2(100, 0);
        stage.Frames();
        stage.Tap(545, 395);
        stage.Tap(660, 370);
        Assert.Equal((0, 1), (window.Pressed, question.Pressed));
        stage.Down(600, 320);
        stage.Move(630, 320);
        stage.Up(630, 320);
        stage.Tap(660, 370);
        Assert.Equal((0, 2), (window.Pressed, question.Pressed));
        // Nor does one that opens now hide it.
        Bag another = new(Context(stage));
        another.Open();
        stage.Frames();
        stage.Tap(660, 370);
        Assert.Equal((0, 3), (another.Pressed, question.Pressed));
    }

    [Fact]
    public void ACardStaysBeforeItsWindowAndBelowAnother()
    {
        using var stage = new KitStage(data: data);
        Bag window = new(Context(stage)), another = new(Context(stage));
        window.Open();
        var card = stage.Place("card", 560, 330, 100, 60);
        card.Owner.Add<Picture>();
        BubbleTouch.OverWindows(card, (UiRect)Scene.Current.Find("SORT")!.Parent!.Transform);
        stage.Frames();
        stage.Tap(545, 395);
        Assert.Equal(card.Owner, UiInput.TopAt(KitStage.At(600, 370))?.Object);
        another.Open();
        stage.Frames();
        Assert.NotEqual(card.Owner, UiInput.TopAt(KitStage.At(600, 370))?.Object);
    }

    [Fact]
    public void AWindowIsDrawnOnceAFrameAndOnlyWhileItShows()
    {
        using var stage = new KitStage(data: data);
        var window = new Bag(Context(stage));
        window.Open();
        stage.Frames(3);
        Assert.Equal(1, window.Drawn);
        window.Model += 2;
        window.Changed();
        stage.Frames(3);
        Assert.Equal(2, window.Drawn);
        window.Close();
        window.Model++;
        stage.Frames(3);
        Assert.Equal(2, window.Drawn);
        window.Toggle();
        stage.Frames();
        Assert.Equal((3, true), (window.Drawn, window.IsOpen));
        OpenWindows.CloseAll(stage.Canvas.Owner);
        Assert.False(window.IsOpen);
    }

    [Fact]
    public void EscapeClosesBoxesThenTheWorldsWindowsInTheirOrderThenAllOthers()
    {
        using var stage = new KitStage(data: data);
        var closed = new List<string>();
        var map = true;
        OpenWindows.CloseInOrder = () =>
        {
            if (map)
                closed.Add("map");
            return map && !(map = false);
        };
        try
        {
            ZyrEnterKey.On(stage.Place("box", 0, 0, 10, 10).Owner)!.Back = () =>
            {
                closed.Add("box");
                stage.Canvas.Owner.Children.Single(static child => child.Name == "box").ActiveSelf = false;
            };
            Bag below = new(Context(stage)), above = new(Context(stage));
            below.Open();
            above.Open();
            var seen = new List<string>();
            for (var i = 0; i < 4; i++)
            {
                stage.Press(Key.Escape);
                seen.Add($"{string.Join('+', closed)} {above.IsOpen} {below.IsOpen}");
            }
            Assert.Equal(["box True True", "box+map True True", "box+map False True", "box+map False False"], seen);
        }
        finally
        {
            OpenWindows.CloseInOrder = null;
        }
    }

    [Fact]
    public void WhatAPacketOpensTakesNoKeyNoClickAndNoTypingAtFirst()
    {
        using var stage = new KitStage(data: data);
        var chat = PcEdit.Create(stage.Place("chat", 0, 600, 200, 20), null, null, 0, Alignment.MiddleLeft, Vector4.One, 1)!;
        using var box = new ZyrMessageBox(stage.Canvas, new(static _ => null), null, 1);
        var answers = new List<string?>();
        var router = new PacketRouter();
        router.On(1, _ => box.AskText("How many?", "5", null, answers.Add, 10, numeric: false));
        router.On(2, _ => box.Ask("A summons. Go?", null, null, yes => answers.Add($"{yes}")));

        chat.Focus();
        stage.Frames(2);
        router.Dispatch(new Packet(1));
        stage.Frames(2);
        stage.Type("hi");
        Assert.Equal("hi", chat.Text);
        box.CloseQuestion();
        chat.Blur();
        answers.Clear();

        router.Dispatch(new Packet(2));
        stage.Frames(2);
        var yes = box.ShownBox!.Owner.Children.SelectMany(static child => child.Children).First(static child => child is { IsActive: true, Name: "GDR_MBIN_BTN_OK" });
        var at = ((UiRect)yes.Transform).AreaIn(stage.Canvas).Center + new Vector2(640, 360);
        stage.Press(Key.Enter);
        stage.Press(Key.Escape);
        stage.Tap(at.X, 720 - at.Y);
        Assert.Empty(answers);
        stage.Wait((float)UiInput.TapPause);
        stage.Tap(at.X, 720 - at.Y);
        Assert.Equal(["True"], answers);
    }

    [Fact]
    public void RowsStayAsLongAsTheirThings()
    {
        using var stage = new KitStage();
        var content = stage.Place("content", 0, 0, 100, 0);
        var rows = new KeptRows<string, UiRect>(content, 20, content => stage.Place("row", 0, 0, 100, 20, content), static row => row);
        Show("ann", "bob", "cid");
        var bob = rows["bob"]!;
        Show("dan", "cid", "bob");
        stage.Frames();
        Assert.Same(bob, rows["bob"]);
        Assert.Equal((-40f, 60f, 3, 3), (bob.AnchoredPosition.Y, content.Size.Y, rows.Count, content.Owner.Children.Count));

        void Show(params string[] names)
        {
            rows.Begin();
            foreach (var name in names)
                rows.Next(name);
            rows.End();
        }
    }

    static WindowContext Context(KitStage stage) => new()
    {
        Root = stage.Canvas,
        Layouts = new(static path => path.EndsWith("ifbag.txt", StringComparison.Ordinal)
            ? Encoding.Latin1.GetBytes("""
                #section : Create
                [SORT, 1, CIFButton, 0, 0, {10, 50, 40, 20}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 1, 2, 3, ""]
                [GROUND, 2, CIFStatic, 0, 0, {0, 0, 200, 100}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 1, 2, 3, ""]
                """)
            : null),
    };

    sealed class Bag(WindowContext context, bool asks = false) : GameWindow(context)
    {
        public int Pressed { get; private set; }
        public int Drawn { get; private set; }
        public int Model { get; set; }
        public Vector2 Place { get => Window!.Root.AnchoredPosition; set => Window!.Root.AnchoredPosition = value; }

        protected override bool Asks => asks;
        protected override string LayoutFile => "ifbag.txt";
        protected override long Revision => Model;
        protected override void Built(PcWindow window) => window.Button("SORT")!.Clicked += () => Pressed++;
        protected override void Redraw(PcWindow window) => Drawn++;
    }
}
