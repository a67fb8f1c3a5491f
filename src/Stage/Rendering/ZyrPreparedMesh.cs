using System.Runtime.InteropServices;
using ZyrMobile.Effects;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Rendering;

/// <summary>A parsed mesh with what drawing it needs beyond its file; workers work it out ahead.</summary>
public sealed class ZyrPreparedMesh(BmsMesh source)
{
    bool isPrepared;
    Bounds bounds;
    ZyrBoneWeights? weights;
    ClothTemplate? cloth;

    public BmsMesh Source { get; } = source;

    /// <summary>It has outlasted a sweep, and nobody has taken it.</summary>
    internal bool IsOld { get; set; }

    public Bounds Bounds => Prepared.bounds;

    /// <summary>As if the model had all of the mesh's bones; null for a mesh without skin.</summary>
    public ZyrBoneWeights? Weights => Prepared.weights;
    public ClothTemplate? Cloth => Prepared.cloth;

    ZyrPreparedMesh Prepared
    {
        get
        {
            if (!isPrepared)
                Prepare();
            return this;
        }
    }

    public void Prepare()
    {
        bounds = Bounds.Around(MemoryMarshal.Cast<float, Vector3>(Source.Positions));
        weights = Source.Skin == null ? null : ZyrBoneWeights.Of(Source, null);
        cloth = ClothTemplate.From(Source);
        isPrepared = true;
    }
}

/// <summary>Two bones a vertex and their weights. The slot behind a mesh's last bone keeps to the model itself.</summary>
public sealed record ZyrBoneWeights(byte[] Slots, float[] Weights)
{
    /// <param name="found">Which of the mesh's bones the skeleton has; null for all.</param>
    public static ZyrBoneWeights Of(BmsMesh mesh, bool[]? found)
    {
        var bones = mesh.BoneNames.Count;
        var made = new ZyrBoneWeights(new byte[mesh.VertexCount * 2], new float[mesh.VertexCount * 2]);
        var skin = mesh.Skin!;
        for (var i = 0; i < made.Slots.Length; i += 2)
        {
            var (slot0, slot1, weight) = BmsSkin.Influences(
                skin.BoneIndices[i], skin.Weights[i], skin.BoneIndices[i + 1], skin.Weights[i + 1], bones, found, bones);
            (made.Slots[i], made.Slots[i + 1]) = ((byte)slot0, (byte)slot1);
            (made.Weights[i], made.Weights[i + 1]) = (weight, 1 - weight);
        }
        return made;
    }
}
