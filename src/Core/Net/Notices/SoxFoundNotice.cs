using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Tells everybody that a player has found a sealed item on a monster.</summary>
public static class SoxFoundNotice
{
    public const ushort Opcode = 0xAA37;
    public const int MaxName = 127, MaxText = 255;
    public const string TextKey = "BRENX_SOX_FOUND_NOTIFICATION", TextFallback = "[%s] has found a Lv[%d] [%s] %s from %s.";
    public const string ItemErrorKey = "BRENX_MSG_ITEM_LOOKUP_ERROR", ItemErrorFallback = "Failed to retrive item[%d] data.";
    public const string MonsterErrorKey = "BRENX_MSG_CHARACTER_LOOKUP_ERROR", MonsterErrorFallback = "Failed to retrive object[%d] data.";

    /// <summary>Kind of the system line that shows an error.</summary>
    public const int ErrorType = SystemLineKind.Party;

    public enum Result { None, ItemError, MonsterError, Notice }

    /// <param name="Error">For the player, when the game files don't know what was found or on whom.</param>
    public readonly record struct Read(Result Result, string Error = "", string Text = "", byte AlertType = 0, byte ChatBoxType = 0, bool SystemBox = false, uint Color = 0);

    public static Read Handle(Packet packet, GameData? data, Func<string, string?>? lookup)
    {
        const int ids = 2 * sizeof(uint), look = 3 + sizeof(uint);

        if (!packet.TryReadPlayerText(MaxName, out var finder) || packet.RemainingRead() < ids)
            return default;
        var (itemId, monsterId) = (packet.ReadUInt32(), packet.ReadUInt32());
        if (data?.Items?.Get(itemId) is not { } item)
            return new(Result.ItemError, Unknown(ItemErrorKey, ItemErrorFallback, itemId));
        if (data.Characters?.Get(monsterId) is not { } monster)
            return new(Result.MonsterError, Unknown(MonsterErrorKey, MonsterErrorFallback, monsterId));
        if (packet.RemainingRead() < look)
            return default;
        var text = BrenxText.Printf(BrenxText.Row(lookup, TextKey, TextFallback),
            [finder, BrenxText.Number(item.Item?.ReqLevel ?? 0), SealName(item.Item?.ItemClass ?? 0, lookup), Name(item), Name(monster)], MaxText);
        return new(Result.Notice, "", text, packet.ReadUInt8(), packet.ReadUInt8(), packet.ReadUInt8() == 1, packet.ReadUInt32());

        string Name(RefObject row) => BrenxText.Row(lookup, row.NameStrId, row.NameStrId);
        string Unknown(string key, string fallback, uint id) => BrenxText.Printf(BrenxText.Row(lookup, key, fallback), [$"{id}"], MaxText);
    }

    /// <summary>Empty for an item without a class.</summary>
    public static string SealName(int itemClass, Func<string, string?>? lookup) =>
        TipWords.SealKey(itemClass) is { } key ? BrenxText.Row(lookup, key, key) : "";
}
