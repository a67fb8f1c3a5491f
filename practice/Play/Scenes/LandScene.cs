/*
 * Flies the camera along a closed route of stops, blending place, target and hour between them
 * while the land loads around the focus. Build reads the weather and a fixed hour from the
 * options, and Step moves the flight, the land and the walkers. A normal run spends 300 frames on
 * each leg; a run for pictures spends one frame per stop, and Step then renders extra frames
 * itself until land and weather are ready. Village offers other code a still view of the same
 * land.
 */
using System.Globalization;
using ZyrMobile.Effects;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>A flight over the practice land from dawn to night.</summary>
public sealed class LandScene : PlayScene
{
    const float Eye = 18, LongestWait = 20;

    // Where the flight passes: place and what it looks at, both above the ground there, and the hour.
    static readonly (Vector3 At, Vector3 To, float Hour)[] route =
    [
        (new(420, 45, 1330), new(2600, 20, 900), 6.1f),
        (new(960, 24, 560), new(960, 10, 1100), 8.5f),
        (new(1430, 20, 700), new(1200, 20, 960), 10),
        (new(2600, 26, 1330), new(3000, -20, 700), 12),
        (new(1180, 75, 1350), new(960, 0, 1500), 14.5f),
        (new(430, 40, 1560), new(60, 0, 1800), 16.5f),
        (new(1500, 36, 1120), new(300, 60, 1000), 18.7f),
        (new(870, 26, 1130), new(1400, 190, 1060), 20.4f),
        (new(860, 30, 640), new(1000, 22, 1100), 23.5f),
    ];

    /// <summary>
    /// Searched in this order, so for "rain storm" the rain wins.
    /// </summary>
    static readonly (string Name, byte Type, int Intensity)[] weathers =
        [("rain", WeatherDrops.TypeRain, 90), ("snow", WeatherDrops.TypeSnow, 160), ("storm", WeatherDrops.TypeRain, 255)];

    LandStage stage = null!;
    Walkers people = null!;
    EngineHost host = null!;
    /// <summary>
    /// Null lets the route set the hour.
    /// </summary>
    float? hour;
    ZyrWeather? weather;
    bool thunders;
    // A run for pictures leaps from stop to stop.
    int framesPerStop = 300;

    public override string Name => "land";
    public override string Shows => "a flight over the practice land from dawn to night; WHAT may be rain, snow or storm, and an hour to stay at";
    /// <summary>
    /// Worked out at each read from framesPerStop, so Build changes it: 1, 301, 601 and so on
    /// before, 1 to 9 in a run for pictures.
    /// </summary>
    public override IReadOnlyList<int> Pictures => [.. Enumerable.Range(0, route.Length).Select(stop => stop * framesPerStop + 1)];

    /// <summary>The village square.</summary>
    public static Vector3 Square => new(Land.Vale.Square.X, 0, Land.Vale.Square.Y);

    /// <summary>The land with a view over the village in the morning.</summary>
    public static LandStage Village()
    {
        var stage = new LandStage(Names.Regions.Village);
        // Square has Y 0, so 70 is a plain height and not one above the ground. The caller must
        // still call Step on the stage to load regions around the focus.
        var at = Square + new Vector3(-120, 70, -460);
        stage.Focus.Transform.Position = at;
        stage.Camera.Transform.SetLocal(at, Space.LookAlong(Square - at), Vector3.One);
        stage.Environment.SetHour(9);
        return stage;
    }

    public override void Build(EngineHost host, PlayOptions options)
    {
        this.host = host;
        if (options.Shots != null)
            framesPerStop = 1;
        // Words that aren't numbers are skipped here; of several numbers the last one holds.
        foreach (var word in options.What.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            if (float.TryParse(word, CultureInfo.InvariantCulture, out var fixedHour))
                hour = fixedHour;
        PracticeModels.Open();
        stage = new(Names.Regions.Village);
        people = new(18);
        // With no match FirstOrDefault gives a tuple whose Name is null, which the pattern turns
        // into an early return: weather stays null and thunders false.
        if (weathers.FirstOrDefault(each => options.What.Contains(each.Name)) is not { Name: not null } chosen)
            return;
        weather = stage.Environment.Owner.Add<ZyrWeather>(made => (made.Camera, made.WaterFloor) = (stage.Camera, stage.Regions.WaterFloor));
        weather.SetOptions(chosen.Type, chosen.Intensity);
        thunders = chosen.Name == "storm";
    }

    public override void Step(int frame)
    {
        // Frames count from 1, so frame 451 at 300 frames per stop gives 1.5, midway between the
        // second and third stops.
        Fly((float)(frame - 1) / framesPerStop);
        stage.Step();
        people.Step();
        if (framesPerStop > 1)
            return;
        // A picture waits for all that belongs on it.
        for (var until = Clock.Real + LongestWait; !stage.IsSettled && Clock.Real < until;)
        {
            // The wait goes on until the stage has settled or LongestWait has passed on the real
            // clock, so a region that doesn't finish can't hold the picture up for good.
            host.Frame(0);
            stage.Step();
            // Flies to the same point again, because the ground height under it may only now be
            // known; without this the camera would stay at a height reckoned from 0.
            Fly((float)(frame - 1) / framesPerStop);
        }
        // Plants fade in, and the weather comes up.
        for (var i = 0; i < (weather == null ? 3 : 24); i++)
        {
            // Three rounds of 0.5 make 1.5 without weather, 24 rounds make 12 with it.
            people.Step();
            host.Frame(0.5f);
        }
        // Only a run for pictures gets here, so thunder strikes at stops 3, 6 and 9. The weather
        // can't be null, as thunders is set only after it.
        if (thunders && frame % 3 == 0)
        {
            weather!.Drops.Thunder(2);
            host.Frame(0.05f);
            host.Frame(0.05f);
        }
    }

    void Fly(float stop)
    {
        // The whole part of stop picks the leg and wraps after the last one, whose end is the
        // first stop again; the fraction is the way along it.
        var (from, way) = ((int)stop % route.Length, stop - MathF.Floor(stop));
        var (a, b) = (route[from], route[(from + 1) % route.Length]);
        // Eases in and out of each stop: a quarter of the way becomes 0.0625 * 2.5 = 0.156, while
        // 0, 0.5 and 1 stay as they are.
        way = way * way * (3 - 2 * way);
        // Heights are blended before the ground is added, so the camera follows the hills between
        // two stops.
        var (at, to) = (Above(Vector3.Lerp(a.At, b.At, way)), Above(Vector3.Lerp(a.To, b.To, way)));
        stage.Focus.Transform.Position = at;
        stage.Camera.Transform.SetLocal(at, Space.LookAlong(to - at), Vector3.One);
        // A leg past midnight counts on beyond 24, or the day would run backwards: from 23.5 to
        // 6.1 it blends up to 30.1, and halfway SetHour gets 26.8.
        stage.Environment.SetHour(hour ?? float.Lerp(a.Hour, b.Hour < a.Hour ? b.Hour + 24 : b.Hour, way));
    }

    /// <summary>
    /// Keeps at least 9 above the ground, for looked-at places too: the route's target at -20 is
    /// raised to 9. Unknown ground counts as 0.
    /// </summary>
    Vector3 Above(Vector3 place) => place with { Y = (stage.Regions.GroundHeight(place) ?? 0) + Math.Max(place.Y, Eye / 2) };
}
