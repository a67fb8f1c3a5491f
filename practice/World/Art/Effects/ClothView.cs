/*
 * Simulates and draws one cloth mesh on a figure. The constructor loads mesh, picture and starting
 * state; each Step then pins the cloth to the wearer and advances the state, and Draw shows the
 * positions that the last Step left, without changing them.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using ZyrMobile.Effects;
using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Art;

/// <summary>A worn piece of cloth that moves as in the game.</summary>
public sealed class ClothView
{
    readonly BmsMesh mesh;
    readonly RgbaImage picture;
    readonly ClothState state;

    /// <param name="path">A model whose only mesh is the cloth.</param>
    public ClothView(IReadOnlyDictionary<string, byte[]> files, string path)
    {
        var model = Bsr.Parse(files[path]);
        mesh = Bms.Parse(files[model.Meshes[0].Path]);
        var materials = model.MaterialSets[0].Path;
        // The picture's path counts from the folder of the material file, so that folder is cut
        // off with its backslash and put before it. Without a backslash the prefix is empty.
        picture = Ddj.Decode(files[materials[..(materials.LastIndexOf('\\') + 1)] + Bmt.Parse(files[materials])[0].DiffuseMapPath]);
        state = new(ClothTemplate.From(mesh) ?? throw new FormatException(path + " holds no cloth"));
    }

    /// <param name="speed">Of the wearer, in units a second.</param>
    public void Step(Figure wearer, Vector3 wind, float speed)
    {
        // Only pinned corners are taken from the wearer's pose, before the advance, so that the
        // rest is moved by the simulation from where they now are.
        var worn = wearer.Wear(mesh);
        for (var i = 0; i < worn.Length; i++)
            if (mesh.Cloth!.Pinned[i])
                worn[i].CopyTo(state.Position, i * 3);
        // One call is one fixed step of StepMs; the speed becomes the distance covered in it.
        state.Advance(ClothState.StepMs, wind, speed * ClothState.StepMs / 1000);
    }

    public void Draw(Raster raster, Matrix4x4 view)
    {
        var places = MemoryMarshal.Cast<float, Vector3>(state.Position.AsSpan());
        var normals = new Vector3[places.Length];
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            int a = mesh.Indices[i], b = mesh.Indices[i + 1], c = mesh.Indices[i + 2];
            // Left at its full length, which grows with the area, so larger triangles weigh more
            // in the normals of shared corners.
            var normal = Vector3.Cross(places[b] - places[a], places[c] - places[a]);
            normals[a] += normal;
            normals[b] += normal;
            normals[c] += normal;
        }
        Span<Vector3> corners = stackalloc Vector3[3], facing = stackalloc Vector3[3];
        Span<Vector2> uvs = stackalloc Vector2[3];
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            for (var k = 0; k < 3; k++)
            {
                int v = mesh.Indices[i + k];
                corners[k] = Vector3.Transform(places[v], view);
                facing[k] = normals[v];
                uvs[k] = new(mesh.Uvs[v * 2], mesh.Uvs[v * 2 + 1]);
            }
            raster.Triangle(corners, facing, uvs, uvs, picture, null, false, true, Vector3.One);
        }
    }
}
