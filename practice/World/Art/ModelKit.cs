using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Art;

/// <summary>Writes finished models with everything that they are made of.</summary>
public sealed class ModelKit(Action<string, byte[]> write)
{
    /// <summary>What one could get lost behind or within stops the camera. It passes everything else, and sees through what hides the player.</summary>
    static readonly HashSet<string> Walls = [Names.Models.House, Names.Models.Bridge, Names.Models.CellarRoomUpper, Names.Models.CellarRoomLower];

    /// <summary>Writes a painted model: its meshes, its picture and the resource that joins them.</summary>
    /// <param name="path">Path of the resource, such as res\char\man.bsr.</param>
    /// <param name="meshes">The sculpture's meshes in the order that slots count on; all of them when left out.</param>
    /// <param name="floor">Where one walks on it, or what stops whoever walks against it.</param>
    public BsrResource Painted(
        string path, Sculpture sculpture, BsrResource? model = null, IReadOnlyList<string>? meshes = null, uint materialFlags = 0,
        Action<BmsMesh>? finish = null, BsrEnvMap? sheen = null, IReadOnlyList<ModSoundSet>? sounds = null, BmsNavMesh? floor = null)
    {
        var stem = Stem(path);
        model ??= new();
        if (model.Name.Length == 0)
            model.Name = stem[(stem.LastIndexOf('\\') + 1)..];
        var built = sculpture.Build();
        foreach (var name in meshes ?? [.. built.Keys])
        {
            finish?.Invoke(built[name]);
            var file = $"prim\\mesh\\{stem}_{name}.bms";
            write(file, ModelFiles.Bms(built[name]));
            model.Meshes.Add(Part(path, file));
        }
        model.BoundingBox ??= Union(built.Values.Select(mesh => mesh.BoundingBox!));

        var picture = $"{stem[(stem.LastIndexOf('\\') + 1)..]}.ddj";
        var folder = $"prim\\mtrl\\{stem[..(stem.LastIndexOf('\\') + 1)]}";
        write(folder + picture, TextureFiles.Packed(sculpture.Picture));
        var materials = folder + picture[..^4] + ".bmt";
        write(materials, ModelFiles.Bmt([Material(sculpture.Material, picture, materialFlags)]));
        model.MaterialSets.Add(new(0, materials));
        if (floor != null)
            Floor(model, stem, floor);
        write(path, ModelFiles.Bsr(model, sounds, sheen));
        return model;
    }

    /// <summary>Writes a model that has nothing to show by itself.</summary>
    public void Bare(string path, BsrResource model) => write(path, ModelFiles.Bsr(model));

    /// <summary>Writes a skeleton and its motions into a resource that is still to be written.</summary>
    public void Animate(string path, BsrResource model, Rig rig, IEnumerable<Motion> motions)
    {
        var stem = Stem(path);
        model.SkeletonPath = $"prim\\skel\\{stem}.bsk";
        write(model.SkeletonPath, ModelFiles.Bsk(rig.Bones()));
        foreach (var motion in motions)
        {
            var file = $"prim\\ani\\{stem}_{motion.Name}.ban";
            // Several motions may share a clip.
            if (!model.Animations.Contains(file))
            {
                model.Animations.Add(file);
                write(file, ModelFiles.Ban(motion.Clip(rig)));
            }
            var group = model.AnimationGroups.Find(each => each.Name == motion.Group);
            if (group == null)
                model.AnimationGroups.Add(group = new(motion.Group));
            group.Entries.Add(new(motion.Type, (uint)model.Animations.IndexOf(file), [.. motion.Events.Select(each =>
                new BsrAnimationEvent((uint)(each.At * motion.DurationMs), each.Type, 0, each.Value))]));
        }
    }

    /// <summary>Writes a building's own light; gives its path and the length of its sides.</summary>
    public (string Path, int Side) Light(string path, RgbaImage light)
    {
        var file = $"prim\\lightmap\\{Stem(path)}.ddj";
        write(file, TextureFiles.Packed(light));
        return (file, light.Width);
    }

    /// <summary>Writes a building with the floor that people walk on.</summary>
    public void Built(string path, IReadOnlyList<BmsMesh> meshes, BmsNavMesh floor, IReadOnlyList<Tile> tiles, BsrResource model)
    {
        var stem = Stem(path);
        model.Name = stem[(stem.LastIndexOf('\\') + 1)..];
        foreach (var mesh in meshes)
        {
            var file = $"prim\\mesh\\{stem}_{mesh.Name}.bms";
            write(file, ModelFiles.Bms(mesh));
            model.Meshes.Add(Part(path, file));
        }
        model.BoundingBox = Union(meshes.Select(mesh => mesh.BoundingBox!));
        Floor(model, stem, floor);
        var materials = $"prim\\mtrl\\{stem}.bmt";
        write(materials, ModelFiles.Bmt([.. tiles.Select(tile => Material(tile.Name, tile.Path, 0, true))]));
        model.MaterialSets.Add(new(0, materials));
        write(path, ModelFiles.Bsr(model));
    }

    /// <summary>A part marked 0 lets the camera pass.</summary>
    static BsrMesh Part(string path, string file) => new(file, 0, HasFlag: !Walls.Contains(path));

    void Floor(BsrResource model, string stem, BmsNavMesh floor)
    {
        model.CollisionPath = $"prim\\mesh\\{stem}_floor.bms";
        write(model.CollisionPath, ModelFiles.Bms(new() { Name = "floor", Nav = floor }));
    }

    /// <summary>Writes a picture that models share.</summary>
    public void Picture(string path, RgbaImage picture) => write(path, TextureFiles.Packed(picture));

    /// <summary>Writes the pictures that buildings share.</summary>
    public void Tiles() => Parallel.ForEach(Tile.All, tile => write(tile.Path, tile.File()));

    /// <summary>Materials are drawn at double strength: this shows a picture as it was painted in full light.</summary>
    public const float Plain = 0.6f;

    public static BmtMaterial Material(string name, string picture, uint flags, bool absolute = false) => new()
    {
        Name = name,
        Diffuse = new(Plain, Plain, Plain, 1),
        Ambient = new(Plain, Plain, Plain, 1),
        Flag = flags,
        DiffuseMapPath = picture,
        IsAbsolutePath = absolute,
    };

    public static float[] Union(IEnumerable<float[]> boxes) => boxes.Aggregate((a, b) =>
        [Math.Min(a[0], b[0]), Math.Min(a[1], b[1]), Math.Min(a[2], b[2]), Math.Max(a[3], b[3]), Math.Max(a[4], b[4]), Math.Max(a[5], b[5])]);

    /// <summary>char\man for res\char\man.bsr.</summary>
    static string Stem(string path) => path[4..^4];
}
