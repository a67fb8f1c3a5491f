using ZyrMobile.Engine;

namespace ZyrMobile.Practice.Play;

/// <summary>Runs the game on the practice world, played by a person or by a journey.</summary>
public static class GameRun
{
    public static int Play(PlayOptions options)
    {
        var journey = options.Journey == null ? null : Named<Journey>.Find(options.Journey);
        using var host = new EngineHost(new("Kestrava", options.Width, options.Height, options.Headless));
        var arrived = journey == null ? null : Go(journey, new(host, options.Shots));
        while (!host.IsQuitting && (options.Frames == 0 || Clock.Frame < options.Frames) && arrived is not { IsCompleted: true })
            host.Frame();
        host.End();
        return arrived is null or { IsCompletedSuccessfully: true, Result: true } ? 0 : 1;
    }

    static async Task<bool> Go(Journey journey, Player player)
    {
        try
        {
            await journey.Go(player);
            player.Say($"{journey.Name}: arrived");
            return true;
        }
        catch (Exception failure)
        {
            await player.Picture("lost");
            player.Say($"{journey.Name}: lost, {failure.Message}");
            return false;
        }
    }
}
