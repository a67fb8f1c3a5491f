/*
 * Checks the menu of ZyrUnderBar on a HudStage: how its rows close up when some are added or left
 * out, how taps open and close it, and which buttons answer when there is no bar. Build makes a
 * bar and runs frames before a test reads positions or taps. The first test measures against one
 * baseline taken at its start, so its steps depend on their order.
 */
namespace ZyrMobile.Tests.Stage.Hud;

[Collection("engine")]
public sealed class UnderBarTests
{
    /// <summary>
    /// The expected arrays follow this order, lower rows first: a row that comes in below #117
    /// moves only #126 and #123.
    /// </summary>
    static readonly string[] bottomRows = ["#126", "#123", "#117", "#114", "#108"];

    [Fact]
    public void TheMenuClosesUpWhereRowsAreLeftOut()
    {
        using var stage = new HudStage();
        var bar = Build(stage);
        var menu = (UiRect)stage.Hud.Root.GetBelow<ZyrUnderBar.MenuList>(inactiveToo: true)!.Transform;
        const float row = 25 * 1.25f;
        var (before, height) = (Tops(), menu.Size.Y);

        bar.SetStallNetworkRow(true);
        // The second call with the same value must not push the rows down again.
        bar.SetStallNetworkRow(true);
        Assert.Equal([row, row, 0, 0, 0], Moved());
        Assert.Equal((height + row, true), (menu.Size.Y, Row("#120").Owner.ActiveSelf));
        Assert.Equal(-Row("#117").AnchoredPosition.Y + row, -Row("#120").AnchoredPosition.Y, 1f);
        bar.SetAcademyRows(false);
        bar.SetStallNetworkRow(false);
        // Two rows vanish above #108 and the stall row is gone again, so these five rise by 2 ×
        // 31.25 = 62.5.
        Assert.Equal([-2 * row, -2 * row, -2 * row, -2 * row, -2 * row], Moved());
        bar.SetAcademyRows(true);
        Assert.Equal([0, 0, 0, 0, 0], Moved());
        Assert.Equal(height, menu.Size.Y, 1f);

        bar.UsePhoneMenu();
        bar.UsePhoneMenu();
        Assert.Equal([-row, -row, -row, 0, 0], Moved());
        Assert.Equal(height - (Row("#93").AnchoredPosition.Y - Row("#96").AnchoredPosition.Y), menu.Size.Y, 1f);
        Assert.True(Row("#105").Owner.ActiveSelf, "nothing but a key would open the page of actions");
        Assert.Equal((false, true), (Row("#83").Owner.ActiveSelf, menu.Owner.Find("ItemMall")!.ActiveSelf));

        UiRect Row(string id) => (UiRect)menu.Owner.Children.First(child => child.Name.Split(' ')[0] == id).Transform;
        // Anchored Y falls towards the bottom, so the sign is turned and a positive move is
        // downwards. Moved rounds to whole rows: 31 / 31.25 = 0.99 counts as one.
        float[] Tops() => [.. bottomRows.Select(id => -Row(id).AnchoredPosition.Y)];
        // Edges lie on whole pixels.
        float[] Moved() => [.. Tops().Zip(before, static (now, then) => MathF.Round((now - then) / row) * row)];
    }

    [Fact]
    public void TheMenuOpensFromTheTopRow()
    {
        using var stage = new HudStage();
        var bar = Build(stage);
        List<string> heard = [];
        bar.OnClick("#7", () => heard.Add("inventory"));
        bar.OnClick("#9", () => heard.Add("mall"));
        Assert.Equal((0f, 0f), (stage.Hud.TopRowBottom, stage.Hud.TopRowLeft));
        stage.Hud.UseCombatPanel(bar);
        stage.Frames();
        var menu = stage.Hud.Root.GetBelow<ZyrUnderBar.MenuList>(inactiveToo: true)!;
        Assert.False(menu.IsOpen);
        var button = Below("Menu");
        Assert.True(stage.Hud.TopRowBottom > 0 && stage.Hud.TopRowLeft > 0);
        stage.Tap(button);
        Assert.True(menu.IsOpen);
        var list = (UiRect)menu.Transform;
        Assert.Equal(button.ScreenArea.Right, list.ScreenArea.Right, 1f);
        Assert.InRange(list.ScreenArea.Top, button.ScreenArea.Bottom - 6, button.ScreenArea.Bottom);
        stage.Tap((UiRect)menu.Owner.Find("ItemMall")!.Transform);
        Assert.False(menu.IsOpen);
        stage.Tap(Below("Bag"));
        // This is the order of the taps, not that in which the handlers were added.
        Assert.Equal(["mall", "inventory"], heard);

        UiRect Below(string name) => (UiRect)stage.Hud.Root.Find(name)!.Transform;
    }

    [Fact]
    public void WithoutAMenuPlainButtonsStandAtTheTop()
    {
        using var stage = new HudStage();
        stage.Hud.UseCombatPanel(null);
        stage.Frames();
        stage.Tap((UiRect)stage.Hud.Root.Find("Bag")!.Transform);
        stage.Tap((UiRect)stage.Hud.Root.Find("Options")!.Transform);
        Assert.Equal(["bag", "settings"], stage.Heard);
    }

    static ZyrUnderBar Build(HudStage stage)
    {
        var bar = ZyrUnderBar.Build((UiRect)stage.Hud.Root.Transform, static _ => null, ZyrHud.Scale)!;
        stage.Frames();
        return bar;
    }
}
