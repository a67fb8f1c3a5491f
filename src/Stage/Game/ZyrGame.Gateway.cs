using System.Diagnostics.CodeAnalysis;
using ZyrMobile.Stage.Game.Updater;

namespace ZyrMobile.Stage.Game;

// The session with the gateway, and what follows when it refuses the files' version.
public sealed partial class ZyrGame
{
    /// <summary>Keeps the device address that is sent at login.</summary>
    public const string MacKey = "zyr.device_mac";

    ZyrLogin? login;
    Task? gateway;
    double gatewayAt;

    /// <summary>The try whose refusal was already acted upon.</summary>
    Task? routed;

    /// <summary>Opens a new session, in place of the one there was.</summary>
    /// <param name="keepList">Show the old server list until the new one comes.</param>
    /// <param name="region">Without it, the chosen one.</param>
    /// <param name="patience">For each answer; without it, as long as a server may be silent at all.</param>
    Task ConnectGateway(bool keepList = true, int? region = null, TimeSpan? patience = null)
    {
        var shards = keepList ? login?.Shards : null;
        login?.Dispose();
        login = new(info) { DeviceMac = InstallMac, Timeout = patience ?? ReplyWatchdog.DefaultTimeout };
        login.UseShards(shards);
        gatewayAt = clock;
        gateway = Connect(login, region);
        // Whoever needs the session asks how it went.
        gateway.ContinueWith(static failed => failed.Exception, TaskContinuationOptions.OnlyOnFaulted | TaskContinuationOptions.ExecuteSynchronously);
        return gateway;
    }

    static async Task Connect(ZyrLogin login, int? region)
    {
        login.Region = region ?? await ZyrRegions.ChooseAsync(login.Info);
        ObjectDisposedException.ThrowIf(login.IsDisposed, login);
        await login.ConnectGatewayAsync();
    }

    /// <summary>An address of this installation's own; the network adapter's is nobody's business.</summary>
    static byte[] InstallMac()
    {
        var kept = new byte[6];
        var text = Preferences.Current.Get(MacKey, "");
        if (text.Length == kept.Length * 2 && Convert.FromHexString(text, kept, out _, out _) == System.Buffers.OperationStatus.Done)
            return kept;
        var made = AgentProtocol.GenerateDeviceMac();
        Preferences.Current.Set(MacKey, Convert.ToHexString(made));
        Preferences.Current.Save();
        return made;
    }

    static bool IsRefused(Task? attempt, [NotNullWhen(true)] out PatchResult? refusal)
    {
        refusal = attempt is { IsFaulted: true } && attempt.Exception!.GetBaseException() is ZyrPatchException refused ? refused.Result : null;
        return refusal != null;
    }

    /// <summary>Sends the player to the update or the install that the gateway asks for; once a session.</summary>
    /// <returns>False when the title can go on.</returns>
    bool RouteRefusal()
    {
        if (gateway == routed || !IsRefused(gateway, out var refusal))
            return false;
        routed = gateway;
        Log.Info($"[ZyrMobile] gateway refused version {info.Version} with code {refusal.ErrorCode}" +
            (refusal.Update is { } update ? $": update to {update.Version}, {update.Files.Count} rows" : ""));
        switch (refusal.ErrorCode)
        {
            case PatchResult.UpdateNeeded or PatchResult.NotInService:
                ClearAll();
                screen = ZyrUpdateScreen.Show(canvas, ClientFiles.Root, ClientFiles.Writable, info.Version, refusal, Recheck, OpenGameFiles,
                    () => ShowInstall(info.Version, ClientFiles.Root)).Owner;
                return true;
            case PatchResult.TooOld when ClientFiles.Writable:
                ShowInstall(info.Version, ClientFiles.Root);
                return true;
            default:
                return false;
        }
    }

    /// <summary>Asks the gateway again, with the files as they are now.</summary>
    /// <returns>Null when it accepts them, else its refusal.</returns>
    async Task<PatchResult?> Recheck()
    {
        ClientFiles.Reload();
        files = ClientFiles.Files;
        info = LoadInfo(files);
        var attempt = routed = ConnectGateway(patience: AppStepTimeout);
        try
        {
            await attempt;
            return null;
        }
        catch (ZyrPatchException refused)
        {
            return refused.Result;
        }
    }
}
