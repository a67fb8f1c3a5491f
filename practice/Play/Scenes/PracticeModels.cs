/*
 * Gives scenes the practice files, a lookup of models by name, clothing for people and a textured
 * ground. A scene calls Open first, since it sets the root of the files and readies the texture
 * cache that the others draw on. Find reads the constants of Names.Models by reflection and
 * prefers a file name equal to the text over one that only contains it, and its path then goes to
 * Dress, which compares it with the man's and woman's.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>What scenes with models share: the practice files, clothes for people, and something to stand on.</summary>
public static class PracticeModels
{
    const string Meadow = @"tile2d\meadow.ddj";
    /// <summary>
    /// Length of ground that one repeat of the texture covers.
    /// </summary>
    const float TileSize = 80;

    static readonly string[] ManClothes = [Names.Models.ManJerkin, Names.Models.ManTrousers, Names.Models.ManBoots];
    static readonly string[] WomanClothes = [Names.Models.WomanJerkin, Names.Models.WomanTrousers, Names.Models.WomanBoots];

    static readonly (string[] Things, string Group)[] Arms =
    [
        ([Names.Models.Sword, Names.Models.Shield], "onehand_sword"), ([Names.Models.Bow], "bow"), ([Names.Models.Staff], "twohand_staff"),
        ([Names.Models.Sword, Names.Models.Cape], "sword"),
    ];

    /// <summary>Opens the practice world's files for the scene.</summary>
    public static void Open()
    {
        // The root is set before the cache starts, so that the cache begins with the practice
        // files in place.
        ClientFiles.Root = PracticeFolder.Original();
        ZyrTextureCache.Init();
    }

    /// <summary>The path of the first model whose path holds that text.</summary>
    public static string Find(string what) => typeof(Names.Models).GetFields().Where(static field => field.IsLiteral)
        .Select(static field => (string)field.GetRawConstantValue()!)
        .Where(path => path.Contains(what, StringComparison.OrdinalIgnoreCase))
        .OrderBy(path => !Path.GetFileNameWithoutExtension(path.Replace('\\', '/')).Equals(what, StringComparison.OrdinalIgnoreCase))
        .FirstOrDefault() ?? throw new ArgumentException($"The practice world has no model \"{what}\"");

    /// <summary>Gives people clothes and arms.</summary>
    public static void Dress(ZyrModel model, string path)
    {
        // Only the exact paths of the man and the woman have clothes; any other model returns
        // untouched, without arms or a weapon group.
        var clothes = path == Names.Models.Man ? ManClothes : path == Names.Models.Woman ? WomanClothes : null;
        if (clothes == null)
            return;
        // People get the first entry, sword and shield. The group must come from the same entry as
        // the things, as it tells the model's users, such as the motion effects, what is being
        // held.
        var (things, group) = Arms[0];
        foreach (var item in clothes.Concat(things))
            ZyrEquipment.Equip(model, item);
        model.WeaponGroup = group;
    }

    /// <summary>A meadow round the origin.</summary>
    public static void Ground(float side)
    {
        var mesh = new Mesh("ground");
        // The side is measured from the origin, so 120 makes a meadow 240 across.
        mesh.SetPositions([new(-side, 0, -side), new(-side, 0, side), new(side, 0, side), new(side, 0, -side)]);
        mesh.SetNormals([Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY]);
        // The texture coordinates run from minus to plus this value: a side of 120 gives 1.5, thus
        // three repeats over 240 units, and the tiles keep their size however large the meadow is.
        var repeats = side / TileSize;
        mesh.SetUvs(0, [-repeats, -repeats, -repeats, repeats, repeats, repeats, repeats, -repeats]);
        // Wound so that the front faces up, as the normals do.
        mesh.SetIndices([0, 1, 2, 0, 2, 3]);
        var material = new Material(ZyrModelBuilder.ModelShader, "ground");
        // A texture that isn't found sets null here instead of failing.
        material.Set("_BaseMap", ZyrTextureCache.Get(Meadow, "Map")?.Texture);
        material.Set("_MatDiffuse", new Vector4(0.5f, 0.5f, 0.5f, 1));
        material.Set("_MatAmbient", new Vector4(0.5f, 0.5f, 0.5f, 1));
        new SceneObject("ground").Add<MeshRenderer>(ground => (ground.Mesh, ground.Material) = (mesh, material));
    }
}
