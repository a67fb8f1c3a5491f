namespace ZyrMobile.Data;

/// <summary>Draws tips for one character, from those that fitted him at the first one.</summary>
public sealed class MessageTipPicker
{
    List<MessageTipRow>? pool;

    /// <param name="random">Any number.</param>
    /// <returns>The key of a text; null for no tip this time.</returns>
    public string? Pick(MessageTipTable? table, bool hasPlayer, byte level, byte country, int random)
    {
        if (pool == null && table != null && hasPlayer)
            pool = table.Pool(level, country);
        return pool is { Count: > 0 } && pool[(random & int.MaxValue) % pool.Count].TextKey is { Length: > 0 } key ? key : null;
    }
}
