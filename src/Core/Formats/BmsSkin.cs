namespace ZyrMobile.Formats;

/// <summary>Two bones a vertex, with their weights.</summary>
public sealed class BmsSkin
{
    /// <summary>Two indexes into the mesh's bone names a vertex.</summary>
    public byte[] BoneIndices { get; set; } = [];
    /// <summary>Two floats a vertex.</summary>
    public float[] Weights { get; set; } = [];

    /// <summary>
    /// Works out which bone slots move a vertex. Influences of bones that the mesh or the skeleton lacks don't count;
    /// where none is left, the vertex keeps to the identity slot.
    /// </summary>
    /// <param name="found">Which of the mesh's bones the skeleton has; null when all do.</param>
    public static (int Slot0, int Slot1, float Weight0) Influences(
        int bone0, float weight0, int bone1, float weight1, int boneCount, bool[]? found, int identitySlot)
    {
        var first = Counts(bone0, boneCount, found);
        var second = Counts(bone1, boneCount, found);
        var slot0 = first ? bone0 : identitySlot;
        var slot1 = second ? bone1 : first ? bone0 : identitySlot;
        var sum = (first ? weight0 : 0) + (first || second ? weight1 : 0);
        return (slot0, slot1, first && sum != 0 ? weight0 / sum : 0);
    }

    static bool Counts(int bone, int boneCount, bool[]? found) =>
        bone >= 0 && bone < boneCount && (found == null || bone < found.Length && found[bone]);
}
