using ZyrMobile.Client;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage.Game.Updater;

namespace ZyrMobile.Stage.Game;

// The publisher's signed configuration, and the version of the program that it asks for.
public sealed partial class ZyrGame
{
    /// <summary>Browsers take a while to show; another tap meanwhile opens no second page.</summary>
    const double UpdateTapSeconds = 4;

    /// <summary>Accepted once a run.</summary>
    ServerConfigResult? serverConfig;

    void ShowServerCheck()
    {
        ClearAll();
        LoadEarly();
        ZyrBootClock.Step("game data started");
        screen = ZyrServerCheckScreen.Show(canvas, Verified).Owner;

        void Verified(ZyrServerConfigGate.Fetched fetched)
        {
            ZyrServerConfigGate.StoreAcceptedSerial(fetched.Source, fetched.Result.Serial);
            serverConfig = fetched.Result;
            UpdateServer.FromConfig = serverConfig.DownloadUrls;
            if (!NeedsAppUpdate(serverConfig))
                OpenGameFiles();
        }
    }

    /// <summary>Tells the player to get a newer program, where the servers no longer take this one.</summary>
    bool NeedsAppUpdate(ServerConfigResult config)
    {
        if (!AppVersion.TryParseName(Device.Version, out var own) || !config.NeedsAppUpdate(own))
            return false;
        string[] links = ZyrPlatform.IsDesktop ? [ZyrPlatform.PcDownloadUrl] : [.. config.ApkUrls];
        links = [.. links.Where(static link => link != "")];
        ClearAll();
        ZyrAppUpdateScreen update = null!;
        var openedAt = double.NegativeInfinity;
        update = ZyrAppUpdateScreen.Show(canvas, Device.Version, AppVersion.Name(config.MinAppVersion), links.Length == 0 ? null : Open);
        screen = update.Owner;
        return true;

        void Open()
        {
            if (Clock.Real - openedAt < UpdateTapSeconds)
                return;
            if (links.Any(Device.OpenLink))
            {
                openedAt = Clock.Real;
                return;
            }
            EngineHost.Current.Window.Clipboard = links[0];
            update.ShowNoBrowser(links[0]);
        }
    }
}
