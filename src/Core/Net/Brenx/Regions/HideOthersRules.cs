using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Whom a region or the player himself hides from him, and what a region keeps him from. The modes are those of <see cref="RegionViewProtocol"/>.</summary>
public static class HideOthersRules
{
    /// <summary>The player's mark while he is away.</summary>
    public const byte AfkState = 1;

    /// <summary>Others are out of sight while the player is away.</summary>
    public static bool AfkHides(uint afkHideMs, byte myState) => afkHideMs != 0 && myState == AfkState;

    /// <summary>Whether another player's pet is out of sight. Horses, and transports that somebody rides, never are.</summary>
    /// <param name="hidePets">The player hides pets that fight or pick things up; the next, those that carry goods.</param>
    public static bool PetHidden(TypeId type, bool mine, bool ridden, bool hidePets, bool hideTradePets)
    {
        const int transport = 2, attackPet = 3, pickPet = 4;
        return !mine && CosProtocol.IsCos(type) && type.T4 switch { attackPet or pickPet => hidePets, transport => hideTradePets && !ridden, _ => false };
    }

    public static bool GuildLabelHidden(byte hideNames, bool onMySide) => hideNames != RegionViewProtocol.ModeNone && !onMySide;

    /// <param name="guardGuildPositive">The guard has a guild.</param>
    public static bool GuardLabelHidden(byte hideNames, bool haveMyGuild, bool guardOfMyGuild, bool guardGuildPositive, bool guardInMyUnion) => hideNames switch
    {
        RegionViewProtocol.ModeSolo or RegionViewProtocol.ModeParty => true,
        RegionViewProtocol.ModeGuild => !(haveMyGuild && guardOfMyGuild),
        RegionViewProtocol.ModeUnion => !(haveMyGuild && guardGuildPositive && guardInMyUnion),
        _ => false,
    };

    /// <param name="isHiddenName">It is the name that stands for all hidden ones.</param>
    public static bool WhisperRefused(byte namesMode, bool isHiddenName, bool inMyParty, bool inMyGuild, bool inMyUnion) =>
        namesMode != RegionViewProtocol.ModeNone && (isHiddenName || namesMode switch
        {
            RegionViewProtocol.ModeSolo => true,
            RegionViewProtocol.ModeParty => !inMyParty,
            RegionViewProtocol.ModeGuild => !inMyGuild,
            RegionViewProtocol.ModeUnion => !inMyGuild && !inMyUnion,
            _ => false,
        });

    public static bool TargetMenuRefused(byte namesMode, bool isPlayer, bool onMySide) =>
        namesMode == RegionViewProtocol.ModeSolo || namesMode != RegionViewProtocol.ModeNone && isPlayer && !onMySide;

    public static bool CosIsMine(uint ownerId, uint myId) => ownerId != 0 && ownerId == myId;

    /// <summary>Whether a pet belongs to somebody of my side.</summary>
    /// <param name="ownerFound">He is in sight, so that his cape is known.</param>
    public static bool PetOwnerOnMySide(byte mode, bool ownerInMyParty, bool ownerInMyGuild, bool ownerInMyUnion, bool ownerFound, byte ownerCape, byte myCape) =>
        RegionViewProtocol.OnMySide(mode, ownerInMyParty, ownerInMyGuild, ownerInMyUnion, ownerCape, myCape) && (mode != RegionViewProtocol.ModeSameCape || ownerFound);
}
