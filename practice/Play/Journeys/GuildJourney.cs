/*
 * Plays the life of a guild from founding to disbanding, with the innkeeper as its keeper and the
 * neighbour as the second member. Go founds the guild through the talk window, then hands over to
 * Invite, WriteNotice and UseStorage, which all work on the one guild reached through
 * ZyrWorld.MyGuild. Their order matters: the guild must exist before anybody can join it, and
 * breaking it comes last. Steps that depend on the server's answer wait for a change in the
 * guild's own data, not just for a window.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class GuildJourney : Journey
{
    const string GuildName = "Larks", NoticeTitle = "Harvest feast";
    const int NoticeLetters = 1000;

    public override string Name => "guild";
    public override string Shows => "founds a guild, invites the neighbour, gives her a title, writes a notice, uses the storage and disbands it all";

    /// <summary>
    /// Looked up in the current scene at each use, so no old world is kept. It throws while the
    /// scene has no ZyrWorld, so nothing here may use it before ToVillage is done.
    /// </summary>
    static WorldServices World => Scene.Current.First<ZyrWorld>()!.Services;
    static Guild Guild => ZyrWorld.MyGuild!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.TalkTo(Names.Objects.Innkeeper);
        await player.Tap("I want to found a guild.");
        await player.See("What is your guild called?");
        await player.Type(GuildName);
        await player.Press(Key.Enter);
        await player.See("Shall your guild be called");
        await player.Press(Key.Enter);
        await player.See("Do you want to found it?");
        await player.Picture("founding");
        await player.Press(Key.Enter);
        // The windows show what was asked for; Guild.Exists shows that the founding went through.
        // The keeper's storage line is looked for after that, since it speaks of our guild.
        await player.Until(static () => Guild.Exists, "the guild is founded");
        await player.See("Open our guild's storage (5 gold each).");
        await player.Picture("keeper");
        // The founding talk is ended here, for the server too, because the next steps use the
        // world and the guild window. Later requests to the keeper go through Ask, which taps no
        // lines of talk.
        World.NpcWindow!.Close(tellServer: true);
        await player.Pause(0.5);

        await Invite(player);
        await WriteNotice(player);
        await player.Tap("Give rights");
        await player.See("Who may speak to the union");
        await player.Picture("rights");
        await player.Tap("Close");
        await player.Press(Key.Escape);
        await player.Miss("Give points");
        await UseStorage(player);

        await Ask(player, GuildKeeperProtocol.OptionBreak);
        await player.See("Shall your guild end, for good?");
        await player.Press(Key.Enter);
        await player.Until(static () => !Guild.Exists, "the guild is gone");
        await player.Pause(1);
        await player.Picture("disbanded");
    }

    /// <summary>
    /// Sends a choice to the keeper without walking to him or tapping through his lines. The lambda
    /// stores each search result in keeper, so when the wait ends the variable holds the innkeeper
    /// that ended it. NpcWindow and its GuildOption must both be set, or the call throws.
    /// </summary>
    static async Task Ask(Player player, byte option)
    {
        ZyrEntity? keeper = null;
        await player.Until(() => (keeper = VillageSteps.Everybody().Find(static one => one.RefObjId == Names.Objects.Innkeeper)) != null, "the keeper is there");
        World.NpcWindow!.GuildOption!(keeper!, option);
    }

    static async Task Invite(Player player)
    {
        ZyrEntity? neighbour = null;
        // A matching name is not enough: the neighbour must have her model as well. The search
        // runs again at each check, and its last result is the one selected below.
        await player.Until(() => (neighbour = VillageSteps.Everybody().Find(static one => one is { DisplayName: Names.People.Neighbour, Model: not null })) != null, "the neighbour is there");
        World.Select(neighbour!.UniqueId);
        // The key U acts on whoever is chosen, so the selection has to have arrived before it is
        // pressed.
        await player.Until(() => ZyrNameplates.SelectedUid == neighbour.UniqueId, "she is chosen");
        await player.Press(Key.U);
        await player.Tap("Invite");
        // Find may give null until she has joined, and the pattern takes that as "not yet". She
        // must also be online, not merely on the list.
        await player.Until(static () => Guild.Find(Names.People.Neighbour) is { Online: true }, "she has joined");
        await player.Pause(0.5);
        await player.Tap("#601 CNIFGuildUserSlot");
        await player.Tap("Give title");
        await player.See("What shall");
        await player.Type("Baker");
        await player.Press(Key.Enter);
        await player.See(" be called Baker");
        await player.Press(Key.Enter);
        // By now she is known to be a member, so the result of Find is used without a null check.
        // The title is compared exactly, as it was typed.
        await player.Until(static () => Guild.Find(Names.People.Neighbour)!.GrantName == "Baker", "she has a title");
        await player.Picture("members");
    }

    static async Task WriteNotice(Player player)
    {
        await player.Tap("Write");
        await player.Fill("GDR_GUILD_NOTIFY_WRITE_SUBJECT", NoticeTitle);
        await player.Press(Key.Tab);
        await player.Type("We meet at the mill.");
        await player.Press(Key.Enter);
        // Fills the notice to exactly 1000 letters. "We meet at the mill." has 20, the Enter after
        // it makes 21, and the 979 cut from the repeated sentence bring it to 1000. Whoever
        // changes the first line must change the 21 too, or the exact length awaited below is
        // never reached.
        await player.Type(string.Concat(Enumerable.Repeat("Bring bread. ", NoticeLetters))[..(NoticeLetters - 21)]);
        await player.Picture("notice");
        await player.Tap("GDR_GUILD_NOTIFY_WRITE_OK_BTN");
        await player.Until(static () => Guild is { NoticeTitle: NoticeTitle, NoticeText.Length: NoticeLetters }, "everybody can read all of it");
        await player.Tap(NoticeTitle);
        await player.Picture("read");
        await player.Tap("Close");
    }

    static async Task UseStorage(Player player)
    {
        var bag = World.Inventory!;
        await Ask(player, GuildKeeperProtocol.OptionStorage);
        await player.See("GDR_STORAGE_SLOT_100");
        // Counted once the storage shows its slots and before the money button is tapped, so the
        // comparison at the end covers just what happens from here on.
        var gold = bag.Gold;
        await player.Tap("GDR_STORAGE_BTN_MONEY");
        await player.Picture("storage");
        await player.Press(Key.Escape);
        await player.Press(Key.Escape);
        await player.Miss("GDR_STORAGE_SLOT_100");
        await player.Until(() => bag.Gold == gold, "nothing was taken");
    }
}
