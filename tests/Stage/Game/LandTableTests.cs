using ZyrMobile.IO;

namespace ZyrMobile.Tests.Stage.Game;

public sealed class LandTableTests
{
    [Fact]
    public void IsMadeOfThePlayersOwnFilesAndKeptUntilTheyChange()
    {
        var home = Directory.CreateTempSubdirectory("kestrava-lands-").FullName;
        try
        {
            var game = Path.Combine(home, "game");
            PracticeFolder.Make(game);
            foreach (var region in Directory.GetFiles(Path.Combine(game, "Data", "navmesh"), "*.nvm").Skip(2))
                File.Delete(region);
            using var files = GameFileSystem.Open(game);
            var made = LandTable.ReadOrBuild(files, home)!;
            Assert.Equal(NavMeshRegion.List(files).Count, made.RegionCount);
            Assert.Equal(made.RegionCount, LandTable.ReadOrBuild(files, Path.Combine(home, "nowhere to keep it"))!.RegionCount);
            var kept = Assert.Single(Directory.GetFiles(home, "lands-*"));

            File.WriteAllBytes(kept, NavLandmass.Build(files, static _ => null, [], 1, null).Write());
            Assert.Equal(0, LandTable.ReadOrBuild(files, home)!.RegionCount);
            File.WriteAllText(kept, "ZYRLAND1 damaged");
            Assert.Equal(made.RegionCount, LandTable.ReadOrBuild(files, home)!.RegionCount);

            File.Delete(Directory.GetFiles(Path.Combine(game, "Data", "navmesh"), "*.nvm")[0]);
            Assert.Equal(made.RegionCount - 1, LandTable.ReadOrBuild(files, home)!.RegionCount);
            Assert.NotEqual(kept, Assert.Single(Directory.GetFiles(home, "lands-*")));
        }
        finally
        {
            Directory.Delete(home, recursive: true);
        }
    }
}
