using ZyrMobile.Tests.Stage.Hud;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>The player's pets in the HUD.</summary>
[Collection("engine")]
public sealed class CosHudTests
{
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1680, 720)]
    [InlineData(960, 720)]
    public void PetsAreChosenAndOrderedWithoutAWindow(int width, int height)
    {
        using var stage = new HudStage(width, height);
        stage.Hud.UseCombatPanel(ZyrUnderBar.Build((UiRect)stage.Hud.Root.Transform, static _ => null, ZyrHud.Scale));
        var sent = new List<ushort>();
        var world = new WorldServices
        {
            Data = GameData.Load(ClientFiles.Files), HudRoot = (UiRect)stage.Hud.Root.Transform, HudScale = ZyrHud.Scale, Ui = ZyrHud.SharedRegistry,
            TopRowLeftSource = () => stage.Hud.TopRowLeft, TopRowTopSource = () => stage.Hud.TopRowTop, TopRowBottomSource = () => stage.Hud.TopRowBottom,
            SendPacket = packet => sent.Add(packet.Opcode),
        };
        var pets = new ZyrCosFeature();
        pets.Attach(world, new());
        pets.Roster.Add(new() { UniqueId = 7, Kind = CosKind.Horse });
        pets.Roster.Add(new() { UniqueId = 8, Kind = CosKind.AttackPet, Name = "Fang" });
        Frame();

        UiRect[] shown = [Find("COS status 7"), Find("COS status 8"), Find("COS command"), Bar("Fold")];
        foreach (var part in shown)
            foreach (var other in new[] { stage.Hud.Minimap!.Root, stage.Hud.Target!.Root, (UiRect)stage.Hud.Root.Children.Last(static one => one.Name == "Bag").Transform, Find("Menu") })
                Assert.False(Overlap(part.ScreenArea, other.ScreenArea), $"{part.Owner.Name} covers {other.Owner.Name}");
        Assert.True(Find("PetMiniInfo").Owner.IsActive);

        // Many stand in rows, so that the target's window stays free. In an arena only horses and carts show.
        for (uint more = 20; more < 26; more++)
            pets.Roster.Add(new() { UniqueId = more, Kind = CosKind.PickPet });
        Frame();
        var portraits = pets.Roster.All.Select(pet => Find($"COS status {pet.UniqueId}").ScreenArea).ToArray();
        for (var i = 0; i < portraits.Length; i++)
            Assert.False(Overlap(portraits[i], stage.Hud.Target!.Root.ScreenArea) || portraits[..i].Any(other => Overlap(portraits[i], other)), $"portrait {i}");
        world.OnArenaMap = true;
        Frame();
        Assert.Equal((true, false, false, false), (Find("COS status 7").Owner.IsActive, Find("COS status 25").Owner.IsActive, Find("COS command").Owner.IsActive, Find("PetMiniInfo").Owner.IsActive));
        world.OnArenaMap = false;
        for (uint more = 20; more < 26; more++)
            pets.Roster.Remove(more);
        Frame();

        stage.Tap(Find("COS status 7"));
        Frame();
        Assert.Equal(7u, pets.Roster.SelectedUid);
        stage.Tap((UiRect)Find("Pet Ride").Owner.Find("Icon")!.Transform);
        Assert.Equal([CosProtocol.RideRequest], sent);

        // A steady frame needs no memory; what changes by itself meanwhile may need some.
        Assert.Equal(0, Enumerable.Range(0, 5).Min(_ =>
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            pets.Tick(0);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }));

        // What is folded away stays so.
        stage.Tap(Bar("Fold"));
        for (var i = 0; i < 20; i++)
            Frame();
        Assert.False(Bar("Slots").Owner.IsActive);
        pets.Detach();
        pets.Attach(world, new());
        pets.Roster.Add(new() { UniqueId = 7, Kind = CosKind.Horse });
        Frame();
        Assert.False(Bar("Slots").Owner.IsActive);

        // The orders come under the mouse that folds them out: the second half of a double click gives none.
        var tab = Bar("Fold").ScreenArea.Center;
        sent.Clear();
        stage.Drag(tab);
        for (var i = 0; i < 20; i++)
            Frame();
        stage.Drag(tab);
        Assert.Empty(sent);
        pets.Detach();

        UiRect Find(string name) => (UiRect)stage.Hud.Root.Find(name)!.Transform;

        UiRect Bar(string name) => (UiRect)Find("COS command").Owner.Find(name)!.Transform;

        void Frame()
        {
            pets.Tick(0);
            stage.Frames();
        }
    }

    static bool Overlap(Area a, Area b) => a.Left < b.Right - 1 && b.Left < a.Right - 1 && a.Bottom < b.Top - 1 && b.Bottom < a.Top - 1;
}
