/*
 * Shows a hawk's whole round, from hovering over her master to striking and coming home, and then
 * the skills that go with her. Go keeps the one ZyrHawk it found and reads the state of her Mover
 * to know when she attacks and when she is idle again. KeepCompany and Grow follow once she is
 * home, the first watching the buffs, the second the bear's shape before, during and after a rage.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class HawkJourney : Journey
{
    public override string Name => "hawk";
    public override string Shows => "a hawk hovers over him, strikes his prey, and comes home; he lays a fire and a trap, keeps the neighbour company, and is as tall as a bear, also in a rage";
    public override string Servers => "Hawk, Rage, RageSeconds=5, Wolves=3";

    static ZyrBuffs Buffs => WorldSteps.World!.Services.Buffs!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        ZyrHawk? hawk = null;
        // The search result is kept in hawk from inside the wait, and the later waits on her Mover
        // rely on it being set here.
        await player.Until(() => (hawk = Scene.Current.First<ZyrHawk>()) != null, "the hawk is there");
        await player.Pause(4); // the village's name covers her at first
        await player.Picture("hovers");
        await player.Press(Key.D2);
        await player.Until(static () => ZyrSkillObjectFeature.Current!.LiveCount > 0, "there is a sack that only he sees");
        await player.Pause(1.5);
        await player.Picture("sack");

        var wolf = await player.Spot(Names.Objects.Wolf, "a wolf");
        // She strikes when the server says so, also while he does nothing: what is counted then is her blow. Her blessing has his own number.
        player.Practice.Servers.Say(HawkProtocol.Attack, VillageSteps.Me.UniqueId, wolf.UniqueId, (ushort)12);
        await player.Until(static () => ZyrFloatingText.ShownCount > 0, "her blow counts");
        await player.Picture("counts");
        // The blow that the server announced must be over before the next part, where Attacking is
        // to mean the strike that he himself orders with D1.
        await player.Until(() => hawk!.Mover.State == HawkMover.Idle, "she comes back");

        await player.Choose(wolf);
        // The sack from before may still be counted among the live objects, so the fire has to
        // raise the number rather than just make it more than zero: with one object now, two are
        // needed.
        var fires = ZyrSkillObjectFeature.Current!.LiveCount;
        await player.Press(Key.D8);
        await player.Until(() => ZyrSkillObjectFeature.Current!.LiveCount > fires, "a fire burns at his feet");
        await player.Picture("fire");
        await player.Press(Key.D1);
        await player.Until(() => hawk!.Mover.State == HawkMover.Attacking, "she strikes");
        await player.LookFromTheSide(wolf);
        await player.Picture("strikes");
        await player.Until(() => hawk!.Mover.State == HawkMover.Idle, "she is home again");
        await player.Picture("home");
        await KeepCompany(player);
        await Grow(player);
    }

    /// <summary>He ties the neighbour to himself, and she him.</summary>
    static async Task KeepCompany(Player player)
    {
        // Searched once and without waiting, so she must already stand there with her model;
        // otherwise the next use of neighbour throws.
        var neighbour = VillageSteps.Everybody().Find(static one => one is { DisplayName: Names.People.Neighbour, Model: not null })!;
        var icons = Buffs.Board!.Count;
        WorldSteps.World!.Services.Select(neighbour.UniqueId);
        await player.Press(Key.D3);
        await player.Until(() => Buffs.TracedOnMe(neighbour.UniqueId), "the neighbour is in good company");
        await player.LookFromTheSide(neighbour);
        await player.Picture("company");
        // Measured against the count from before the skill: with 1 icon then, there must be
        // exactly 3 now. Any other buff that comes or goes meanwhile would upset the sum.
        await player.Until(() => Buffs.Board.Count == icons + 2, "so is he");
        await player.Pause(0.7);
        await player.Picture("both");
    }

    static async Task Grow(Player player)
    {
        await player.Press(Key.D4);
        await player.Pause(2);
        await player.Picture("bear");
        await player.Tap("Berserk face button");
        await player.Pause(2);
        await player.Picture("rage");
        // The pause before the picture gives the rage time to begin. Without it this wait could
        // pass at once, before he was in a rage at all, and the last picture would prove nothing
        // about the bear outlasting it.
        await player.Until(static () => !ZyrBerserkFeature.InBerserk(VillageSteps.Me), "the rage is over");
        await player.Pause(2);
        await player.Picture("still a bear");
    }
}
