/*
 * Handlers for the game master's position and his named waypoints, which Dispatch calls with the
 * typed line cut into pieces. Those that need the current position read MyPlace, which has to be
 * up to date before the call, and return false while it is null, so that Dispatch reports failure.
 * A waypoint name that is taken or unknown is told in the console's list, and the handler still
 * returns true.
 */
namespace ZyrMobile.Net;

// Where the game master is, and where he has been.
public sealed partial class GmConsole
{
    static bool TellPlace(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        if (console.MyPlace is not { } here)
            return false;
        // The region's low byte is rx, and what lies above it is rz: region 24967 (0x6187) shows
        // as rx=135, rz=97.
        output.Say($"Pos : rx={(byte)here.Region},rz={here.Region >> 8} ({F1(here.X)}, {F1(here.Y)},{F1(here.Z)})");
        return true;
    }

    static bool AddRallyPoint(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        if (console.MyPlace is not { } here)
            return false;
        var line = $"{here.Region},({F1(here.X)},{F1(here.Y)},{F1(here.Z)})";
        output.Say(line);
        return output.Do(GmActionKind.RallyPoint, text: line + "\r\n");
    }

    static bool AddWaypoint(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        if (console.MyPlace is not { } here)
            return false;
        output.List(console.Waypoints.Add(pieces[1], here) ? "New WP : " + pieces[1] : "Err : Existing WP Name");
        // Only a flag for the caller, since no handler here writes the file.
        output.WaypointsChanged = true;
        return true;
    }

    static bool RemoveWaypoint(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        output.List(console.Waypoints.Remove(pieces[1]) ? "Deleted WP : " + pieces[1] : "Not Existing WP Name");
        output.WaypointsChanged = true;
        return true;
    }

    static bool ListWaypoints(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        output.List($"Save WP Count : {console.Waypoints.Count}");
        foreach (var (name, _) in console.Waypoints.All)
            output.List("WP : " + name);
        return true;
    }

    static bool GoToWaypoint(GmConsole console, string[] pieces, GmConsoleOutput output)
    {
        if (console.Waypoints.TryGet(pieces[1], out var place))
            return output.Send(GoTo(place));
        output.List("Illigal WP Name");
        return true;
    }
}
