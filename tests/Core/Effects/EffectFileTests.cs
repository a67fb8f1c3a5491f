/*
 * Builds effect files byte by byte and checks what EffFile.Parse makes of them: a full one must
 * come back with its values in place, and a damaged one must raise a FormatException that names
 * the trouble. Effect, Node and Command nest into each other and write the counts and lengths of
 * what they hold, so a case can spoil a single number. The last test starts from the made practice
 * effects instead and takes them through parsing, writing and a simulated run.
 */
using System.Numerics;
using ZyrMobile.Effects;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Art;
using static ZyrMobile.Tests.Core.Formats.Bytes;

namespace ZyrMobile.Tests.Core.Effects;

public sealed class EffectFileTests
{
    static byte[] Effect(params byte[][] nodes) => Of(["QVDVEFP 0100", 0f, nodes.Length, .. nodes]);

    /// <summary>
    /// The 3 behind the life spread holds two flags, read back as MovesWithParent and
    /// EndsWithParent. The next four numbers become the EffBirths.
    /// </summary>
    static byte[] Node(int parent, params byte[][] commands) =>
        Of([Text("n"), parent, 1000u, 0.5f, 3u, 100u, 50u, 4u, 2u, commands.Length, .. commands]);

    /// <summary>
    /// The length counts the bytes of the content, which lets the reader pass over the unknown kind
    /// 99 and still find the commands behind it.
    /// </summary>
    static byte[] Command(uint kind, params object[] content) => Of(kind, Of(content).Length, Of(content));

    /// <summary>
    /// Behind the three texts stand nine numbers for the EffResource, then 4, 2, 100 and 1 for the
    /// EffTextureSlide, whose last one is read as true.
    /// </summary>
    static readonly byte[] Looks = Command(1, 2u, Text("a.ddj"), Text("a.bms"), Text(""), 3u, 5u, 2u, 4u, 2u, 0u, 4u, 2u, 0u, 4u, 2u, 100u, 1u);

    [Fact]
    public void EffectsAreReadFromTheirBytes()
    {
        var file = EffFile.Parse(Effect(Node(-1), Node(0,
            Looks,
            Command(99, "an unknown kind"),
            Command(2, 1u, new float[] { 1, 2, 3, 4, 5, 6, 0.5f }),
            Command(3, new float[] { 0, 1, 0, 30, 2, 4, 1 }),
            Command(4, new float[] { 0, -9, 0, 0.2f, 1, 3, 0, 3, 0.5f }),
            Command(5, 0.1f, 1, 0f, new float[] { 1, 2, 3 }),
            Command(6, 0.2f, 2, 0f, 0xFF102030, 1f, 0u),
            Command(7, new float[] { 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12 }))));
        var node = file.Nodes[1];
        Assert.Equal(("n", 0, 1000u, 0.5f, true, true, new EffBirths(100, 50, 4, 2)),
            (node.Name, node.Parent, node.LifeMs, node.LifeSpread, node.MovesWithParent, node.EndsWithParent, node.Births));
        Assert.Equal((EffectRenderKind.Mesh, "a.ddj", "a.bms", "ViewNone", new EffResource(3, 5, 2, 4, 2, 0, 4, 2, 0), new EffTextureSlide(4, 2, 100, true)),
            (node.Render!.Kind, node.Render.Texture, node.Render.MeshPath, node.Render.ViewMode, node.Render.Resource, node.Render.TextureSlide));
        Assert.Equal(new EffPlace(EffForm.Ball, new(1, 2, 3), new(4, 5, 6), 0.5f), node.Place);
        Assert.Equal(new EffStart(new(0, 1, 0), 30, 2, 4, 1), node.Start);
        Assert.Equal(new EffDrift(new(0, -9, 0), 0.2f, 1, new(3, 0, 3), 0.5f), node.Drift);
        // Command 5 holds 0.1, a count of 1, then the key itself: its moment 0 and three numbers.
        Assert.Equal(new EffKey<Vec3>(0, new(1, 2, 3)), Assert.Single(node.Size!.Keys));
        Assert.Equal([new(0, 0xFF102030), new(1, 0)], node.Color!.Keys);
        Assert.Equal(new EffTurn(new(1, 2, 3), new(4, 5, 6), new(7, 8, 9), new(10, 11, 12)), node.Turn);
    }

    /// <summary>
    /// Pairs a piece of the expected message with the bytes that cause it. A parent must stand
    /// before its child, so node 1 may not name node 2 even though that exists. The parents -1 to
    /// 15 make a chain of 17 nodes, one too deep at node 16. Numbers can be finite and still be
    /// refused, as 1e30 is.
    /// </summary>
    public static TheoryData<string, byte[]> Damaged => new()
    {
        { "empty effect file", [1, 2, 3] },
        { "Unexpected signature", Of("QVDVBMS 0100", 0f, 0) },
        { "0 effect nodes", Effect() },
        { "exceeds the", Of("QVDVEFP 0100", 0f, 500_000_000) },
        { "node 0 names node 0", Effect(Node(0)) },
        { "node 1 names node 2", Effect(Node(-1), Node(2), Node(0)) },
        { "node 16 hangs below", Effect([.. Enumerable.Range(-1, 17).Select(parent => Node(parent))]) },
        { "Pull at", Effect(Node(-1, Command(4, float.NaN, new float[8]))) },
        { "Turn at", Effect(Node(-1, Command(7, 1e30f, new float[11]))) },
        { "moments rise", Effect(Node(-1, Command(6, 0f, 2, 0.5f, 0u, 0.4f, 0u))) },
        { "moments rise", Effect(Node(-1, Command(6, 0f, 1, float.NaN, 0u))) },
        { "Unknown looks 9", Effect(Node(-1, Command(1, 9u))) },
        { "longer than the 4 bytes", Effect(Node(-1, Command(7, 0f), Command(7, new float[12]))) },
    };

    [Theory]
    [MemberData(nameof(Damaged))]
    public void DamagedEffectsSayWhat(string message, byte[] file) =>
        Assert.Contains(message, Assert.Throws<FormatException>(() => EffFile.Parse(file)).Message);

    [Fact]
    public void PracticeEffectsFindEverythingTheyNameAndEnd()
    {
        var files = EffectArt.Make();
        foreach (var path in typeof(Names.Effects).GetFields().Select(field => (string)field.GetValue(null)!))
        {
            var file = EffFile.Parse(files[path]);
            // Writing the parsed file again must give the same bytes, so nothing is lost on the
            // way through EffFile.
            Assert.Equal(files[path], EffectFiles.Efp(file));
            foreach (var render in file.Nodes.Select(node => node.Render).OfType<EffectRender>())
            {
                Assert.True(Ddj.IsDdj(files[render.Texture]));
                // Compares two truths: a mesh look needs a mesh with triangles, and another kind
                // must not bring one.
                Assert.Equal(render.Kind == EffectRenderKind.Mesh, render.MeshPath != null && Bms.Parse(files[render.MeshPath]).Indices.Length > 0);
            }

            var running = new EffectSimulation(CompiledEffect.Compile(file), true, 1);
            running.SetRootTransform(Vector3.One, null);
            var most = 0;
            for (var i = 0; i < 200; i++)
            {
                Assert.True(running.Advance(1), path);
                most = Math.Max(most, running.Instances.Length);
            }
            Assert.InRange(most, 2, 150);
            running.Loop = false;
            // All stops at the first false, so a stopped loop has to run out within 300 steps.
            Assert.False(Enumerable.Range(0, 300).All(_ => running.Advance(1)), path);
        }
    }
}
