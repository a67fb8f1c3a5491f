using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class TiesJourney : Journey
{
    public override string Name => "ties";
    public override string Shows => "ends what others begin: a friendship, a letter, lessons, a search for company; and a pet gets a name and orders";
    public override string Servers => "Academy, Pets, Whistles, Veterans";

    static WorldServices World => WorldSteps.World!.Services;
    static Academy Academy => World.Academy!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await People(player);
        await Lessons(player);
        await Company(player);
        await Pets(player);
    }

    static async Task People(Player player)
    {
        World.Send(ChatProtocol.Say(ChatType.Private, 0, "write", Names.People.Neighbour));
        World.OpenMenu("#108");
        await player.Tap("Teasel");
        await player.Tap("#41");
        await player.Picture("friend");
        await player.Press(Key.Enter);
        await player.Miss("Teasel");
        await player.Tap("Letters");
        await player.See(": 1 / 20");
        await player.Tap("#700 CNIFLetterSlot");
        await player.Tap("#41");
        await player.Picture("letter");
        await player.Press(Key.Enter);
        await player.See(": 0 / 20");
        await player.Press(Key.Escape);
    }

    static async Task Lessons(Player player)
    {
        World.MainPopup!.OpenPage(MainPopupPages.Academy);
        await player.Tap("GDR_APPRENTICESHIP_NOTIFY_EDIT_BTN");
        await player.Tap("GDR_GUILD_NOTIFY_WRITE_SUBJECT");
        await player.Press(Key.A, KeyModifiers.Shortcut);
        await player.Type("No lessons today");
        await player.Tap("GDR_GUILD_NOTIFY_WRITE_CONTENTS");
        await player.Type("The guardian has a cold.");
        await player.Tap("GDR_GUILD_NOTIFY_WRITE_OK_BTN");
        await player.Until(static () => Academy.NoticeTitle == "No lessons today", "all know that there are no lessons");
        foreach (var forced in new[] { true, false })
        {
            var pupil = Academy.Members.First(member => member.Role != AcademyProtocol.RoleGuardian && AcademyProtocol.CanForceGraduate(member) == forced);
            WorldSteps.World!.Feature<ZyrAcademyFeature>()!.MemberAction(pupil);
            await player.See($"Shall {pupil.Name} ");
            await player.Picture(forced ? "graduates" : "banned");
            await player.Press(Key.Enter);
            await player.Until(() => Academy.FindByName(pupil.Name) == null, forced ? $"{pupil.Name} has learned enough" : $"{pupil.Name} has to go");
        }
        await player.Press(Key.Escape);
    }

    static async Task Company(Player player)
    {
        player.Practice.Servers.Switches.NeighbourRefuses = true;
        await player.Press(Key.E);
        await player.Tap("GDR_PARTYMATCH_REGISTER_BTN");
        await player.Tap("GDR_PARTYMATCH_REGISTER_OK_BTN");
        await player.See("Who comes hunting?");
        await player.Tap("Change");
        await player.See("GDR_PARTYMATCH_REGISTER_OK_BTN");
        await player.Picture("search");
        await player.Tap("GDR_PARTYMATCH_REGISTER_OK_BTN");
        await player.Miss("GDR_PARTYMATCH_REGISTER_OK_BTN");
        await player.Tap("Delete");
        await player.See("Shall your party seek no more members?");
        await player.Pause(0.5);
        await player.Press(Key.Enter);
        await player.Miss("Who comes hunting?");
        await player.Press(Key.Escape);
    }

    static async Task Pets(Player player)
    {
        await player.Call(Names.Objects.Collar, Names.Objects.TameWolf);
        await player.NameWolf("Greymuzzle");
        await player.Use(Names.Objects.Collar);
        await player.See("You have one of this kind with you already.");
    }
}
