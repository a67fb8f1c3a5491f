using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Gives windows the prices and parameters of items without a wait.</summary>
public static class ItemDataCache
{
    static Task<ItemDataExtras>? loaded;

    public static void Use(GameData data)
    {
        if (data.ItemExtras is { } extras)
            loaded = Task.FromResult(extras);
    }

    public static Task<ItemDataExtras>? Request() => loaded;
}
