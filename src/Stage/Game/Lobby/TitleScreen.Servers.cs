using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

// The choice of a server and of a region, and the session with the gateway that both need.
public sealed partial class TitleScreen
{
    public const float ShardRefreshSeconds = ServerList.RefreshSeconds;

    ServerList? servers;
    RegionDropList? regions;
    float shardRefresh;

    /// <summary>Sizes of texts and of pixels for which the list of regions was made.</summary>
    (float, float) regionsScale;
    bool serversShown, regionsStale = true;

    /// <summary>The gateway task whose end was told.</summary>
    Task? watched;
    string? gatewayError;

    string ServerName
    {
        get => login?["GDR_STA_SERVER"] is { } shown ? LobbyControls.LabelOf(shown).Text : "";
        set
        {
            if (login?["GDR_STA_SERVER"] is { } shown)
                LobbyControls.LabelOf(shown).Text = value;
        }
    }

    Shard? FindShard(string name) => context.Login()?.Shards?.Shards.Find(shard => shard.Name == name);

    void BuildServers(float scale)
    {
        if (title["GDR_STA_SERVERWINDOW"] is not { } window)
            return;
        server = PcLayoutBuilder.Build(window, context.Registry, LayoutFile, "Server", context.LayoutText, scale);
        if (server["GDR_LIST_SERVER"] is not { } place)
            return;
        var slider = LobbySlider.Build(server["GDR_SLI_SERVER"], context.Registry, LayoutFile, context.LayoutText, scale, vertical: true);
        servers = new(place, slider, context, scale) { Accepted = AcceptServer };
    }

    /// <summary>Shows the server list in place of the login window, or that again.</summary>
    void ShowServers(bool list, bool fade = true, bool quiet = false)
    {
        if (list && IsBusy)
            return;
        var sound = LobbySounds.PopupSound(serversShown, list);
        serversShown = list;
        if (!quiet && sound != null)
            ZyrAudio.PlayUi(sound);
        var seconds = fade ? LobbyFader.UsualSeconds : 0;
        foreach (var id in serverGroup)
            Fade(id, list ? 1 : 0, seconds);
        foreach (var id in loginGroup)
            Fade(id, list ? 0 : 1, seconds);
        if (LobbyFader.Of(repair) is { } fader)
            fader.FadeTo(list ? 0 : 1, seconds);
        if (unity != null)
            Fade(UnityWindow, 1, seconds);
        if (!list)
        {
            wantsCursor = true;
            return;
        }
        shardRefresh = 0;
        servers?.Select(FindShard(ServerName));
    }

    void AcceptServer()
    {
        if (servers?.Selected is not { } chosen)
            return;
        ServerName = chosen.Name;
        KeepServer(chosen.Name);
        ShowServers(false);
    }

    void KeepServer(string name)
    {
        Preferences.Current.Set(RecentServerKey, name);
        if (regions != null && ZyrRegions.Saved is { Length: > 0 } region)
            Preferences.Current.Set(ZyrRegions.RecentServerKey(region), name);
        Preferences.Current.Save();
    }

    void StepServers(float seconds)
    {
        if (serversShown && !IsBusy && (shardRefresh -= seconds) <= 0)
        {
            shardRefresh = ShardRefreshSeconds;
            AskServers();
        }
        WatchGateway();
        if (regions == null)
            return;
        var pings = ZyrRegions.Pings(context.Info);
        if (!regionsStale && pings == regions.ShownPings)
            return;
        regionsStale = false;
        regions.Show(ZyrRegions.SavedIndex(context.Info), pings);
    }

    async void AskServers()
    {
        if (context.Login() is not { } session)
            return;
        // Whoever was refused keeps the servers that he knows. Without any, he waits for a gateway that takes him.
        if (!session.GatewayConnected && GatewayTask?.Invoke() is { IsCompleted: true } attempt
            && !(session.Shards != null && attempt.Exception?.GetBaseException() is ZyrPatchException))
        {
            Reconnect();
            return;
        }
        try
        {
            if (await session.RefreshShardsAsync() != null && !Gone)
                servers?.Fill();
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] server list: {failure.Message}");
        }
    }

    /// <summary>Begins a new session with the gateway; <see cref="WatchGateway"/> tells how that ends.</summary>
    void Reconnect()
    {
        watched = null;
        ReconnectGateway?.Invoke();
    }

    void WatchGateway()
    {
        if (GatewayTask?.Invoke() is not { IsCompleted: true } attempt || attempt == watched)
            return;
        watched = attempt;
        regionsStale = true;
        if (attempt.IsCompletedSuccessfully)
        {
            ForgetError();
            // A server that is remembered but gone stays: nobody should land on another one unasked.
            if (WindowsShown && ServerName == "")
                ServerName = context.Login()?.DefaultShard()?.Name ?? "";
            servers?.Fill();
            return;
        }
        var failure = attempt.Exception?.GetBaseException();
        ZyrDevConsole.Line($"gateway: {failure?.Message}");
        var told = LoginErrors.Plain(failure, ZyrGame.NoNetwork);
        if (told != gatewayError)
            log.Add(told, versionCheck: true);
        gatewayError = told;
    }

    /// <summary>Says that the gateway doesn't answer, until it does.</summary>
    public void AddTrouble(string text)
    {
        log.Add(text);
        gatewayError ??= text;
    }

    /// <summary>What was said about the gateway isn't true any more.</summary>
    void ForgetError()
    {
        if (gatewayError != null && !IsBusy)
            log.Clear();
        gatewayError = null;
    }

    (float, float) RegionsScale => (layout.Scale, context.Canvas.Owner.GetAbove<Canvas>()?.Topmost.Scale ?? 1);

    void BuildRegions()
    {
        regions?.Destroy();
        regions = RegionDropList.Build(root, context.Info, layout.Scale);
        (regionsScale, regionsStale) = (RegionsScale, true);
        if (regions == null)
            return;
        regions.Locked = () => IsBusy;
        regions.Opened = () => ZyrRegions.Probe(context.Info);
        regions.Picked = PickRegion;
        if (WindowsShown)
            regions.Fader.Set(1);
        ZyrRegions.Probe(context.Info);
    }

    /// <summary>Left of the place for repairs, on the same line.</summary>
    void PlaceRegions(Vector2 button)
    {
        if (regions != null && regionsScale != RegionsScale)
            BuildRegions();
        if (button == default)
            button = new Vector2(89, 39) * layout.Scale;
        regions?.Place(layout.W - 34 * layout.Scale - button.X, button.Y / 2 + Math.Max(8 * layout.Scale, (layout.TopBarBottom - button.Y) / 2));
    }

    void PickRegion(int index)
    {
        if (IsBusy || context.Info?.Divisions is not { } divisions || index < 0 || index >= divisions.Count)
            return;
        var name = divisions[index].Name;
        Log.Info($"[ZyrMobile] region: {ZyrRegions.Saved} -> {name}");
        // Questions of the old region's session can't be answered any more.
        ClosePasscode();
        AnswerOfflineStall(false);
        ZyrRegions.Save(name);
        ServerName = Preferences.Current.Get(ZyrRegions.RecentServerKey(name), "");
        Preferences.Current.Set(RecentServerKey, ServerName);
        Preferences.Current.Save();
        (regionsStale, watched) = (true, null);
        ForgetError();
        SwitchRegion?.Invoke();
        servers?.Select(null);
    }
}
