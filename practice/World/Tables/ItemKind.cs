using ZyrMobile.Data;

namespace ZyrMobile.Practice.Tables;

/// <param name="Most">How many of it lie in one place of a bag.</param>
/// <param name="KeepingFee">What keeping one costs.</param>
/// <param name="Price">Of one.</param>
/// <param name="Worth">What a shop pays for one.</param>
/// <param name="RepairCost">For the whole durability.</param>
/// <param name="Info">What players read of it in their tables.</param>
public readonly record struct ItemKind(string Code, TypeId Type, uint Most, uint KeepingFee, uint Price, uint Worth, uint RepairCost, uint Durability, ItemInfo? Info);
