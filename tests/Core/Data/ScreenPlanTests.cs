namespace ZyrMobile.Tests.Data;

public sealed class ScreenPlanTests
{
    [Theory]
    [InlineData(1108, 830)]
    [InlineData(1280, 720)]
    [InlineData(1720, 720)]
    [InlineData(2560, 720)]
    [InlineData(922, 999)]
    public void NothingCoversAnother(float width, float height)
    {
        var screen = new PlaceRect(0, 0, width, height);
        var unit = OriginHud.Unit(width, height);
        List<ScreenClaim> claims =
        [
            new(ScreenPlace.Notice, Middle(300, 125, 30)), new(ScreenPlace.Notice, Middle(400, 125, 30)), new(ScreenPlace.AreaName, Middle(360, 119, 130)),
            new(ScreenPlace.WayBar, Middle(412, 80, 32)), new(ScreenPlace.Quests, new(width - 300, 260, 300, 600), 300, 90),
            new(ScreenPlace.Messages, new(width - 310, height - 400, 300, 50), 300, 26), new(ScreenPlace.AlarmIcons, new(width - 218, 202, 210, 160)),
            new(ScreenPlace.Clock, new(width - 280, 76, 135, 62)), new(ScreenPlace.PetOrders, new(width - 290, 76, 140, 44)),
            new(ScreenPlace.PetPortraits, new(width - 290, 8, 55, 85)), new(ScreenPlace.Scores, new(width - 350, 144, 202, 90)), new(ScreenPlace.Equipment, new(width - 230, 138, 85, 120)),
            new(ScreenPlace.Target, Middle(290, 9, 77)), new(ScreenPlace.Damage, new(width / 2 + 149, 72, 254 * height / 720, 221 * height / 720)),
            new(ScreenPlace.Party, new(5, 171, 170, 200)), new(ScreenPlace.Chat, new(320 * unit + 10, height - 90, 300, 76)),
            new(ScreenPlace.Vitals, new(0, 0, 270, 118)), new(ScreenPlace.Minimap, new(width - 145, 0, 145, 195)), new(ScreenPlace.Stick, new(98 * unit, height - 272 * unit, 208 * unit, 208 * unit)),
            .. OriginHud.Skills.Concat(OriginHud.Items).Append(OriginHud.Attack).Append(OriginHud.Sleep).Append(OriginHud.HideObject)
                .Select(at => new ScreenClaim(ScreenPlace.Attack, new(width - unit * (at.FromRight + at.Size / 2), height - unit * (at.FromBottom + at.Size / 2), unit * at.Size, unit * at.Size))),
        ];
        var hole = new PlaceRect(width / 2 - 20, 0, 40, 12);
        List<PlaceRect?> placed = [];
        ScreenPlan.Arrange(screen, [hole], [], claims, placed);

        for (var i = 0; i < claims.Count; i++)
        {
            Assert.True(placed[i] is not null, $"no room for {claims[i].Place}: {string.Join("; ", claims.Select((claim, k) => $"{claim.Place} {placed[k]}"))}");
            var its = placed[i]!.Value;
            Assert.True(its.X >= 0 && its.Y >= 0 && its.Right <= width && its.Bottom <= height, $"{claims[i].Place} leaves the screen");
            for (var j = 0; j < i; j++)
                Assert.False(Cover(its, placed[j]!.Value), $"{claims[i].Place} {its} covers {claims[j].Place} {placed[j]}");
        }

        PlaceRect Middle(float wide, float top, float high) => new((width - wide) / 2, top, wide, high);
    }

