using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Tests.Stage.Game;

public sealed class LandTableTests
{
    [Fact]
    public void ThePracticeWorldShipsTheTableOfItsOwnLand()
    {
        var home = Directory.CreateTempSubdirectory("kestrava-lands-").FullName;
        try
        {
            PracticeFolder.Make(home);
            using var files = GameFileSystem.Open(home);
            var made = NavLandmass.Build(files, new NavPlanFiles(files).MeshOf, NavMeshRegion.List(files), 4, null).Write();
            var current = Path.Combine(AppContext.BaseDirectory, "landmass");
            File.WriteAllBytes(current, made);
            Assert.True(LandTable.Shipped?.Write().AsSpan().SequenceEqual(made), $"The practice land has changed: copy {current} to practice/World/Resources/AutoPath.");
        }
        finally
        {
            Directory.Delete(home, recursive: true);
        }
    }
}
