using ZyrMobile.IO;
using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>What the item tables hold beside the items themselves: parameters, prices, option groups.</summary>
public sealed class ItemDataExtras
{
    ItemDataExtras()
    {
    }

    public ItemParamTable Params { get; } = new();
    public ItemPriceTable Prices { get; } = new();
    public MagicOptionGroups Groups { get; private set; } = MagicOptionGroups.Empty;

    /// <summary>Empty extras, which take the rows while the items are loaded.</summary>
    public static ItemDataExtras Start() => new();

    public void AddRow(TextRow row)
    {
        Params.AddRow(row);
        Prices.AddRow(row);
    }

    public void Finish(GameFileSystem files) => Groups = MagicOptionGroups.Load(files);

    /// <summary>Reads the item tables for the extras alone.</summary>
    public static ItemDataExtras Load(GameFileSystem files)
    {
        var extras = Start();
        var buffer = new LoadReadBuffer();
        foreach (var part in RefObjectTable.ListedFiles(files, "itemdata.txt"))
            if (buffer.Read(files, "Media", RefObjectTable.TextDataDir + part) is >= 0 and var length)
                foreach (var row in TextRows.Read(buffer.Bytes, length))
                    extras.AddRow(row);
        extras.Finish(files);
        return extras;
    }
}
