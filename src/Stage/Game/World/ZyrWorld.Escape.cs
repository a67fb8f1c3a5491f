using ZyrMobile.Stage.Game.SystemMenu;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What Escape does, one thing a press: boxes that ask something first, then these windows in their order, then all
// others, then a walk that goes on by itself. At last it opens the system menu.
public sealed partial class ZyrWorld
{
    /// <summary>Id of the button that opens the system menu.</summary>
    const string SystemMenu = "#126";

    /// <summary>Closes the first of the world's windows, in the order that players know; false when none was open.</summary>
    bool EscCloseOne() =>
        Feature<ZyrSystemFeature>()?.EscClose() == true
        || Feature<ZyrQuestFeature>()?.EscClose() == true
        || Feature<ZyrGameGuideFeature>()?.EscClose() == true
        || Close(worldMap is { IsOpen: true }, () => worldMap!.Close())
        || Feature<ZyrBagItemsFeature>()?.EscClose() == true
        || Feature<ZyrBoardItemsFeature>()?.EscClose() == true
        || Feature<ZyrMallFeature>()?.EscClose() == true
        || Close(storageWindow is { IsOpen: true }, CloseStorage)
        || Feature<ZyrGuildFeature>()?.EscClose() == true
        || Feature<ZyrQuestFeature>()?.EscEndTalk() == true
        || Feature<ZyrConsignmentFeature>()?.EscClose() == true
        || Feature<ZyrJobFeature>()?.EscClose() == true
        || Feature<ZyrReputationFeature>()?.EscClose() == true
        || Feature<ZyrFortressFeature>()?.EscClose() == true
        || Feature<ZyrGachaFeature>()?.EscClose() == true
        || Close(services.NpcWindow is { IsOpen: true }, () => services.NpcWindow!.Close(tellServer: true))
        || Close(stallWindow is { IsOpen: true }, () => stallWindow!.CloseByPlayer())
        || Close(exchangeWindow is { IsOpen: true }, () => exchangeWindow!.Cancel())
        || Feature<ZyrCommunityFeature>()?.EscClose() == true
        || Close(Feature<ZyrAlchemyFeature>() is { WindowOpen: true }, () => Feature<ZyrAlchemyFeature>()!.Toggle())
        || Feature<ZyrAvatarMagicFeature>()?.EscClose() == true
        || Close(services.MainPopup is { IsOpen: true }, () => services.MainPopup!.Close())
        || Feature<ZyrPetFilterFeature>()?.EscClose() == true
        || pets?.EscClose() == true
        || Feature<ZyrStallNetworkFeature>()?.EscClose() == true
        || partyFeature?.EscClose() == true
        || Feature<ZyrCommunityFeature>()?.EscCloseMatching() == true;

    // Boxes and windows had the key before.
    void UpdateEscape()
    {
        if (services.ScriptMode || SoftKeyboardLift.AnyBoxTyping || OpenWindows.EscapeEndedTyping || !ZyrNumPad.TakeBack())
            return;
        // Without a system menu, this is the way out.
        if (!EscEndWalk() && !services.OpenMenu(SystemMenu))
            Leave(null);
    }

    /// <summary>Stops a walk that goes on by itself; false when there was none.</summary>
    bool EscEndWalk()
    {
        if (AutoPath.State != ZyrAutoPath.Phase.Idle)
        {
            autoPath.Stop("Escape");
            return true;
        }
        if (hud?.Joystick is not { Locked: true } joystick)
            return false;
        joystick.Unlock();
        return true;
    }

    static bool Close(bool isOpen, Action close)
    {
        if (isOpen)
            close();
        return isOpen;
    }

    void CloseStorage()
    {
        storageWindow!.Close();
        if (services.NpcWindow is { IsOpen: true } talk)
            talk.Hide();
    }
}
