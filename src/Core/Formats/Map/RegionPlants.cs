namespace ZyrMobile.Formats;

/// <summary>The ground plants of one region, made block by block as one comes near.</summary>
public sealed class RegionPlants(MapTerrain terrain, Func<int, TileGrass[]?> grassOf)
{
    static readonly GrassInstance[] None = [];
    static readonly GrassFade[] NoFades = [];

    readonly List<GrassInstance> scratch = [];
    readonly (GrassInstance[] Plants, GrassFade[] Fades, bool Fine)[] blocks =
        Enumerable.Repeat((None, NoFades, false), MapConstants.Blocks).ToArray();

    /// <summary>Makes a block's plants when it has come near; true when it did. A block that went away keeps them until it is back.</summary>
    /// <param name="blockDistanceSquared">In blocks.</param>
    public bool View(int block, long blockDistanceSquared, ref MsvcRand random)
    {
        if ((uint)block >= MapConstants.Blocks)
            return false;
        var near = blockDistanceSquared <= GrassScatter.FineBlockDistanceSquared;
        if (near == blocks[block].Fine)
            return false;
        blocks[block].Fine = near;
        if (!near)
            return false;

        scratch.Clear();
        GrassScatter.Block(terrain, block, grassOf, ref random, scratch, GrassScatter.MaxPerBlock);
        if (scratch.Count == 0)
            blocks[block] = (None, NoFades, true);
        else
        {
            var fades = new GrassFade[scratch.Count];
            Array.Fill(fades, GrassFade.New);
            blocks[block] = ([.. scratch], fades, true);
        }
        return true;
    }

    public bool IsFine(int block) => (uint)block < MapConstants.Blocks && blocks[block].Fine;

    public void Block(int block, out GrassInstance[] plants, out GrassFade[] fades) =>
        (plants, fades) = (uint)block < MapConstants.Blocks ? (blocks[block].Plants, blocks[block].Fades) : (None, NoFades);
}
