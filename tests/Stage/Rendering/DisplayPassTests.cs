/*
 * Renders small scenes with the display passes on and off and compares pixels. The constructor
 * turns the optional passes off and sets up a black 64 × 64 picture, then a test builds its
 * objects with Show, Person or a mesh of its own, aims the camera with Look and takes a plain
 * picture first. It switches one pass on, checks chosen pixels found by At, and often switches it
 * off again to get the plain picture back. The switches and height callbacks are static, so the
 * constructor and Dispose set them for the next test.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Rendering;

/// <summary>What each display pass changes in a picture of 64 × 64 pixels, and that it changes nothing while it is off.</summary>
[Collection("engine")]
public sealed class DisplayPassTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test, so no objects are shared between
    /// tests through this field.
    /// </summary>
    readonly ModelStage stage = new();

    public DisplayPassTests()
    {
        (ZyrGlow.On, ZyrWaterReflection.On, ZyrOptions.LensFlare, ZyrOptions.Shadow) = (false, false, false, OptionSet.ShadowNone);
        // The brightness test ends on the last level and Dispose doesn't reset it, so the level
        // has to be set here.
        ZyrBrightness.Apply(OptionSet.DefaultBrightness);
        stage.Camera.ClearColor = new(0, 0, 0, 1);
        stage.Camera.Target = new("look", 64, 64);
        Look(new(0, 0, -10), Vector3.UnitZ);
    }

    [Fact]
    public void BrightThingsShineOverTheirBorders()
    {
        Show(new(-3, -3, 0), new(3, 3, 0), Vector4.One);
        Assert.True(ZyrGlow.Attach(stage.Camera));
        var (plain, beside) = (stage.Look(), At(14, 32));
        // The pass is attached already but off, so the pixel beside the square must still be pure
        // black.
        Assert.Equal(Vector3.Zero, plain[beside]);
        ZyrGlow.On = true;
        // The lower limit proves that light spills over the border, the upper one that the square
        // itself hasn't grown to this pixel.
        Assert.InRange(stage.Look()[beside].X, 4, 200);
        ZyrGlow.On = false;
        Assert.Equal(plain, stage.Look());
    }

    [Fact]
    public void BrightnessChangesEveryColour()
    {
        Show(new(-9, -9, 0), new(9, 9, 0), new(0.5f, 0.25f, 1, 1));
        Options();
        var plain = stage.Look()[At(32, 32)];
        // The default level is checked as well: there the ramp has to give back the plain bytes,
        // and Active must be false.
        for (var level = 0; level < OptionSet.BrightnessKeys.Count; level++)
        {
            ZyrBrightness.Apply(level);
            Assert.Equal(level != OptionSet.DefaultBrightness, ZyrBrightness.Active);
            Assert.Equal(new(Of(plain.X), Of(plain.Y), Of(plain.Z)), stage.Look()[At(32, 32)]);

            // Each channel goes through the ramp alone; the plain colour has three different
            // values, so swapped channels would show.
            float Of(float shown) => OptionSet.GammaRampByte(level, (int)shown);
        }
    }

    [Fact]
    public void WaterMirrorsWhatStandsAboveIt()
    {
        // A red wall stands in the water, whose part below the surface is green.
        Show(new(-40, 0.5f, 40), new(40, 60, 40), new(1, 0, 0, 1)).Owner.Layer = ZyrWaterReflection.WorldLayer;
        Show(new(-40, -60, 40), new(40, -0.5f, 40), new(0, 1, 0, 1)).Owner.Layer = ZyrWaterReflection.WorldLayer;
        // The surface ends at z = 39, one unit before the wall at 40, and lies at height 0,
        // between the wall's green and red parts.
        var water = new Mesh("water");
        water.SetPositions([new(-40, 0, -10), new(-40, 0, 39), new(40, 0, 39), new(40, 0, -10)]);
        water.SetIndices([0, 1, 2, 0, 2, 3]);
        new SceneObject("water").Add<MeshRenderer>(shown => (shown.Mesh, shown.Material) = (water, new(ZyrRegionBuilder.WaterShader)));
        Look(new(0, 8, -10), new(0, -0.2f, 1));
        ZyrWaterReflection.Attach(stage.Camera);
        ZyrWaterReflection.Source = new Pool(0);

        var (plain, below) = (stage.Look(), At(32, 20));
        // Without the pass the water favours neither red nor green, so the red found later can
        // only come from the mirrored wall.
        Assert.Equal(plain[below].X, plain[below].Y, 2f);
        ZyrWaterReflection.On = true;
        var mirrored = stage.Look()[below];
        // Much more red than green also shows that the green part under the surface is left out of
        // the mirror image.
        Assert.True(mirrored.X > mirrored.Y + 40, $"{mirrored} is not reddish");
        // No water in view.
        ZyrWaterReflection.Source = new Pool(null);
        Assert.Equal(plain, stage.Look());
        ZyrWaterReflection.On = false;
        Assert.Equal(plain, stage.Look());
    }

    [Fact]
    public void CharactersHaveShadows()
    {
        var ground = new Mesh("ground");
        ground.SetPositions([new(-100, 0, -100), new(-100, 0, 100), new(100, 0, 100), new(100, 0, -100)]);
        ground.SetIndices([0, 1, 2, 0, 2, 3]);
        var land = Plain(Vector4.One);
        land.Queue = 1997;
        new SceneObject("ground").Add<MeshRenderer>(shown => (shown.Mesh, shown.Material) = (ground, land));
        // The callback is static and outlives the test unless Dispose clears it.
        ZyrShadowDetail.TerrainHeight = static _ => 0;
        // Seen from straight above; z runs up in the picture.
        stage.Camera.Size = 32;
        Look(new(0, 100, 0), new(0, -1, 0));
        var runtime = Options();
        var person = Person(SpawnKind.Player, default);
        runtime.OnSpawned(person);
        // At this camera size a pixel spans one unit, so the item at z = 22 appears in row 32 + 22
        // = 54.
        runtime.OnSpawned(Person(SpawnKind.Item, new(0, 0, 22)));

        var plain = stage.Look();
        ZyrOptions.Shadow = OptionSet.ShadowCircle;
        var circles = stage.Look();
        // Both pixels lie about 3 units from the person's middle: outside the body, which reaches
        // 1 unit to each side, but within its radius of 6.
        Assert.True(circles[At(29, 32)].X < 200 && circles[At(35, 32)].X < 200);
        // An item gets no circle, so its place keeps the plain colour.
        Assert.Equal(plain[At(32, 54)], circles[At(32, 54)]);
        // Nobody's shadow falls through a bridge.
        ZyrShadowDetail.TerrainHeight = static _ => -30;
        // The terrain is now 30 units below the drawn ground, which stands for the bridge; the
        // shadow must not appear on top of it.
        Assert.Equal(plain[At(29, 32)], stage.Look()[At(29, 32)]);
        ZyrShadowDetail.TerrainHeight = static _ => 0;

        // The light comes from high x: what stands there darkens the ground on the other side.
        ZyrOptions.Shadow = OptionSet.ShadowDetail;
        stage.Frames(2);
        var bodies = stage.Look();
        Assert.True(bodies[At(21, 32)].X < 200);
        // Column 38 is on the side of the light and stays bright, while column 21 on the far side
        // is dark.
        Assert.Equal(plain[At(38, 32)], bodies[At(38, 32)]);

        // Only the runtime is told; the person's object stays in the scene, so the shadow must go
        // by the id alone.
        runtime.OnDespawned(person.UniqueId);
        Assert.Equal(plain[At(21, 32)], stage.Look()[At(21, 32)]);
        ZyrOptions.Shadow = OptionSet.ShadowNone;
        Assert.Equal(plain, stage.Look());
    }

    [Fact]
    public void TheSunFlaresUnlessSomethingHidesIt()
    {
        var sky = new SceneObject("sky").Add<ZyrEnvironment>();
        // Locked so that the sky stays at 0.3 while Brightest runs its frames. The flag is static
        // and Dispose doesn't touch it, so the test unlocks it at its end.
        ZyrEnvironment.ClockLocked = true;
        sky.SetSkyTime(0.3f);
        OptionSet.LensFlare.SunDirection(0.3f, out var x, out var y, out _);
        Look(default, new(x, y, 0));
        Options();
        ZyrOptions.LensFlare = true;
        Assert.True(Brightest() > 100);

        var wall = Show(new(-90, -90, 0), new(90, 90, 0), new(0, 0, 0, 1));
        // Puts the wall 50 units away in the direction of the sun and turns it to face along the
        // view. It is black and so adds no brightness of its own.
        wall.Transform.SetLocal(new Vector3(x, y, 0) * 50, Space.LookAlong(new(x, y, 0)), Vector3.One);
        Assert.Equal(0, Brightest());
        wall.Owner.Destroy();
        ZyrOptions.LensFlare = false;
        // The wall is gone by now, so only the switched-off option keeps the picture black.
        Assert.Equal(0, Brightest());
        ZyrEnvironment.ClockLocked = false;

        float Brightest()
        {
            stage.Frames(30);
            return stage.Look().Max(static pixel => pixel.X);
        }
    }

    [Fact]
    public void FeetLeavePrintsOnSandAndSnow()
    {
        const int sand = 1, grass = 2, snow = 9;
        var prints = ZyrFootprints.Create();
        // Null means no ground: from x = 1000 on a print is refused even on sand.
        prints.GroundHeight = static (x, _) => x < 1000 ? 0 : null;
        Assert.Equal((true, true, false), (prints.Add(sand, default, 0, false), prints.Add(snow, new(5, 0, 0), 0, true), prints.Add(grass, default, 0, false)));
        Assert.False(prints.Add(sand, new(1500, 0, 0), 0, false));
        stage.Camera.Size = 4;
        stage.Camera.ClearColor = Vector4.One;
        Look(new(0, 50, 0), new(0, -1, 0));
        // The background is white, so a value under 220 can only come from a print.
        Assert.True(stage.Look()[At(32, 38)].X < 220);
        prints.Hidden = true;
        Assert.Equal(255, stage.Look()[At(32, 38)].X);

        for (var i = 0; i < ZyrFootprints.MaxPrints; i++)
            prints.Add(snow, default, 0, false);
        // Two prints were there before the loop, so MaxPrints + 2 were accepted in all and the
        // count must stop at the limit. Being hidden doesn't keep prints from being added.
        Assert.Equal(ZyrFootprints.MaxPrints, prints.Count);
        stage.Frames(8, 3);
        Assert.Equal(0, prints.Count);
    }

    [Fact]
    public void TheRingUnderSomebodyComesBackWhereItWas()
    {
        var ring = ZyrGroundDecal.Create(null, static _ => 0);
        var person = Person(SpawnKind.Monster, default);
        stage.Camera.Size = 16;
        Look(new(0, 50, 0), new(0, -1, 0));
        var plain = stage.Look();
        ring.Follow(person);
        var chosen = stage.Look();
        Assert.NotEqual(plain, chosen);
        ring.Follow(null);
        Assert.Equal(plain, stage.Look());
        ring.Follow(person);
        // Compares whole pictures, so a ring that came back shifted, resized or turned would fail.
        Assert.Equal(chosen, stage.Look());
    }

    [Fact]
    public void OnIceTheRingIsNotCovered()
    {
        const int iceQueue = 2900;

        var ice = new Mesh("ice");
        ice.SetPositions([new(-20, 0, -20), new(-20, 0, 20), new(20, 0, 20), new(20, 0, -20)]);
        ice.SetIndices([0, 1, 2, 0, 2, 3]);
        var surface = Plain(new(0.5f, 0.5f, 0.5f, 1));
        surface.Queue = iceQueue;
        new SceneObject("ice").Add<MeshRenderer>(shown => (shown.Mesh, shown.Material) = (ice, surface));
        stage.Camera.Size = 16;
        Look(new(0, 50, 0), new(0, -1, 0));
        var plain = stage.Look();
        // The ground is reported 5 units below an opaque sheet of ice, yet the ring must still
        // change the picture.
        ZyrGroundDecal.Create(null, static _ => -5, static _ => true).ShowAt(default);
        Assert.NotEqual(plain, stage.Look());
    }

    /// <summary>
    /// Puts back static state that would otherwise reach later tests: callbacks are cleared, and
    /// glow, flare and circle shadows are turned on again.
    /// </summary>
    public void Dispose()
    {
        (ZyrShadowDetail.TerrainHeight, ZyrWaterReflection.Source) = (null, null);
        (ZyrGlow.On, ZyrOptions.LensFlare, ZyrOptions.Shadow) = (true, true, OptionSet.ShadowCircle);
        stage.Dispose();
    }

    /// <summary>
    /// Rows count from the bottom of the picture: At(32, 20) lies below the middle, at index 20 ×
    /// 64 + 32 = 1312.
    /// </summary>
    static int At(int x, int y) => y * 64 + x;

    static Material Plain(Vector4 color)
    {
        var material = new Material("Unlit");
        material.Set("_Color", color);
        material.Set("_Cull", 0);
        return material;
    }

    /// <summary>
    /// Only the corner high takes high.Z; the other three lie at low.Z. With different depths, as
    /// in Person, the two triangles bend along their shared diagonal.
    /// </summary>
    static MeshRenderer Show(Vector3 low, Vector3 high, Vector4 color)
    {
        var mesh = new Mesh("square");
        mesh.SetPositions([low, new(low.X, high.Y, low.Z), high, new(high.X, low.Y, low.Z)]);
        mesh.SetIndices([0, 1, 2, 0, 2, 3]);
        return new SceneObject("square").Add<MeshRenderer>(shown => (shown.Mesh, shown.Material) = (mesh, Plain(color)));
    }

    static ZyrEntity Person(SpawnKind kind, Vector3 at)
    {
        var entity = new SceneObject("person") { Transform = { LocalPosition = at } }.Add<ZyrEntity>();
        // The id comes from the kind, so two persons of the same kind in one test would share it.
        entity.Init((uint)kind + 1, kind, null, null, null);
        entity.BcRadius = 6;
        var body = Show(new(-1, 0, -3), new(1, 16, 3), Vector4.One);
        var model = body.Owner.Add<ZyrModel>();
        model.BaseParts.Add(body);
        entity.AttachVisual(model);
        return entity;
    }

    ZyrOptionRuntime Options()
    {
        var runtime = new SceneObject("options").Add<ZyrOptionRuntime>();
        runtime.Bind(stage.Camera, null, 1);
        return runtime;
    }

    /// <summary>
    /// Takes a direction, not a point to look at.
    /// </summary>
    void Look(Vector3 from, Vector3 along) => stage.Camera.Transform.SetLocal(from, Space.LookAlong(along), Vector3.One);

    /// <summary>
    /// A null level stands for no water in view: the search then returns false with height 0.
    /// </summary>
    sealed class Pool(float? level) : IWaterPlaneSource
    {
        public bool FindWaterPlane(ReadOnlySpan<Plane> frustum, out float height, out bool isPlayerOverWater)
        {
            (height, isPlayerOverWater) = (level ?? 0, false);
            return level != null;
        }
    }
}
