using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The newest items and addresses that lines of chat lead to. What is older is forgotten, and its link leads nowhere.</summary>
public sealed class ItemLinkRing
{
    public const int Capacity = 32;

    /// <summary>Marks a link's number as one of these.</summary>
    public const int TagBase = 0x4C000000;

    const int NumberMask = 0xFFFFFF;

    readonly (int Tag, ZyrItem? Item, string? Url)[] links = new (int, ZyrItem?, string?)[Capacity];
    int number;

    /// <returns>The link's tag; 0 when there is nothing to link to.</returns>
    public int Add(ZyrItem? item, string? url = null)
    {
        if (item == null && string.IsNullOrEmpty(url))
            return 0;
        number = number + 1 & NumberMask;
        var tag = TagBase | number;
        links[number % Capacity] = (tag, item, url);
        return tag;
    }

    public ZyrItem? Find(int tag) => Link(tag).Item;
    public string? FindUrl(int tag) => Link(tag).Url;

    public void Clear() => Array.Clear(links);

    (int Tag, ZyrItem? Item, string? Url) Link(int tag) => tag > 0 && links[tag % Capacity] is var link && link.Tag == tag ? link : default;
}
