using ZyrMobile.Net;
using ZyrMobile.Practice.Servers;
using static ZyrMobile.Practice.Play.WorldSteps;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class DayJourney : Journey
{
    const string NewName = "Juniper";

    // From the village's corner: the wolves' wood, and a bench by the lane.
    static readonly Vector2 Wood = new(715, 1465), Home = new(1185, 1135);

    public override string Name => "day";
    public override string Shows => "a new player's first day, from the download to the way home; his line is cut twice";
    public override bool IsLong => true;
    public override bool IsSigned => true;

    static WorldServices Services => World!.Services;
    static Inventory Bag => Services.Inventory!;

    public override async Task Go(Player player)
    {
        await Install(player);
        await MakeCharacter(player);
        await player.TakeErrand();
        await Hunt(player);
        await Fall(player);
        await player.TakeReward();
        await Trade(player);
        await Write(player);
        await FindCompany(player);
        await GoHome(player);

        await player.Press(Key.Escape);
        await player.Tap("GDR_SYSTEM_BTN_QUIT");
        player.HasQuit = true;
        await player.Until(static () => false, "the end of the game", 30);
    }

    static async Task Install(Player player)
    {
        await player.See("Game files need to be downloaded");
        await player.Tap("Download");
        await player.See("Install complete", seconds: 60);
        await player.SeeTitle();
    }

    static async Task MakeCharacter(Player player)
    {
        await player.ToCharacters();
        await player.ToRaces();
        await player.TapIdol(Names.Models.LobbyArcher);
        await player.Tap("GDR_STA_CHINA");
        await player.See("CPSCharacterCreateChina");
        await player.Miss("Loading", CharacterSteps.SceneSeconds);
        await player.More("GDR_SLI_PROTECTOR");
        await player.More("GDR_SLI_WEAPON");
        await player.Fill("GDR_EDIT_NAME", NewName);
        await player.Pause(1);
        await player.Picture("new-face");
        await player.Tap("GDR_BTN_OK");
        await player.Tap("GDR_BTN_WCREATE");
        await player.See("CPSCharacterSelect", CharacterSteps.SceneSeconds);
        await player.SeeCharacters();
        await player.TapCharacter(NewName);
        await player.Tap("GDR_BTN_START");
        await player.SeeVillage();
        player.Hurry();
        await player.Picture("village");
    }

    static async Task Hunt(Player player)
    {
        Services.AutoPathTo(Names.Regions.Village, Wood.X, Wood.Y);
        await player.Until(static () => Services.AutoPathBusy, "he sets out for the wood");
        await player.Until(static () => !Services.AutoPathBusy, "he is there", 60);
        for (var slain = 0; slain < ErrandSteps.Wolves;)
        {
            slain = await player.DriveWolfOff();
            await player.Picture("hunt");
            await player.Take(Names.Objects.Pelt, () => Pelts() >= slain, "he has its pelt");
            if (slain == 2)
                await LoseLine(player);
        }
    }

    static async Task Fall(Player player)
    {
        player.Practice.Servers.Ambush(byKing: true);
        await player.Until(static () => VillageSteps.Me.Dead, "the boar king wins", 90);
        await player.See("Rebirth box");
        await player.Pause(1);
        await player.Picture("falls");
        await player.Tap("Rise in a safe place");
        await player.Until(static () => ZyrLoadingScreen.Current != null || !VillageSteps.Me.Dead, "he is on his way to town");
        await player.SeeVillage();
    }

    static async Task Trade(Player player)
    {
        await player.TalkTo(Names.Objects.Smith);
        await player.Tap("Trade at the smithy");
        await player.See("GDR_STORE_SLOT_100");
        await player.Pause(0.5);
        var gold = Bag.Gold;
        while (Bag.BagSlots.FirstOrDefault(static slot => Bag.Get(slot)?.RefItemId == Names.Objects.Pelt) is var slot and not 0)
        {
            await player.Drag($"Slot {slot}", "GDR_STORE_SLOT_110");
            await player.Pause(0.5);
            await player.Press(Key.Enter);
            await player.Until(() => Bag.Get(slot) == null, "a pelt is sold");
        }
        await player.Until(() => Bag.Gold > gold, "the smith pays for them");
        await player.Tap("GDR_STORE_SLOT_106");
        await player.Picture("sword");
        await player.Tap("Buy");
        await player.Pause(0.5);
        await player.Press(Key.Enter);
        await player.Until(static () => FineSword() != 0, "the better sword is his");
        await player.Press(Key.Escape);
        await player.Miss("GDR_STORE_SLOT_100");

        await player.Pause(0.5);
        if (Finder.Find("Main popup") == null)
            await player.Press(Key.I);
        await player.Pause(0.5);
        await player.Drag($"Slot {FineSword()}", "GDR_EQUIP_SLOT_106");
        await player.Until(static () => Bag.Get(PracticeServers.SlotWeapon)?.RefItemId == Names.Objects.FineSword, "he has it in hand");
        await player.Press(Key.I);
        await player.Miss("Main popup");
        await player.Picture("armed");
    }

    static async Task Write(Player player)
    {
        Services.OpenMenu("#108");
        await player.Tap("Letters");
        await player.Tap("Write");
        await player.Pause(0.3);
        await player.Type(Names.People.Neighbour);
        await player.Tap("#67");
        await player.Type("I have a new sword. Come and see!");
        await player.Picture("letter");
        await player.Tap("Send");
        await player.See("The letter is on its way.");
        await player.Press(Key.Escape);
        await player.Miss("Letters");
    }

    static async Task FindCompany(Player player)
    {
        await player.JoinNeighbour();
        await player.Picture("company");
    }

    static async Task GoHome(Player player)
    {
        SetOut();
        await player.Until(static () => Services.AutoPathBusy, "he walks home by himself");
        await player.Pause(1);
        await LoseLine(player);
        SetOut();
        await player.Until(static () => Services.AutoPathBusy, "he goes on");
        await player.Until(static () => !Services.AutoPathBusy, "he is at home", 60);
        await player.Pause(1);
        await player.Picture("home");

        static void SetOut() => Services.AutoPathTo(Names.Regions.Village, Home.X, Home.Y);
    }

    static async Task LoseLine(Player player)
    {
        var world = World;
        player.Practice.Servers.Agent.DropAll();
        await player.Until(() => World != world, "the line is cut");
        await player.SeeWorld("he is back");
        await player.Pause(1);
    }

    static byte FineSword() => Bag.BagSlots.FirstOrDefault(static slot => Bag.Get(slot)?.RefItemId == Names.Objects.FineSword);

    static int Pelts() => Bag.BagSlots.Sum(static slot => Bag.Get(slot) is { RefItemId: Names.Objects.Pelt } pelts ? pelts.Stack : 0);
}
