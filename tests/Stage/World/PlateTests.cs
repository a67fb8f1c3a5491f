using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Tests.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.World;

[Collection("engine")]
public sealed class PlateTests : IDisposable
{
    readonly ModelStage stage = new();
    readonly GameData data = GameData.Load(ClientFiles.Files);

    public PlateTests()
    {
        foreach (var option in new[] { OptionSet.GameIndex.OwnName, OptionSet.GameIndex.OtherName, OptionSet.GameIndex.MonsterName, OptionSet.GameIndex.NpcName, OptionSet.GameIndex.GuildName })
            ZyrOptions.Current[option] = true;
    }

    public void Dispose()
    {
        (ZyrNameplates.Viewer, ZyrNameplates.HiddenOwner, ZyrNameplates.RiddenOwner, ZyrNameplates.SameGuildAsMine) = (null, null, null, null);
        (ZyrNameplates.QuickState, ZyrNameplates.QuickStateLayouts) = (null, null);
        (ZyrNameplates.SelectedUid, ZyrDropItem.ViewKeyHeld) = (0, false);
        ZyrDropItem.PointerOn(null);
        ZyrOptions.Load();
        stage.Dispose();
    }

    [Fact]
    public void OptionsDistanceAndPointerDecideWhatAPlateShows()
    {
        var plate = Plate("Ann", PlateKind.Player, 7);
        (plate.Guild, plate.Stall, plate.Speech) = ("[Reds]", null, "hello <b>you</b>");
        Assert.Equal(["Ann", "[Reds]", "hello <b>you</b>"], Texts());

        // A stall's title takes the place of what its owner says.
        plate.Stall = "[Shop]";
        plate.Changed();
        Assert.Equal(["Ann", "[Reds]", "[Shop]"], Texts());

        // Without others' names only those of the player's guild are left.
        ZyrOptions.Current[OptionSet.GameIndex.OtherName] = false;
        Assert.Equal(["[Reds]", "[Shop]"], Texts());
        ZyrNameplates.SameGuildAsMine = static uid => uid == 7;
        Assert.Equal(["Ann", "[Reds]", "[Shop]"], Texts());

        ZyrNameplates.Viewer = new("player") { Transform = { LocalPosition = new(0, 0, -301) } };
        Assert.Empty(Texts());
        plate.Hovered = true;
        Assert.Equal(3, Texts().Length);
        ZyrNameplates.HiddenOwner = static uid => uid == 7;
        Assert.Empty(Texts());
        ZyrNameplates.HiddenOwner = null;
        stage.Camera.Transform.LocalPosition = new(0, 0, 30);
        Assert.Empty(Texts());
        Assert.Empty(stage.Warnings);
    }

    [Fact]
    public void WhoeverIsNearerHasHisNameOverTheOthers()
    {
        var (ann, ben) = (Plate("Ann", PlateKind.Player, 7), Plate("Ben", PlateKind.Player, 8));
        ann.Transform.LocalPosition = new(0, 0, 20);
        Assert.True(Layer("Ann") < Layer("Ben"));
        ben.Transform.LocalPosition = new(0, 0, 40);
        Assert.True(Layer("Ann") > Layer("Ben"));
        // Side by side they stay as they are.
        ann.Transform.LocalPosition = new(0, 0, 41);
        Assert.True(Layer("Ann") > Layer("Ben"));

        int Layer(string name)
        {
            stage.Frames(6); // The order is looked at four times a second.
            return All().First(part => part.IsActive && part.Get<PcText>()?.Text == name).Parent!.Index;
        }
    }

    [Fact]
    public void ACrowdIsLimitedAndCostsNothingWhileItStands()
    {
        var crowd = Enumerable.Range(1, ZyrNameplates.MostPlates + 1).Select(i => Plate("Man " + i, PlateKind.Player, (uint)i)).ToList();
        stage.Frames(20);
        Assert.Equal(ZyrNameplates.MostDrawn, ZyrNameplates.Drawn);
        var before = GC.GetAllocatedBytesForCurrentThread();
        stage.Frames(50);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 50 * 200);

