using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Which places of the game are connected: walks by themselves prefer goals on the player's own land. The publisher's tools
/// make the table; without it, goals are taken as they come.
/// </summary>
static class LandTable
{
    const string Name = "AutoPath/landmass";

    static readonly Lazy<NavLandmass?> shipped = new(Read);

    public static NavLandmass? Shipped => shipped.Value;

    static NavLandmass? Read()
    {
        try
        {
            return Resources.Find(Name) == null ? null : NavLandmass.Read(Resources.Read(Name));
        }
        catch (Exception damaged) when (damaged is IOException or InvalidDataException)
        {
            Log.Warning($"[ZyrMobile] auto-path lands: {damaged.Message}");
            return null;
        }
    }
}
