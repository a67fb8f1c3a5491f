using ZyrMobile.Formats;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Moves somebody who dashes or is pushed: straight on, as far as the ground lets him.</summary>
static class EntityGlide
{
    // Whoever stands farther from his noted place was moved meanwhile.
    const float SamePlace = 0.001f, SameHeight = 0.01f;

    /// <param name="nav">His place on the ground, kept from step to step; none to begin with.</param>
    /// <returns>False when he has arrived, or something is in his way.</returns>
    public static bool Step(ZyrEntity entity, ref NavState nav, Vector3 target, float distance)
    {
        var at = entity.Position;
        if ((!nav.Valid || MathF.Abs(nav.X - at.X) > SamePlace || MathF.Abs(nav.Z - at.Z) > SamePlace || MathF.Abs(nav.Y - at.Y) > SameHeight)
            && !ZyrNavigation.Locate(at, out nav))
            nav = NavState.None;

        var onGround = nav.Valid;
        bool goesOn;
        if (onGround)
        {
            goesOn = TeleportAim.DashStep(ZyrNavigation.World, ref nav, target, distance, entity.IsMe);
            at = new(nav.X, nav.Y, nav.Z);
        }
        else
        {
            var way = new Vector3(target.X - at.X, 0, target.Z - at.Z);
            var left = way.Length();
            goesOn = left > distance;
            at = goesOn ? at + way * (distance / left) : target;
        }
        if (!entity.Dead)
            entity.PlaceAt(at, onGround);
        else
            entity.Transform.Position = onGround ? at : at with { Y = ZyrNavigation.GroundY(at, at.Y) };
        return goesOn;
    }
}
