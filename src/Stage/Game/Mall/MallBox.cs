using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Mall;

/// <summary>A box of the mall. Sizes are desktop pixels.</summary>
abstract class MallBox(ZyrMallFeature mall, WindowContext context, string frame = @"interface\frame\mall_ms_wnd_")
    : TypingBox(context.Root, context.Layouts, context.Text, context.Scale, frame)
{
    protected const string MessageLayout = "ifnewitemmallmessagebox.txt";
    const int PointBoxWidth = 244;

    PointBox? points;

    protected ZyrMallFeature Mall => mall;
    protected WindowContext Context => context;
    private protected override bool HasClose => true;

    private protected override void Forget()
    {
        points?.Close();
        points = null;
    }

    /// <summary>Asks how many of his points the player uses.</summary>
    protected void AskPoints(ulong most, Action<ulong> done)
    {
        if (!IsOpen || points is { IsOpen: true })
            return;
        var balance = mall.Balance.Point;
        points = new(this, typed => done(MoneyBoxRules.Value(typed, Math.Min(balance, most)))) { Width = PointBoxWidth };
        points.Open(balance, most);
    }

    protected PcText AddText(UiRect parent, string text, int x, int y, int width, int height, Alignment align) =>
        PcLayoutBuilder.AddText(parent, text, x, y, width, height, align, Vector4.One, context.Scale);
}
