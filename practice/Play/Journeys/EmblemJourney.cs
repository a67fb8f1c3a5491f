using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class EmblemJourney : Journey
{
    public override string Name => "emblem";
    public override string Shows => "gives his guild the emblem that lies in the game folder, and takes it away";
    public override string Servers => "Guild";

    static Guild Guild => ZyrWorld.MyGuild!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Key.I);
        await player.Pause(1);
        await Use(player, Names.Objects.Emblem);
        await player.See("Give the guild this emblem?");
        await player.Picture("question");
        await player.Tap("Yes");
        await player.Until(static () => Guild.CrestRevision != 0, "the guild has an emblem");
        await player.See("The guild has its emblem.");
        await player.Picture("registered");
        // A box that opens by itself takes no key at first.
        await player.Pause(0.5);
        await player.Press(Key.Escape);
        await player.Miss("The guild has its emblem.");

        await Use(player, Names.Objects.EmblemEraser);
        await player.Tap("Yes");
        await player.Until(static () => Guild.CrestRevision == 0, "it is gone");
        await player.See("The guild's emblem is gone.");
        await player.Picture("deleted");
    }

    static async Task Use(Player player, uint scroll)
    {
        await player.Tap($"Slot {VillageSteps.PlaceOf(scroll)}");
        await player.Tap("Use");
    }
}
