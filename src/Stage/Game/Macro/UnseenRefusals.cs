namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Which refusals of the server came since a part of the bot last looked. Those from before it began, or while it rested, were meant for something else.</summary>
sealed class UnseenRefusals
{
    (int Casts, int Actions)? seen;

    public (bool Cast, bool Action) Look(WorldServices world)
    {
        var (before, casts, actions) = (seen, world.MyCastRefusals, world.ActionRefusals);
        seen = (casts, actions);
        return before is { } last ? (casts != last.Casts, actions != last.Actions) : default;
    }

    public void Forget() => seen = null;
}
