/*
 * Checks the readers of models, meshes, materials and skeletons against bytes put together here.
 * Resource and Mesh build a whole valid file out of sections, and a test swaps in one section of
 * its own to add data or damage. Several readers go through the same resource: Bsr takes the
 * model, BsrEnvMap the sheen and ModSoundBank the sounds. The last test sends the parsed results
 * through the writers of ModelFiles and compares bytes, so it relies on the layouts that the other
 * tests check.
 */
using System.Numerics;
using ZyrMobile.Practice.Art;
using static ZyrMobile.Tests.Core.Formats.Bytes;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class ModelFileTests
{
    /// <summary>
    /// The order of the arguments is the order of the sections. The last three can be replaced; an
    /// attachment or group list left out gets a valid one.
    /// </summary>
    static byte[] Resource(byte[] modifiers, byte[]? groups = null, byte[]? attachment = null) => Sections("QVDVRES 0109",
        Of(1u, 3u, 1u, Text("man"), Text("man.bsk"), Text(""), Text("Hand"), new float[] { -1, 0, -2, 1, 18, 2 }),
        Of(1, 7u, Text("man.bmt")),
        Of(2, Text("a.bms"), (byte)1, 5u, Text("b.bms"), (byte)0, 9u),
        Of(1, Text("stand.ban")),
        groups ?? Of(1, Text("default"), 1, 7u, 0u, 1, 100u, 2u, 3u, 1u),
        attachment ?? Of(7, 1u, 1, 4u, 1u),
        modifiers);

    static byte[] Set(uint list, uint kind, int motion, params byte[][] modifiers) =>
        Of([list, kind, motion, Text("default"), modifiers.Length, .. modifiers]);

    /// <summary>
    /// The length in front of the content lets a reader step over a kind it doesn't know, as with
    /// kind 99 below.
    /// </summary>
    static byte[] Modifier(uint kind, params object[] content) => Of(kind, Of(content).Length, Of(content));

    /// <summary>
    /// Three sets whose modifiers belong to different readers. The second is tied to motion 7 and
    /// holds the particle and the sound; the other two hold changes of material, sheen and texture.
    /// </summary>
    static readonly byte[] Changes = Of(3,
        Set(1, 2, 0,
            Modifier(99, "an unknown kind"),
            Modifier(1, -1, 0b100011u, 5u, 2u, new byte[] { 4, 2, 0, 2, 2, 0, 100, 10, 200 }, new[] { 0.5f, 1, 0.5f, 0.25f }),
            Modifier(3, 0, 1, 1u, 3u, 2u)),
        Set(2, 0, 7,
            Modifier(4, 1, 0u, Text("dust.efp"), Text("Toe"), new float[] { 1, 2, 3 }, 250u, 0u, (byte)2, (byte)1),
            Modifier(5, 1, 120u, Text("snd_step"))),
        Set(1, 2, 0, Modifier(2, 0, 1u, new float[16])));

    [Fact]
    public void ResourcesAreReadFromTheirBytes()
    {
        var file = Resource(Changes);
        var model = Bsr.Parse(file);
        // An empty path is read as null, so callers can tell that there is no collision mesh.
        Assert.Equal((1u, 1u, "man", "man.bsk", null, "Hand", true),
            (model.Type, model.GeneralB, model.Name, model.SkeletonPath, model.CollisionPath, model.AttachmentBone, model.DrawsBothFaces));
        Assert.Equal([-1, 0, -2, 1, 18, 2], model.BoundingBox!);
        Assert.Equal([new BsrMaterialSet(7, "man.bmt")], model.MaterialSets);
        // The byte after the path says whether a number counts. For b.bms it is 0, so the stored 9
        // is dropped.
        Assert.Equal([new BsrMesh("a.bms", 5, true), new BsrMesh("b.bms", 0, false)], model.Meshes);
        var entry = Assert.Single(Assert.Single(model.AnimationGroups).Entries);
        Assert.Equal((7u, 0u, new BsrAnimationEvent(100, 2, 3, 1)), (entry.Type, entry.FileIndex, entry.Events[0]));
        Assert.Equal((7, 1u, new BsrAttachSlot(4, 1)),
            (model.Attachable!.AttachPoint, model.Attachable.Method, model.Attachable.Slots[0]));

        var mod = Assert.Single(model.MaterialMods);
        Assert.Equal((true, true, false, true, 5u, 2u, 100, 0.25f),
            (mod.AlphaTest, mod.Blend, mod.CullNone, mod.HasDiffuse, mod.SrcBlend, mod.DstBlend, mod.AlphaRef, mod.DiffuseB));
        // Mesh -1 in the modifier stands for all of them, while the texture animation names mesh 0
        // and leaves 3 alone.
        Assert.True(mod.AppliesTo(3));
        Assert.False(Assert.Single(model.TextureAnimations).AppliesTo(3));
        var set = Assert.Single(model.ParticleSets);
        Assert.Equal((2u, 7, "default", false), (set.List, set.AnimType, set.Group, set.Ambient));
        var particle = Assert.Single(model.Particles);
        Assert.Equal(("dust.efp", "Toe", new Vec3(1, 2, 3), 250u, 2, 1),
            (particle.Path, particle.Bone, particle.Position, particle.Unk0, particle.Probe, particle.ProbeFlags));

        Assert.Equal(2, model.EnvMapFlags);
        var sheen = BsrEnvMap.Read(file)!;
        Assert.Equal((1u, 0, 0, 1, 1u, 3u, true, false),
            (sheen.Phase, sheen.Set, sheen.MeshIndex, sheen.Texture, sheen.Mode, sheen.Param, sheen.AlphaTest, sheen.FixedSheen));
        // The answer has three values: true for material change 0, which stands before the sheen
        // in its set, and null for 1, as the model has only one change.
        Assert.True(sheen.RunsAfterMaterialMod(0));
        Assert.Null(sheen.RunsAfterMaterialMod(1));

        var sounds = ModSoundBank.Parse(file);
        // The name of a group is compared without regard to case, but null finds nothing.
        Assert.Equal(new ModSoundTrack(120, "snd_step"), Assert.Single(sounds.Find(7, "DEFAULT")!.Tracks));
        Assert.Null(sounds.Find(7, null));
        Assert.False(sounds.Truncated);
        // The sound reader doesn't throw on a cut file: it keeps a mark, and with only 20 bytes it
        // gives the shared empty bank.
        Assert.True(ModSoundBank.Parse(file[..^30]).Truncated);
        Assert.Same(ModSoundBank.Empty, ModSoundBank.Parse(file[..20]));
    }

    [Fact]
    public void DamagedResourcesSayWhat()
    {
        // A later version of the right kind of file and a file of another kind end in different
        // exceptions, so a caller can tell them apart.
        Assert.Equal("Unsupported QVDVRES version \"QVDVRES 0110\"",
            Assert.Throws<NotSupportedException>(() => Bsr.Parse(Sections("QVDVRES 0110"))).Message);
        Assert.Throws<FormatException>(() => Bsr.Parse(Sections("QVDVBMS 0100")));
        // The modifiers come last, so one missing byte cuts into them and the whole model is
        // refused.
        Assert.Throws<FormatException>(() => Bsr.Parse(Resource(Changes)[..^1]));
        // A motion without its clip costs nothing else.
        Assert.Equal([2], Bsr.Parse(Resource([], Of(1, Text(""), 2, 0u, 1u, 0, 2u, 0u, 0))).AnimationGroups[0].Entries.Select(static entry => (int)entry.Type));
        Assert.Contains("slot 15",
            Assert.Throws<FormatException>(() => Bsr.Parse(Resource([], null, Of(7, 1u, 1, 15u, 0u)))).Message);
        // The first offset points at byte 20 and the numbers after it are all 0; the message must
        // name the section.
        Assert.Contains("Section 0", Assert.Throws<FormatException>(() => Bsr.Parse(Of("QVDVRES 0109", 20, new byte[28]))).Message);
    }

    /// <summary>
    /// Phase 1 draws for mesh -1 and phase 2 for the mesh it names, here 5 and not 4. Mode 2 needs
    /// flag 1, and texture 2 draws nothing.
    /// </summary>
    [Theory]
    [InlineData(1, -1, 0, 0u, 0u, 5, true)]
    [InlineData(2, 5, 1, 1u, 0u, 5, true)]
    [InlineData(2, 5, 1, 1u, 0u, 4, false)]
    [InlineData(1, 5, 0, 0u, 0u, 5, false)]
    [InlineData(1, -1, 0, 2u, 0u, 5, false)]
    [InlineData(1, -1, 0, 2u, 1u, 5, true)]
    [InlineData(1, -1, 2, 0u, 0u, 5, false)]
    public void SheenDrawsOnItsMaterials(uint phase, int mesh, int texture, uint mode, uint flags, int material, bool draws) =>
        Assert.Equal(draws, new BsrEnvMap { Phase = phase, MeshIndex = mesh, Texture = texture, Mode = mode, Flags = flags }.Draws(material));

    [Fact]
    public void SheenColoursAreCutToBytes()
    {
        // Values are first kept within 0 and 1, then cut, not rounded: 0.5 × 255 = 127.5 gives 7F,
        // 3 gives FF and -1 gives 00.
        Assert.Equal(0xFF7FFF00u, BsrEnvMap.FieldTFactor(0.5f, 3, -1));
        Assert.Equal(0xFF7F3F3Fu, BsrEnvMap.PointTFactor(0.5f, 0.25f));
    }

    /// <summary>
    /// A mesh of three vertices and two bones. The second normal holds a NaN, which the reader must
    /// mend, so a test that compares bytes has to clear it first.
    /// </summary>
    static byte[] Mesh(byte[] triangles, byte[]? cloth = null, byte[]? nav = null) => Sections("QVDVBMS 0100",
        Of(1u, Text("body"), Text("skin"), Text(""), new float[] { 0, 0, 0, 1, 1, 0 }),
        Of(0u, 3, new float[] { 0, 0, 0, 0, 1, 0, 1, 0, 0 }, new float[] { 0, 0, -1, 0, float.NaN, 0, 0, 0, -1 }, new float[] { 0, 1, 0, 0, 1, 1 }),
        triangles,
        Of(2, Text("Hip"), Text("Leg"), (byte)1, new byte[] { 0, 1, 1, 255, 200, 200 }, new[] { 0.25f, 0.75f, 1, 0, 1, 1 }),
        cloth ?? [],
        nav ?? []);

    [Fact]
    public void MeshesAreReadFromTheirBytes()
    {
        var mesh = Bms.Parse(Mesh(
            Of(1, new byte[] { 0, 0, 1, 0, 2, 0 }),
            Of(1u, new float[] { 0, 1, 2 }, new byte[] { 1, 0, 0 }, 1, (ushort)0, (ushort)2, 1f, 1, 0, new[] { 9, 0.1f, 0.9f, 2, 5, 5, 5 }),
            Of(6u, 3, new float[9], new byte[] { 1, 2, 3 }, 1, new byte[] { 0, 0, 1, 0, 2, 0, 8, 0, 77 },
                1, new byte[] { 0, 0, 1, 0, 0, 0, 255, 255, 4 }, 0, 1, Text("door"))));
        Assert.Equal(("body", "skin", null, 3), (mesh.Name, mesh.Material, mesh.LightmapPath, mesh.VertexCount));
        Assert.Equal([0, 1, 0], mesh.Positions[3..6]);
        // One bad number clears the whole normal, and the repair is noted instead of refusing the
        // mesh.
        Assert.Equal([0, 0, 0], mesh.Normals[3..6]);
        Assert.Contains("normals", Assert.Single(mesh.Repairs));
        Assert.Equal([0, 1, 2], mesh.Indices);
        Assert.Equal(["Hip", "Leg"], mesh.BoneNames);
        // Wind is null here, although three numbers for it stand at the end of the parameters.
        Assert.Equal((1f, new BmsClothEdge(0, 2, 1), 0, 9f, null),
            (mesh.Cloth!.MaxDistances[1], mesh.Cloth.Edges[0], mesh.Cloth.SolveOrder[0], mesh.Cloth.Parameters!.Gravity, mesh.Cloth.Parameters.Wind));
        // The cell has a ninth byte, 77, since flag 2 is set in the 6, and the zones follow from
        // flag 4. The stored 65535 becomes -1: no cell on the other side of an outline edge.
        Assert.Equal((new BmsNavCell(0, 1, 2, 8, 77), new BmsNavEdge(0, 1, 0, -1, 4, 0), "door"),
            (mesh.Nav!.Cells[0], mesh.Nav.OutlineEdges[0], mesh.Nav.EventZones[0]));
    }

    [Fact]
    public void DamagedMeshesSayWhat()
    {
        // Three vertices allow the indices 0 to 2, so 3 is the first one that must be refused.
        Assert.Contains("vertex 3 of 3",
            Assert.Throws<FormatException>(() => Bms.Parse(Mesh(Of(1, new byte[] { 0, 0, 1, 0, 3, 0 })))).Message);
        // The edge joins cells 0 and 1, but the section has just one cell.
        Assert.Contains("cells 0 and 1 of 1", Assert.Throws<FormatException>(() => Bms.Parse(Mesh([], null,
            Of(0u, 1, new float[3], (byte)0, 1, new byte[8], 0, 1, new byte[] { 0, 0, 0, 0, 0, 0, 1, 0, 0 })))).Message);
        // A count far beyond the size of the file is refused by name.
        Assert.Contains("Count", Assert.Throws<FormatException>(() => Bms.Parse(Mesh(Of(500_000_000)))).Message);
        // A list of zones that makes no sense leaves the floor walkable.
        var nav = Of(4u, 1, new float[3], (byte)0, 1, new byte[8], 0, 0, 65);
        var mesh = Bms.Parse(Mesh([], null, nav));
        Assert.Empty(mesh.Nav!.EventZones);
        Assert.Single(mesh.Nav.Cells);
    }

    [Theory]
    // Both bones; the second missing; both missing; the first missing; no weight at all.
    [InlineData(1, 0.25f, 2, 0.75f, null, 1, 2, 0.25f)]
    [InlineData(1, 0.25f, 2, 0.75f, 2, 1, 1, 0.25f)]
    [InlineData(200, 1f, 200, 1f, null, 10, 10, 0f)]
    [InlineData(1, 0.5f, 2, 0.5f, 1, 10, 2, 0f)]
    [InlineData(1, 0f, 2, 0f, null, 1, 2, 0f)]
    public void SkinFallsBackFromMissingBones(
        int bone0, float weight0, int bone1, float weight1, int? missing, int slot0, int slot1, float result)
    {
        // Null means that each bone was found; otherwise only the missing one is false.
        var found = missing == null ? null : Enumerable.Range(0, 10).Select(i => i != missing).ToArray();
        // Slot 10, one past the ten bones, takes a bone that is missing or out of range, such as
        // 200. The result is the weight of the first slot, so 0 leaves all to the second. If only
        // the second is missing, the first bone fills both slots.
        Assert.Equal((slot0, slot1, result), BmsSkin.Influences(bone0, weight0, bone1, weight1, 10, found, 10));
    }

    [Fact]
    public void MaterialsAndBonesAreReadFromTheirBytes()
    {
        var material = Assert.Single(Bmt.Parse(Of("QVDVBMT 0100", 1,
            Text("skin"), new[] { 1, 0.5f, 0, 1 }, new[] { 0.1f, 0, 0, 1 }, 512u, Text("skin.ddj"), (byte)1)));
        Assert.Equal(("skin", new Color4(1, 0.5f, 0, 1), 0.1f, 512u, "skin.ddj", true), (material.Name, material.Diffuse,
            material.Ambient.R, material.Flag, material.DiffuseMapPath, material.IsAbsolutePath));

        static object[] Bone(string name, string parent, float w, float x) =>
            [Text(name), Text(parent), new[] { 0, 0, 0, w }, new[] { x, 2, 3 }];
        var bones = Bsk.Parse(Of(["QVDVBSK 0100", 2, .. Bone("Hip", "", 1, 1), .. Bone("Leg", "Hip", 0, 2e5f)]));
        Assert.Equal((new Vec3(1, 2, 3), Quaternion.Identity), (Bsk.BindTranslation(bones[0]), Bsk.BindRotation(bones[0])));
        // A rotation of all zeros can't turn anything and becomes the identity, and an offset of
        // 200000 is taken as none.
        Assert.Equal(("Hip", default(Vec3), Quaternion.Identity),
            (bones[1].ParentName, Bsk.BindTranslation(bones[1]), Bsk.BindRotation(bones[1])));

        // Each of the three names another as its parent: a has c, c has b, b has a. A walk up to
        // the root would never end, so the reader must cut the ring at exactly one bone.
        var loop = Of(["QVDVBSK 0100", 3, .. Bone("a", "c", 1, 0), .. Bone("b", "a", 1, 0), .. Bone("c", "b", 1, 0)]);
        Assert.Single(Bsk.Parse(loop), static bone => bone.ParentName == "");
    }

    [Fact]
    public void WrittenModelsReadBackTheSame()
    {
        // The writers go through the bytes checked above; one pass shows that they agree field by field.
        var resource = Resource(Changes);
        var again = ModelFiles.Bsr(Bsr.Parse(resource), ModSoundBank.Parse(resource).Sets, BsrEnvMap.Read(resource));
        // Compares the first written file with one written again from it, so a field that the
        // writer and reader place differently shows up.
        Assert.Equal(ModelFiles.Bsr(Bsr.Parse(again), ModSoundBank.Parse(again).Sets, BsrEnvMap.Read(again)), again);
        // A part lost in the first writing would be missing from both files above, so the particle
        // is also compared with the source.
        Assert.Equal(Bsr.Parse(resource).Particles.Single().Path, Bsr.Parse(again).Particles.Single().Path);

        var mesh = Mesh(Of(1, new byte[] { 0, 0, 1, 0, 2, 0 }), [],
            Of(6u, 1, new float[3], (byte)1, 1, new byte[8], (byte)77, 0, 0, 1, Text("door")));
        // Turns the NaN into 0, as reading would do; otherwise the written mesh could never equal
        // these bytes.
        mesh.AsSpan(mesh.AsSpan().IndexOf(BitConverter.GetBytes(float.NaN)), 4).Clear();
        Assert.Equal(mesh, ModelFiles.Bms(Bms.Parse(mesh)));
    }
}