        // Whoever came too late is seen once the others are gone.
        foreach (var plate in crowd.SkipLast(1))
            plate.Owner.Destroy();
        Assert.Equal(["Man " + crowd.Count], Texts());
    }

    [Fact]
    public void ACountdownShrinksToItsLeftAndEnds()
    {
        var plate = Plate("Ann", PlateKind.Player, 7);
        (plate.BarSeconds, plate.BarStart) = (5, Clock.UnscaledTime);
        stage.Frames(1, 0);
        var bar = All().First(static part => part.Name == "Changing bar" && part.IsActive);
        Assert.Equal(30, ((UiRect)bar.Transform).Size.X, 0.01f);
        stage.Frames(50, 0.05f);
        Assert.InRange(((UiRect)bar.Transform).Size.X, 14, 16.5f);
        stage.Frames(52, 0.05f);
        Assert.Equal((false, 0), (bar.IsActive, plate.BarSeconds));
    }

    [Fact]
    public void GaugesStandOverANameAsFullAsTheyAre()
    {
        Plate("", PlateKind.Player, 7);
        var bar = new QuickStateBar(QuickStateWindow.Full, true, 0.5f, 2);
        (ZyrNameplates.QuickState, ZyrNameplates.QuickStateLayouts) = ((_, _) => bar, InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia));
        Assert.Equal([45, 90], Widths());
        bar = bar with { Window = QuickStateWindow.Half, Hp = float.NaN };
        Assert.Equal([0], Widths());
        bar = bar with { Drawn = false };
        Assert.Empty(Widths());
        Assert.Empty(stage.Warnings);

        // Files without such windows are named once, and nobody has gauges.
        stage.Frames();
        (ZyrNameplates.QuickStateLayouts, bar) = (null, new(QuickStateWindow.Full, true, 1, 1));
        Plate("Ann", PlateKind.Player, 8);
        Plate("Ben", PlateKind.Player, 9);
        stage.Frames(3);
        Assert.Single(stage.Warnings);

        int[] Widths()
        {
            stage.Frames();
            return [.. All().Where(static part => part is { IsActive: true, Name: "GDR_QS_HP" or "GDR_QS_MP" })
                .OrderBy(static part => part.Name).Select(static part => (int)((UiRect)part.Transform).Size.X)];
        }
    }

    [Fact]
    public void ADropWaitsForItsMonsterTellsItsNameAndFades()
    {
        var monster = new SceneObject("monster").Add<ZyrEntity>();
        monster.Init(9, SpawnKind.Monster, "Wolf", null, null);
        var holder = new SceneObject("drop");
        var drop = holder.Add<ZyrDropItem>();
        Assert.True(drop.Build(data.GetObject(Names.Objects.Potion)!, singleSpawn: true));
        var entity = holder.Add<ZyrEntity>();
        entity.Init(10, SpawnKind.Item, "Sword", null, null);
        entity.AddPickCollider();
        drop.SetName("Sword", DropVisuals.BlueNameColor, always: false);
        drop.WaitForDropper(9, uid => uid == 9 ? monster : null);
        ZyrDropItem.PointerOn(entity);
        Assert.Empty(Texts());
        Assert.False(drop.Model!.Owner.IsActive || holder.Get<BoxCollider>()!.Runs);

        monster.Die(fell: true);
        Assert.Equal(["Sword"], Texts());
        Assert.True(drop.Model.Owner.IsActive && holder.Get<BoxCollider>()!.Runs && !drop.HiddenByDropper);
        ZyrDropItem.PointerOn(null);
        Assert.Empty(Texts());
        ZyrDropItem.ViewKeyHeld = true;
        ZyrNameplates.Viewer = monster.Owner;
        Assert.Equal(["Sword"], Texts());
        ZyrDropItem.ViewKeyHeld = false;
        Assert.Empty(Texts());

        drop.Disappear();
        stage.Frames(15);
        Assert.InRange(ZyrModelAlpha.Of(drop.Model), 0.4f, 0.6f);
        stage.Frames(17);
        Assert.True(holder.Gone);
        Assert.Empty(stage.Warnings);
    }

    static ZyrNameplate Plate(string name, PlateKind kind, uint uid) =>
        new SceneObject("head").Add<ZyrNameplate>(plate => (plate.Name, plate.Kind, plate.OwnerUid) = (name, kind, uid));

    /// <summary>What stands on the screen after the next frame, from the bottom up.</summary>
    string[] Texts()
    {
        stage.Frames();
        return [.. All().Select(static part => part.Get<Label>()).OfType<Label>().Where(static text => text.Runs)
            .OrderBy(static text => text.Rect.AnchoredPosition.Y).Select(static text => text.Text)];
    }

    static IEnumerable<SceneObject> All()
    {
        List<Graphic> found = [];
        Scene.Current.Collect(found, inactiveToo: true);
        return found.Select(static graphic => graphic.Owner);
    }
}
