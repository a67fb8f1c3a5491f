using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The player's actions that are no walk, skill or item. A request is null when a rule refuses it.</summary>
public static partial class ActionProtocol
{
    // Actions as the server and the quick slots number them.
    public const uint SitStand = 1000, WalkRun = 1001, AutoAttack = 1002, Trace = 1003, AutoRun = 1004, AutoSelect = 1005, Exchange = 1006,
        Party = 1007, AutoPickup = 1008, Stall = 1009, Alchemy = 1010, Helper = 1011, AutoPotion = 1012, Academy = 1014, FortressReturn = 1015,
        PartyMatching = 1016, FreePvp = 1017, Charm = 5000;

    // Message codes
    public const ushort NoFortress = 0x7C07, FortressNotYet = 0x7C08, ItemOfOtherOne = 0x1812;

    public const ushort StateRequest = 0x704F, EmotionRequest = 0x3091, MarkRequest = 0x7402, MarkAnswer = 0xB402,
        FortressReturnRequest = 0x705D, AssistRequest = 0x30C4, PvpModeRequest = 0x7516;

    const ushort ActionRequest = 0x7074;

    /// <param name="uid">0 follows nobody.</param>
    public static Packet TraceRequest(uint uid) => new(ActionRequest);

    /// <param name="state">2 walk, 3 run, 4 sit or stand.</param>
    public static Packet? State(byte state) => null;
    public static Packet? SitStandRequest(bool castingWithMotion, bool myStallBooth) => null;

    /// <param name="running">How the player moves now.</param>
    public static Packet WalkRunRequest(bool running) => new(StateRequest);
    public static Packet? Emotion(uint actionId) => null;
    public static byte? EmotionOf(uint actionId) => null;
    public static Packet HelperToggle(byte marks) => new(MarkRequest);

    /// <param name="message">What to tell the player when there is no request.</param>
    public static Packet? FortressReturnRequestFor(uint fortressId, int reuseSeconds, out ushort message)
    {
        message = NoFortress;
        return null;
    }

    public static string? FortressMessageKey(ushort code) => null;

    /// <summary>A trick of the player's pet.</summary>
    public static Packet? CharmRequest(uint cosUid, byte kind, bool inView, bool inState13) => null;

    /// <summary>Takes over a player's target.</summary>
    public static Packet Assist(uint playerUid) => new(AssistRequest);

    /// <param name="team">0 leaves, 1 to 5 join.</param>
    public static Packet? PvpMode(byte team) => null;
    public static bool PvpWindowAtLogin(byte cape) => false;

    public static bool ReadMark(Packet? packet, out uint uid, out byte marks)
    {
        (uid, marks) = (0, 0);
        return false;
    }

    public static bool ReadFortressReuse(Packet? packet, out int seconds)
    {
        seconds = 0;
        return false;
    }

    public static PickupVerdict Pickup(uint ownerJid, uint myJid, bool inParty, Func<uint, bool>? partyHasJid, bool pickingUp) => PickupVerdict.Silent;
    public static PickupVerdict ClickPickup(uint ownerJid, uint myJid, bool inParty) => PickupVerdict.Silent;

    /// <summary>The action shows on quick slots.</summary>
    public static bool OnQuickSlot(uint actionId) => false;
    public static bool Refused(ActionBlock blocks) => blocks != ActionBlock.None;
    public static AutoSelectStep AutoSelectFor(uint found, bool selectPending, uint npcWindowShows) => AutoSelectStep.Nothing;
    public static StallStep StallCheck(bool boothBuff, bool jobSuit, bool alchemyWindow, bool itemsLocked, bool stallWindowShown) => StallStep.Nothing;
}
