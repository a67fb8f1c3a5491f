/*
 * Answers those who walk: heights come from the delegate given at construction, stops and walkable
 * floors from the static ZyrNavigation.
 */
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.World;

/// <summary>The loaded land, as those who walk on it ask for it.</summary>
sealed class ZyrWalkGround(Func<Vector3, float, float> heightAt) : IWalkGround
{
    public Func<Vector3, float, float> Probe => heightAt;
    public NavWorld World => ZyrNavigation.World;
    public int Version => ZyrNavigation.GroundVersion;

    public float HeightAt(Vector3 position, float hint) => heightAt(position, hint);
    public Vector3 WalkStop(Vector3 from, Vector3 to, object? surface) => ZyrNavigation.WalkStop(from, to, surface as ZyrNavObject);

    public bool TryWalkY(Vector3 position, float currentY, ref object? surface, out float y)
    {
        // A surface of another type becomes null here. What the search leaves in floor goes back
        // to the caller even when it returns false.
        var floor = surface as ZyrNavObject;
        var found = ZyrNavigation.TryWalkY(position, currentY, ref floor, out y);
        surface = floor;
        return found;
    }
}
