using System.Globalization;
using System.Text;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

public enum AvatarMagicAnswerKind { None, Granted, Error }

/// <summary>What came of asking for a magic option.</summary>
/// <param name="Item">The changed item in the bag's place; null when the server doesn't send it.</param>
public readonly record struct AvatarMagicAnswer(AvatarMagicAnswerKind Kind, byte Slot = 0, ZyrItem? Item = null, ushort ErrorCode = 0);

/// <summary>Magic options that an NPC gives to avatar items.</summary>
public static class AvatarMagicProtocol
{
    public const ushort GrantRequest = 0x34A9, GrantResponse = 0x34AA;

    /// <summary>The NPC's service.</summary>
    public const byte NpcAction = NpcProtocol.ActionAvatarMagic;

    public const string TitleKey = "UIIT_STT_ALCHEMYBOX_ENCHANT_MAGIC_PARAM", GuideKey = "UIIT_STT_AVATAR_MAGICOPTION_GUIDE",
        OnlyAvatarKey = "UIIT_STT_AVATAR_MAGICOPTION_ONLY_AVATAR", AddErrorKey = "UIIT_MSG_AVATAR_MAGICOPTION_ADD_ERORR", AddedKey = "UIIT_MSG_AVATAR_MAGICOPTION_ADD";

    /// <summary>Candidates that are shown at most.</summary>
    public const int MaxRows = 20;

    const int MostOptions = 255;

    public static Packet Grant(byte inventorySlot, string? optionName)
    {
        var packet = new Packet(GrantRequest);
        packet.WriteUInt8(inventorySlot);
        packet.WriteAscii(optionName ?? "");
        return packet;
    }

    public static AvatarMagicAnswer ReadAnswer(Packet p, GameData? data)
    {
        const byte granted = 1, refused = 2;

        ArgumentNullException.ThrowIfNull(p);
        switch (p.ReadUInt8())
        {
            case granted when p.ReadUInt8() == 0:
                return new(AvatarMagicAnswerKind.Granted, p.ReadUInt8());
            case granted:
                return new(AvatarMagicAnswerKind.Granted, AlchemyProtocol.ReadBagSlot(p, "magic option"), AlchemyProtocol.ReadItem(p, data, "magic option"));
            case refused:
                return new(AvatarMagicAnswerKind.Error, ErrorCode: p.ReadUInt16());
            default:
                return default;
        }
    }

    /// <summary>Avatar items, but for the kind that is worn on top of all.</summary>
    public static bool Accepts(TypeId type) => type is { Bionic: false, T1: 3, T2: 1, T3: 13, T4: not 4 };

    /// <summary>How many options count against the item's limit; bad ones don't.</summary>
    public static int OptionCount(ZyrItem? item, MagicOptionTable? options) =>
        Math.Min(item?.MagParams.Count(option => options?.Get(option.Type) is not { Negative: true }) ?? 0, MostOptions);

    public static int MaxOptions(ZyrItem? item) => (item?.Ref?.Item?.MaxMagicOptions ?? 0) & 0xFF;
    public static int Remaining(ZyrItem? item, MagicOptionTable? options) => MaxOptions(item) - OptionCount(item, options);
    public static bool CanGrant(ZyrItem? item, MagicOptionTable? options) => Remaining(item, options) > 0;

    /// <summary>The options to choose from: those that the item lacks, or all once it has each and room for more.</summary>
    public static List<MagicOption> Candidates(ZyrItem? item, MagicOptionAssignTable? assign, MagicOptionTable? options)
    {
        if (item?.Ref?.Type is not { } type || assign?.Find(type.T3, type.T4) is not { } names || options == null)
            return [];
        var all = names.Select(options.FirstNamed).OfType<MagicOption>().ToList();
        var lacking = all.ToList();
        foreach (var had in item.MagParams)
            if (options.Get(had.Type) is { } option && lacking.FindIndex(other => other.Name == option.Name) is >= 0 and var at)
                lacking.RemoveAt(at);
        return lacking.Count == 0 && Remaining(item, options) != 0 ? all : lacking;
    }

    public static string RowText(MagicOption? row, Func<string, string?>? text) => row == null ? "" : MagicOptionText.AvatarText(row.Name, row.Param3, text);

    /// <summary>Which piece it is, and how many options it still takes.</summary>
    public static string HeaderText(ZyrItem? item, MagicOptionTable? options, Func<string, string?>? text)
    {
        if (item?.Ref is not { } row)
            return "";
        var header = new StringBuilder();
        if (row.Type.T4 switch { 1 => "UIIT_STT_MIRELMALL_HAT", 2 => "UIIT_STT_MIRELMALL_DRESS", 3 => "UIIT_STT_MIRELMALL_ATTACH", _ => null } is { } piece)
            header.Append(text?.Invoke(piece)).Append(" - ");
        return header.Append(text?.Invoke("UIIT_STT_AVATAR_MAGICOPTION_ADD_COUNT")).Append(": ")
            .Append(CultureInfo.InvariantCulture, $"{Remaining(item, options)}").Append(text?.Invoke("UIIT_STT_UNIT")).ToString();
    }
}
