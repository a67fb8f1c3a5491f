using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What the keeper asks for an item that is put in.
public sealed partial class Storage
{
    public static long DepositFee(ZyrItem? item) => Math.Max(1, FullFee(item));

    /// <summary>Guilds pay half.</summary>
    public long DepositFeeFor(ZyrItem? item) => Guild ? Math.Max(1, FullFee(item) / 2) : DepositFee(item);

    static long FullFee(ZyrItem? item) => item?.Ref is { } row ? Math.Max((ushort)1, item.Stack) * (long)row.KeepingFee : 0;
}
