namespace ZyrMobile.Stage.Game;

/// <summary>What an open window may keep the player from.</summary>
[Flags]
public enum Holds
{
    /// <summary>Taps on the world, attacks, skills and what else one does there.</summary>
    Actions = 1,

    /// <summary>Putting things into a storage and taking them out.</summary>
    StorageMoves = 2,

    /// <summary>Using an item of the bag, which the player is told.</summary>
    ItemUse = 4,

    /// <summary>Changing the weapon set.</summary>
    WeaponSets = 8,

    /// <summary>What the bot would do with him.</summary>
    Bot = 16,

    /// <summary>What is drunk or read for him: the server would refuse it as often as it is asked.</summary>
    UseByItself = 32,
}

/// <summary>Each window, or what an NPC does for the player, with all that it keeps him from while it shows.</summary>
public static class HeldBy
{
    public const Holds
        Stall = Holds.Actions | Holds.StorageMoves | Holds.ItemUse | Holds.WeaponSets,
        StallNetwork = Holds.Actions,
        Exchange = Holds.Actions | Holds.ItemUse | Holds.WeaponSets,
        Market = Holds.Actions | Holds.StorageMoves,
        Mall = Holds.ItemUse,
        Talk = Holds.ItemUse | Holds.Bot,
        NpcService = Holds.Actions,
        Alchemy = Holds.Actions | Holds.StorageMoves | Holds.WeaponSets,
        CastingBar = Holds.Actions;

    /// <summary>No window yet: he walks up to somebody to talk to him.</summary>
    public const Holds Visit = Holds.Bot;

    /// <summary>The lucky machine: as long as it is there, and while it shows.</summary>
    public const Holds Gacha = Holds.Actions, GachaShown = Holds.StorageMoves | Holds.WeaponSets;
}

// Whoever has such a window says so once.
public sealed partial class WorldServices
{
    readonly List<(Holds What, Func<bool> IsOpen)> holds = [];

    public IDisposable Hold(Holds what, Func<bool> isOpen)
    {
        var hold = (what, isOpen);
        holds.Add(hold);
        return new Registration(() => holds.Remove(hold));
    }

    public bool IsHeld(Holds what)
    {
        foreach (var (held, isOpen) in holds)
            if ((held & what) != 0 && isOpen())
                return true;
        return false;
    }
}
