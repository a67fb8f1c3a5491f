/*
 * Keeps the wars of one guild under their war ids, each with the other side's guild id and name,
 * which HasEnemy searches by exact name.
 */
namespace ZyrMobile.Net;

/// <summary>The wars of the player's guild.</summary>
public sealed class GuildWarList
{
    public const int MaxWars = 64;

    readonly SortedDictionary<uint, (uint Guild, string Name)> enemies = [];

    public int Count => enemies.Count;

    public void Clear() => enemies.Clear();

    public bool HasEnemy(string? guildName)
    {
        // Add and Rename store a missing name as an empty one, so an empty question must not match
        // such an enemy.
        if (!string.IsNullOrEmpty(guildName))
            foreach (var (_, enemy) in enemies)
                if (enemy.Name == guildName)
                    return true;
        return false;
    }

    /// <summary>False for a war of other guilds, a known one, or one too many.</summary>
    public bool Add(uint warId, uint guildA, uint guildB, string? enemyName, uint myGuildId) =>
        (guildA == myGuildId || guildB == myGuildId) && enemies.Count < MaxWars
        && enemies.TryAdd(warId, (guildA == myGuildId ? guildB : guildA, enemyName ?? ""));

    public bool Remove(uint warId) => enemies.Remove(warId);

    public bool Rename(uint enemyGuildId, string? name)
    {
        foreach (var (war, enemy) in enemies)
            if (enemy.Guild == enemyGuildId)
            {
                // This write invalidates the running enumeration, so the method has to return
                // right after it; another step of the loop would throw.
                enemies[war] = (enemyGuildId, name ?? "");
                return true;
            }
        return false;
    }
}
