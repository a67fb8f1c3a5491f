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
        (ZyrNameplates.Viewer, ZyrNameplates.HiddenOwner, ZyrNameplates.RiddenOwner, ZyrNameplates.SameGuildAsMine, ZyrNameplates.Covers) = (null, null, null, null, null);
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
    public void WhatNeighboursSayIsNotPrintedOverEachOther()
    {
        for (uint i = 0; i < 3; i++)
            Plate("Man " + i, PlateKind.Player, 10 + i).Speech = "A sentence as long as that of the others";
        stage.Frames(2);
        var heights = All().Where(static part => part.IsActive && part.Name == "Speech").Select(HeightOf).Order().ToArray();
        Assert.Equal(3, heights.Length);
        Assert.True(heights[1] - heights[0] >= 20 && heights[2] - heights[1] >= 20);
    }

    [Fact]
    public void WhatSomebodyBehindSaysLeavesNamesReadable()
    {
        Plate("Ann", PlateKind.Player, 7);
        var ben = Plate("Ben", PlateKind.Player, 8);
        ben.Speech = "The wolves were loud last night.";
        for (var lower = 2f; lower < 7; lower += 0.25f)
        {
            ben.Transform.LocalPosition = new(0, -lower, 10);
            stage.Frames(15);
            float[] lines = [.. All().Where(static part => part.IsActive && part.Get<PcText>() is { Text.Length: > 0 }).Select(HeightOf).Order()];
            Assert.Equal(3, lines.Length);
            // Plates stand on whole pixels, of 15 units in so small a picture.
            Assert.True(lines[1] - lines[0] > 10 && lines[2] - lines[1] > 10, $"{lower}: {string.Join(" ", lines)}");
        }
    }

    [Fact]
    public void WhatSomebodySaysIsReadBesideAPieceOfTheScreen()
    {
        Plate("Ann", PlateKind.Player, 7).Speech = "Ask me into your party and I'll come along.";
        stage.Frames(2);
        var box = (UiRect)All().First(static part => part is { IsActive: true, Name: "Speech" }).Transform;
        var before = box.AnchoredPosition.X;
        ZyrNameplates.Covers = area => area.X < ((UiRect)box.Owner.Parent!.Transform).AnchoredPosition.X - area.Width / 2 + 35;
        stage.Frames(40);
        Assert.Equal(before + 40, box.AnchoredPosition.X, 1f);
        // Half a sentence isn't worth reading.
        ZyrNameplates.Covers = static _ => true;
        Assert.Empty(TextsAfter(40));
        ZyrNameplates.Covers = static _ => false;
        stage.Frames(40);
        Assert.Equal(before, box.AnchoredPosition.X, 1f);
    }

    [Fact]
    public void WhatHasNoRoomToBeReadTakesNoneFromOthers()
    {
        const string saysAnn = "Hello!";
        Plate("Ann", PlateKind.Player, 7).Speech = saysAnn;
        Plate("Ben", PlateKind.Player, 8).Speech = "Ask me into your party and I'll come along.";
        stage.Frames(60);
        var before = HeightOfHello();
        // Only a short word finds room.
        ZyrNameplates.Covers = static area => area.Width > 200;
        stage.Frames(120);
        Assert.InRange(before - HeightOfHello(), 10, 60);

        float HeightOfHello() => HeightOf(All().First(static part => part.IsActive && part.Get<PcText>()?.Text == saysAnn));
    }

    [Fact]
    public void WhoseHeadIsAboveTheScreenIsNamedAtItsEdge()
    {
        var giant = new SceneObject("giant");
        giant.Transform.LocalPosition = new(0, 0, 30);
        var plate = new SceneObject("head", giant).Add<ZyrNameplate>(static plate => (plate.Name, plate.Kind, plate.OwnerUid) = ("Giant", PlateKind.Monster, 7));
        plate.Transform.LocalPosition = new(0, 70, 0);
        stage.Frames(20);
        var screen = (UiRect)Scene.Current.First<ZyrNameplates>()!.Transform;
        var name = All().First(static part => part.IsActive && part.Get<PcText>()?.Text == "Giant");
        // Plates stand on whole pixels, of 15 units in so small a picture.
        Assert.InRange(HeightOf(name) + NameplateRules.LineHeight, screen.Size.Y - 15, screen.Size.Y + 8);
        // Nobody wants to read who stands up there.
        giant.Transform.LocalPosition = new(0, 70, 30);
        stage.Frames(20);
        Assert.False(name.IsActive && HeightOf(name) < screen.Size.Y - 15);
    }

    [Fact]
    public void NeighboursNamesStandApart()
    {
        Plate("Man 0", PlateKind.Me, 10);
        for (uint i = 1; i < 3; i++)
            Plate("Man " + i, PlateKind.Player, 10 + i);
        stage.Frames(2);
        var own = Bottom("Man 0");
        stage.Frames(60);
        float[] bottoms = [Bottom("Man 0"), Bottom("Man 1"), Bottom("Man 2")];
        Assert.Equal(own, bottoms[0]);
        Array.Sort(bottoms);
        Assert.True(bottoms[1] - bottoms[0] >= 20 && bottoms[2] - bottoms[1] >= 20, string.Join(" ", bottoms));

        float Bottom(string name) => HeightOf(All().First(part => part.IsActive && part.Get<PcText>()?.Text == name));
    }

    [Fact]
    public void InACrowdStrangersGiveWayAndWhoIsPointedAtIsNamed()
    {
        List<ZyrNameplate> strangers = [.. Enumerable.Range(0, 12).Select(static i => Plate("Stranger " + i, PlateKind.Player, 20 + (uint)i))];
        strangers.ForEach(static plate => plate.Guild = "[Reds]");
        Plate("Friend", PlateKind.Player, 12).TopMarkPartyMember = true;
        Plate("Target", PlateKind.Player, 11);
        Plate("Me", PlateKind.Me, 10).Guild = "[Larks]";
        ZyrNameplates.SelectedUid = 11;
        stage.Frames(60);
        var lines = Lines();
        Assert.Equal(["Me", "[Larks]", "Target", "Friend"], lines.Take(4).Select(static line => line.Text));
        Assert.All(lines.Zip(lines.Skip(1)), static pair => Assert.True(pair.Second.Height - pair.First.Height >= 20));

        var hidden = strangers.Find(plate => !lines.Exists(line => line.Text == plate.Name))!;
        hidden.Hovered = true;
        hidden.Changed();
        stage.Frames(60);
        Assert.Contains(Lines(), line => line.Text == hidden.Name);

        static List<(float Height, string Text)> Lines() => [.. All().Where(static part => part.IsActive && part.Get<PcText>() is { Text.Length: > 0 })
            .Select(static part => (HeightOf(part), part.Get<PcText>()!.Text)).Order()];
    }

    [Fact]
    public void ThePlayersMarkLeavesHisTargetsNameReadable()
    {
        var ann = Plate("Ann", PlateKind.Me, 10);
        (ann.Guild, ann.TopMark) = ("[Larks]", @"icon\etc\mark_fortress2.ddj");
        ZyrNameplates.QuickState = static (uid, _) => new(uid == 10 ? QuickStateWindow.Full : QuickStateWindow.None, true, 1, 1);
        ZyrNameplates.QuickStateLayouts = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia);
        Plate("Tower", PlateKind.Monster, 11);
        ZyrNameplates.SelectedUid = 11;
        stage.Frames(60);
        var mark = All().Single(static part => part is { IsActive: true, Name: "Fortress mark" });
        var name = All().First(static part => part.IsActive && part.Get<PcText>()?.Text == "Tower");
        // Plates stand on whole pixels, of 15 units in so small a picture.
        Assert.True(HeightOf(name) > HeightOf(mark) + NameplateRules.MarkSize - 15, $"{HeightOf(name)} {HeightOf(mark)}");
    }

    [Fact]
    public void ASignStaysAboveANameThatGaveWay()
    {
        var smith = new SceneObject("smith").Add<ZyrEntity>(static one => one.RefObjId = Names.Objects.ManEast);
        smith.Init(11, SpawnKind.Npc, "Smith", "Smith", ZyrActors.BuildCharacter(data, Names.Objects.ManEast));
        ZyrQuestLetter.Apply(smith, show: true, kind: 4, data);
        stage.Frames(20);
        var (sign, name) = (smith.Owner.Find("quest letter")!.Transform, smith.Plate!);
        var (usual, place) = (sign.LocalPosition.Y, name.Owner.Transform.Position);
        Plate("Me", PlateKind.Me, 10).Transform.LocalPosition = place;
        stage.Frames(60);
        Assert.True(name.Raised > 0);
        Assert.Equal(usual + name.Raised, sign.LocalPosition.Y, 0.5f);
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
    public void NamesStayWhileManyOthersAreOutOfSight()
    {
        var man = new SceneObject("man").Add<ZyrEntity>(static one => one.RefObjId = Names.Objects.ManEast);
        man.Init(1, SpawnKind.Player, "Man", "Man", ZyrActors.BuildCharacter(data, Names.Objects.ManEast));
        man.Teleport(new(0, 0, -1000));
        man.MoveTo(new(0, 0, -5000));
        stage.Frames(3);
        const int many = ZyrNameplates.MostDrawn - 10;
        for (uint i = 0; i < many; i++)
        {
            var aside = Plate("Aside", PlateKind.Player, 100 + i);
            (aside.SeenWith, aside.Transform.LocalPosition) = (man.Plate!.SeenWith, new(400, 0, 100));
        }
        for (uint i = 0; i < many; i++)
            Plate("Ahead", PlateKind.Player, 1000 + i);
        stage.Frames(8);
        Assert.True(man.Plate!.SeenWith!.Sleeps);
        for (var i = 0; i < 5; i++)
        {
            stage.Frames();
            Assert.Equal((ZyrNameplates.MostDrawn, "Ahead"), (ZyrNameplates.Drawn, Texts()[0]));
        }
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

    /// <summary>In units, of a line of a plate.</summary>
    static float HeightOf(SceneObject line) => ((UiRect)line.Transform).AnchoredPosition.Y + ((UiRect)line.Parent!.Transform).AnchoredPosition.Y;

    /// <summary>What stands on the screen after the next frame, from the bottom up.</summary>
    string[] Texts()
    {
        stage.Frames();
        return [.. All().Select(static part => part.Get<Label>()).OfType<Label>().Where(static text => text.Runs)
            .OrderBy(static text => text.Rect.AnchoredPosition.Y).Select(static text => text.Text)];
    }

    string[] TextsAfter(int frames)
    {
        stage.Frames(frames);
        return Texts();
    }

    static IEnumerable<SceneObject> All()
    {
        List<Graphic> found = [];
        Scene.Current.Collect(found, inactiveToo: true);
        return found.Select(static graphic => graphic.Owner);
    }
}
