using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>
/// Time of day, light, fog and sky of the world, and everything that is seen far off. Changes fade over a few seconds.
/// Its owner sets the camera, the sun and where the player is, and then calls <see cref="Init"/>.
/// </summary>
public sealed partial class ZyrEnvironment : Component
{
    static readonly PropertyName BaseMap = "_BaseMap", Tint = "_Tint";

    // One moon for all, so that it doesn't change on the way from the lobby into the world.
    static int moonDay = SkyBodies.InitialMoonDay;

    readonly Texture?[] waterFrames = new Texture?[WaterSurface.FrameCount];
    Dictionary<ushort, EnvProfile> profiles = [];
    EnvProfile? lastProfile;
    DateTime serverTime = DateTime.Now;
    double serverTimeAt, clockAt;
    long clockStart;
    float lockedTime = 0.5f;

    /// <summary>Holds the time that shows; the clock runs on underneath.</summary>
    public static bool ClockLocked { get; set; }

    /// <summary>What the camera follows: its place decides the light.</summary>
    public SceneObject? Focus { get; set; }
    public Camera? Camera { get; set; }
    public Light? Sun { get; set; }
    public ZyrRegionBuilder? Regions { get; set; }
    /// <summary>Shown in place of the open world; null outside.</summary>
    public IRoomView? Dungeon { get; set; }
    /// <summary>Hours by which the shown time is ahead of the clock.</summary>
    public float HourOffset { get; set; }
    /// <summary>One of the types of <see cref="WeatherDrops"/>; whoever shows the weather sets it.</summary>
    public int Weather { get; set; } = WeatherDrops.TypeClear;

    public float ViewDistance
    {
        get;
        set
        {
            field = float.IsFinite(value) && value > 0 ? value : FarTerrain.DefaultViewDistance;
            FarRing?.SetViewDistance(field);
        }
    } = FarTerrain.DefaultViewDistance;

    /// <summary>The distance that a landscape's fog factors count in.</summary>
    public float FogBase => FarTerrain.FogBase(ViewDistance);
    public bool ClearWeather => WeatherSky.Clear(Weather);
    public ushort ClockDay { get; private set; }
    /// <summary>The server has told its time of day.</summary>
    public bool HasClock { get; private set; }
    /// <summary>As it shows: 0 at midnight, 0.5 at noon.</summary>
    public float TimeOfDay { get; private set; }
    /// <summary>0 at night, 1 at noon.</summary>
    public float Daylight { get; private set; }

    /// <param name="packedServerTime">As character data holds it.</param>
    public void Init(uint packedServerTime)
    {
        ClockLocked = false;
        ZyrWaterReflection.Source = this;
        SetServerTime(packedServerTime);
        try
        {
            profiles = EnvironmentFile.Parse(ClientFiles.ReadMap("environment.ifo") ?? throw new FileNotFoundException("missing"));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] environment.ifo: {failure.Message}");
        }
        for (var frame = 0; frame < waterFrames.Length; frame++)
            waterFrames[frame] = ZyrRegionBuilder.MapPicture($"water\\water1{frame + 1:00}.ddj");
        BuildSky();
        TakeCarry();
    }

    public void SetServerTime(uint packed) => (serverTime, serverTimeAt) = (EnvironmentFile.UnpackServerTime(packed), Clock.Real);

    /// <summary>Sets the world's clock.</summary>
    public void SetClock(ushort day, byte hour, byte minute)
    {
        (ClockDay, HasClock) = (day, true);
        (clockStart, clockAt) = (CelestialProtocol.StartSeconds(day, hour, minute), Clock.Real);
    }

    /// <summary>The same, unless the time is held.</summary>
    public void UpdateClock(ushort day, byte hour, byte minute)
    {
        ClockDay = day;
        if (!ClockLocked)
            SetClock(day, hour, minute);
    }

    /// <summary>Shows an hour at once; time runs on from there.</summary>
    public void SetHour(float hour) => HourOffset = hour - 24 * BaseTimeOfDay();

    /// <summary>The same, but the light fades to it.</summary>
    public void FadeToHour(float hour)
    {
        SetHour(hour);
        if (isLightKnown)
            lightHourOffset = HourOffset;
    }

    /// <summary>The time that shows while it is held.</summary>
    public void SetSkyTime(float time) => lockedTime = time - MathF.Floor(time);

    protected override void Update()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Environment);
        if (!ClockLocked)
        {
            var time = BaseTimeOfDay() + HourOffset / 24;
            lockedTime = time - MathF.Floor(time);
        }
        TimeOfDay = lockedTime;
        ZyrVisualClock.Tell(TimeOfDay);
        ZyrEffect.Night = LightEffect.Night(TimeOfDay);
        if ((waterFrames[WaterSurface.FrameAt((long)(Clock.Real * 1000))] ?? waterFrames[0]) is { } frame)
            ZyrRegionBuilder.WaterMaterial.Set(BaseMap, frame);

        var isSkyOn = Dungeon == null && isPainted;
        sky?.ActiveSelf = isSkyOn;
        UpdateFarView(isSkyOn);
        if (Dungeon != null)
            ApplyDungeon(Dungeon);
        else if (CurrentProfile() is { } profile)
            Apply(profile);
    }

    protected override void Destroyed()
    {
        if (ZyrWaterReflection.Source == this)
            ZyrWaterReflection.Source = null;
        DisposeFarView();
        DestroySky();
        ClearWorldLight();
    }

    // A day of the world's clock lasts half an hour; without one the server's own time of day counts.
    float BaseTimeOfDay()
    {
        if (!HasClock)
            return (float)(serverTime.AddSeconds(Clock.Real - serverTimeAt).TimeOfDay.TotalDays);
        var seconds = CelestialProtocol.SecondsAt(clockStart, (long)((Clock.Real - clockAt) * 1000));
        moonDay = CelestialProtocol.Day(seconds);
        return CelestialProtocol.TimeOfDay(seconds);
    }

    EnvProfile? CurrentProfile()
    {
        if (Focus.Lives() && Regions?.EnvironmentAt(Focus.Transform.Position) is >= 0 and var id && profiles.TryGetValue((ushort)id, out var profile))
            lastProfile = profile;
        return lastProfile;
    }
}
