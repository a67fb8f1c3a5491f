using System.Numerics;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class PracticeArtTests
{
    static readonly IReadOnlyDictionary<string, byte[]> Files = ArtWriter.Make();

    [Fact]
    public void ModelsFindEverythingTheyName()
    {
        var named = typeof(Names.Models).GetFields().SelectMany(static field => field.GetValue(null) switch
        {
            string path => [path],
            IEnumerable<string> paths => paths,
            // Uniforms are one for a man and one for a woman.
            IEnumerable<(int Side, string Man, string Woman)> pairs => pairs.SelectMany(static pair => new[] { pair.Man, pair.Woman }),
            var other => throw new InvalidDataException($"{field.Name}: {other}"),
        });
        Assert.All(named, path => Assert.Contains(path, Files.Keys));
        foreach (var path in Files.Keys.Where(path => path.EndsWith(".bsr")))
        {
            var model = Bsr.Parse(Files[path]);
            if (model.SkeletonPath != null)
                Assert.NotEmpty(Bsk.Parse(Files[model.SkeletonPath]));
            var materials = model.MaterialSets.Count == 0 ? [] : Bmt.Parse(Files[model.MaterialSets[0].Path]);
            Assert.All(model.Meshes, mesh =>
            {
                var material = materials.Find(each => each.Name == Bms.Parse(Files[mesh.Path]).Material);
                Assert.NotNull(material);
                var folder = model.MaterialSets[0].Path[..(model.MaterialSets[0].Path.LastIndexOf('\\') + 1)];
                if (material.DiffuseMapPath != null)
                    Assert.NotNull(Ddj.Decode(Files[material.IsAbsolutePath ? material.DiffuseMapPath : folder + material.DiffuseMapPath]));
            });
            Assert.All(model.AnimationGroups.SelectMany(group => group.Entries), entry =>
            {
                var clip = Ban.Parse(Files[model.Animations[(int)entry.FileIndex]]);
                Assert.True(clip.PcLoads && clip.KeyframeTimes[^1] >= clip.DurationMs, clip.Name);
            });
            if (model.CollisionPath != null)
                Assert.NotNull(Bms.Parse(Files[model.CollisionPath]).Nav);
        }
    }

    [Theory]
    [InlineData(Names.Models.Man, 18)]
    [InlineData(Names.Models.Woman, 17.2f)]
    public void PeopleKeepTheirFeetOnTheGround(string path, float height)
    {
        var model = Bsr.Parse(Files[path]);
        Assert.InRange(model.BoundingBox![4], height - 0.6f, height + 0.6f);
        var bones = Bsk.Parse(Files[model.SkeletonPath!]);
        var pose = new AniPose([.. bones.Select(bone => bone.Name)]);
        Vector3 Toe(string name)
        {
            var place = Vector3.Zero;
            for (var i = bones.FindIndex(bone => bone.Name == name); i >= 0; i = bones.FindIndex(bone => bone.Name == bones[i].ParentName))
                place = pose.Position(i) + Vector3.Transform(place, pose.Rotation(i));
            return place;
        }

        foreach (var (motion, speed) in new[] { (Names.Motions.Walk, 16f), (Names.Motions.Run, 50f) })
        {
            var entry = model.AnimationGroups[0].Entries.First(each => each.Type == motion);
            var clip = Ban.Parse(Files[model.Animations[(int)entry.FileIndex]]);
            var mixer = new AniMixer();
            mixer.PlayAlone(clip, true, clip.DurationMs * 0.1f);
            pose.Mix(mixer);
            // The left foot stands early in the round: it goes back as fast as the world moves the walker on.
            var before = Toe(Names.Bones.LeftToe);
            mixer.Update(40);
            pose.Mix(mixer);
            var after = Toe(Names.Bones.LeftToe);
            Assert.InRange(after.Y, 0.1f, 0.6f);
            Assert.InRange((after.Z - before.Z) / 0.04f / speed, 0.8f, 1.2f);
        }
    }
}
