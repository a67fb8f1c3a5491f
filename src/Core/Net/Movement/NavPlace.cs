using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Net;

/// <summary>Where somebody is on the navigation mesh; it is looked for anew only when he or the mesh has changed.</summary>
struct NavPlace()
{
    const float SameSpot = 0.001f, SameHeight = 0.01f;

    int version = -1;
    Vector3 asked;

    public NavState State { get; private set; } = NavState.None;

    /// <returns>Whether he is on the mesh.</returns>
    public bool Find(NavWorld world, Vector3 at)
    {
        if (version == world.Version && MathF.Abs(at.X - asked.X) <= SameSpot && MathF.Abs(at.Z - asked.Z) <= SameSpot
            && MathF.Abs(at.Y - asked.Y) <= SameHeight)
            return State.Valid;
        (version, asked) = (world.Version, at);
        world.Locate(at.X, at.Y, at.Z, out var state);
        State = state;
        return state.Valid;
    }

    // A step may end just beyond the loaded land; there he is on no mesh.
    public void Set(NavWorld world, in NavState state) => (version, asked, State) =
        (world.Version, PlaceOf(state), world.HasRegion(state.Region) || world.Dungeon?.RegionId == state.Region ? state : NavState.None);

    public static Vector3 PlaceOf(in NavState state) => new(state.X, state.Y, state.Z);
}
