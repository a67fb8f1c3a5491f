namespace ZyrMobile.Formats;

/// <summary>Rules that close areas while the game runs.</summary>
public interface INavZoneGate
{
    /// <summary>Whether a walker may not enter, or not leave, the zone.</summary>
    bool Blocks(string zoneKey, bool entering);
}
