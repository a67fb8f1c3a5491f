/*
 * Runs whole stays in the world through the running game: choose a character, wait until the world
 * is ready, leave by the system menu or end the host, then look at what is left. GameStage.Until
 * makes each step wait for the one before, since entering and leaving take their time. Two tests
 * enter again to compare a later stay with an earlier one; the third reads the accounts file after
 * the stage has been disposed.
 */
using ZyrMobile.Stage.Game.Macro;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>The stay in the world, from the first step to the last.</summary>
[Collection("engine")]
public sealed class WorldTests
{
    [Fact]
    public void TheWorldComesAndGoesWithoutATrace()
    {
        using var stage = new GameStage("LeaveSeconds=1");
        var objects = 0;
        for (var stay = 1; stay <= 3; stay++)
        {
            stage.Characters().StartRequested!(Names.Account.Man);
            var world = stage.Until(() => stage.Game.World is { IsReady: true } ready ? ready : null);
            stage.Until(() => ZyrLoadingScreen.Current == null);
            Leave(stage);
            stage.Until(() => world.Gone);
            stage.Title();
            // The first stay only sets the measure, so its own comparison holds by itself; stays 2
            // and 3 must come back to the same number of scene roots.
            if (stay == 1)
                objects = Count();
            Assert.Equal(objects, Count());
        }
    }

    [Fact]
    public void AQuickPlaceIsThereAgainAtTheNextStay()
    {
        // Item places start at key 100, so the drop below goes to 101, which the panel shows as
        // "Item1".
        const byte potion = 0, place = 1, itemPlaces = 100;
        using var stage = new GameStage("LeaveSeconds=1", prepare: static folder => new PracticeFolder(folder).Write("Media", @"icon\item\vale\potion.ddj", KitStage.Picture(32, 32)));
        var select = stage.Characters();
        var panel = Enter();
        Assert.False(Shows(panel));
        Assert.True(panel.Drop(itemPlaces + place, HotkeyProtocol.KindInventory, potion));
        Assert.True(Shows(panel));
        var world = stage.Game.World!;
        stage.Until(() => ZyrLoadingScreen.Current == null);
        Leave(stage);
        stage.Until(() => world.Gone);
        // Enter captures the variable, not its value, so this assignment makes it start from the
        // new character screen.
        select = stage.Characters();
        Assert.True(Shows(Enter()));

        CombatPanel Enter()
        {
            select.StartRequested!(Names.Account.Man);
            stage.Until(() => stage.Game.World is { IsReady: true });
            return (CombatPanel)Scene.Current.First<IconDrag>()!.Target!;
        }

        static bool Shows(CombatPanel panel) => panel.Root.Owner.Find($"Item{place}")!.Find("Icon")!.Get<Picture>()!.IsEnabled;
    }

    [Fact]
    public void WhatChangedRightBeforeTheWindowClosesIsKept()
    {
        var folder = Directory.CreateTempSubdirectory("kestrava-accounts-").FullName;
        using (var stage = new GameStage("Bot"))
        {
            stage.Servers.Remember(Path.Combine(folder, "accounts"), goOn: false);
            stage.Characters().StartRequested!(Names.Account.Man);
            var bot = stage.Until(() => stage.Game.World is { IsReady: true } world ? world.Feature<ZyrMacroFeature>() : null);
            // Saving starts only once the store is ready; then each config type gets a mark of its
            // own, so one type overwriting another would show in the file.
            stage.Until(() => bot.Store.Ready);
            foreach (var type in Enum.GetValues<MacroConfigType>())
                Assert.True(bot.Save(type, $$"""{"mark":"last {{type}}"}"""));
            stage.Host.End();
            // The file is read only after the agent has lost its last client and the stage is
            // disposed.
            stage.Until(() => stage.Servers.Agent.Clients.Count == 0);
        }
        var kept = File.ReadAllText(Path.Combine(folder, "accounts"));
        Assert.All(Enum.GetValues<MacroConfigType>(), type => Assert.Contains($"last {type}", kept, StringComparison.Ordinal));
        Directory.Delete(folder, recursive: true);
    }

    static void Leave(GameStage stage)
    {
        // Escape brings up the system menu, and the restart button is clicked only once it is
        // found active.
        stage.Host.Window.Script.Press(Key.Escape);
        stage.Until(() => Scene.Current.Find("GDR_SYSTEM_BTN_RESTART") is { IsActive: true } restart ? restart : null).Get<Button>()!.Click();
    }

    static int Count() => Scene.Current.Roots.Count;
}
