using ZyrMobile.Engine.Drawing;
using ZyrMobile.Practice.Land;
using ZyrMobile.Tests.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.World;

[Collection("engine")]
public sealed class DungeonTests : IDisposable
{
    const int Ruin = 0x8002;
    // The upper vault is 80 above the lower one, which lies behind it.
    static readonly Vector3 Upper = new(0, 80, 0), Lower = new(0, 0, 380);

    readonly ModelStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void RoomsShowFromWhereTheyAreSeenWithAllThatIsInThem()
    {
        var dungeon = ZyrDungeon.Load(Names.Regions.Cellar);
        Assert.Same(dungeon, ZyrDungeon.For(Names.Regions.Cellar));
        Assert.Equal(("cellar", 2), (dungeon.MinimapFolder, dungeon.Rooms));
        dungeon.PumpRooms(now: true);
        Assert.False(dungeon.CollisionPending);

        for (var until = Clock.Real + 60; dungeon.ObjectsPlaced == 0 || dungeon.ObjectsPending > 0 && Clock.Real < until; Thread.Sleep(1))
            Assert.Equal(Names.Cellar.Upper, dungeon.UpdateView(Upper)!.Name);
        var things = Cellar.Dungeon.Blocks.Sum(static room => room.Entries.Count);
        Assert.Equal((2, things), (dungeon.DrawnCount, dungeon.ObjectsPlaced));
        Assert.Equal(Names.Cellar.Lower, dungeon.UpdateView(Lower)!.Name);
        Assert.Equal(1, dungeon.CurrentBlock);

        // The lantern on the right, in the place where it hangs.
        Assert.True(dungeon.LightAt(Lower + new Vector3(30, 0, 0), out _, out var lamp, out var ambient));
        Assert.Equal((Lower + Cellar.Lanterns[1], Cellar.Dungeon.Blocks[1].AmbientColor), (lamp, ambient));

        dungeon.Destroy();
        Assert.Equal((null, null, 0f), (ZyrDungeon.Current, ZyrNavigation.World.Dungeon, Shader.Globals.GetFloat("_ZyrFogExp2", -1)));
        Assert.Empty(stage.Warnings);
    }

    [Fact]
    public void WhatIsMissingLeavesOneLineAndNoWalls()
    {
        var ruin = DofFile.Parse(MapFiles.Dungeon(Cellar.Dungeon), Names.Regions.Cellar);
        ruin.Blocks[1].Path = ruin.Blocks[0].Entries[0].Path = "res\\nowhere.bsr";
        ModelStage.Write("dungeon\\ruin.dof", MapFiles.Dungeon(ruin));
        ModelStage.Write("Dungeon\\dungeoninfo.txt", "1\t1\t\"dungeon\\cellar.dof\"\n1\t2\t\"dungeon\\ruin.dof\"\n"u8.ToArray());
        ClientFiles.Reload();

        var dungeon = ZyrDungeon.Load(Ruin);
        dungeon.PumpRooms(now: true);
        for (var until = Clock.Real + 60; (dungeon.ObjectsPlaced == 0 || dungeon.ObjectsPending > 0) && Clock.Real < until; Thread.Sleep(1))
            dungeon.UpdateView(Lower);
        Assert.Equal(2, dungeon.Rooms);
        Assert.Equal(2, stage.Warnings.Count(static line => line.Contains("nowhere.bsr")));
        Assert.False(Physics.Cast(new(Lower + new Vector3(0, 20, 0), Vector3.UnitZ), 500, 1u << ZyrNavObject.BlockerLayer, out _, backFaces: true));
        dungeon.Destroy();

        Assert.Throws<InvalidOperationException>(() => ZyrDungeon.Load(0x8003));
    }
}
