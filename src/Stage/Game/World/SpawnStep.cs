namespace ZyrMobile.Stage.Game;

/// <summary>What happens when somebody comes into sight, in this order. Each step may ask what those before it have noted.</summary>
public enum SpawnStep
{
    /// <summary>He has a figure, and is found by his id: whose side he is on is noted.</summary>
    Sides,

    /// <summary>Clothes that depend on the side.</summary>
    Outfit,

    /// <summary>What his plate says.</summary>
    Plate,

    /// <summary>The colour of his name, which depends on all of that.</summary>
    Colour,

    /// <summary>Speeds, place, whether he lives, and his walk.</summary>
    Place,

    /// <summary>Buffs and rage, which nobody who hears of him may miss.</summary>
    Buffs,

    /// <summary>What he rides.</summary>
    Ride,

    /// <summary>Everybody hears of him by <see cref="WorldServices.Spawned"/>.</summary>
    Told,

    /// <summary>Effects of his coming.</summary>
    Arrival,
}
