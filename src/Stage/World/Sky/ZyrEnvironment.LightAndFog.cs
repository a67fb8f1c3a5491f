/*
 * Turns the hour, the profile and the weather into the light, the fog and the camera's range. In
 * the open, Apply computes the light that should be, Approach moves the fields of now toward it,
 * and SetWorldLight, SetFog and UpdateSky pass on what now holds. ApplyDungeon sets fixed light
 * and the room's fog instead and clears the values for the open. The static carry keeps what Apply
 * showed last, and TakeCarry starts another environment from it.
 */
using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>Light and fog.</summary>
partial class ZyrEnvironment
{
    /// <summary>The part of the way that light goes in a second.</summary>
    const float FadeRate = 0.5f;
    const float LeastFar = 1500, BeyondFog = 200;
    // The least height of the light, so that shadows don't grow without end.
    const float LowestSun = 0.35f;
    // Dungeon fog hides half of a colour at a distance of 1 / intensity: √ln 2.
    const float HalfFog = 0.8325546f;

    /// <summary>
    /// PaintDome sets SkyTop, SkyGlow and SkySun, and UpdateSky sets SkyBottom; the others are set
    /// here.
    /// </summary>
    static readonly PropertyName GroundFogColor = "_ZyrGroundFogColor", FlatFar = "_ZyrFlatFar", FlatFarColor = "_ZyrFlatFarColor",
        LightDiffuse = "_ZyrLightDiffuse", LightAmbient = "_ZyrLightAmbient", TerrainAmbient = "_ZyrTerrainAmbient",
        SkyTop = "_ZyrSkyTop", SkyBottom = "_ZyrSkyBottom", SkyGlow = "_ZyrSkyGlow", SkySun = "_ZyrSkySun",
        TerrainShadow = "_ZyrTerrainShadow", ObjectLightDir = "_ZyrObjectLightDir", TerrainLightDir = "_ZyrTerrainLightDir";

    static readonly Vector3 Moonlight = new(0.55f, 0.62f, 0.85f);
    static readonly Vector4 DungeonAmbient = new(0.58f, 0.56f, 0.54f, 1), DungeonSun = new(0.85f, 0.82f, 0.78f, 1);
    static readonly uint DungeonFog = 0xFF141414;

    // What showed last, so that the next environment goes on from there.
    static Shown? carry;

    Shown now = new() { Water = Vector3.One };
    bool isLightKnown;
    /// <summary>
    /// The HourOffset of the last step; a different one means that the hour was set.
    /// </summary>
    float lightHourOffset;

    public static float LightScale => ZyrGlow.On ? 0.8f : 0.6f;

    /// <summary>The next environment begins with its own light.</summary>
    public static void ForgetCarry() => carry = null;

    void Apply(EnvProfile profile)
    {
        var angle = SkyBodies.SunAngle(TimeOfDay);
        var (sin, cos) = MathF.SinCos(angle);
        // At noon, time 0.5, the angle is a quarter turn and this is 1, which gives the sun an
        // intensity of 0.85. At night it is 0 and 0.3 remains.
        Daylight = Math.Max(sin, 0);
        var light = SkyLight.Of(profile, TimeOfDay);
        if (!FixedSky.Apply(ref light))
            WeatherSky.Apply(Weather, ref light);

        if (Sun.Lives())
        {
            // Negated, since the light shines from the sun's place toward the middle. At sunrise
            // the height is 0.35 * 3500 = 1225 instead of 0.
            Sun.Transform.Rotation = Space.LookAlong(-new Vector3(cos * 3000, Math.Max(sin, LowestSun) * 3500, 1200));
            Sun.Color = new(sin > 0 ? light.Sun : Moonlight, 1);
            Sun.Intensity = Daylight * 0.55f + 0.3f;
        }
        Surroundings.Ambient = new(light.Ambient, 1);
        // The order matters from here on: Approach fills now, which the next two calls read;
        // SetFog sets the FogEnd that the camera's range needs; and UpdateSky passes that range on
        // to the shaders.
        var share = Approach(light);
        SetWorldLight();
        SetFog();
        if (Camera.Lives())
        {
            Camera.ClearColor = new(light.SkyTop, 1);
            var beyond = Surroundings.FogEnd + BeyondFog;
            // The far ring needs the whole view distance. Without it the range ends a little
            // beyond the fog: a fog end of 1000 gives 1200, raised to 1500.
            Camera.Far = FarRing != null ? Math.Max(ViewDistance, beyond) : Math.Max(beyond, LeastFar);
        }
        UpdateSky(Smoothed(new(light.SkyTop, light.SkyBottom, light.SunSky, now.Fog, light.Sun, light.Gradient / 2, light.GlowSize,
            Math.Clamp(light.Cloud, 0, 1), angle), share));
        ZyrRegionBuilder.WaterMaterial.Set(Tint, new Vector4(now.Water, 1));
        carry = now with { Sky = skyNow };
    }

