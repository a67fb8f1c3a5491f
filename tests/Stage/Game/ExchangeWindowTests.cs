using System.Text;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class ExchangeWindowTests
{
    const string Layout = """
        #section : Create
        [GDR_EXCHANGE_BUTTON_EXCHANGE, 11, CIFButton, 0, 0, {98, 438, 76, 24}, {0, 0, 0, 0}, 0, "", 1, 1, 0, 255, 254, 251, 216, ""]
        """;

    readonly List<string> sent = [];

    [Fact]
    public void AChangeAfterTheConfirmationIsAskedAbout()
    {
        using var stage = new KitStage();
        ExchangeSide mine = new(), partner = new() { Gold = 300 };
        var context = new WindowContext
        {
            Root = stage.Canvas, Layouts = new(static path => path.EndsWith("ifexchange.txt", StringComparison.OrdinalIgnoreCase) ? Encoding.Latin1.GetBytes(Layout) : null),
            Send = packet => { sent.Add($"{packet.Opcode:X}"); return true; },
        };
        var window = new ZyrExchangeWindow(context, mine, partner, new(new() { InventorySize = 15 }), static _ => { });
        window.Open("Ann", null, ExchangeProtocol.NoJobSuit);
        stage.Wait(0.5f);
        Press();
        window.ConfirmAnswered(ExchangeProtocol.Done, 0);
        partner.Gold = 3;
        partner.NotifyChanged();
        window.PartnerConfirmed();
        stage.Frames(2);
        // He can't have seen it yet.
        Press();
        Assert.Equal(["7082"], sent);
        stage.Wait(0.5f);
        Press();
        Assert.Equal(["7082"], sent);
        stage.Wait(0.5f);
        stage.Press(Key.Enter);
        stage.Frames(2);
        Assert.Equal(["7082", "7083"], sent);

        void Press()
        {
            var at = ((UiRect)window.Root!.Owner.GetBelow<PcButton>(inactiveToo: true)!.Transform).ScreenArea.Center;
            stage.Tap(at.X, 720 - at.Y);
        }
    }
}
