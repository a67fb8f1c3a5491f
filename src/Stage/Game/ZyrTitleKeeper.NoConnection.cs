using ZyrMobile.Stage.Game.Lobby;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What the player is told while there is no network or no server, and "Try again".
public sealed partial class ZyrTitleKeeper
{
    /// <summary>Without a network, until the player is told: it may be gone for a moment only.</summary>
    const float OfflineNoticeSeconds = 1;

    /// <summary>After "Try again" the player has so many seconds to choose another region before he is told again.</summary>
    const double ChoiceSeconds = 10;

    void Show(TitleScreen screen, GatewaySession session, ZyrMessageBox? box, bool isServer)
    {
        if (box is not { IsOpen: false } || notice != null || !screen.WindowsShown || IsBusy(screen, session))
            return;
        if (!isServer && playersTry is { IsCompleted: false })
            return;
        playersTry = null;
        check.BoxShown(clock());
        Log.Info($"[ZyrMobile] title: {(isServer ? "the server cannot be reached" : "no network")}, the box shows");
        Notice shown = null!;
        notice = shown = new(box, isServer, () => TryAgain(shown));
        var text = !isServer ? LoginErrors.NoInternetNote : LoginErrors.NoServerNote + (ZyrRegions.Shown(session.Login?.Info) ? LoginErrors.OtherRegionNote : "");
        box.NotifyWithButton(null, text, LoginErrors.TryAgain, shown.Closed, cancelOnly: false);
    }

    /// <summary>The player has closed the notice.</summary>
    void TryAgain(Notice closed)
    {
        if (notice != closed)
            return;
        notice = null;
        if (title() is not { } screen)
            return;
        if (closed.IsServer)
        {
            playersProbe = true;
            choosesUntil = clock() + ChoiceSeconds;
            check.ProbeNow();
            MakeStale();
        }
        else if (!screen.KeepsSession)
        {
            schedule.Reset();
            playersTry = Reconnect();
        }
    }

    void CloseNotice()
    {
        var open = notice;
        notice = null;
        open?.Box.CloseNote(open.Closed);
    }

    /// <summary>A notice that the player has not closed yet.</summary>
    sealed record Notice(ZyrMessageBox Box, bool IsServer, Action Closed);
}
