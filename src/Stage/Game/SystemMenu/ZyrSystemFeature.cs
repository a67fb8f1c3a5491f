using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.SystemMenu;

/// <summary>The menu that leads to the options, to the characters and out of the game. The server counts some seconds before one leaves.</summary>
public sealed class ZyrSystemFeature : WorldFeature
{
    public const string MenuId = "#126", HelpMenuId = "system.help", OptionMenuId = "system.option", GameSettingsMenuId = "brenx.gamesettings";

    static ZyrSystemFeature? current;

    readonly LogoutCountdown countdown = new();
    ZyrSystemWindow? window;
    float msLeftOver;

    /// <summary>Until the player leaves; <see cref="int.MaxValue"/> while he doesn't.</summary>
    public static int LogoutSeconds => current?.countdown.Seconds ?? int.MaxValue;

    public override void Tick(float deltaTime)
    {
        if (!countdown.Running)
            return;
        var ms = Math.Max(deltaTime, 0) * LogoutProtocol.TickMs + msLeftOver;
        msLeftOver = ms - (int)ms;
        if (countdown.Tick((int)ms) is > 0 and var seconds)
            TellRemaining(seconds);
    }

    /// <summary>Closes the menu; false when it wasn't open.</summary>
    public bool EscClose()
    {
        if (window is not { IsOpen: true })
            return false;
        window.Close();
        return true;
    }

    public void Toggle()
    {
        if (window == null && World is { HudRoot: { } root, Ui: { } layouts })
            window = new(new()
            {
                Root = root, Layouts = layouts, Text = key => World.Data?.Names?.Get(key), Scale = World.HudScale > 0 ? World.HudScale : 1, Data = World.Data,
            }, World.HasMenu(GameSettingsMenuId))
            {
                Chosen = OnChosen,
            };
        window?.Toggle();
    }

    protected override void Attached()
    {
        current = this;
        Action open = Toggle;
        Listen(() => World.RegisterMenu(MenuId, open), () => World.UnregisterMenu(MenuId, open));
        Listen(() => World.MoveSent += OnMoveSent, () => World.MoveSent -= OnMoveSent);
        On(LogoutProtocol.Response, OnAnswer);
        On(LogoutProtocol.CancelResponse, OnCancelled);
        On(LogoutProtocol.Done, _ => OnDone());
    }

    protected override void Detached()
    {
        if (current == this)
            current = null;
        window?.Dispose();
        window = null;
        countdown.Reset();
    }

    void OnChosen(ZyrSystemWindow.Choice choice)
    {
        window!.Close();
        switch (choice)
        {
            case ZyrSystemWindow.Choice.GameSettings:
                World.OpenMenu(GameSettingsMenuId);
                break;
            case ZyrSystemWindow.Choice.Option:
                World.OpenMenu(OptionMenuId);
                break;
            case ZyrSystemWindow.Choice.Help:
                if (!World.OpenMenu(HelpMenuId))
                    World.Notice("The game guide is not in the app yet");
                break;
            case ZyrSystemWindow.Choice.Restart:
                World.Send(LogoutProtocol.Leave(LogoutProtocol.KindRestart));
                break;
            case ZyrSystemWindow.Choice.Quit:
                World.Send(LogoutProtocol.Leave(LogoutProtocol.KindExit));
                break;
        }
    }

    void OnAnswer(Packet packet)
    {
        if (!LogoutProtocol.ReadResponse(packet, out var seconds, out var kind, out var error))
        {
            TellRefusal("logout", error);
            return;
        }
        countdown.Start(kind, seconds);
        msLeftOver = 0;
        TellRemaining(seconds);
    }

    void OnCancelled(Packet packet)
    {
        if (!LogoutProtocol.ReadCancelResponse(packet, out var error))
        {
            TellRefusal("logout cancel", error);
            return;
        }
        countdown.Reset();
        Tell(World.Text(LogoutProtocol.CancelledKey, "Logout countdown has been canceled."));
    }

    void OnDone()
    {
        var kind = countdown.Kind;
        countdown.Reset();
        if (kind == LogoutProtocol.KindRestart)
            World.LeaveToCharacters();
        else if (kind == LogoutProtocol.KindExit && ZyrApp.CanQuit)
            ZyrApp.Quit();
        else if (kind == LogoutProtocol.KindExit)
            World.LeaveToTitle();
    }

    // Whoever walks on wants to stay.
    void OnMoveSent()
    {
        if (countdown.Kind != 0)
            World.Send(LogoutProtocol.Cancel());
    }

    void TellRemaining(int seconds) => Tell(World.Text(LogoutProtocol.RemainKey, "It will take %d seconds to close the game.")?
        .Replace("%d", seconds.ToString(CultureInfo.InvariantCulture)));

    void TellRefusal(string what, ushort error)
    {
        ZyrErrorLog.Refusal(what, error);
        if (LogoutProtocol.ErrorKey(error, out var alsoNotice) is not { } key || World.Data?.Names?.Get(key) is not { Length: > 0 } text)
            return;
        World.Warn(text);
        if (alsoNotice)
            World.Notice(text);
    }

    void Tell(string? text)
    {
        World.Warn(text);
        World.Notice(text);
    }
}
