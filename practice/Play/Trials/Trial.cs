namespace ZyrMobile.Practice.Play;

/// <summary>A run in stepped time that fails with everything that went wrong on the way.</summary>
static class Trial
{
    /// <summary>Leaving takes so long that a few Escapes come before it.</summary>
    public const string Servers = "LeaveSeconds=250";

    public static async Task Run(Player player, Func<Watch, Task> go)
    {
        await player.ToVillage();
        player.Steps = new(player.Host, player.Practice.Servers);
        await player.Pause(2);
        using var watch = new Watch(player);
        await go(watch);
        if (watch.Findings.Count > 0)
            throw new InvalidOperationException($"{watch.Findings.Count} things went wrong:\n{string.Join("\n", watch.Findings)}");
    }
}
