/*
 * Checks the plants on the ground, from their scattering to their fading. GrassScatter.Block adds
 * plants to a list, RegionPlants makes them for a block as the camera comes near, and GrassFade
 * holds the visibility of one plant. The random generator is passed by reference, so each
 * scattering moves it on for the next.
 */
namespace ZyrMobile.Tests.Core.Formats;

public sealed class GrassTests
{
    [Fact]
    public void PlantsGrowWhereTheirTileIsAndStopAtTheMost()
    {
        var random = new MsvcRand(0);
        Assert.Equal([38, 7719, 21238], new[] { random.Next(), random.Next(), random.Next() });

        // Block 8 begins at cell (32, 16); two of its cells carry tile 5.
        var terrain = new MapTerrain();
        Array.Fill(terrain.Heights, 50);
        terrain.TextureIds[16 * 97 + 33] = terrain.TextureIds[31 * 97 + 47] = 5;
        // Object 1 has a chance of 0 and object 2 of 100, so both cells must give object 2.
        TileGrass[]? GrassOf(int tile) => tile == 5 ? [new(1, 0), new(2, 100)] : null;
        var plants = new List<GrassInstance>();
        GrassScatter.Block(terrain, 8, GrassOf, ref random, plants, 4096);
        Assert.Equal([(2, 33, 16), (2, 47, 31)], plants.Select(p => (p.ObjectId, (int)(p.X / 20), (int)(p.Z / 20))));
        Assert.All(plants, p => Assert.Equal((50f, 0.6f, (byte)8), (p.Y, p.Ambient, p.Block)));

        // The list still holds two plants, so the limit of 3 counts them and leaves room for one.
        GrassScatter.Block(terrain, 8, GrassOf, ref random, plants, 3);
        Assert.Equal(3, plants.Count);
    }

    [Fact]
    public void ABlockMakesItsPlantsWhenItComesNear()
    {
        var random = new MsvcRand(1);
        var plants = new RegionPlants(new MapTerrain(), _ => [new(1, 50)]);
        Assert.False(plants.View(0, 17, ref random));
        Assert.True(plants.View(0, 16, ref random));
        Assert.False(plants.View(0, 0, ref random));
        plants.Block(0, out var first, out var fades);
        Assert.InRange(first.Length, 80, 180);
        Assert.Equal(first.Length, fades.Length);

        // At 20 the block loses its plants; coming back makes new ones from later random numbers.
        Assert.False(plants.View(0, 20, ref random));
        Assert.True(plants.View(0, 9, ref random));
        plants.Block(0, out var second, out _);
        Assert.NotEqual(first, second);
    }

    [Fact]
    public void PlantsFadeAtTheEdgeOfSight()
    {
        const float near = 300 * 300, edge = 450 * 450, beyond = 500 * 500;
        var fade = GrassFade.New;
        fade.Advance(near, 0.01f, 1);
        Assert.Equal((GrassFade.Shown, 255), (fade.State, fade.DrawnAlpha));
        fade.Advance(beyond, 0.1f, 2);
        // The call before only changed the state. This one takes 0.25 × 2 of 255 away, which
        // leaves 127.
        fade.Advance(beyond, 0.25f, 3);
        Assert.Equal((GrassFade.FadingOut, 127), (fade.State, fade.DrawnAlpha));
        fade.Advance(edge, 0.1f, 4);
        fade.Advance(edge, 0.125f, 5);
        Assert.Equal((GrassFade.FadingIn, 191), (fade.State, fade.DrawnAlpha));
        // After a jump from 5 to 56 in the last argument the plant is hidden at once, without
        // fading.
        fade.Advance(beyond, 0.1f, 56);
        Assert.Equal((GrassFade.Hidden, 0), (fade.State, fade.DrawnAlpha));
    }
}
