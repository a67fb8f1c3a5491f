namespace ZyrMobile.Data;

// The button that hides other players and monsters.
public static partial class CharacterSight
{
    /// <summary>Whom the player still sees while he hides others.</summary>
    public static bool HideObjectShows(SpawnKind kind, bool isMe, bool iRideIt) => kind switch
    {
        SpawnKind.Player => isMe,
        SpawnKind.Monster => false,
        SpawnKind.Cos => iRideIt,
        _ => true,
    };
}
