using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Practice.Play;

namespace ZyrMobile.Tests.Journeys;

public sealed class PlayerTests
{
    [Fact]
    public void APlayerTapsOnlyWhatAPersonCould()
    {
        using var host = new EngineHost(new("player", 640, 360, Headless: true));
        var canvas = UiRect.New("Canvas");
        canvas.Owner.Add<Canvas>();
        var button = Place("GDR_OK", 0.2f);
        button.Owner.Add<Picture>();
        var taps = 0;
        button.Owner.Add<Button>().Clicked += () => taps++;
        var text = UiRect.New("Text", button);
        text.Fill();
        text.Owner.Add<Label>().Text = "Enter";
        Place("GDR_NAME", 0.6f).Owner.Add<Picture>();
        canvas.Owner.Find("GDR_NAME")!.Add<InputField>();
        var caption = UiRect.New("Caption", canvas);
        caption.Hang(new(0.6f, 0.5f), new(0, -50), new(200, 30));
        caption.Owner.Add<Label>(label => (label.Text, label.TakesTouches) = ("Your name", false));
        var cover = UiRect.New("Cover", canvas);
        cover.Fill();
        cover.Owner.Add<Picture>();

        var player = new Player(host, shots: null);
        Assert.IsType<TimeoutException>(Run(player.Tap("Enter", seconds: 0)));
        cover.Owner.Destroy();
        Assert.Null(Run(player.Tap("enter")));
        Assert.Null(Run(player.Tap("GDR_OK")));
        Assert.Equal(2, taps);
        // A caption stands for the field above it.
        Assert.Null(Run(player.Fill("Your name", "Rowan")));
        Assert.Equal("Rowan", Scene.Current.First<InputField>()!.Text);
        button.Owner.ActiveSelf = false;
        Assert.Null(Run(player.Miss("Enter")));

        UiRect Place(string name, float across)
        {
            var rect = UiRect.New(name, canvas);
            rect.Hang(new(across, 0.5f), default, new(200, 60));
            return rect;
        }

        Exception? Run(Task way)
        {
            while (!way.IsCompleted)
                host.Frame(1f / 60);
            return way.Exception?.InnerException;
        }
    }
}
