using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Walks back into the hunting range, when a chase has led out of it.</summary>
sealed class BotWayBack(BotContext bot, BotWalks walks) : BotPart(bot)
{
    readonly MacroWalkBack progress = new();

    /// <summary>True while he is on his way.</summary>
    public bool Step(ZyrEntity me)
    {
        if (!Bot.Hunt.WalkBack)
            return false;
        var centre = walks.Centre;
        var away = Vector3.Distance(me.Position, centre);
        if (away <= Bot.Hunt.RangeUnits)
        {
            progress.Inside();
            return false;
        }
        if (progress.Stuck(Now, away / MacroHunt.UnitsPerMetre))
            return false;
        if (!walks.IsWalking(me) && walks.CanReach(me.Position, centre))
            walks.Walk(me, centre);
        return true;
    }

    public override void Arrive() => progress.Reset();
    public override void End() => progress.Reset();
}
