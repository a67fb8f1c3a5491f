namespace ZyrMobile.Stage.Game;

// What holds the player's actions back, and actions that windows do.
public sealed partial class ZyrWorld
{
    /// <summary>An open window holds my actions back.</summary>
    /// <param name="opening">For opening a window, which a hidden interface refuses, too.</param>
    bool ActionRefused(bool opening = false) =>
        opening && KeptByF12
        || npcLock.Held
        || exchangeWindow is { IsOpen: true }
        || stallWindow is { IsOpen: true }
        || Feature<ZyrAlchemyFeature>() is { WindowOpen: true }
        || Feature<ZyrGachaFeature>() is { WindowExists: true }
        || Feature<ZyrStallNetworkFeature>() is { WindowOpen: true }
        || Feature<ZyrConsignmentFeature>() is { WindowVisible: true }
        || ZyrDelayInfoFeature.Current is { HoldsActions: true };

    void BindActions()
    {
        services.OnAction(ActionProtocol.Exchange, TradeWithTarget);
        services.OnAction(ActionProtocol.Stall, () => OpenMyStall());
        services.RegisterMenu(WorldInput.ConsoleMenu, OpenGmConsole);
    }

    /// <summary>Mounts or dismounts.</summary>
    void RideButton()
    {
        if (services.RideOrGetOff is { } ride && player is { Gone: false, Dead: false } && !ride())
            Notice(services.Text("UIIT_MSG_COSPETERR_CANT_USEITEM", "There is no pet to use the item on."));
    }
}
