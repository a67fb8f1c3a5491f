/*
 * Draws plants in batches of copies, filled anew in each frame. Gather empties the batches,
 * FindNearest picks the closest blocks in view, and DrawBlock moves each plant's fade on and adds
 * the visible ones to a solid or a fading batch. A batch that fills up is drawn at once, and Tick
 * draws the rest. Models are built when a plant first needs them and are kept by object id until
 * Dispose.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>
/// Grass and flowers around the player: many copies of a few small models, without scene objects of their own. They fade
/// with the distance to the camera.
/// </summary>
public sealed class ZyrGrass : IDisposable
{
    public const string GrassShader = "ZyrMobile/Grass";

    /// <summary>Plants rise this much above the ground of their block.</summary>
    const float PlantHeight = 40;
    /// <summary>
    /// Seconds that the fades may advance in one frame, however long the frame took.
    /// </summary>
    const float LongestStep = 3;

    static readonly PropertyName Ambient = "_Ambient", Fade = "_Fade";

    readonly Dictionary<int, Part[]> models = [];
    readonly List<Material> materials = [];
    readonly Plane[] planes = new Plane[Frustum.Planes];
    /// <summary>
    /// Sorted by distance; only the first entries, as many as FindNearest returns, are valid.
    /// </summary>
    readonly (int Region, RegionPlants? Plants, int Block, long Distance)[] near = new (int, RegionPlants?, int, long)[GrassScatter.NearestBlocks];
    SceneObject? holder;
    Bounds bounds;
    bool isShaderMissing, isDisposed;

    /// <summary>Draws the plants of this frame.</summary>
    public void Tick(ZyrRegionBuilder? regions, Camera? camera, SceneObject? focus)
    {
        if (isDisposed || isShaderMissing || regions == null || camera is not { Runs: true } || !focus.Lives())
            return;
        if (!Shader.Get(GrassShader).IsSupported)
        {
            // Set before the warning, so that it is told once and later frames return early.
            isShaderMissing = true;
            Log.Warning($"[ZyrMobile] {GrassShader} unavailable: the ground's plants are not drawn");
            return;
        }
        Gather(regions, camera, focus.Transform.Position);
        foreach (var parts in models.Values)
            foreach (var part in parts)
            {
                Flush(part, part.Solid);
                Flush(part, part.Fading);
            }
    }

    public void Dispose()
    {
        isDisposed = true;
        materials.ForEach(static material => material.Destroy());
        materials.Clear();
        models.Clear();
        holder?.Destroy();
    }

    void Gather(ZyrRegionBuilder regions, Camera camera, Vector3 focus)
    {
        // The arrays are reused, so without this the last frame's copies would be drawn again.
        foreach (var parts in models.Values)
            foreach (var part in parts)
                part.Solid.Count = part.Fading.Count = 0;
        // Also lets go of the plants of regions that have been unloaded since.
        near.AsSpan().Clear();
        camera.GetPlanes(planes);
        var blocks = FindNearest(regions, focus);
        bounds = default;
        var (eye, seconds) = (camera.Transform.Position, Math.Min(Clock.UnscaledDelta, LongestStep));
        foreach (ref readonly var each in near.AsSpan(0, blocks))
            if (each.Plants != null)
                DrawBlock(regions, each.Plants, each.Block, regions.RegionOffset(each.Region), eye, seconds);
    }

    int FindNearest(ZyrRegionBuilder regions, Vector3 focus)
    {
        const int side = MapObjectView.BlocksPerRegion;
        var home = regions.ToRegion(focus, out var local);
        var homeBlock = ZyrRegionBuilder.BlockOf(local);
        MapObjectView.GlobalBlock(home, homeBlock, out var focusX, out var focusZ);
        var count = 0;
        for (var index = 0; regions.LoadedBlocks(index, out var region, out var plants, out var minY, out var maxY); index++)
            for (var block = 0; block < side * side; block++)
            {
                var corner = regions.BlockOffset(region, block);
                // The box is raised by the height of the plants, or they would vanish while they
                // still stand in view above ground that has left it.
                if (!Frustum.Meets(planes, Frustum.Block(corner, minY![block], maxY![block] + PlantHeight)))
                    continue;
                MapObjectView.GlobalBlock(region, block, out var x, out var z);
                var distance = MapObjectView.SquaredBlockDistance(focusX, focusZ, x, z);
                // Told to each block in view, even one that finds no place among the nearest.
                plants?.View(block, distance, ref ClientRand.Main);
                var place = count;
                // Looks for the place from the far end. With 1, 4, 9 stored, a new 4 stops behind
                // the old one, at place 2; equal distances keep the order in which they came.
                while (place > 0 && near[place - 1].Distance > distance)
                    place--;
                // The list is full and the block is farther than all in it.
                if (place == near.Length)
                    continue;
                // Once the list is full the count stays, and the shift below pushes the farthest
                // block out.
                count = Math.Min(count + 1, near.Length);
                for (var i = count - 1; i > place; i--)
                    near[i] = near[i - 1];
                // Blocks of regions without plants take a place as well; Gather passes over them.
                near[place] = (region, plants, block, distance);
            }
        return count;
    }

    void DrawBlock(ZyrRegionBuilder regions, RegionPlants region, int block, Vector3 offset, Vector3 eye, float seconds)
    {
        region.Block(block, out var plants, out var fades);
        for (var i = 0; i < plants.Length; i++)
        {
            ref readonly var plant = ref plants[i];
            // A reference into the region's own array, so that the fade goes on from here in the
            // next frame.
            ref var fade = ref fades[i];
            var at = offset + new Vector3(plant.X, plant.Y, plant.Z);
            // Comes before the check for hidden plants, which otherwise couldn't fade in again.
            // Since the model is looked up after it, a hidden plant doesn't cause one to be built.
            fade.Advance(Vector3.DistanceSquared(at, eye), seconds, Clock.Frame);
            if (fade.State == GrassFade.Hidden || PartsOf(regions, plant.ObjectId) is not { Length: > 0 } parts)
                continue;
            var room = new Bounds(at, new(PlantHeight / 2));
            // The default box means that there is no plant yet; joining it would pull the scene's
            // origin in. It grows before the plant is added, so a batch drawn early is already
            // covered.
            bounds = bounds == default ? room : bounds.With(room);
            var place = Space.Place(at, Space.Turn(0, MapConstants.YawToStageDegrees(plant.Yaw), 0), Vector3.One);
            foreach (var part in parts)
            {
                // An alpha of 255 goes to the solid batch, anything less to the fading one, where
                // 51 becomes 0.2.
                var batch = fade.DrawnAlpha == byte.MaxValue ? part.Solid : part.Fading;
                // Matrices apply from left to right: from the mesh to the plant's model, then to
                // its place in the scene.
                batch.Add(part.Local * place, plant.Ambient, fade.DrawnAlpha / 255f);
                // A full batch has to be drawn and emptied now, because the next Add would write
                // beyond its arrays.
                if (batch.Count < Draw.MostCopies)
                    continue;
                Flush(part, batch);
                batch.Count = 0;
            }
        }
    }

    /// <summary>
    /// Leaves Count as it is. DrawBlock resets it after an early draw, Gather at the start of the
    /// next frame.
    /// </summary>
    void Flush(Part part, Batch batch)
    {
        var count = batch.Count;
        if (count == 0 || part.Mesh.Gone)
            return;
        batch.Values.Set(Ambient, batch.Ambients.AsSpan(0, count));
        batch.Values.Set(Fade, batch.Fades.AsSpan(0, count));
        // One draw for each part of the mesh, all with the same copies and material.
        for (var i = 0; i < part.Mesh.Parts.Length; i++)
            Draw.Copies(part.Mesh, i, batch.Material, batch.Places.AsSpan(0, count), batch.Values, ZyrRegionBuilder.SceneryLayer, bounds);
    }

    Part[] PartsOf(ZyrRegionBuilder regions, int objectId)
    {
        if (models.TryGetValue(objectId, out var known))
            return known;
        Part[] parts = [];
        try
        {
            if (regions.ObjectPath(objectId, out var path) && path.EndsWith(".bsr", StringComparison.OrdinalIgnoreCase))
                parts = Build(path);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] plant {objectId}: {failure.Message}");
        }
        // An empty array is stored too, so a plant that failed or has another kind of file isn't
        // tried, or warned of, again.
        return models[objectId] = parts;
    }

    // The built model stays, out of sight, so that its meshes and textures do.
    Part[] Build(string path)
    {
        holder ??= new("_plants") { ActiveSelf = false };
        var model = ZyrModelBuilder.BuildResource(path);
        // Takes the model's own place out of the renderers' world matrices, which leaves the way
        // from mesh to model.
        var toModel = Space.Inverse(model.Transform.World);
        model.Owner.Attach(holder);
        // Only the first material set counts. Without one the flags are 0.
        var flags = model.Resource.MaterialSets is [var set, ..] ? ZyrResources.MaterialSet(set.Path) ?? [] : [];
        var renderers = new List<MeshRenderer>();
        model.Owner.CollectBelow(renderers, inactiveToo: true);
        var parts = new List<Part>();
        foreach (var renderer in renderers)
        {
            if (renderer is not { Mesh: { } mesh, Material: { } material })
                continue;
            // Drops what follows the first " (", so "leaf (2)" is looked up as "leaf".
            var name = material.Name.Split(" (")[0];
            var flag = flags.FirstOrDefault(each => each.Name.Equals(name, StringComparison.OrdinalIgnoreCase))?.Flag ?? 0;
            // Each part has two materials, each with buffers of its own, because solid and fading
            // plants can't share a draw.
            parts.Add(new(mesh, renderer.Transform.World * toModel, new(MakeMaterial(material, flag, false)), new(MakeMaterial(material, flag, true))));
        }
        return [.. parts];
    }

    Material MakeMaterial(Material source, uint flag, bool isFading)
    {
        const uint alphaFromFade = 0x40000000;
        var material = new Material(GrassShader, source.Name + (isFading ? " (plant fading)" : " (plant)"));
        materials.Add(material);
        material.Set("_BaseMap", source.GetTexture("_BaseMap"));
        material.Set("_MatDiffuse", source.Values.GetVector("_MatDiffuse", Vector4.One));
        material.Set("_Cull", source.GetFloat("_Cull"));
        var isChanged = source.GetFloat("_ModOn") > 0.5f;
        var cutoff = CutoffOf(source, isChanged);
        if (cutoff >= 0)
        {
            material.Set("_Cutoff", cutoff);
            material.SetKeyword("ZYR_ALPHATEST");
        }
        material.SetKeyword("ZYR_UNLIT", source.IsKeywordOn("ZYR_UNLIT"));
        material.Set("_AlphaFromFade", (flag & alphaFromFade) != 0 ? 1 : 0);
        // Fading plants blend and leave depth unwritten. The cutoff set above holds for them too,
        // and they return before the solid settings below.
        if (isFading)
        {
            material.Set("_SrcBlend", 5);
            material.Set("_DstBlend", 10);
            material.Set("_ZWrite", 0);
            material.Queue = 2980;
            return material;
        }
        // Only a changed source passes on its own blending; otherwise it is 1 and 0.
        material.Set("_SrcBlend", isChanged ? source.Values.GetFloat("_SrcBlend", 1) : 1);
        material.Set("_DstBlend", isChanged ? source.Values.GetFloat("_DstBlend") : 0);
        material.Queue = cutoff >= 0 ? 2450 : 2000;
        return material;
    }

    /// <summary>The alpha below which a texel isn't drawn; −1 when all are.</summary>
    static float CutoffOf(Material source, bool isChanged)
    {
        // The cutoff is in Z. A missing vector reads as −1 and, like other values outside 0 to 1,
        // turns the test off.
        if (isChanged)
            return source.Values.GetVector("_ModAlpha", new(-1)).Z is >= 0 and <= 1 and var changed ? changed : -1;
        if (!source.IsKeywordOn("ZYR_ALPHATEST"))
            return -1;
        // The source tests alpha but may lack a usable cutoff; then the common reference, scaled
        // from 0–255 to 0–1, takes its place.
        return source.Values.GetFloat("_Cutoff", -1) is >= 0 and <= 1 and var own ? own : GrassScatter.AlphaRef / 255f;
    }

    /// <param name="Local">From the mesh to the plant.</param>
    sealed record Part(Mesh Mesh, Matrix4x4 Local, Batch Solid, Batch Fading);

    /// <summary>
    /// Buffers of a fixed size for one material. Add doesn't check for room, so the caller draws
    /// and empties a full batch first.
    /// </summary>
    sealed class Batch(Material material)
    {
        public readonly Matrix4x4[] Places = new Matrix4x4[Draw.MostCopies];
        public readonly float[] Ambients = new float[Draw.MostCopies], Fades = new float[Draw.MostCopies];
        public int Count;

        public Material Material { get; } = material;
        public PropertyBlock Values { get; } = new();

        /// <summary>
        /// Count goes up with the last target, so all three values land at the same index.
        /// </summary>
        public void Add(in Matrix4x4 place, float ambient, float fade) => (Places[Count], Ambients[Count], Fades[Count++]) = (place, ambient, fade);
    }
}
