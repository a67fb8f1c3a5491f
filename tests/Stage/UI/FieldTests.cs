using ZyrMobile.IO;

namespace ZyrMobile.Tests.Stage.UI;

[Collection("engine")]
public sealed class FieldTests
{
    [Fact]
    public void TypedTextFollowsTheRules()
    {
        using var stage = new KitStage();
        var edit = Edit(stage);
        var heard = new List<string>();
        edit.Changed += heard.Add;
        edit.Limit = 5;
        edit.Text = "abcdefgh";
        Assert.Equal(("abcde", 0), (edit.Text, heard.Count));
        edit.Focus();
        stage.Frames();
        stage.Type("12x4567");
        Assert.Equal(("12x45", "12x45"), (edit.Text, heard.Single()));
        edit.Numeric = true;
        Assert.Equal("1245", edit.Text);
        stage.Type("a9");
        Assert.Equal("12459", edit.Text);
        edit.Limit = 1000;
        Assert.Equal(512, edit.Limit);

        // A listener may set another text.
        edit.Numeric = false;
        edit.Changed += text => edit.Text = text.ToUpperInvariant();
        stage.Type("z");
        Assert.Equal("12459Z", edit.Text);
        edit.Text = null!;
        Assert.Equal("", edit.Text);
    }

    [Fact]
    public void LettersThatCannotBeSentAreToldOfAsTheyAreTyped()
    {
        using var stage = new KitStage();
        var (edit, told) = (Edit(stage), 0);
        edit.Unsendable = () => told++;
        edit.Focus();
        stage.Frames();
        stage.Type("Größe ПриветOK");
        Assert.Equal(("Größe OK", 1), (edit.Text, told));
    }

    [Fact]
    public void VietnameseTextsCrossInTheGamesOwnLetters()
    {
        using var stage = new KitStage();
        TextLanguage.Current = TextLanguage.Vietnam;
        try
        {
            var edit = Edit(stage);
            var codes = Tcvn3.FromUnicode("thung lũng");
            edit.Text = codes;
            Assert.Equal(("thung lũng", codes), (edit.Field.Text, edit.Text));
        }
        finally
        {
            TextLanguage.Current = TextLanguage.English;
        }
    }

    [Fact]
    public void OneEnterAndOneEscapeServeOne()
    {
        using var stage = new KitStage();
        var edit = Edit(stage);
        var (sent, entered) = (new List<string>(), 0);
        edit.Submitted += sent.Add;
        var box = stage.Place("box", 0, 300, 10, 10);
        ZyrEnterKey.On(box.Owner)!.Enter = () => entered++;
        Assert.True(ZyrNumPad.EnterHeld);

        edit.Text = "hello";
        edit.FocusAtEnd();
        stage.Frames();
        stage.Type("!");
        Assert.True(SoftKeyboardLift.AnyBoxTyping);
        stage.Press(Key.Enter);
        Assert.Equal(("hello!", 0), (sent.Single(), entered));
        stage.Press(Key.Enter);
        Assert.Equal(1, entered);
        box.Owner.ActiveSelf = false;
        Assert.False(ZyrNumPad.EnterHeld && !ZyrNumPad.EnterDown);

        var taken = new List<bool>();
        new SceneObject("windows").Add<Asker>(asker => asker.Ask = () => taken.AddRange([ZyrNumPad.TakeBack(), ZyrNumPad.TakeBack()]));
        stage.Press(Key.Escape);
        stage.Frames();
        Assert.Equal([true, false, false, false], taken);
    }

    [Fact]
    public void ATapCanTakeThePlaceOfTyping()
    {
        using var stage = new KitStage();
        var edit = Edit(stage);
        var tapped = 0;
        edit.TapInstead = _ => tapped++;
        stage.Tap(150, 110);
        edit.Focus();
        stage.Frames();
        Assert.Equal((1, false), (tapped, edit.Field.IsTyping));
        edit.TapInstead = null;
        stage.Tap(150, 110);
        stage.Frames();
        Assert.Equal((1, true), (tapped, edit.Field.IsTyping));
    }

