using ZyrMobile.Data;

namespace ZyrMobile.Net;

public enum CosChange : byte { Gone = 1, Inventory }

/// <summary>What has become of one of the player's pets.</summary>
/// <param name="Items">Places of its bag; those that aren't named keep what they hold.</param>
public readonly record struct CosUpdate(uint UniqueId, CosChange Change, byte InventorySize, Dictionary<byte, ZyrItem> Items);
