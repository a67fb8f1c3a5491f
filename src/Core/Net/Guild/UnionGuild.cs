/*
 * Holds plain data of one guild, which `UnionProtocol.Order` sorts by name, level or id.
 */
namespace ZyrMobile.Net;

/// <summary>One guild of the union.</summary>
public sealed class UnionGuild
{
    public uint Id { get; set; }
    public string Name { get; set; } = "";
    public byte Level { get; set; }
    public string MasterName { get; set; } = "";
    public uint MasterRefObjId { get; set; }
    public byte MemberCount { get; set; }
}