    /// <summary>Goes a part of the way to a light; all of it at first, and when the hour was set.</summary>
    /// <returns>That part.</returns>
    float Approach(in SkyLight light)
    {
        // A frame of 0.02 seconds goes 0.01 of the way that is left, and one of two seconds or
        // more goes all of it.
        var share = isLightKnown && Space.Near(HourOffset, lightHourOffset) ? Math.Min(Clock.UnscaledDelta * FadeRate, 1) : 1;
        (isLightKnown, lightHourOffset) = (true, HourOffset);
        now.Diffuse = Toward(now.Diffuse, light.Diffuse, share);
        now.Ambient = Toward(now.Ambient, light.Ambient, share);
        now.TerrainAmbient = Toward(now.TerrainAmbient, light.TerrainAmbient, share);
        now.TerrainShadow = Toward(now.TerrainShadow, light.TerrainShadow, share);
        now.Fog = Toward(now.Fog, light.Fog, share);
        now.Water = Toward(now.Water, light.Water, share);
        now.FogStart = float.Lerp(now.FogStart, light.FogStart, share);
        now.FogEnd = float.Lerp(now.FogEnd, light.FogEnd, share);
        return share;
    }

    void SetWorldLight()
    {
        var globals = Shader.Globals;
        // Only the shaders get the scaled colour; ZyrSheen below gets the plain one.
        globals.Set(LightDiffuse, new Vector4(now.Diffuse, 1) * LightScale);
        globals.Set(LightAmbient, new Vector4(now.Ambient, 1));
        globals.Set(TerrainAmbient, new Vector4(now.TerrainAmbient, 1));
        globals.Set(TerrainShadow, new Vector4(now.TerrainShadow, 1));
        // Both directions are fixed and don't turn with the sun.
        globals.Set(ObjectLightDir, new Vector4(0.70710677f, 0.70710677f, 0, 0));
        globals.Set(TerrainLightDir, new Vector4(0.98058068f, 0.19611613f, 0, 0));
        ZyrSheen.FieldDiffuse(new(now.Diffuse, 1));
    }

    void SetFog()
    {
        Surroundings.Fog = FogKind.Linear;
        Surroundings.FogColor = new(now.Fog, 1);
        // The end is at least 1 and the start at least 1 before it, so the stretch between them
        // can't shrink to zero or turn round.
        Surroundings.FogEnd = Math.Max(FogBase * now.FogEnd, 1);
        Surroundings.FogStart = Math.Min(FogBase * now.FogStart, Surroundings.FogEnd - 1);
        // The root brightens it: 0.25 becomes 0.5.
        Shader.Globals.Set(GroundFogColor, new Vector4(Vector3.SquareRoot(now.Fog), 1));
        Shader.Globals.Set(FlatFar, new Vector4(FarTerrain.TexturedBlocksSquared(FogBase * now.FogEnd), 1, 0, 0));
        Shader.Globals.Set(FlatFarColor, new Vector4(now.Fog, 1));
    }

    void ClearWorldLight()
    {
        // Back in the open, the light is taken at once instead of fading in from what showed
        // before the dungeon.
        isLightKnown = false;
        foreach (var name in (ReadOnlySpan<PropertyName>)[GroundFogColor, FlatFar, SkyBottom, LightDiffuse, LightAmbient, TerrainAmbient, TerrainShadow])
            Shader.Globals.Set(name, Vector4.Zero);
    }

    void ApplyDungeon(IRoomView dungeon)
    {
        ClearWorldLight();
        var room = dungeon.UpdateView(Focus.Lives() ? Focus.Transform.Position : null);
        var packed = room?.FogColor ?? DungeonFog;
        // Red, green and blue from the higher bits to the lower; the top byte is ignored and alpha
        // is 1. DungeonFog has 20 in each colour, about 0.078.
        var fog = new Vector4(packed >> 16 & 255, packed >> 8 & 255, packed & 255, 255) / 255;
        Surroundings.Fog = FogKind.ExponentialSquared;
        Surroundings.FogColor = fog;
        // Zero, negative, infinite and NaN intensities all give no fog. An intensity of 0.01 gives
        // a density of about 0.0083, which hides half at 100 units.
        Surroundings.FogDensity = room is { FogIntensity: > 0 and < float.PositiveInfinity } ? room.FogIntensity * HalfFog : 0;
        Surroundings.Ambient = DungeonAmbient;
        if (Sun.Lives())
        {
            Sun.Transform.Rotation = Space.Turn(60, 150, 0);
            (Sun.Color, Sun.Intensity) = (DungeonSun, 0.6f);
        }
        if (Camera.Lives())
            (Camera.ClearColor, Camera.Far) = (fog, Math.Max(ViewDistance, LeastFar));
        Daylight = 0.5f;
    }

    /// <summary>
    /// Marks the light as known at the present hour, so that Approach goes on from the carried
    /// values instead of jumping to its target.
    /// </summary>
    void TakeCarry()
    {
        if (carry is not { } before)
            return;
        (now, skyNow) = (before, before.Sky);
        (isLightKnown, lightHourOffset) = (true, HourOffset);
    }

    /// <summary>
    /// Only the target is clamped, so colours above 1 in a profile end at 1.
    /// </summary>
    static Vector3 Toward(Vector3 from, Vector3 to, float share) => Vector3.Lerp(from, Vector3.Clamp(to, Vector3.Zero, Vector3.One), share);

    /// <summary>The light that shows, on its way to what it should be.</summary>
    struct Shown
    {
        public Vector3 Diffuse, Ambient, TerrainAmbient, TerrainShadow, Fog, Water;
        public float FogStart, FogEnd;
        public SkyState Sky;
    }
}
