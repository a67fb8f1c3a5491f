namespace ZyrMobile.Tests.Data;

public sealed class ScreenPlanTests
{
    /// <summary>Those of a usual window, half a screen and the widest.</summary>
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(922, 999)]
    [InlineData(2560, 720)]
    public void PiecesMakeRoomForEarlierOnes(float width, float height)
    {
        var screen = new PlaceRect(0, 0, width, height);
        var unit = OriginHud.Unit(width, height);
        List<ScreenClaim> claims =
        [
            new(ScreenPlace.AreaName, Middle(360, 119, 130)), new(ScreenPlace.Notice, Middle(300, 125, 30)), new(ScreenPlace.Notice, Middle(400, 125, 30)),
            new(ScreenPlace.WayBar, Middle(412, 80, 32)), new(ScreenPlace.Quests, new(width - 300, 200, 300, 70)),
            new(ScreenPlace.Messages, new(width - 310, height - 400, 300, 50)), new(ScreenPlace.AlarmIcons, new(width - 218, 202, 210, 45)),
            new(ScreenPlace.PetOrders, new(width - 290, 76, 140, 44)), new(ScreenPlace.PetPortraits, new(width - 290, 8, 55, 85)),
            new(ScreenPlace.Party, new(5, 171, 170, 200)), new(ScreenPlace.Chat, new(320 * unit + 10, height - 90, 300, 76)), new(ScreenPlace.Target, Middle(290, 9, 77)),
            new(ScreenPlace.Vitals, new(0, 0, 270, 118)), new(ScreenPlace.Minimap, new(width - 145, 0, 145, 195)), new(ScreenPlace.Stick, new(98 * unit, height - 272 * unit, 208 * unit, 208 * unit)),
            .. OriginHud.Skills.Append(OriginHud.Attack)
                .Select(at => new ScreenClaim(ScreenPlace.Attack, new(width - unit * (at.FromRight + at.Size / 2), height - unit * (at.FromBottom + at.Size / 2), unit * at.Size, unit * at.Size))),
        ];
        List<PlaceRect> placed = [];
        ScreenPlan.Arrange(screen, claims, placed);

        for (var i = 0; i < claims.Count; i++)
        {
            var its = placed[i];
            Assert.Equal((claims[i].Home.Width, claims[i].Home.Height), (its.Width, its.Height));
            Assert.True(its.X >= 0 && its.Y >= 0 && its.Right <= width && its.Bottom <= height, $"{claims[i].Place} leaves the screen");
            Assert.True(claims[i].Place > ScreenPlace.Vitals || its == claims[i].Home, $"{claims[i].Place} has moved");
            for (var j = 0; j < i; j++)
                Assert.False(Cover(its, placed[j]), $"{claims[i].Place} {its} covers {claims[j].Place} {placed[j]}");
        }

        PlaceRect Middle(float wide, float top, float high) => new((width - wide) / 2, top, wide, high);
    }

    [Fact]
    public void MessagesStandBesideWhatIsInTheirWayNotFarBelowIt()
    {
        // Above them the way is full; a strip below the attack buttons would have room.
        List<ScreenClaim> claims =
        [
            new(ScreenPlace.Minimap, new(800, 0, 200, 150)), new(ScreenPlace.Attack, new(800, 300, 200, 170)),
            new(ScreenPlace.AlarmIcons, new(800, 150, 200, 150)), new(ScreenPlace.Messages, new(840, 250, 150, 20)),
        ];
        List<PlaceRect> placed = [];
        ScreenPlan.Arrange(new(0, 0, 1000, 500), claims, placed);
        Assert.True(placed[3].Y == 250 && placed[3].Right < 800, $"They stand at {placed[3]}");
    }

    [Fact]
    public void TheBoardOfAFightGoesToTheOtherSideRatherThanOverIt()
    {
        List<PlaceRect> placed = [];
        ScreenPlan.Arrange(new(0, 0, 1000, 500), [new(ScreenPlace.Scores, new(650, 0, 350, 500)), new(ScreenPlace.Damage, new(600, 10, 250, 220))], placed);
        Assert.Equal(new(196, 10, 250, 220), placed[1]);
    }

    static bool Cover(PlaceRect a, PlaceRect b) => a.X < b.Right - 0.5f && b.X < a.Right - 0.5f && a.Y < b.Bottom - 0.5f && b.Y < a.Bottom - 0.5f;
}
