/*
 * Refills a caller's list with the guilds in the chosen order.
 */
namespace ZyrMobile.Net;

// In which order the union's guilds stand.
public static partial class UnionProtocol
{
    public const byte SortByName = 0, SortByLevel = 1, SortById = 2;

    public static void Order(IEnumerable<UnionGuild>? guilds, byte mode, List<UnionGuild> into)
    {
        ArgumentNullException.ThrowIfNull(into);
        into.Clear();
        // LINQ's sort is stable, so guilds equal in name or level stay in id order.
        var byId = (guilds ?? []).OrderBy(guild => guild.Id);
        into.AddRange(mode switch
        {
            SortByName => byId.OrderBy(guild => guild.Name, StringComparer.Ordinal),
            SortByLevel => byId.OrderBy(guild => guild.Level),
            _ => byId,
        });
    }
}
