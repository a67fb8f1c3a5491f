namespace ZyrMobile.Practice.Play;

/// <summary>Fights as careful players have them: they make sure that they strike, and drink in time.</summary>
public static class FightSteps
{
    const string Draughts = "Item0";

    public static bool Strikes => ZyrCombatFeature.InAttackState(VillageSteps.Me.UniqueId);

    /// <summary>Goes up to somebody and taps him until he strikes: few stand still for it, and others step into the way.</summary>
    public static async Task Attack(this Player player, ZyrEntity foe)
    {
        const float near = 70;

        for (var tries = 0; tries < 10 && !Strikes && !HasFallen(foe); tries++)
        {
            await player.DrinkInTime();
            // Who misses him walks where he has tapped.
            if (VillageSteps.Away(foe) > near)
            {
                WorldSteps.World!.Services.WalkTo(foe.Position);
                await player.Pause(8, unless: () => VillageSteps.Away(foe) < near);
            }
            await player.TryToChoose(foe);
            if (HasFallen(foe))
                break;
            // Guards greet whoever chooses them.
            if (WorldSteps.World!.Services.NpcWindow!.TalkShown)
                await player.Press(Key.Escape);
            await player.Tap(foe);
            await player.Pause(2, unless: static () => Strikes);
        }
        await player.Until(() => Strikes || HasFallen(foe), "he strikes");
    }

    /// <summary>On a slow machine its body may be gone before anybody saw it fall.</summary>
    static bool HasFallen(ZyrEntity foe) => foe.Gone || foe.Dead;

    /// <summary>Fights on until a foe falls.</summary>
    public static Task Beat(this Player player, ZyrEntity foe) => player.FightUntil(() => HasFallen(foe), $"{foe.DisplayName} falls");

    /// <summary>Fights on, and drinks in time, until something is so.</summary>
    public static async Task FightUntil(this Player player, Func<bool> holds, string what)
    {
        for (var looks = 0; looks < 120 && !holds(); looks++)
        {
            await player.DrinkInTime();
            await player.Pause(0.5, unless: holds);
        }
        await player.Until(holds, what);
    }

    /// <summary>Goes to the nearest thing of a kind and picks it up. What an archer has slain may lie far away, behind a woodpile.</summary>
    /// <param name="has">Whether he has it.</param>
    public static async Task Take(this Player player, uint kind, Func<bool> has, string what)
    {
        // The key takes whatever is nearest, and only from nearby.
        const float near = 25;

        var services = WorldSteps.World!.Services;
        for (var tries = 0; tries < 12 && !has(); tries++)
        {
            await player.DrinkInTime();
            if (services.NpcWindow!.IsOpen)
                await player.Press(Key.Escape);
            if (VillageSteps.Everybody().Where(one => one.RefObjId == kind).MinBy(VillageSteps.Away) is { } thing && VillageSteps.Away(thing) > near)
            {
                services.AutoPathTo(services.RegionOf(thing.Position, out var place), place.X, place.Z);
                await player.Pause(15, unless: () => !services.AutoPathBusy);
            }
            await player.Press(Key.G);
            await player.Pause(2, unless: has);
        }
        await player.Until(has, what);
    }

    /// <summary>Looks after himself while he fights.</summary>
    public static async Task DrinkInTime(this Player player)
    {
        if (VillageSteps.MyHealth is (> 0 and var now, var most) && now < most / 2)
            await player.Tap(Draughts);
    }
}
