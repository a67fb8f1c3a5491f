/*
 * Shows effects on the village meadow, either one close up or several in two rows, changing
 * between day and night. Build opens the models, sets up the stage and makes a station for each
 * effect whose path matches. Step moves the stage, switches the hour at each change and starts the
 * stations anew before stepping them. When pictures are wanted, Build also waits for the land and
 * lets the effects run a while, and Step draws only the frames that are kept.
 */
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>The effects of the practice world on its meadow, by day and by night.</summary>
public sealed class EffectScene : PlayScene
{
    const float Day = 13, Night = 22.5f, LongestWait = 60;
    const int FramesOfDay = 300;

    // Level ground in the village, seen towards the north.
    static readonly Vector3 Middle = new(960, 0, 800);

    readonly List<EffectStation> stations = [];
    readonly int[] moments = [10, 18, 22, 26, 30, 38, 60, 90];
    EngineHost host = null!;
    LandStage stage = null!;
    bool forPictures;

    public override string Name => "effect";
    public override string Shows => "effects by day and by night; WHAT names one, without it all stand side by side";
    /// <summary>
    /// The same moments in both halves: 10 to 90 by day and 310 to 390 by night, so the pictures
    /// can be compared in pairs.
    /// </summary>
    public override IReadOnlyList<int> Pictures => [.. moments, .. moments.Select(static moment => FramesOfDay + moment)];

    public override void Build(EngineHost host, PlayOptions options)
    {
        (this.host, forPictures) = (host, options.Shots != null);
        PracticeModels.Open();
        stage = new(Names.Regions.Village);
        stage.Focus.Transform.Position = Middle;
        stage.Environment.SetHour(Day);
        stage.Camera.FieldOfView = 45;

        // Any part of a path will do, in capitals or not. One match gives a close view, several
        // give the rows, none is an error.
        var wanted = EffectArt.All.Select(static effect => effect.Path).Where(path => path.Contains(options.What, StringComparison.OrdinalIgnoreCase)).ToArray();
        if (wanted.Length == 0)
            throw new ArgumentException($"The practice world has no effect \"{options.What}\"");
        if (wanted.Length == 1)
        {
            stations.Add(new(wanted[0], Middle));
            // The distance grows with the effect's width: at 26 the camera stands 29.9 back, about
            // 7.5 aside and 4.5 above the centre.
            var far = stations[0].Width * 1.15f;
            Look(Middle + stations[0].Centre + new Vector3(far * 0.25f, far * 0.15f, -far), Middle + stations[0].Centre);
        }
        else
            Arrange(wanted);
        if (forPictures)
            Settle();
    }

    /// <summary>Two rows, the high ones behind.</summary>
    void Arrange(string[] wanted)
    {
        // Rounding up puts the odd one in front: eleven paths make rows of 6 and 5.
        var rows = wanted.OrderBy(static path => EffectStation.HeightOf(path)).Chunk((wanted.Length + 1) / 2).ToArray();
        // Each row is centred on its own, with steps of 22 in front and 30 behind. The back row
        // also stands 36 deeper and 13 to the side, so that it shows between those in front.
        for (var row = 0; row < rows.Length; row++)
            for (var i = 0; i < rows[row].Length; i++)
                stations.Add(new(rows[row][i], Middle + new Vector3((i - (rows[row].Length - 1) / 2f) * (22 + 8 * row) + row * 13, 0, row * 36)));
        Look(Middle + new Vector3(0, 25, -84), Middle + new Vector3(0, 11, 6));
    }

    public override void Step(int frame)
    {
        stage.Step();
        // Frames count from 1: 1 to 300 are day, 301 to 600 night, and so on by turns.
        var isNight = (frame - 1) / FramesOfDay % 2 == 1;
        if ((frame - 1) % FramesOfDay == 0)
        {
            stage.Environment.SetHour(isNight ? Night : Day);
            // Begin comes before Step, so an effect that was cut off starts again in this very
            // frame.
            stations.ForEach(static station => station.Begin());
        }
        stations.ForEach(static station => station.Step());
        // What is in no picture needs no drawing.
        if (forPictures)
            host.DrawEvery = Pictures.Contains(frame) ? 1 : int.MaxValue;
    }

    void Look(Vector3 from, Vector3 to) => stage.Camera.Transform.SetLocal(from, Space.LookAlong(to - from), Vector3.One);

    /// <summary>Waits for the land, and until fires burn.</summary>
    void Settle()
    {
        host.DrawEvery = int.MaxValue;
        // The limit is measured in real time. After 60 seconds the scene goes on with what has
        // been loaded, without an error.
        for (var until = Clock.Real + LongestWait; (!stage.IsSettled || !stage.Regions.IsLoaded(Names.Regions.Village)) && Clock.Real < until;)
        {
            stage.Step();
            host.Frame(0);
        }
        // Looping effects started here outlive the Begin of frame 1, so the first picture finds
        // them well under way. The others are started afresh there.
        stations.ForEach(static station => station.Begin());
        for (var i = 0; i < 12; i++)
        {
            stations.ForEach(static station => station.Step());
            host.Frame(0.5f);
        }
    }
}
