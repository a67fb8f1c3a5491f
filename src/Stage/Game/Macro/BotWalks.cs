using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Where the player hunts, and his ways about there. <see cref="BotWayBack"/> leads him there again.</summary>
sealed class BotWalks(BotContext bot) : BotPart(bot)
{
    /// <summary>A walk that ends so near has arrived, in units.</summary>
    const float ReachSlack = 20;

    /// <summary>Seconds that a walk takes beside its way.</summary>
    const float Margin = 0.2f;

    readonly Random random = new();

    // The middle of the hunting range, by region, since the scene moves along with the player.
    int region;
    Vector3 local;

    float walkUntil;
    bool leftToPlayer, hasArrived;

    public Vector3 Centre => World.ScenePosition(region, local.X, local.Y, local.Z);

    public bool IsWalking(ZyrEntity me) => Now < walkUntil || me.IsMoving;

    /// <summary>True while he goes somewhere by the map. Wherever that is, he wants to hunt there.</summary>
    public bool LeftToPlayer()
    {
        if (leftToPlayer && !World.AutoPathBusy)
            Settle();
        return leftToPlayer = World.AutoPathBusy;
    }

    /// <summary>Whoever was taken to other grounds than his own hunts there. In town there is nothing to hunt.</summary>
    public void SettleWhereTaken()
    {
        if (hasArrived && !World.InTown && Vector3.Distance(World.Player!.Position, Centre) > Bot.Hunt.RangeUnits + TargetRange.Keep)
            Settle();
        hasArrived = false;
    }

    public bool CanReach(Vector3 from, Vector3 to)
    {
        if (World.Player is { Gone: false } me && me.TryNavHere(out var here))
            return MacroHuntTargets.Clear(ZyrNavigation.World, here, to.X, to.Y, to.Z);
        var stop = ZyrNavigation.WalkStop(from, to);
        return Vector2.DistanceSquared(new(stop.X, stop.Z), new(to.X, to.Z)) <= ReachSlack * ReachSlack;
    }

    public void Walk(ZyrEntity me, Vector3 to)
    {
        if (World.WalkTo(to))
            walkUntil = Now + Vector3.Distance(me.Position, to) / Math.Max(me.Speed, 1) + Margin;
    }

    /// <summary>Looks for monsters elsewhere in the hunting range.</summary>
    public void Wander(ZyrEntity me)
    {
        var centre = Centre;
        for (var i = 0; i < MacroHunt.WanderTries; i++)
        {
            MacroHunt.WanderOffset(random, Bot.Hunt.RangeMetres, out var dx, out var dz);
            var to = centre + new Vector3(dx, 0, dz);
            if (!CanReach(me.Position, to))
                continue;
            Walk(me, to);
            return;
        }
    }

    public override void Begin() => Settle();
    public override void End() => walkUntil = 0;
    public override void Arrive() => hasArrived = true;

    void Settle()
    {
        if (World.Player.Lives())
            region = World.RegionOf(World.Player!.Position, out local);
    }
}