    [Fact]
    public void WhoComesLaterGivesWayThenShrinksThenHides()
    {
        var screen = new PlaceRect(0, 0, 100, 100);
        var home = new PlaceRect(60, 0, 40, 40);
        List<PlaceRect?> placed = [];
        ScreenPlan.Arrange(screen, [], [], [new(ScreenPlace.Quests, home, 40, 10), new(ScreenPlace.Minimap, home)], placed);
        Assert.Equal([home with { Y = 44 }, home], placed);
        ScreenPlan.Arrange(screen, [new(50, 60, 50, 40)], [], [new(ScreenPlace.Quests, home, 40, 10), new(ScreenPlace.Minimap, home)], placed);
        Assert.InRange(placed[0]!.Value.Height, 10, 16);
        ScreenPlan.Arrange(screen, [new(50, 50, 50, 50)], [], [new(ScreenPlace.Quests, home, 40, 10), new(ScreenPlace.Minimap, home)], placed);
        Assert.Equal([null, home], placed);

        // A list shows less rather than covering the player's character, and covers that rather than hiding.
        var quests = new ScreenClaim(ScreenPlace.Quests, new(80, 0, 20, 40), 20, 10);
        ScreenPlan.Arrange(screen, [new(82, 0, 18, 100), new(77, 15, 5, 85)], [], [quests], placed);
        Assert.Equal(58, placed[0]!.Value.X);
        ScreenPlan.Arrange(screen, [new(77, 0, 23, 100)], [], [quests], placed);
        Assert.Equal(53, placed[0]!.Value.X);

        // The board of a fight goes to the other side instead.
        ScreenPlan.Arrange(screen, [new(55, 0, 45, 100)], [], [new(ScreenPlace.Damage, new(60, 0, 30, 30))], placed);
        Assert.Equal([new(8, 0, 30, 30)], placed);

        // News keep off a window, as long as there is room beside it.
        ScreenPlan.Arrange(screen, [], [new(0, 20, 100, 60)], [new(ScreenPlace.Notice, new(20, 40, 60, 10))], placed);
        Assert.Equal([new(20, 6, 60, 10)], placed);
        // They leave the player himself free.
        ScreenPlan.Arrange(screen, [], [], [new(ScreenPlace.Notice, new(20, 40, 60, 10))], placed, figure: new(45, 45, 10, 10));
        Assert.Equal([new(20, 31, 60, 10)], placed);
        // Rather than beside him they stand where somebody he looks at would.
        ScreenPlan.Arrange(screen, [], [], [new(ScreenPlace.Target, new(20, 0, 60, 30), IsEmpty: true), new(ScreenPlace.WayBar, new(20, 25, 60, 10))], placed, figure: new(45, 30, 10, 70));
        Assert.Equal(new(20, 16, 60, 10), placed[1]);
        // Messages stay while a window covers no word of them.
        var message = new ScreenClaim(ScreenPlace.Messages, new(50, 60, 50, 20), 50, 10, IsNews: true, Blank: 20);
        ScreenPlan.Arrange(screen, [], [new(0, 0, 80, 84)], [message], placed);
        Assert.Equal([message.Home], placed);
        ScreenPlan.Arrange(screen, [], [new(0, 0, 90, 84)], [message], placed);
        Assert.NotEqual([message.Home], placed);
        // Where windows fill the screen, at least their titles stay free.
        ScreenPlan.Arrange(screen, [], [screen], [new(ScreenPlace.Notice, new(20, 40, 60, 10))], placed);
        Assert.Equal([new(20, 52, 60, 10)], placed);
        // What is empty in them comes first.
        ScreenPlan.Arrange(screen, [], [screen], [new(ScreenPlace.Notice, new(20, 40, 60, 10))], placed, filled: [screen with { Height = 70 }]);
        Assert.Equal([new(20, 74, 60, 10)], placed);
        // The name of the place lies below them: it waits until it can be read.
        ScreenPlan.Arrange(screen, [], [screen], [new(ScreenPlace.AreaName, new(20, 40, 60, 10))], placed);
        Assert.Equal([null], placed);
        // What a window covers anyway, or what doesn't show, is in no news' way.
        var hidden = new ScreenClaim(ScreenPlace.Chat, new(20, 30, 60, 40));
        var empty = new ScreenClaim(ScreenPlace.Target, new(20, 0, 60, 19), IsEmpty: true);
        ScreenPlan.Arrange(screen, [], [new(0, 20, 100, 80)], [hidden, empty, new(ScreenPlace.Notice, new(20, 40, 60, 10))], placed);
        Assert.Equal(6, placed[2]!.Value.Y);
    }

    static bool Cover(PlaceRect a, PlaceRect b) => a.X < b.Right - 0.5f && b.X < a.Right - 0.5f && a.Y < b.Bottom - 0.5f && b.Y < a.Bottom - 0.5f;
}
