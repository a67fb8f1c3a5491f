namespace ZyrMobile.Stage.Game;

// What a button of the interface does by itself.
public sealed partial class ZyrWorld
{
    /// <summary>Mounts or dismounts.</summary>
    void RideButton()
    {
        if (services.RideOrGetOff is { } ride && player is { Gone: false, Dead: false } && !ride())
            Notice(services.Text("UIIT_MSG_COSPETERR_CANT_USEITEM", "There is no pet to use the item on."));
    }
}
