/*
 * Builds the lines of a gate's dialog and the packet that asks to enter it. DialogLines lays out
 * the texts a gate was given, DestinationText words one numbered destination, and Enter writes the
 * request. Wording is looked up through T, which falls back to a built-in text. PlaceName relies
 * on the shared MyDungeonRoom, so dungeon rooms get their names only once that is set.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Data;

// What such a gate says when somebody talks to it.
public static partial class DimensionGate
{
    public const byte EnterKind = 3, DestinationIndex = 0;
    public const uint White = 0xFFFFFFFF, NoteColor = 0xFFD6FF7E, DestinationColor = 0xFFEFDAA4;

    /// <summary>Of a destination while the mouse points at it.</summary>
    public const uint DestinationHover = 0xFFFF8A00;

    const byte RandomPlace = 0;
    const ushort DungeonBit = 0x8000;

    /// <summary>Names a destination's room in a dungeon; null where none is known, and false for a place that isn't in one.</summary>
    public delegate bool DungeonRoomFunc(GateDestination destination, out string? room);

    /// <summary>Set by the feature that knows the dungeons.</summary>
    public static DungeonRoomFunc? MyDungeonRoom { get; set; }

    /// <param name="Color">0xAARRGGBB.</param>
    public readonly record struct Line(string Text, uint Color, bool Bold);

    /// <param name="text">Gives the texts of keys.</param>
    public static List<Line> DialogLines(Texts? gate, Func<string, string?>? text)
    {
        var lines = new List<Line>();
        // A gate without an opening item has nothing to tell, so the caller gets an empty list and
        // not null.
        if (gate is not { ItemId: not 0 })
            return lines;
        Add(T(text, "UIIT_STT_GOD_TELTOPRT_GATE_1", "The currently generated dimension is the Forgotten World."));
        Add("");
        foreach (var told in new[] { gate.PartyMaster, gate.Level, gate.Grade })
            if (!string.IsNullOrEmpty(told))
                Add(told);
        Add("");
        lines.Add(new(T(text, "UIIT_STT_GOD_TELTOPRT_GATE_2", "Please note that you must defeat a certain monster or all monsters in order to " +
            "generate the special monsters to progress the plot or open up a blocked passageway."), NoteColor, Bold: true));
        Add("  ");
        return lines;

        void Add(string line) => lines.Add(new(line, White, Bold: false));
    }

    /// <summary>
    /// A kind that matches no case still goes through Numbered, with an empty text.
    /// </summary>
    public static string DestinationText(int number, GateDestination destination, Func<string, string?>? text) =>
        NpcTalk.Numbered(number, destination.Kind switch
        {
            RandomPlace => T(text, "SN_TALK_COMMON_INS_WADDUNGOT", ""),
            GateDestination.Named => T(text, destination.TextKey, ""),
            GateDestination.Place => GameTextFormat.Fill(T(text, "UIIT_CTL_TELEPORT_FREE_RESULT", "Teleport to [%s]area."), [PlaceName(destination, text, null)]),
            _ => "",
        });

    public static Packet Enter(uint gateUid, byte index)
    {
        // The order is part of the message: four bytes for the gate, then one for the kind and one
        // for the index.
        var packet = new Packet(NpcProtocol.TeleportRequest);
        packet.WriteUInt32(gateUid);
        packet.WriteUInt8(EnterKind);
        packet.WriteUInt8(index);
        return packet;
    }

    static string PlaceName(GateDestination destination, Func<string, string?>? text, DungeonRoomFunc? room)
    {
        room ??= MyDungeonRoom;
        // The room function is asked only when the region's top bit is set. True without a name
        // gives the word for unknown; false makes the region's decimal number the key, such as
        // 32769 for 0x8001.
        return (destination.Region & DungeonBit) != 0 && room != null && room(destination, out var name)
            ? name ?? T(text, "UIIT_CTL_GUILD_DONOTKNOW", "Unknown")
            : T(text, destination.Region.ToString(System.Globalization.CultureInfo.InvariantCulture), "");
    }

    /// <summary>
    /// An empty key isn't looked up, and an answer that equals the key counts as not found, so both
    /// give the fallback.
    /// </summary>
    static string T(Func<string, string?>? text, string key, string fallback) =>
        key.Length > 0 && NpcTalk.Lookup(text, key) is { } found && found != key ? found : fallback;
}
