namespace ZyrMobile.Net;

/// <summary>The identifier hashed from what a computer's parts say of themselves.</summary>
public static class PcHardwareId
{
    public const int Board = 0, Bios = 1, Disk = 2, Mac = 3, Uuid = 4, Count = 5;

    /// <summary>Management queries for the values, their properties and short names, in index order.</summary>
    public static readonly IReadOnlyList<string> Queries =
    [
        "SELECT SerialNumber FROM Win32_BaseBoard",
        "SELECT Version FROM Win32_BIOS",
        "SELECT SerialNumber FROM Win32_DiskDrive WHERE MediaType='Fixed hard disk media'",
        "SELECT MACAddress FROM Win32_NetworkAdapter WHERE NetEnabled=true AND PNPDeviceID LIKE 'PCI%'",
        "SELECT UUID FROM Win32_ComputerSystemProduct",
    ];
    public static readonly IReadOnlyList<string> Properties = ["SerialNumber", "Version", "SerialNumber", "MACAddress", "UUID"];
    public static readonly IReadOnlyList<string> Names = ["board", "bios", "disk", "mac", "uuid"];

    /// <summary>Null unless there are five values and at least one says something.</summary>
    public static string? Compute(IReadOnlyList<byte[]?>? values)
    {
        if (values is not { Count: Count })
            return null;
        var text = Text(values[Board], values[Bios], values[Disk], values[Mac], values[Uuid]);
        return text.Length > 0 ? Hash(text) : null;
    }

    public static byte[] Text(byte[]? board, byte[]? bios, byte[]? disk, byte[]? mac, byte[]? uuid) =>
        [.. board ?? [], .. bios ?? [], .. Trim(disk ?? []), .. RemoveColons(mac ?? []), .. uuid ?? []];

    public static string Hash(byte[]? bytes) => DeviceInfo.Hash16(bytes);

    /// <summary>The value of a query's last row.</summary>
    public static byte[] Last(IEnumerable<byte[]?> values) => values.LastOrDefault(value => value is not null) ?? [];

    public static byte[] Trim(byte[] bytes) => bytes.AsSpan().Trim(" \t\n\v\f\r"u8).ToArray();

    public static byte[] RemoveColons(byte[] bytes) => Array.FindAll(bytes, value => value != ':');

    public static string Short(string? hwid) => PcDeviceInfo.Short(hwid, 8);
}
