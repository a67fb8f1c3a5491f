using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What the player does besides walking, fighting and using items: the requests of the action page and their small answers.</summary>
public static partial class ActionProtocol
{
    public const ushort StateRequest = 0x704F, EmotionRequest = 0x3091, MarkRequest = 0x7402, MarkAnswer = 0xB402;
    /// <summary>A drop belongs to nobody from now on.</summary>
    public const ushort DropReleased = 0x304D;
    public const ushort FortressReturnRequest = 0x705D, AssistRequest = 0x30C4, PvpModeRequest = 0x7516;

    /// <summary>Attacking, picking up and following all ask for an action.</summary>
    public const ushort ActionRequest = 0x7074;
    public const ushort PetCommand = 0x70C5;

    /// <summary>Actions as the action page and quick slots number them.</summary>
    public const uint SitStand = 1000, WalkRun = 1001, AutoAttack = 1002, Trace = 1003, AutoRun = 1004, AutoSelect = 1005;
    public const uint Exchange = 1006, Party = 1007, AutoPickup = 1008, Stall = 1009, Alchemy = 1010, Helper = 1011, AutoPotion = 1012;
    public const uint Academy = 1014, FortressReturn = 1015, PartyMatching = 1016, FreePvp = 1017, Charm = 5000;

    public const byte StateWalk = 2, StateRun = 3, StateSitStand = 4;

    /// <summary>Messages of the server's list.</summary>
    public const ushort NoFortress = 0x7C07, FortressNotYet = 0x7C08, ItemOfOtherOne = 0x1812;

    const byte CharmCommand = 11;
    const int MarkBytes = 5, FortressReuseBytes = 6;
    const byte Failed = 2, StillWaiting = 5;

    /// <param name="uid">Whom to follow, 0 for nobody.</param>
    public static Packet TraceRequest(uint uid)
    {
        var packet = Start(ActionKind.Trace);
        packet.WriteUInt8(TargetObject);
        packet.WriteUInt32(uid);
        return packet;
    }

    public static Packet? State(byte state) => state is StateWalk or StateRun or StateSitStand ? Of(StateRequest, state) : null;

    /// <param name="running">Now; the request asks for the other.</param>
    public static Packet WalkRunRequest(bool running) => Of(StateRequest, running ? StateWalk : StateRun);

    public static Packet? Emotion(uint actionId) => EmotionOf(actionId) is { } emotion ? Of(EmotionRequest, emotion) : null;

    public static byte? EmotionOf(uint actionId) => actionId switch
    {
        4000 or 4011 => 0,
        4001 => 6,
        4002 => 1,
        4003 => 5,
        4004 => 2,
        4005 => 3,
        4006 => 4,
        _ => null,
    };

    /// <param name="marks">Mine now.</param>
    public static Packet HelperToggle(byte marks) => Of(MarkRequest, (byte)(marks ^ PlayerMarkByte.Helper));

    /// <summary>Null with the message to show when there is nowhere to return to, or not yet.</summary>
    public static Packet? FortressReturnRequestFor(uint fortressId, int reuseSeconds, out ushort message)
    {
        message = fortressId == 0 ? NoFortress : reuseSeconds > 0 ? FortressNotYet : (ushort)0;
        return message == 0 ? Of(FortressReturnRequest, fortressId) : null;
    }

    /// <summary>Only pets that follow on their own legs can do tricks.</summary>
    public static Packet? CharmRequest(uint cosUid, CosKind kind, bool inView, bool inState13)
    {
        if (cosUid == 0 || kind is not (CosKind.PickPet or CosKind.AttackPet) || !inView || inState13)
            return null;
        var packet = Of(PetCommand, cosUid);
        packet.WriteUInt8(CharmCommand);
        return packet;
    }

    public static Packet Assist(uint playerUid) => Of(AssistRequest, playerUid);

    /// <param name="team">0 leaves free fights.</param>
    public static Packet? PvpMode(byte team) => team <= FreePvpProtocol.Teams ? Of(PvpModeRequest, team) : null;

    public static bool ReadMark(Packet? packet, out uint uid, out byte marks)
    {
        (uid, marks) = (0, 0);
        if (packet == null || packet.RemainingRead() < MarkBytes)
            return false;
        (uid, marks) = (packet.ReadUInt32(), packet.ReadUInt8());
        return true;
    }

    /// <summary>A return that was refused because the last one is too recent.</summary>
    public static bool ReadFortressReuse(Packet? packet, out int seconds)
    {
        seconds = 0;
        if (packet == null || packet.RemainingRead() < FortressReuseBytes || packet.ReadUInt8() != Failed || packet.ReadUInt8() != StillWaiting)
            return false;
        seconds = packet.ReadInt32();
        return seconds > 0;
    }

    public static string? FortressMessageKey(ushort code) => code switch
    {
        0x7C06 => "UIIT_MSG_FORT_PORTALSTONE_FAIL_02",
        NoFortress => "UIIT_MSG_FORT_PORTALSTONE_FAIL_03",
        FortressNotYet => "UIIT_MSG_FORT_PORTALSTONE_FAIL_01",
        0x7C09 => "UIIT_MSG_FORT_STRUCTURE_ACTION_ERROR_06",
        _ => null,
    };

    static Packet Of(ushort opcode, byte value)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt8(value);
        return packet;
    }

    static Packet Of(ushort opcode, uint value)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt32(value);
        return packet;
    }

    /// <returns>Null for who may neither sit down nor stand up.</returns>
    public static Packet? SitStandRequest(bool castingWithMotion, bool myStallBooth) =>
        castingWithMotion || myStallBooth ? null : State(StateSitStand);

    public static AutoSelectStep AutoSelectFor(uint found, bool selectPending, uint npcWindowShows) =>
        found == 0 || selectPending ? AutoSelectStep.Nothing
        : found == npcWindowShows ? AutoSelectStep.AlreadySelected
        : AutoSelectStep.Select;

    public static bool OnQuickSlot(uint actionId) => actionId is not (0 or AutoSelect);
}

public enum AutoSelectStep : byte { Nothing, AlreadySelected, Select }
