using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class FellowsJourney : Journey
{
    const uint Gift = 30, CapePrice = 12;

    public override string Name => "fellows";
    public override string Shows => "leads a grown guild: posts, rights and points, a cape for some of them, a union that others join and leave, the next level, and at last he goes himself";
    public override string Servers => "Guild";

    static WorldServices World => WorldSteps.World!.Services;
    static Guild Guild => ZyrWorld.MyGuild!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Until(static () => Guild is { Exists: true, Members.Count: > 10 }, "the guild is there");
        await player.Press(Key.U);
        // The first by name, behind the master in no order but this.
        await player.Tap("#600 CNIFGuildUserSlot");
        var first = Guild.Members.MinBy(static member => member.Name, StringComparer.Ordinal)!;
        await player.Tap("Give post");
        await player.Tap("GDR_GUILD_POSITION_GRANT_CHECK_1");
        await player.Picture("post");
        await player.Tap("GDR_GUILD_POSITION_GRANT_BTN_OK");
        await player.Until(() => first.SiegePosition != 0, "he has a post");
        await player.See("has a post now");
        await player.Tap("Give rights");
        var rights = first.Permissions;
        await player.Tap("#105");
        await player.Picture("rights");
        await player.Tap("#151");
        await player.Until(() => first.Permissions != rights, "and other rights");
        var points = Guild.GatheredSp;
        await player.Tap("Give points");
        await player.See("GDR_GUILD_POINT_UP_EDIT");
        await player.Type($"{Gift}");
        await player.Tap("GDR_GUILD_POINT_UP_BTN_OK");
        await player.See($"You have given {Gift} guild points.");
        await player.Until(() => Guild.GatheredSp == points + Gift, "the guild has them");
        await player.Tap("Expel");
        await player.See(" leave the guild?");
        await player.Press(Key.Enter);
        await player.Until(() => Guild.Find(first.Name) == null, "he has to go");

        await Unite(player);
        await player.Press(Key.Escape);
        points = Guild.GatheredSp;
        await BuyCape(player);
        await player.Until(() => Guild.GatheredSp == points - CapePrice && HasCape, "the guild has paid his cape");
        await player.Picture("cape");
        await player.Press(Key.Escape);
        await player.Miss("GDR_STORE_SLOT_100");
        await player.Press(Key.I);
        await player.Miss("Main popup");
        var level = Guild.Level;
        player.Practice.Servers.Endow(GuildProtocol.GoldForNextLevel(level));
        Ask(GuildKeeperProtocol.OptionLevelUp);
        await player.See("GDR_GUILD_LEVEL_UP_BTN_OK");
        await player.Picture("next level");
        await player.Tap("GDR_GUILD_LEVEL_UP_BTN_OK");
        await player.Until(() => Guild.Level == level + 1, "the guild rises");
        Ask(GuildKeeperProtocol.OptionGpHistory);
        await player.See($"{GuildProtocol.GpForNextLevel(level)} points: the guild grew");
        await player.See($"{CapePrice} points: something bought for the guild");
        await player.Picture("history");
        await player.Press(Key.Escape);

        Ask(GuildKeeperProtocol.OptionMasterLeave);
        // Until the list shows her, only the chat speaks of her.
        await player.See("Who shall lead instead of you?");
        await player.Pause(0.5);
        await player.Tap(Names.People.Neighbour);
        await player.Picture("successor");
        await player.Tap("Confirm");
        await player.See("Shall this member lead the guild?");
        await player.Pause(0.5);
        await player.Press(Key.Enter);
        await player.See("Somebody else leads the guild now.");
        await player.Pause(0.5);
        await player.Press(Key.Enter);
        await player.Pause(0.5);
        World.NpcWindow!.Close(tellServer: true);
        await BuyCape(player);
        await player.See("Only the master of a guild can do that.");
        await player.Picture("refused");
        await player.Press(Key.Escape);
        await player.Miss("GDR_STORE_SLOT_100");
        Ask(GuildKeeperProtocol.OptionLeave);
        await player.See("Do you want to leave your guild?");
        await player.Pause(0.5);
        await player.Press(Key.Enter);
        await player.Until(static () => !Guild.Exists, "he has left");
        await player.Picture("alone");
    }

    static bool HasCape => World.Inventory is { } bag && bag.BagSlots.Any(slot => bag.Get(slot)?.RefItemId == Names.Objects.Cape);

    static async Task BuyCape(Player player)
    {
        await player.TalkTo(Names.Objects.Innkeeper);
        await player.Tap("Trade at the inn");
        await player.Tap("Parcels");
        await player.Pause(0.3);
        await player.Tap("GDR_STORE_SLOT_101");
        await player.Pause(0.3);
        await player.Tap("Buy");
        await player.See("GDR_ITEMMALL_CONFIRM_EDIT_COUNT");
        await player.Picture("price");
        await player.Press(Key.Enter);
    }

    static async Task Unite(Player player)
    {
        await player.Tap("#73");
        var pedlar = VillageSteps.Everybody().Find(static one => one.DisplayName == Names.People.Pedlar)!;
        World.Select(pedlar.UniqueId);
        await player.Until(() => World.Target == pedlar, "the pedlar is chosen");
        await player.Tap("#51");
        await player.Until(static () => Guild.Union.Exists(static guild => guild.MasterName == Names.People.Pedlar), "his guild joins the union");
        await player.Tap($"{Names.People.Pedlar}s");
        await player.Picture("union");
        await player.Tap("#53");
        await player.See("leave the union?");
        await player.Tap("GDR_SIMPLE_BTN_OK");
        await player.Until(static () => !Guild.Union.Exists(static guild => guild.MasterName == Names.People.Pedlar), "and has to leave it");
        await player.Tap("#52");
        await player.See("Shall your guild leave the union?");
        await player.Tap("GDR_SIMPLE_BTN_OK");
        await player.Until(static () => !Guild.InUnion, "the union goes on without him");
    }

    static void Ask(byte option) =>
        World.NpcWindow!.GuildOption!(VillageSteps.Everybody().Find(static one => one.RefObjId == Names.Objects.Innkeeper)!, option);
}
