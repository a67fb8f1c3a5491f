/*
 * Fights through the siege of Heronwatch and then uses the fortress that was won: a tower and the
 * gate fall, the player's guild becomes the owner, and the steward's map repairs and upgrades a
 * tower. GoTo carries most steps: it finds a standing structure, walks up to it and returns it to
 * be attacked or watched. The order matters, since the sentry has to be beaten before the gate is
 * attacked, and the repair needs the tower that was ruined first.
 */
using ZyrMobile.Data;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class SiegeJourney : Journey
{
    public override string Name => "siege";
    public override string Shows => "breaks a tower and the gate of a fortress, can't harm what is his own then, and has the tower repaired and raised on the map";

    public override string Servers => "Guild, Siege";

    /// <summary>
    /// Serves both as the usual distance from a structure and as the slack that GoTo allows, so a
    /// change moves both.
    /// </summary>
    const float ArmsLength = 26;

    static ZyrFortressFeature Fortress => ZyrFortressFeature.Current!;

    static string Owner => Fortress.OwnerOf(Names.Fortresses.Heronwatch);

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Until(static () => Fortress.Fortresses!.IsWarRunning(Names.Fortresses.Heronwatch), "there is war");
        await player.Until(static () => VillageSteps.Me.Wears(Names.Models.Uniforms[0].Man), "he wears his side's uniform");
        await ToFortress(player);
        // Stops well before the gate, at 110 instead of 26; GoTo is content below 110 + 26 = 136.
        await GoTo(player, Names.Objects.FortGate, 110);
        await player.Until(static () => Beacon() is { IsEnabled: true }, "the beacon stands");
        await player.Picture("fortress");
        var tower = await GoTo(player, Names.Objects.Tower);
        await player.Attack(tower);
        // DamagedAt is a share of the full strength: at 0.5, a tower of 1000 would have to fall
        // below 500. Using the looks' own limit keeps the picture from being taken too early.
        await player.Until(() => tower.Hp < tower.MaxHp * StructureLooksState.DamagedAt, "the tower suffers", 40);
        await player.Pause(1.5);
        await player.Picture("damaged-tower");
        await player.Until(() => tower.Hp == 0, "it falls", 40);
        await player.Pause(1.5);
        await player.Picture("ruins");
        const uint kills = 4, deaths = 1;
        // The tally is sent by the practice server instead of being fought for; its 4 is what
        // "Beaten: 4" below has to show.
        player.Practice.Servers.Say(FortressBook.Opcode, FortressBook.MyGrade, 0u, kills, deaths);
        await player.Tap("GDR_PMI_BATTLE_GRADE");
        await player.See("Beaten: 4");
        await player.Picture("grade");

        await BeatSentry(player);
        await player.Attack(await GoTo(player, Names.Objects.FortGate));
        // The owner's name decides and not the gate's strength, so the fight lasts until the
        // fortress has really passed to his guild.
        await player.FightUntil(static () => Owner == ZyrWorld.MyGuild!.Name, "the gate falls");
        await player.Pause(1.5);
        await player.Until(static () => Beacon() is { IsEnabled: false }, "the beacon has fallen with it");
        await player.See("has taken Heronwatch!");
        await player.Picture("taken");

        // Searched for again, because GoTo passes over whatever has no strength left: the ruined
        // tower drops out and the other one is found.
        tower = await GoTo(player, Names.Objects.Tower);
        await player.Choose(tower);
        var strength = tower.Hp;
        await player.Tap(tower);
        // Gives a blow time to land; without the pause the next check could pass before an attack
        // had even begun.
        await player.Pause(2.5);
        await player.Until(() => tower.Hp == strength && !ZyrCombatFeature.InAttackState(VillageSteps.Me.UniqueId), "nobody harms his own tower");

        await player.TalkTo(Names.Objects.Steward);
        await player.Tap("What stands in the fortress?");
        await player.See("GDR_FORTRESS_MAP_REPAIR_BTN");
        await player.Pause(1);
        // The rightmost structure on the map has to be the ruined tower, or there is nothing to
        // repair. MaxBy throws if there is no picture at all, so the map must have been drawn by
        // now.
        await player.Tap(Pictures().MaxBy(static at => at.X));
        await player.See("Watchtower");
        await player.Picture("map");
        await player.Tap("GDR_FORTRESS_MAP_REPAIR_BTN");
        await player.See("That costs 197 gold.");
        await player.Picture("question");
        await player.Tap("Yes");
        await player.See("Watchtower stands as firm as before.");
        // Whatever isn't a tower passes by the first half. As && binds more tightly than ||, full
        // strength is asked of towers only.
        await player.Until(static () => VillageSteps.Everybody().TrueForAll(static one => one.RefObjId != Names.Objects.Tower || one is { Dead: false, FormModelPath: null } && one.Hp == one.MaxHp), "both towers stand");
        await player.Tap("GDR_FORTRESS_MAP_UPGRADE_BTN");
        await player.See("What shall the tower throw?");
        await player.Pause(0.5);
        await player.Tap("GDR_GUILD_POSITION_GRANT_BTN_OK");
        await player.See("Shall it be made better: Watchtower?");
        await player.Pause(0.5);
        await player.Tap("Yes");
        await player.See("High Tower");
        await player.Pause(1);
        await player.Picture("upgraded");
    }

    public static async Task ToFortress(Player player)
    {
        var services = WorldSteps.World!.Services;
        // From there the eastern tower is the nearer one.
        var before = services.ScenePosition(Names.Regions.Village, FortressTables.Before.X + ArmsLength, 0, FortressTables.Before.Y);
        // AutoPathTo wants a region and a place within it, so the scene position is taken apart.
        // Arguments are evaluated from left to right, which is why place is filled before its X
        // and Z are read.
        services.AutoPathTo(services.RegionOf(before, out var place), place.X, place.Z);
        await player.Until(static () => !WorldSteps.World!.Services.AutoPathBusy, "he goes to the fortress", 60);
    }

    /// <summary>Two are too many for him while he breaks their gate.</summary>
    public static async Task BeatSentry(Player player)
    {
        await GoTo(player, Names.Objects.FortGate, 2 * ArmsLength);
        // Looked up just once, without a wait, so the walk to the gate has to come first: by then
        // the sentry must be there, alive and with a model.
        var sentry = VillageSteps.Everybody().Find(static one => one is { RefObjId: Names.Objects.Sentry, Dead: false, Model: not null })!;
        await player.Attack(sentry);
        await player.Beat(sentry);
        // Otherwise this blow would run on into whatever the caller does next.
        await player.Until(static () => !FightSteps.Strikes, "his last blow is over");
    }

    /// <summary>
    /// Takes the nearest structure of the kind that has strength left and a model. The entity
    /// itself is returned, so callers can go on watching its Hp.
    /// </summary>
    public static async Task<ZyrEntity> GoTo(Player player, uint kind, float near = ArmsLength)
    {
        ZyrEntity? structure = null;
        await player.Until(() => (structure = VillageSteps.Everybody().Where(one => one.RefObjId == kind && one is { Hp: > 0, Model: not null }).MinBy(VillageSteps.Away)) != null, "it is in sight");
        // The goal lies on the line from the structure to him, near away from its position: from
        // 200 away, with 26, he walks 174.
        WorldSteps.World!.Services.WalkTo(structure!.Position + Vector3.Normalize(VillageSteps.Me.Position - structure.Position) * near);
        // He needn't reach the exact point: with 26 anything below 52 will do, and with the
        // sentry's 52 anything below 78.
        await player.Until(() => VillageSteps.Away(structure) < near + ArmsLength, "he goes there", 30);
        Scene.Current.First<ZyrCameraRig>()?.TurnToward(structure.Position);
        await player.Pause(0.8);
        return structure;
    }

    /// <summary>
    /// Knows the beacon by its place alone: the first renderer within 1 of the table's point,
    /// height left out. Null if there is none, and then neither of the waits on IsEnabled ends.
    /// </summary>
    static Renderer? Beacon()
    {
        var place = WorldSteps.World!.Services.ScenePosition(Names.Regions.Village, FortressTables.Beacon.X, 0, FortressTables.Beacon.Y);
        var all = new List<Renderer>();
        Scene.Current.Collect(all);
        return all.Find(one => Vector2.Distance(new(one.Transform.Position.X, one.Transform.Position.Z), new(place.X, place.Z)) < 1);
    }

    /// <summary>Where the structures lie on the map.</summary>
    static IEnumerable<Vector2> Pictures()
    {
        // Pictures that are inactive or disabled are left out, so that a tap aims only at what the
        // map shows.
        var all = new List<Picture>();
        Scene.Current.Collect(all);
        return all.Where(static picture => picture is { Owner: { Name: "Structure", IsActive: true }, IsEnabled: true }).Select(static picture => picture.Rect.ScreenArea.Center);
    }
}
