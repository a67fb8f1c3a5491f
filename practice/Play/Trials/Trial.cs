namespace ZyrMobile.Practice.Play;

/// <summary>A run in stepped time that fails with everything that went wrong on the way.</summary>
static class Trial
{
    /// <summary>Nobody may leave, and everybody has what opens further windows.</summary>
    public const string Servers = "LeaveRefusal=0x801, Whistles, Pets, Scrolls, Alchemy, Pack, Bot";

    public static async Task Run(Player player, Func<Watch, Task> go)
    {
        await player.ToVillage();
        player.Steps ??= new(player.Host, player.Practice.Servers);
        await player.Pause(2);
        using var watch = new Watch(player);
        await go(watch);
        if (watch.Findings.Count > 0)
            throw new InvalidOperationException($"{watch.Findings.Count} things went wrong:\n{string.Join("\n", watch.Findings)}");
    }
}
