/*
 * Tries the controls that lie over the world one after another, and checks each by what it
 * changes: the selection, a window, the look of a button or a flag in the game. Go needs a wolf
 * chosen before PressSkill, which compares pictures of a skill button before and during a press.
 * The second half drags things from the bag to quick places, restarts by way of the title and the
 * login, and drinks again to prove that the places were kept.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class HudJourney : Journey
{
    public override string Name => "hud";
    public override string Shows => "each control over the world does its work; potions and a sword dragged to quick places are there again after a restart";

    public override string Servers => "Wolves=2";

    /// <summary>
    /// Fetched anew at each use. That matters after the restart, where the bag has to be the one of
    /// the world entered last.
    /// </summary>
    static Inventory Bag => WorldSteps.World!.Services.Inventory!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Tap("GDR_PMI_PICTURE");
        await player.Until(static () => ZyrNameplates.SelectedUid == VillageSteps.Me.UniqueId, "his face chooses himself");
        await player.Tap("GDR_PMI_BTN_CINFO");
        await player.See("GDR_PMI_STATS");
        await player.Picture("figures");
        await player.Tap("GDR_PMI_BTN_CINFO");
        await player.Miss("GDR_PMI_STATS");
        await player.Tap("SwitchTarget");
        // Whatever is chosen now need not be a certain wolf; it just must not be himself, whom the
        // tap on his face chose above.
        await player.Until(static () => ZyrNameplates.SelectedUid != VillageSteps.Me.UniqueId, "the large button chooses a wolf");
        await PressSkill(player);
        await player.SeeChange("SkillPage", () => player.Tap("SkillPage"), "there is another page of skills", 0.02f);
        await player.SeeChange("HideObject", () => player.Tap("HideObject"), "the button shows that others are hidden", 0.02f);
        await player.Until(static () => ZyrCharacterSightFeature.HideObjectOn, "others are hidden");
        await player.Picture("hidden");
        await player.Tap("HideObject");
        await player.Until(static () => !ZyrCharacterSightFeature.HideObjectOn, "others are shown again");
        await player.Tap("Menu");
        await player.Picture("menu");
        await player.Tap("Menu");

        await player.Tap("Bag");
        await player.See("Main popup");
        await player.Pause(1);
        await player.Drag("Slot 13", "Item1");
        await player.Drag("GDR_EQUIP_SLOT_106", "Set2");
        await player.Picture("dragged");
        await player.Tap("Bag");
        await player.Miss("Main popup");
        // The number to count down from, read before the first drink. With 20 potions, 19 must be
        // left after the first tap and 18 after the one that follows the restart, so slot 13 must
        // hold at least three: an emptied slot may give null.
        var held = Bag.Get(13)!.Stack;
        await player.Tap("Item1");
        await player.Until(() => Bag.Get(13)!.Stack == held - 1, "he drinks one from its quick place");
        await player.Picture("quick");

        await player.Press(Key.Escape);
        await player.Tap("GDR_SYSTEM_BTN_RESTART");
        await player.SeeTitle();
        await player.LogInAgain();
        await player.SeeCharacters();
        await player.EnterVillage();
        await player.Picture("again");
        await player.Tap("Item1");
        await player.Until(() => Bag.Get(13)!.Stack == held - 2, "the potions are still there");
    }

    /// <summary>Around what he presses it glows; what lies there is still to be seen.</summary>
    static async Task PressSkill(Player player)
    {
        var whole = (await player.See("Skill5")).ScreenArea;
        // Cuts a quarter off each side. A button from 100 to 180 leaves 120 to 160, half the width
        // and half the height, where the icon lies clear of the glow.
        var middle = Area.Between(Vector2.Lerp(whole.Min, whole.Max, 0.25f), Vector2.Lerp(whole.Min, whole.Max, 0.75f));
        var (before, icon) = (await player.Look(whole, withWorld: false), await player.Look(middle, withWorld: false));
        // The button is held down by hand instead of tapped, since the look has to be taken while
        // it is pressed. Two frames then pass so that the glow can be drawn.
        player.Host.Window.Script.MouseButton(whole.Center, down: true);
        await player.Frames(2);
        var (edge, inside) = ((await player.Look(whole, withWorld: false)).ChangeFrom(before), (await player.Look(middle, withWorld: false)).ChangeFrom(icon));
        await player.Picture("pressed");
        player.Host.Window.Script.MouseButton(whole.Center, down: false);
        // The whole button must change by at least a tenth and its middle by no more than that:
        // 15% and 4% pass, 15% and 12% throw. The mouse is let go before this check, so a failure
        // does not leave it pressed.
        if (edge < 0.1f || inside > 0.1f)
            throw new InvalidOperationException($"Of a pressed skill {edge:P0} looks different, and of its middle {inside:P0}");
        player.Say("it glows around a pressed skill");
    }
}
