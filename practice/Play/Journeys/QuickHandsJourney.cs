/*
 * Repeats the same quick input at four frame rates and throws as soon as one outcome differs from
 * what is expected. It goes from the login fields to the village, where bag, boots, camera and
 * chat are tried, and then to the smith's shop for buying and selling; a last part checks whom a
 * whisper reaches. QuickHands makes the timed input, Player finds things on the screen, and Check
 * compares the result with the state of the game. The rounds share one session, so each must leave
 * the windows as the next one expects them.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class QuickHandsJourney : Journey
{
    /// <summary>
    /// At 4 frames a second one frame lasts 250 ms, so two clicks 100 ms apart can fall into the
    /// same one; at 240 it lasts about 4 ms and they lie some 24 frames apart.
    /// </summary>
    static readonly int[] frameRates = [4, 20, 60, 240];

    public override string Name => "quick-hands";
    public override string Shows => "clicks, drags and types as quick people do, on computers from 4 to 240 frames a second, and each time the same happens";

    public override string Servers => "Seller";

    static ZyrCameraRig Rig => Scene.Current.First<ZyrCameraRig>()!;

    public override async Task Go(Player player)
    {
        await player.ToLogin();
        player.Hurry();
        foreach (var rate in frameRates)
            await LogIn(player, rate);
        // The rounds above just fill the fields. What the last one typed is sent here.
        await player.Press(Key.Enter);
        await player.SeeCharacters();
        await player.EnterVillage();
        foreach (var rate in frameRates)
        {
            player.Say($"{rate} frames a second");
            var hands = new QuickHands(player, rate);
            await CloseBag(player, hands);
            await Undress(player, hands);
            await Look(hands);
            // The rate makes the line different in each round, so an older line in the chat can't
            // be taken for the new one.
            await Talk(player, hands, $"ask {rate} s");
        }
        // The shop is opened once and stays open for all rates, so neither Buy nor Sell may close
        // it.
        await player.SpeakTo(Names.Objects.Smith);
        await player.Tap("Trade at the smithy");
        await player.Tap("Supplies");
        foreach (var rate in frameRates)
        {
            player.Say($"{rate} frames a second");
            var hands = new QuickHands(player, rate);
            await Buy(player, hands, rate);
            await Sell(player, hands);
        }
        await Answer(player);
    }

    static async Task LogIn(Player player, int rate)
    {
        // Both fields are emptied first, or the text of the round before would pass the check.
        InputField name = await Field("GDR_EDIT_ID"), password = await Field("GDR_EDIT_PASS");
        (name.Text, password.Text) = ("", "");
        var hands = new QuickHands(player, rate);
        await hands.Click(((UiRect)name.Transform).ScreenArea.Center);
        await hands.Type(Names.Account.User);
        await hands.Press(Key.Tab);
        await hands.Type(Names.Account.Password);
        await hands.Rest();
        // Comparing both fields also finds a letter that fell on the wrong side of the Tab.
        Check((name.Text, password.Text) == (Names.Account.User, Names.Account.Password), $"at {rate} frames a second \"{name.Text}\" and \"{password.Text}\" were typed");

        async Task<InputField> Field(string what) => (await player.See(what)).Owner.GetBelow<InputField>()!;
    }

    /// <summary>What a window has of a press is not the ground's behind it.</summary>
    static async Task CloseBag(Player player, QuickHands hands)
    {
        // Where he stands before the first click; any step he takes later shows as a difference.
        var here = WorldSteps.Me;
        await Open();
        await hands.Click(await Close());
        await Closed("a click");
        await Open();
        // The place is kept for both clicks, because the first may close the bag and then there is
        // no X to look up.
        var close = await Close();
        await hands.Click(close);
        hands.Wait(70);
        await hands.Click(close);
        await Closed("a double click");
        await Open();
        // The press begins on the X and is let go over the ground. It must neither close the bag
        // nor send him walking.
        await hands.Pull(await Close(), Ground(), 150);
        await hands.Rest();
        Check(Finder.Find("Main popup") != null && here == WorldSteps.Me, "a press that ends beside the bag means something");
        // Down and up come with no time between them, so both can reach the game in one frame.
        await hands.Click(await Close(), ms: 0);
        await Closed("a touchpad's tap");

        async Task Open()
        {
            await hands.Press(Key.I);
            await hands.Rest();
        }

        async Task<Vector2> Close() => (await player.See("Close")).ScreenArea.Center;

        async Task Closed(string by)
        {
            await hands.Rest();
            Check(Finder.Find("Main popup") == null, $"{by} leaves the bag open");
            Check(here == WorldSteps.Me, $"{by} on its X sends the player away");
        }
    }

    /// <summary>A double click takes the boots off, also after one on something else; a drag puts them on.</summary>
    static async Task Undress(Player player, QuickHands hands)
    {
        const byte boots = 5;
        var bag = WorldSteps.World!.Services.Inventory!;
        await hands.Press(Key.I);
        await hands.Rest();
        // Both places are read beforehand, so that the click on the potions and the double click
        // on the boots follow without a search between them.
        var (potions, worn) = ((await player.See("Slot 13")).ScreenArea.Center, (await player.See("GDR_EQUIP_SLOT_105")).ScreenArea.Center);
        await hands.Click(potions);
        await hands.Rest();
        await Double(worn);
        Check(bag.Get(boots) == null, "a double click leaves the boots on");
        // The boots land wherever there is room, so they are looked up as the first equipment in
        // the bag. Other equipment lying before them would be dragged in their stead, and First
        // throws if there is none.
        var place = bag.BagSlots.First(slot => bag.Get(slot)?.Ref?.Type.IsEquipment == true);
        await hands.Pull((await player.See($"Slot {place}")).ScreenArea.Center, worn, 150);
        await hands.Rest(1500);
        Check(bag.Get(boots) != null, "a drag leaves the boots in the bag");
        await hands.Press(Key.I);
        await hands.Rest();

        async Task Double(Vector2 at)
        {
            await hands.Click(at);
            hands.Wait(100);
            await hands.Click(at);
            await hands.Rest(1500);
        }
    }

    /// <summary>A flick turns the camera as far as a slow drag, and moves nobody.</summary>
    static async Task Look(QuickHands hands)
    {
        // 150 pixels make about 43 degrees. Between 85 and 101 percent of that is accepted,
        // roughly 36.5 to 43.4.
        const float Way = 150, Degrees = Way * 0.2864789f;
        var (here, yaw, from) = (WorldSteps.Me, Rig.Yaw, Ground());
        await hands.Pull(from, from + new Vector2(Way, 0), 120);
        await hands.Rest();
        Check(here == WorldSteps.Me, "a flick sends the player away");
        // The difference keeps its sign, so a turn the other way fails as well.
        Check(Math.Abs(Rig.Yaw - yaw) is > Degrees * 0.85f and < Degrees * 1.01f, $"a flick turns by {Rig.Yaw - yaw:0} degrees");

        // A click counts where it was, though the pointer goes on. Whoever stands there isn't meant.
        using var hold = WorldSteps.World!.Services.Hold(Holds.Actions, static () => true);
        // Stays null if no tap is reported, and the check below then fails, too.
        Vector2? tapped = null;
        void Note(Vector2 at) => tapped = at;
        Rig.Tapped += Note;
        await hands.Click(from);
        await hands.Do(script => script.MoveMouse(from + new Vector2(Way, 0)));
        await hands.Rest();
        // Taken off again, so that the rig doesn't go on calling the handler of a finished round.
        Rig.Tapped -= Note;
        Check(tapped is { } at && Vector2.Distance(at, from) < 1, $"a click at {from} counts at {tapped}");
    }

    static async Task Talk(Player player, QuickHands hands, string line)
    {
        await hands.Press(Key.Enter);
        await hands.Type(line);
        // Enter is down before the last letter is up.
        await hands.Do(static script => script.Key(Key.I, down: true));
        hands.Wait(10);
        await hands.Press(Key.Enter);
        await hands.Do(static script => script.Key(Key.I, down: false));
        await hands.Rest();
        await player.See(line + "i");
        Check(Finder.Find("Main popup") == null, "what was typed opened a window");
    }

    /// <summary>
    /// A double click counts through the card of other goods, what is typed is the count, and a second Enter neither opens the
    /// chat nor accepts what somebody asks meanwhile.
    /// </summary>
    static async Task Buy(Player player, QuickHands hands, int rate)
    {
        const string invitation = "Accept party invitation?";
        // This click brings up the card of other goods, which the double click has to get through.
        await hands.Click((await player.See("GDR_STORE_SLOT_100")).ScreenArea.Center);
        await hands.Rest();
        var potion = (await player.See("GDR_STORE_SLOT_102")).ScreenArea.Center;
        await hands.Click(potion);
        hands.Wait(100);
        await hands.Click(potion);
        await hands.Rest();
        Check(Finder.Find("GDR_ITEMMALL_CONFIRM_EDIT_COUNT") != null, "a double click below a card buys nothing");
        // The neighbour answers this with an invitation. It has to be on the screen before the
        // Enters, or they would have nothing to accept by mistake.
        WorldSteps.World!.Services.Send(ChatProtocol.Say(ChatType.Private, 0, "invite me", Names.People.Neighbour));
        await player.See(invitation);
        await hands.Rest(1500);
        // Counted anew in each round, as the potions of earlier rounds are still in the bag.
        var had = Count(Names.Objects.Potion);
        await hands.Click((await player.See("GDR_ITEMMALL_CONFIRM_EDIT_ITEM_NAME")).ScreenArea.Center);
        await hands.Type("2");
        await hands.Press(Key.Enter);
        // The second Enter comes 100 ms after the first, which at 4 frames a second may be the
        // same frame.
        hands.Wait(100);
        await hands.Press(Key.Enter);
        await hands.Rest();
        await player.Picture($"bought-{rate}");
        Check(Count(Names.Objects.Potion) == had + 2, $"{Count(Names.Objects.Potion) - had} are bought, not 2");
        Check(Finder.Find(invitation) != null, "the second Enter answers an invitation");
        Check(Finder.Find("Tab Whisper") == null, "the second Enter opens the chat");
        // Refuses the invitation and leaves the shop open. The next round needs both: a shop to
        // buy in, and no old invitation that would be taken for its own.
        await hands.Press(Key.Escape);
        await hands.Rest();
        Check(Finder.Find(invitation) == null && Finder.Find("GDR_STORE_SLOT_100") != null, "Escape doesn't refuse the invitation alone");
    }

    /// <summary>The first Enter agrees that it can't be bought back, the second comes too soon for the count, which is then typed.</summary>
    static async Task Sell(Player player, QuickHands hands)
    {
        // One token goes in each round, so the four rates need at least four of them.
        var had = Count(Names.Objects.Token);
        await hands.Pull((await player.See($"Slot {VillageSteps.PlaceOf(Names.Objects.Token)}")).ScreenArea.Center, (await player.See("GDR_STORE_SLOT_110")).ScreenArea.Center, 150);
        await hands.Rest();
        await hands.Press(Key.Enter);
        hands.Wait(100);
        await hands.Press(Key.Enter);
        // After this wait the count has to take input; the 1 typed next is what the last Enter
        // sells.
        hands.Wait(400);
        await hands.Type("1");
        await hands.Press(Key.Enter);
        await hands.Rest();
        Check(Count(Names.Objects.Token) == had - 1, $"{had - Count(Names.Objects.Token)} are sold, not 1");
    }

    /// <summary>Whoever whispers meanwhile doesn't get the answer.</summary>
    static async Task Answer(Player player)
    {
        Whisper(Names.People.Neighbour);
        await player.Tap("Compact chat");
        await player.Tap("Tab Whisper");
        await player.See($"» {Names.People.Neighbour}");
        await player.Fill("Input", "on my way");
        Whisper(Names.People.Talkers[0]);
        // The second whisper must have arrived before Enter is pressed. Otherwise the answer would
        // go out while the neighbour is still the last who wrote.
        await player.See($"{Names.People.Talkers[0]}(whispers)");
        await player.Press(Key.Enter);
        await player.See($"{Names.People.Neighbour}(you whisper):on my way");
        await player.Picture("answered");

        void Whisper(string who) => player.Practice.Servers.Say(ChatProtocol.Receive, (byte)ChatType.Private, who, "Where are you?");
    }

    /// <summary>
    /// Adds up the stacks in the bag, so 20 and 5 of the same item give 25; empty slots give 0.
    /// </summary>
    static int Count(uint item)
    {
        var bag = WorldSteps.World!.Services.Inventory!;
        return bag.BagSlots.Sum(slot => bag.Get(slot) is { } there && there.RefItemId == item ? there.Stack : 0);
    }

    /// <summary>A place of the screen that shows the world.</summary>
    static Vector2 Ground()
    {
        var screen = Canvas.ScreenSize;
        // Tries points row by row, from 40 percent of the height and 20 percent of the width on,
        // and takes the first with no window part above it. On a screen of 1000 by 500 it begins
        // at 200, 200.
        for (var y = 0.4f; y < 0.8f; y += 0.05f)
            for (var x = 0.2f; x < 0.7f; x += 0.05f)
                if (UiInput.TopAt(screen * new Vector2(x, y)) == null)
                    return screen * new Vector2(x, y);
        throw new InvalidOperationException("Nothing of the world can be seen");
    }

    /// <summary>
    /// The text tells what went wrong, not what was expected, since it is read only when the check
    /// fails.
    /// </summary>
    static void Check(bool holds, string fault)
    {
        if (!holds)
            throw new InvalidOperationException(fault);
    }
}
