namespace ZyrMobile.Data;

// When the bot goes berserk.
public static partial class MacroHunt
{
    /// <summary>Rages that are ready when one can start.</summary>
    const int FullRage = 5;

    /// <summary>Whether the player wants to rage at such a monster.</summary>
    /// <param name="mode">The choice in the row of the berserk mode.</param>
    public static bool BerserkTarget(int mode, int rarity, int mark)
    {
        var code = Code(rarity, mark);
        return mode switch
        {
            1 => true,
            2 => code == General,
            3 => code == Champion,
            4 => code == Giant,
            5 => code is Unique or SecondUnique,
            6 => code == General + PartyMark,
            7 => code == Champion + PartyMark,
            8 => code == Giant + PartyMark,
            9 => code is EliteFirst or EliteSecond,
            10 => IsStrong(rarity, mark),
            _ => false,
        };
    }

    /// <summary>Whether the rage is ready.</summary>
    public static bool CanRage(int vuve) => vuve >= FullRage;
}
