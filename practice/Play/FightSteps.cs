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

        for (var tries = 0; tries < 10 && !Strikes; tries++)
        {
            // Who misses him walks where he has tapped.
            if (VillageSteps.Away(foe) > near)
            {
                WorldSteps.World!.Services.WalkTo(foe.Position);
                await player.Pause(8, unless: () => VillageSteps.Away(foe) < near);
            }
            await player.Choose(foe);
            await player.Tap(foe);
            await player.Pause(2, unless: static () => Strikes);
        }
        await player.Until(static () => Strikes, "he strikes");
    }

    /// <summary>Fights on until a foe falls.</summary>
    public static Task Beat(this Player player, ZyrEntity foe) => player.FightUntil(() => foe.Dead, $"{foe.DisplayName} falls");

    /// <summary>Fights on, and drinks in time, until something is so.</summary>
    public static async Task FightUntil(this Player player, Func<bool> holds, string what)
    {
        for (var end = Clock.Real + 60; !holds() && Clock.Real < end;)
        {
            await player.DrinkInTime();
            await player.Pause(0.5, unless: holds);
        }
        await player.Until(holds, what);
    }

    /// <summary>Looks after himself while he fights.</summary>
    public static async Task DrinkInTime(this Player player)
    {
        if (VillageSteps.MyHealth is (> 0 and var now, var most) && now < most / 2)
            await player.Tap(Draughts);
    }
}
