using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The market where an NPC sells for the players.</summary>
public sealed class ZyrConsignmentFeature : WorldFeature
{
    /// <summary>The line of an NPC that opens the market.</summary>
    public const byte MarketOption = 63;

    public bool WindowVisible => false;

    /// <summary>The bag's item is being registered.</summary>
    public bool LocksBagSlot(byte slot) => false;

    /// <returns>False for a line of somebody else.</returns>
    public bool RunOption(ZyrEntity npc, byte option) => false;
}
