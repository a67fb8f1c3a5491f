/*
 * Tests that one press of the attack key is enough to walk to prey that stands below and fight it.
 * Go sends him to the rim by auto path, chooses a wolf there and presses D1 once, then does the
 * same with a boar that the map's monster list leads him to. AutoPathBusy and Target tell it where
 * he is in each walk, and HasFallen ends both fights.
 */
using static ZyrMobile.Practice.Play.WorldSteps;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class GullyJourney : Journey
{
    public override string Name => "gully";
    public override string Shows => "from the rim of a gully, one press is enough to find the way down to a wolf; the map leads on to boars";

    /// <summary>South of the wolves, above them.</summary>
    static readonly Vector2 rim = new(700, 1380);

    static ZyrEntity? Target => World!.Services.Target;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        World!.Services.AutoPathTo(Names.Regions.Village, rim.X, rim.Y);
        // Both halves are needed: the path may not be busy for other reasons, and he may pass near
        // the rim while still walking. The distance is taken over X and Z, so height does not
        // count: at (715, 1400) he is 25 away and has arrived, at (700, 1410) he is 30 away and
        // has not.
        await player.Until(static () => !World!.Services.AutoPathBusy && Vector2.Distance(rim, new(VillageSteps.Me.Position.X, VillageSteps.Me.Position.Z)) < 30, "he stands on the rim", 60);
        var below = await player.Spot(Names.Objects.Wolf, "a wolf");
        World!.Services.Select(below.UniqueId);
        await player.Until(static () => Target != null, "it is chosen");
        await player.Picture("rim");
        await player.Press(Key.D1);
        await player.Until(static () => World!.Services.AutoPathBusy, "he looks for a way down");
        await player.Picture("way");
        await player.Until(static () => HasFallen(Names.Objects.Wolf), "he comes to it and strikes until it falls", 240);
        await player.Picture("falls");

        await player.Tap("MapButton");
        await player.Until(static () => World!.Feature<ZyrWorldMapFeature>() is { IsOpen: true }, "the map shows");
        // Object "#15" is found below the map window's root and tapped at the centre of its area
        // on the screen. The map must be open by then, or Window or Root may be missing and the
        // line throws.
        await player.Tap(((UiRect)World!.Feature<ZyrWorldMapFeature>()!.Window!.Root!.Owner.Find("#15")!.Transform).ScreenArea.Center);
        await player.Tap("Tab MONSTER");
        await player.Tap("Thicket Boar");
        await player.Tap("Go here");
        await player.Press(Key.Escape);
        await player.Until(static () => World!.Services.AutoPathBusy, "he sets out");
        // The end of the walk alone would not do; a boar must have become the target too, because
        // the D1 below needs something to strike.
        await player.Until(static () => !World!.Services.AutoPathBusy && Target is { RefObjId: Names.Objects.Boar }, "he comes to a boar", 180);
        await player.Picture("down");
        await player.Press(Key.D1);
        await player.Until(static () => HasFallen(Names.Objects.Boar), "one press is enough", 90);
    }

    /// <summary>
    /// True once any dead creature of this kind is among everybody, whichever it is; the chosen
    /// target is not asked for.
    /// </summary>
    static bool HasFallen(uint kind) => VillageSteps.Everybody().Exists(one => one.RefObjId == kind && one.Dead);
}
