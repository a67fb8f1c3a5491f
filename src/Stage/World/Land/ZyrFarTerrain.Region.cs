/*
 * Holds one far region from the first read to the drawn mesh. SetLevels and the skirts mark it
 * dirty, StartMesh builds on a worker from copies, the owner puts the result in Ready, and Show
 * uploads it. Release takes it back to the state before the first Show but keeps Source, so that
 * only the mesh has to be built again. The worker gets its input as arguments and touches no field
 * here.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.World;

// What is known of one region, and what shows of it.
public sealed partial class ZyrFarTerrain
{
    sealed class FarRegion(int id)
    {
        /// <summary>
        /// One level for each block, and below it four edge values for each block.
        /// FarTerrain.Levels writes into both arrays in place.
        /// </summary>
        readonly byte[] levels = new byte[MapObjectView.BlocksPerRegion * MapObjectView.BlocksPerRegion];
        readonly byte[] edges = new byte[4 * MapObjectView.BlocksPerRegion * MapObjectView.BlocksPerRegion];
        /// <summary>
        /// What Release destroys besides Root. The depth texture is kept apart from it, since it is
        /// only made with the first water.
        /// </summary>
        readonly List<DrawingObject> owned = [];
        Mesh? water;
        Texture? depth;
        MeshRenderer? waterRenderer;

        public int Id { get; } = id;
        public FarRegionSource? Source { get; set; }
        /// <summary>It has no terrain; nobody reads it again.</summary>
        public bool IsEmpty { get; set; }
        /// <summary>Where the player was when it was last to be read.</summary>
        public (int, int, int)? TriedAt { get; set; }
        public bool IsWanted { get; set; }
        /// <summary>Its mesh no longer fits the distance.</summary>
        public bool IsDirty { get; set; } = true;
        public int SeenAt { get; set; }
        /// <summary>A bit for each side that borders on loaded land.</summary>
        public int Skirts { get; set; }
        public Task? Job { get; set; }
        public FarRegionMesh? Ready { get; set; }
        public SceneObject? Root { get; private set; }
        public Mesh? Mesh { get; private set; }

        /// <summary>
        /// The result can only raise the flag. A change that no mesh has taken up yet survives a
        /// later call that reports none.
        /// </summary>
        public void SetLevels(int cameraBlockX, int cameraBlockZ) =>
            IsDirty |= FarTerrain.Levels(MapConstants.RegionX(Id), MapConstants.RegionY(Id), cameraBlockX, cameraBlockZ, levels, edges);

        public Task<FarRegionMesh> StartMesh()
        {
            // Cleared before the build starts, so that a change during the build marks the region
            // again and another mesh follows. Clearing it afterwards would lose that change.
            IsDirty = false;
            // The worker needs its own copies, because SetLevels may write to both arrays on the
            // main thread while it builds. Source has to be there already.
            var (source, lods, borders, skirts) = (Source!, (byte[])levels.Clone(), (byte[])edges.Clone(), Skirts);
            return ZyrLoads.Run("far terrain mesh", () => FarRegionMesh.Build(source, lods, borders, skirts));
        }

        public void Show(FarRegionMesh built, SceneObject parent, Vector3 place)
        {
            // A mesh that is empty or too large changes nothing: an earlier one stays, and without
            // one Root stays null, which the caller checks.
            if (built.VertexCount is 0 or > FarRegionMesh.MaxVertices)
                return;
            if (Root == null)
                Make(parent, place);
            // A flat region still gets a box one unit high: with both heights at 20 it reaches
            // from 20 to 21.
            var bounds = Bounds.Between(new(0, built.MinY, 0), new(MapConstants.RegionSize, Math.Max(built.MaxY, built.MinY + 1), MapConstants.RegionSize));
            Mesh!.Bounds = bounds;
            Mesh.SetVertices(built.Vertices, (MeshStream.Position, 3), (MeshStream.Normal, 3), (MeshStream.Uv0, 2), (MeshStream.Uv1, 2));
            Mesh.SetIndices(built.Indices);
            ShowWater(built, bounds);
        }

        /// <summary>Frees all that the device holds; the source stays for the way back.</summary>
        public void Release()
        {
            Root?.Destroy();
            owned.ForEach(static each => each.Destroy());
            owned.Clear();
            depth?.Destroy();
            (Root, Mesh, water, depth, waterRenderer, Ready) = (null, null, null, null, null, null);
            // The mesh is gone, so it has to be built again even if the levels come out the same
            // on return.
            IsDirty = true;
        }

        /// <summary>
        /// Runs at the first Show after a Release. Colours and material don't depend on the
        /// distance, so later meshes only replace vertices and indices.
        /// </summary>
        void Make(SceneObject parent, Vector3 place)
        {
            Root = new($"far {MapConstants.RegionX(Id)},{MapConstants.RegionY(Id)}", parent) { Layer = ZyrRegionBuilder.SceneryLayer };
            Root.Transform.LocalPosition = place;
            var colors = Texture.From($"far_colors {Id}", FarRegionSource.ColorSize, FarRegionSource.ColorSize, Source!.Colors);
            var material = new Material(ZyrRegionBuilder.TerrainShader, $"far_terrain {Id}");
            material.Set("_ShadowMap", colors);
            material.Set("_Baked", 1);
            Mesh = new($"far_terrain {Id}");
            owned.AddRange([colors, material, Mesh]);
            Root.Add<MeshRenderer>(shown => (shown.Mesh, shown.Material) = (Mesh, material));
        }

        void ShowWater(FarRegionMesh built, in Bounds bounds)
        {
            var (open, ice) = (built.WaterVertexCount[0], built.WaterVertexCount[1]);
            // A mesh without water hides the water object instead of destroying it; a later one
            // with water shows it again.
            waterRenderer?.Owner.ActiveSelf = open + ice > 0;
            if (open + ice == 0)
                return;
            if (waterRenderer == null)
            {
                water = new($"far_water {Id}");
                owned.Add(water);
                waterRenderer = new SceneObject("water", Root) { Layer = ZyrRegionBuilder.WaterLayer }.Add<MeshRenderer>(shown => shown.Mesh = water);
            }
            float[] vertices = [.. built.WaterVertices[0] ?? [], .. built.WaterVertices[1] ?? []];
            // Open water and ice share one vertex array, ice last, so its indices move up by the
            // number of open vertices. With 100 of them, index 5 of the ice becomes 105.
            ushort[] indices = [.. built.WaterIndices[0] ?? [], .. (built.WaterIndices[1] ?? []).Select(index => (ushort)(index + open))];
            var opens = built.WaterIndexCount[0];
            water!.Bounds = bounds;
            // Two mesh parts are needed only when both kinds are there, in the order of the
            // materials set below. With 600 open indices out of 900, the parts are (0, 600) for
            // water and (600, 300) for ice.
            if (open == 0 || ice == 0)
                ZyrRegionBuilder.FillWater(water, vertices, indices);
            else
                ZyrRegionBuilder.FillWater(water, vertices, indices, new MeshPart(0, opens), new MeshPart(opens, indices.Length - opens));
            if (open == 0)
                waterRenderer.SetMaterials(ZyrRegionBuilder.IceMaterial);
            else if (ice == 0)
                waterRenderer.SetMaterials(ZyrRegionBuilder.WaterMaterial);
            else
                waterRenderer.SetMaterials(ZyrRegionBuilder.WaterMaterial, ZyrRegionBuilder.IceMaterial);
            // The depth of the water stays the same at any distance.
            depth ??= ZyrRegionBuilder.WaterAtlasTexture(built.WaterAtlas, $"far_water_depth {Id}");
            ZyrRegionBuilder.SetWaterAtlas(waterRenderer, depth);
        }
    }
}
