namespace ZyrMobile.Stage.Game;

// Items that turn the player's stall into an avatar's.
public sealed partial class ZyrPagesFeature
{
    /// <summary>Asks whether a worn avatar shall be the stall; false when there is nothing to ask.</summary>
    public bool AskAvatarStall(Action<bool> answered, bool interfaceHidden) => false;

    public void SendAvatarStallUse()
    {
    }
}