    [Fact]
    public void AWindowRisesAboveThePhonesKeyboardAndSinksBack()
    {
        using var stage = new KitStage(phone: true);
        SoftKeyboardLift.Install();
        var window = stage.Place("window", 100, 500, 300, 200);
        var edit = Edit(stage, window);
        SoftKeyboard.Measure = () => edit.Field.IsTyping ? 300 : 0;
        edit.Focus();
        stage.Wait(1);
        Assert.Equal(300 + SoftKeyboard.GapUnits, ((UiRect)edit.Transform).ScreenArea.Bottom, 0.5f);
        window.AnchoredPosition += new System.Numerics.Vector2(40, 0);
        stage.Frames();
        edit.Blur();
        stage.Wait(1);
        Assert.Equal((140f, 500f), (window.ScreenArea.Left, 720 - window.ScreenArea.Top));

        // A screen that makes room itself is left alone.
        SoftKeyboard.OwnLift(window);
        edit.Focus();
        stage.Wait(1);
        Assert.Equal(500, 720 - window.ScreenArea.Top);
    }

    [Fact]
    public void ArabicIsSeenFromTheRightAndKeptAsWritten()
    {
        using var stage = new KitStage();
        var label = ZyrUi.Label(stage.Canvas, "אבג <b>", 20, Alignment.MiddleLeft);
        Assert.Equal(("אבג <b>", "<b> גבא"), (label.Text, label.Visual(label.Text)));
        label.RichText = true;
        Assert.Equal("<color=#ff0000>גבא</color>", label.Visual("<color=#ff0000>אבג</color>"));
        Assert.Equal("אב<b>ג</b>ד", label.Visual("אב<b>ג</b>ד"));
        // Each line of a wrapped text is turned by itself.
        label.RichText = false;
        label.Rect.Size = new(100, 100);
        var lines = label.Visual("אאאאא בבבבב").Split('\n');
        Assert.Equal(["אאאאא", "בבבבב"], lines);
        // Blank lines stay, at the beginning too.
        label.Wrap = false;
        Assert.Equal("\n\nגבא", label.Visual("\n\nאבג"));
    }

    /// <summary>In letters of several rows, too.</summary>
    [Fact]
    public void WhoWritesFromTheRightSeesTheCaretWhereHeTypes()
    {
        using var stage = new KitStage();
        var edit = Edit(stage);
        ((UiRect)edit.Transform).Size = new(200, 100);
        edit.Lines = true;
        edit.Text = "אב\nגד\nab";
        edit.Focus();
        stage.Frames();
        var (field, laid) = (edit.Field, edit.Label.Laid);
        Assert.Equal("בא\nדג\nab", edit.Label.Visual(edit.Text));

        // A click at the right end of each row, then at its left one.
        int[] places = [0, 2, 3, 5, 8, 6];
        for (var i = 0; i < places.Length; i++)
        {
            var line = laid.Line(i / 2);
            var x = i % 2 == 0 ? laid.CaretX(laid.EndOf(i / 2)) + 2 : laid.CaretX(line.Start) - 2;
            var at = edit.Label.Rect.ToScreen(new(x, line.Top - line.Height / 2));
            stage.Tap(at.X, 720 - at.Y);
            stage.Wait(0.6f);
            Assert.Equal(places[i], field.Caret);
        }
    }

    static PcEdit Edit(KitStage stage, UiRect? parent = null) =>
        PcEdit.Create(stage.Place("edit", parent == null ? 100 : 20, 100, 200, 20, parent), null, [4, 0, 4, 0], 0, Alignment.MiddleLeft, ZyrUi.TextColor, 1)!;

    sealed class Asker : Component
    {
        public Action Ask = null!;

        protected override void Update() => Ask();
    }
}
