/*
 * Builds the packets that the lobby sends and checks the names that go into them. Create,
 * CheckName, Delete and Restore first check the name, then let NameAction write the action and the
 * name; Create appends its choices after that. List takes its packet from AgentProtocol and adds
 * the device's bytes. MakeScale and HeightFactor pack and unpack the byte that describes a body.
 */
using System.Diagnostics.CodeAnalysis;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Requests of the character lobby, their answer and what the lobby shows of them.</summary>
public static partial class LobbyProtocol
{
    public const byte ActionCreate = 1, ActionList = 2, ActionDelete = 3, ActionCheckName = 4, ActionRestore = 5;
    public const int CharactersPerPage = LobbyPages.PageSize;

    const int TopStep = BodyShape.Steps - 1;

    /// <summary>Size of a body by its height step.</summary>
    public static IReadOnlyList<float> HeightFactors => BodyShape.Heights;

    public static Packet List() => List(DeviceInfo.ListDevice());

    public static Packet List(byte[]? device)
    {
        var packet = AgentProtocol.RequestCharacterList();
        packet.WriteUInt8Array(device);
        return packet;
    }

    /// <param name="chest">This and the other items are reference ids, 0 for none.</param>
    public static Packet Create(string name, uint refObjId, byte scale, uint chest, uint legs, uint boots, uint weapon)
    {
        // Throws before a packet exists, so a bad name never leaves a half-written request.
        RequireName(name);
        var packet = NameAction(ActionCreate, name);
        packet.WriteUInt32(refObjId);
        packet.WriteUInt8(scale);
        packet.WriteUInt32(chest);
        packet.WriteUInt32(legs);
        packet.WriteUInt32(boots);
        packet.WriteUInt32(weapon);
        return packet;
    }

    public static Packet CheckName(string name)
    {
        RequireName(name);
        return NameAction(ActionCheckName, name);
    }

    public static Packet Delete(string name)
    {
        // Checked more loosely than a new name, as an existing one need not fit the limits for new
        // ones.
        RequireServerName(name);
        return NameAction(ActionDelete, name);
    }

    public static Packet Restore(string name)
    {
        RequireServerName(name);
        return NameAction(ActionRestore, name);
    }

    /// <summary>A name that the player chooses.</summary>
    public static void RequireName(string? name)
    {
        if (name is not { Length: >= NameMinLength and <= NameMaxLength })
            throw new ArgumentException($"A character name has {NameMinLength} to {NameMaxLength} characters", nameof(name));
    }

    /// <param name="errorKey">Text key of what to tell the player.</param>
    public static bool CheckNameLength(string? name, [NotNullWhen(false)] out string? errorKey)
    {
        // The same limits as RequireName, but answered with a key to show instead of an exception.
        var fits = name is { Length: >= NameMinLength and <= NameMaxLength };
        errorKey = fits ? null : "UIO_MSG_ERROR_CHARACTER_NAME_STRING";
        return fits;
    }

    /// <summary>A name that the server gave.</summary>
    public static void RequireServerName(string? name)
    {
        if (name is not { Length: >= 1 and <= MaxNameBytes })
            throw new ArgumentException("Invalid character name", nameof(name));
    }

    /// <summary>
    /// Height goes into the low four bits and volume into the high four: steps 2 and 3, if within
    /// range, give 2 + 48 = 50. Steps out of range are moved to the nearest end.
    /// </summary>
    public static byte MakeScale(int height, int volume) =>
        (byte)(Math.Clamp(height, 0, TopStep) | Math.Clamp(volume, 0, TopStep) << 4);

    public static float HeightFactor(byte scale)
    {
        // For 50 this is 2. A step beyond the table takes the first factor and does not fail.
        var step = scale & 0x0F;
        return HeightFactors[step <= TopStep ? step : 0];
    }

    static Packet NameAction(byte action, string name)
    {
        var packet = new Packet(AgentProtocol.CharacterAction);
        packet.WriteUInt8(action);
        packet.WriteAscii(name);
        return packet;
    }
}
