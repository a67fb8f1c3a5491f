using ZyrMobile.Engine.Drawing;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Tests.Stage.Game;

// What the player does with mouse and keys.
public sealed partial class WorldPacketTests
{
    [Fact]
    public void ThePointerTellsWhatATapWouldDo()
    {
        MeetWolf();
        Point(See(Wolf).Position + new Vector3(0, 4, 0));
        Assert.True(See(Wolf).Hovered);
        Assert.Equal(HoverCursorRules.Hostile, ZyrCursor.Current!.Hover);
        Point(See(MyId).Position + new Vector3(-40, 0, -20));
        Assert.False(See(Wolf).Hovered);
        Assert.Equal(HoverCursorRules.Arrow, ZyrCursor.Current.Hover);
    }

    [Fact]
    public void AKeyGoesBackToTheTargetBefore()
    {
        ZyrOptions.Current.Keys[(int)KeyAction.RecentTarget] = 'K';
        try
        {
            MeetWolf();
            Take(SpawnRecords.Single(new Creature(Boar, Names.Objects.Boar) { Walk = new(880, 960), Rarity = 0 }));
            WaitForModel(Boar);
            foreach (var beast in new[] { Wolf, Boar })
                Tap(See(beast).Position + new Vector3(0, 4, 0));
            Assert.Equal(Boar, ZyrNameplates.SelectedUid);
            Press(Key.K);
            Assert.Equal(Wolf, ZyrNameplates.SelectedUid);
            Press(Key.K);
            Assert.Equal(Boar, ZyrNameplates.SelectedUid);
        }
        finally
        {
            ZyrOptions.Current.ResetKeys();
        }
    }

    [Fact]
    public void AQuestionComesBackAboveWhatOpenedWhileItWasHidden()
    {
        WaitForEntry();
        var question = ZyrUi.Rect((UiRect)Scene.Current.Find("WorldHud")!.Transform, "Question").Owner;
        question.Add<ZyrEnterKey>();
        PcWindowPlace.Front((UiRect)question.Transform);
        Press(Key.F12);
        Press(Key.I);
        Press(Key.F12);
        Assert.True(Scene.Current.Find("Main popup")!.IsActive && question.Index > Scene.Current.Find("Main popup")!.Index);
    }

    [Fact]
    public void TheHiddenInterfaceComesBackAsItWas()
    {
        WaitForEntry();
        var hud = Scene.Current.Find("WorldHud")!;
        var bag = Scene.Current.Find("Main popup")!;
        Press(Key.I);
        Assert.True(bag.ActiveSelf);
        var before = Shown();
        Press(Key.F12);
        Assert.Empty(Shown());
        Press(Key.F12);
        Assert.Equal(before, Shown());

        // Escape closes the open menu and the bag, and only then opens the window that leads out of the world.
        var menu = hud.GetBelow<ZyrUnderBar.MenuList>(inactiveToo: true)!;
        menu.Toggle();
        Press(Key.Escape);
        Assert.Equal((false, true), (menu.IsOpen, bag.ActiveSelf));
        Press(Key.Escape);
        Assert.True(!bag.ActiveSelf && Scene.Current.Find("System window") == null);
        Press(Key.Escape);
        Assert.True(Scene.Current.Find("System window")!.ActiveSelf);

        // A new message may bring its lines forward in between.
        string[] Shown() => [.. hud.Children.Where(static panel => panel.IsActive).Select(static panel => panel.Name).Order()];
    }

    [Fact]
    public void WhoeverIsServedByAnNpcDoesNothingElse()
    {
        const byte accepted = 1, talk = 2;

        WaitForEntry();
        var begin = See(MyId).Position;
        world.Handle(Locked(NpcProtocol.OpenResponse, accepted, talk));
        Tap(begin + new Vector3(-40, 0, -20));
        stage.Frames(5);
        Assert.Equal(begin, See(MyId).Position);
        world.Handle(Locked(NpcProtocol.CloseResponse, accepted));
        Tap(begin + new Vector3(40, 0, 20));
        stage.Frames(5);
        Assert.NotEqual(begin, See(MyId).Position);
    }

    void MeetWolf()
    {
        Take(SpawnRecords.Single(new Creature(Wolf, Names.Objects.Wolf) { Walk = new(920, 960), Rarity = 0 }));
        WaitForModel(Wolf);
    }

    void WaitForModel(uint id)
    {
        for (var end = Clock.Real + 60; See(id).Model == null && Clock.Real < end;)
            stage.Frames();
        WaitForEntry();
    }

    void WaitForEntry()
    {
        for (var end = Clock.Real + 60; ZyrLoadingScreen.Current != null && Clock.Real < end;)
            stage.Frames();
        stage.Frames(3);
    }

    // The pointer is looked at four times a second.
    void Point(Vector3 place)
    {
        var seen = Cameras.Main!.ToScreen(place);
        EngineHost.Current.Window.Script.MoveMouse(new(seen.X, seen.Y));
        stage.Frames(20);
    }

    void Press(Key key)
    {
        EngineHost.Current.Window.Script.Press(key);
        stage.Frames(2);
    }
}
