using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What an NPC says and offers.</summary>
public static partial class NpcTalk
{
    /// <summary>Whoever is talked to already needn't be selected again.</summary>
    public static bool SelectGoesOut(bool dialogShown, uint dialogNpc, uint clicked) => !dialogShown || dialogNpc != clicked;

    /// <summary>Beyond the main world only those who offer something talk.</summary>
    public static bool DialogShows(uint worldId, int modeCount) => worldId == MyCharacter.MainWorld || modeCount > 0;

    /// <summary>A new selection ends the open talk, unless it is a pet or vehicle.</summary>
    public static bool SelectHidesDialog(TypeId type) => type is not { Bionic: true, T1: 1, T2: 2, T3: 3, T4: 3 or 4 };
}
