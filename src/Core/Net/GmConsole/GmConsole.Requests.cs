/*
 * Builds the packets that commands send and turns the server's answers into lines. A request
 * begins with Request, which writes the operation's number, and a chain of RequestWriter calls
 * appends the fields before the writer converts to the Packet that output.Send queues. ReadReply
 * goes the other way: it adds lines for the chat or the console's list, or hands back a refusal
 * code that RefusalKey can turn into a text key.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What goes to the server, and what it answers.
public sealed partial class GmConsole
{
    public const ushort CommandRequest = 0x7010, CommandReply = 0xB010;

    // What a request asks for.
    public const ushort
        OpFindUser = 1, OpGoTown = 2, OpToTown = 3, OpWorldStatus = 4, OpStat = 5, OpLoadMonster = 6, OpMakeItem = 7, OpMoveToUser = 8, OpSetTime = 10,
        OpZoe = 12, OpBan = 13, OpInvisible = 14, OpInvincible = 15, OpPosTo = 16, OpRecallUser = 17, OpRecallGuild = 18, OpInstance = 19, OpMobKill = 20,
        OpLieName = 25, OpRealName = 26, OpInitQuest = 27, OpResetQuest = 28, OpCompleteQuest = 29, OpRemoveQuest = 30, OpMoveToNpc = 31,
        OpMakeRentItem = 38, OpSpawnUniqueHere = 42, OpSpawnUniqueAll = 43, OpBattleArena = 50, OpTriggerAction = 55;

    // Only ever answered, not asked for here.
    const ushort OpSiegeFirst = 32, OpSiegeLast = 33;

    const byte Done = 1, Refused = 2;
    const string RealNameTitle = "UIIT_STT_COSNEWUI_TITLE";

    /// <summary>The text that explains a refusal.</summary>
    public static string? RefusalKey(ushort code) => code switch
    {
        3 => "UIIT_STT_ERR_COMMON_INVALID_TARGET",
        4 => "UIIT_STT_ERR_COMMON_TOO_FAR",
        5 => "UIIT_STT_ERR_COMMON_INVALID_OPERATION",
        _ => null,
    };

    /// <summary>Reads what the server answered, as far as it is whole.</summary>
    /// <param name="text">Finds the game's texts.</param>
    /// <param name="refusal">Why not; 0 for no reason.</param>
    public static void ReadReply(Packet? packet, Func<string, string?>? text, List<GmConsoleLine> lines, out ushort refusal)
    {
        refusal = 0;
        // Three bytes are the result and the 16-bit value behind it; with fewer, no line is added
        // and the refusal stays 0.
        if (packet == null || packet.RemainingRead() < 3)
            return;
        // After Done the value repeats the operation; after Refused it is either an operation that
        // has its own message below or the reason itself.
        var (result, value) = (packet.ReadUInt8(), packet.ReadUInt16());
        var name = "";
        switch (result, value)
        {
            case (Done, OpFindUser) when packet.TryReadText(ushort.MaxValue, out var found):
                Say(found);
                break;
            // All twelve bytes have to be there before the first number is read. A shorter answer
            // matches no other case and adds no line.
            case (Done, OpWorldStatus) when packet.RemainingRead() >= 3 * sizeof(int):
                Say($"Player:{packet.ReadInt32()}, NPC_Mob:{packet.ReadInt32()}, DroppedItem:{packet.ReadInt32()}");
                break;
            case (Done, OpLieName) when packet.TryReadText(ushort.MaxValue, out name):
                List("-> " + name);
                break;
            case (Done, OpRealName) when packet.TryReadText(ushort.MaxValue, out name):
                List("-> *" + name);
                break;
            case (Done, OpSiegeFirst or OpSiegeLast):
                Say("SiegeManager MSG Result - Ok.");
                break;
            // Has to stand before the general refusal, or 25 and 26 would be handed back as
            // reasons. An unreadable name still ends here, with the refusal at 0.
            case (Refused, OpLieName or OpRealName):
                if (packet.TryReadText(ushort.MaxValue, out name))
                    List(text?.Invoke(RealNameTitle) + (value == OpLieName ? " -> *" : " -> ") + name);
                break;
            case (Refused, OpSiegeFirst):
                Say("SiegeManager MSG Result - Fail.");
                break;
            case (Refused, OpTriggerAction):
                Say("Trigger Action MSG Result - Fail.");
                break;
            // Takes the refusals that no case above claimed, so it must stay last: a value of 4
            // comes back as refusal 4, for which RefusalKey gives the "too far" key.
            case (Refused, _):
                refusal = value;
                break;
        }

        void Say(string line) => lines.Add(new(line, SystemChatColor, ConsoleList: false));
        void List(string line) => lines.Add(new(line, ConsoleWhite, ConsoleList: true));
    }

    static RequestWriter Request(ushort op) => new RequestWriter(new(CommandRequest)).U16(op);

    /// <summary>
    /// The count travels as one byte, so callers keep it within 255. SpawnMany does so by batches:
    /// of 450 monsters, two batches of 200 wait and 50 are sent at once.
    /// </summary>
    static Packet Spawn(RefObject monster, int count) => Request(OpZoe).U32(monster.Id).U8(count);

    /// <summary>
    /// The order of the calls is the order of the fields in the packet, so it can't be rearranged
    /// freely.
    /// </summary>
    static Packet GoTo(GmPlace place) => Request(OpPosTo).U16(place.Region).F32(place.X).F32(place.Y).F32(place.Z).U16(place.WorldId);

    /// <summary>Lets a command write its request in one line. Numbers that are too large lose their upper bits.</summary>
    readonly record struct RequestWriter(Packet Packet)
    {
        public static implicit operator Packet(RequestWriter request) => request.Packet;

        /// <summary>
        /// Returns a copy of the struct, but every copy holds the same Packet, so a chain keeps
        /// writing into one packet.
        /// </summary>
        public RequestWriter U8(int value)
        {
            Packet.WriteUInt8((byte)value);
            return this;
        }

        public RequestWriter U16(int value)
        {
            Packet.WriteUInt16((ushort)value);
            return this;
        }

        public RequestWriter U32(uint value)
        {
            Packet.WriteUInt32(value);
            return this;
        }

        public RequestWriter F32(float value)
        {
            Packet.WriteSingle(value);
            return this;
        }

        public RequestWriter Text(string value)
        {
            Packet.WriteAscii(value);
            return this;
        }
    }
}
