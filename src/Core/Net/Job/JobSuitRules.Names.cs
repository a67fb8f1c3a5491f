using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The server changes somebody's job state or PvP state; null for what stays.</summary>
public readonly record struct JobStateUpdate(uint UniqueId, byte? Job, byte? Pvp);

// In a job suit one goes by another name.
public static partial class JobSuitRules
{
    public const ushort StateUpdate = 0x30CA;
    public const byte SuitSlot = 8;
    public const string Mark = "*", NoNameKey = "UIIT_STT_COSNEWUI_TITLE";

    const string NoNameText = "No name";
    const int AttackPet = 3, GrabPet = 4;

    /// <summary>The server may leave the mark out.</summary>
    public static bool HideNameMark { get; set; }
    public static string NameMark => HideNameMark ? "" : Mark;

    public static bool TryReadStateUpdate(Packet? packet, out JobStateUpdate update)
    {
        const int hasJob = 1, hasPvp = 2;

        update = default;
        if (packet == null || packet.RemainingRead() < sizeof(uint) + 1)
            return false;
        var (uid, parts) = (packet.ReadUInt32(), packet.ReadUInt8());
        if (packet.RemainingRead() < (parts & hasJob) + (parts & hasPvp) / hasPvp)
            return false;
        update = new(uid, (parts & hasJob) != 0 ? packet.ReadUInt8() : null, (parts & hasPvp) != 0 ? packet.ReadUInt8() : null);
        return true;
    }

    public static string NameLabel(string? name, byte state) => InJob(state) ? NameMark + name : name ?? "";

    public static string MyName(string? characterName, string? alias, byte state) => (InJob(state) ? alias : characterName) ?? "";

    /// <summary>The name before a line in the chat.</summary>
    /// <param name="jobParty">My party works together.</param>
    public static string ChatSender(ChatType type, string? name, bool isPlayer, byte senderState, bool jobParty) =>
        type is ChatType.All or ChatType.AllGm && isPlayer && InJob(senderState) || type == ChatType.Party && jobParty ? NameMark + name : name ?? "";

    public static string MyChatName(ChatType type, string? shownName, string? characterName, byte state) =>
        type is ChatType.All or ChatType.AllGm or ChatType.Party or ChatType.Stall ? NameLabel(shownName, state) : characterName ?? "";

    /// <param name="spawnName">The name that its owner gave it.</param>
    /// <param name="kindName">What its kind is called.</param>
    public static string CosName(string? spawnName, byte ownerState, TypeId type, string? nameKey, Func<string, string?>? text, string? kindName)
    {
        if (!string.IsNullOrEmpty(spawnName))
            return spawnName;
        // Nobody names a vehicle or a mercenary.
        if (type.T4 is not (AttackPet or GrabPet))
            return kindName ?? "";
        return InJob(ownerState) ? nameKey == null ? "" : text?.Invoke(nameKey) ?? "" : NoName(text);
    }

    /// <summary>What stands over a pet; null for the beasts that have no such name.</summary>
    public static string? CosTag(string? name, TypeId type) =>
        type.T4 is not (AttackPet or GrabPet) ? null : string.IsNullOrEmpty(name) ? "" : $"< {name} >";

    /// <summary>The name to show; null to keep the old one.</summary>
    public static string? CosRenamed(string? name, byte petState, Func<string, string?>? text) => InJob(petState) ? null : CosWindowName(name, text);

    /// <summary>Pets have the name that their owner gave them, vehicles that of their kind.</summary>
    public static string CosDataName(bool isPet, string? givenName, string? kindName) => (isPet ? givenName : kindName) ?? "";

    public static string CosWindowName(string? dataName, Func<string, string?>? text) => string.IsNullOrEmpty(dataName) ? NoName(text) : dataName;

    /// <summary>A pet is named once.</summary>
    public static bool CanCreateName(bool isPet, string? dataName) => isPet && string.IsNullOrEmpty(dataName);

    public static string NoName(Func<string, string?>? text) => text?.Invoke(NoNameKey) is { Length: > 0 } found ? found : NoNameText;
}
