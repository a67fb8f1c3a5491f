/*
 * Sets up the piece of world behind the title's windows and, if flies is set, moves the camera
 * along a path before they show. SetUpScene has to run first, since it creates the script and the
 * path that the other methods use. StepScene then waits for the stage, uncovers it, and advances
 * flown, the one clock of both camera and effects, until the windows are due. Without a flight,
 * flown starts at the path's end and the camera stands there. SkipFlight brings the windows early.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.Game.Lobby;

// The piece of the world behind the windows, and the camera's flight through it that may come before them.
public sealed partial class TitleScreen
{
    public const string DefaultIntro = @"script\intro\roc.txt", DefaultMusic = LobbySounds.TitleMusic;

    /// <summary>Seconds after which the scene shows even if parts of it are still missing.</summary>
    public const float MaxSceneWait = 8;

    const string OptionFile = @"config\option.txt";
    const int MaxRegions = 12, LastRow = 127, LastColumn = 255;
    const float EffectDistance = 4000, SkipHintAfter = 15, SkipHintFade = 3;

    /// <summary>The way of a game whose files have no script.</summary>
    static readonly LobbyCameraKey[] defaultKeys =
    [
        Far(0, 8319.42f, 504.61f, 468.39f, -0.9790f, 4.3350f, -0.0068f),
        Far(1, 7380.32f, 517.61f, 190.49f, 0.3510f, 4.5600f, -0.0068f),
        Far(2, 6254.55f, 147.52f, -34.03f, 0.0910f, 4.5050f, -0.4180f),
        Far(3, 5498.98f, 128.21f, -99.35f, -0.0340f, 5.1200f, -0.4180f),
        Far(4, 4754.90f, 313.84f, 729.90f, -0.1540f, 5.6050f, 0.0711f),
        Far(5, 4497.97f, 281.48f, 1009.15f, 0.1960f, 4.8350f, 0.5275f),
        Far(6, 3892.28f, 133.26f, 1054.60f, 0.0160f, 4.7750f, -0.2277f),
        Far(7, 3245.52f, 116.63f, 1084.50f, 0.0010f, 4.3800f, 0.0151f),
        Far(8, 3038.24f, 100.67f, 670.12f, -0.0340f, 5.2200f, -0.0588f),
        Far(9, 2289.49f, 124.66f, 474.02f, -0.0790f, 6.9750f, -0.0588f),
        Far(10, 1994.70f, 274.24f, 962.89f, 0.1810f, 8.0450f, 0.0179f),
        Far(11, 1839.14f, 488.47f, 1603.73f, 0.3260f, 8.6350f, 0.0179f),
        Far(12, 1522.07f, 147.67f, 2158.03f, -0.1592f, 7.6750f, 0.0179f),
        Far(13, 1035.67f, 126.86f, 2134.77f, -0.3342f, 5.8950f, 0.0179f),
    ];

    /// <summary>A title was shown before in this run: the next ones come at any hour and without the script's effects.</summary>
    static bool sceneSeen;

    /// <summary>
    /// Reused by each Look, so that no array is made per frame.
    /// </summary>
    readonly float[] view = new float[LobbyCameraPath.Values];

    LobbyIntroScript script = null!;
    LobbyCameraPath path = null!;
    Vector3 origin;
    /// <summary>
    /// Both in seconds: flown along the path, waited until the scene is uncovered.
    /// </summary>
    float flown, waited;

    /// <summary>The hour that the script wants, until the scene has it.</summary>
    float? scriptHour;
    /// <summary>
    /// Index of the first effect that hasn't been started; the script's count means that none is
    /// left.
    /// </summary>
    int nextEffect;
    bool flies, revealed;

    void SetUpScene()
    {
        var options = LobbyClientOptions.Parse(LobbyClientOptions.Decode(context.ReadMedia(OptionFile)));
        script = LobbyIntroScript.Parse(LobbyClientOptions.Decode(context.ReadMedia(Option("IntroName", DefaultIntro))));
        // Only the keys are replaced; an hour or effects from the script still apply.
        if (script.Keys.Count == 0)
            script.Keys.AddRange(defaultKeys);
        path = new(script.Keys, shortestYaw: false);

        var hour = LobbyStage.Hours[Random.Shared.Next(LobbyStage.Hours.Count)];
        var isScripted = !sceneSeen && ZyrOptions.Get(OptionSet.GameIndex.HighSettingIntro);
        // A negative hour in the script means that it wants none.
        scriptHour = isScripted && script.WorldHour >= 0 ? script.WorldHour : null;
        // The context takes the script's hour at once, but the stage is shown below at the random
        // one and fades over only in FadeToScriptHour.
        context.WorldHour = scriptHour ?? hour;
        // Starting at the count leaves PlayDueEffects nothing to do.
        nextEffect = isScripted ? 0 : script.Effects.Count;

        var region = MapConstants.RegionId(path.OriginX, path.OriginZ);
        context.Stage?.ClearProps();
        context.Stage?.Show(region, SceneRegions(script.Keys), hour, fadeHour: sceneSeen);
        origin = context.Stage?.RegionOffset(region) ?? default;
        if (ClientFiles.HasRequiredFiles)
            ZyrAudio.Instance.PlayChannel(Option("IntroBGM", DefaultMusic), 0);
        // With the whole path already behind it, each effect timed up to its end is due at once.
        // The hour's fade begins here too, which leaves Reveal none to start.
        if (!flies)
        {
            flown = path.Duration;
            FadeToScriptHour();
            PlayDueEffects();
        }
        Look();

        // An option that is present but empty counts as missing.
        string Option(string key, string missing) => options.TryGetValue(key, out var value) && value != "" ? value : missing;
    }

    /// <summary>The regions around the camera's way, those at its end first.</summary>
    internal static List<int> SceneRegions(IReadOnlyList<LobbyCameraKey> keys)
    {
        List<int> regions = [];
        // Where the last key lies.
        var (column, row) = (0, 0);
        // Each key adds its region and the eight around it, without doubles and without those off
        // the grid. After the loop, column and row belong to the last key, which the sorting
        // needs.
        foreach (var key in keys)
        {
            (column, row) = (key.RegionX + Regions(key.X), key.RegionZ + Regions(key.Z));
            for (var y = row - 1; y <= row + 1; y++)
                for (var x = column - 1; x <= column + 1; x++)
                    if (x is >= 0 and <= LastColumn && y is >= 0 and <= LastRow && !regions.Contains(MapConstants.RegionId(x, y)))
                        regions.Add(MapConstants.RegionId(x, y));
        }
        // Distance is the larger of the two steps: two columns and one row away counts as 2.
        // Equals keep the order in which the path met them, and the cap drops the farthest from
        // the camera's final place.
        var nearest = regions
            .OrderBy(region => Math.Max(Math.Abs(MapConstants.RegionX(region) - column), Math.Abs(MapConstants.RegionY(region) - row)))
            .Take(MaxRegions).ToList();
        // If no region lies on the grid, the last key's own is used, or 0 without keys.
        return nearest.Count > 0 ? nearest : [keys is [.., var last] ? MapConstants.RegionId(last.RegionX, last.RegionZ) : 0];

        // Floor rather than a plain cast, so that -34 units fall into the region before (-1) and
        // not into 0. Clamping while it is still a float keeps a huge value from overflowing the
        // cast.
        static int Regions(float units) => (int)Math.Clamp(MathF.Floor(units / MapConstants.RegionSize), -LastColumn, LastColumn);
    }

    void StepScene(float seconds)
    {
        if (!revealed)
        {
            // A stage that isn't ready holds everything back up to the limit. Without a stage
            // there is nothing to wait for and the scene is uncovered at once. The step that
            // uncovers it also moves the flight on.
            waited += seconds;
            if (context.Stage is { Ready: false } && waited < MaxSceneWait)
                return;
            Reveal();
            if (flies)
                Fader(SkipHint)?.FadeFromTo(0, 1, SkipHintFade, SkipHintAfter);
        }
        if (!flies)
            return;
        if (flown < path.Duration)
        {
            // Capped, so that the last step lands on the path's end however long the frame was.
            flown = Math.Min(path.Duration, flown + seconds);
            Look();
        }
        // Also runs once the camera has arrived, with flown at rest; an effect timed after the
        // path's end is therefore not due.
        PlayDueEffects();
        if (flown >= path.Duration && !WindowsShown)
            ShowWindows(fade: true);
    }

    void SkipFlight()
    {
        if (!flies || WindowsShown)
            return;
        // The skip may come while the stage is still loading, when the cover would otherwise lie
        // over the scene behind the windows.
        if (!revealed)
            Reveal();
        ShowWindows(fade: true);
    }

    void Reveal()
    {
        revealed = true;
        FadeToScriptHour();
        Fader(Cover)?.FadeFromTo(1, 0, LobbyFader.UsualSeconds, 0);
    }

    void Look()
    {
        path.Sample(flown, view);
        context.Stage?.Look(view, origin);
    }

    void FadeToScriptHour()
    {
        if (scriptHour is { } hour)
            context.Stage?.FadeToHour(hour);
        // Cleared even without a stage, so the fade is asked for once at most per set-up.
        scriptHour = null;
    }

    void PlayDueEffects()
    {
        // One long frame can start several effects. They are taken in the script's order, so one
        // that isn't due yet holds back those behind it.
        while (context.Stage is { } stage && nextEffect < script.Effects.Count && script.Effects[nextEffect].Time <= flown)
        {
            // The index moves on before the attempt, so an effect that fails is logged once and
            // not tried again each frame.
            var due = script.Effects[nextEffect++];
            try
            {
                var place = stage.ToWorld(due.RegionX, due.RegionZ, due.X, due.Y, due.Z);
                if (ZyrEffect.Play(due.Path, stage.Props, place, due.Scale, due.Loop, loopFromRoot: false) is not { } effect)
                    continue;
                // The script's angle is in degrees and turns the other way: 90 becomes a turn of
                // -π/2 about the vertical axis.
                effect.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, -due.Angle * MathF.PI / 180);
                effect.DrawDistance = EffectDistance;
            }
            catch (Exception failure)
            {
                Log.Warning($"[ZyrMobile] title effect {due.Path}: {failure.Message}");
            }
        }
    }

    /// <summary>
    /// The default keys differ only in time, position and angles; the other three values are the
    /// same for each.
    /// </summary>
    static LobbyCameraKey Far(float time, float x, float y, float z, float pitch, float yaw, float roll) =>
        new(time, 78, 105, x, y, z, pitch, yaw, roll, 10);
}
