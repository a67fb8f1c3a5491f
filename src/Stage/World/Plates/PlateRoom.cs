namespace ZyrMobile.Stage.World;

/// <summary>What a crowd leaves of somebody's name.</summary>
enum PlateRoom : byte
{
    All,
    /// <summary>Without his guild, or whatever else the second line says.</summary>
    NameOnly,
    /// <summary>Only what he says, and his stall's title.</summary>
    None,
}
