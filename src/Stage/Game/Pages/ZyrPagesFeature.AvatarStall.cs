using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Items that turn the player's stall into a finer one.
public sealed partial class ZyrPagesFeature
{
    const uint White = uint.MaxValue;

    readonly BoothBuffs boothBuffs = new();

    /// <summary>Asks whether the player's stall shall be the finer one; false when he has none.</summary>
    /// <param name="interfaceHidden">Nobody could see the question: it isn't asked.</param>
    public bool AskAvatarStall(Action<bool> answered, bool interfaceHidden)
    {
        if (!boothBuffs.HasBoothItem(ItemOf))
            return false;
        if (!interfaceHidden)
            World.AskSimple(context.Text("UIIT_STT_CONFIRM_BOX", "Confirmation window"),
                [(context.Text(ActionProtocol.AvatarStallKey, "Establish as an avatar stall?"), White)], yes => Handlers.Run(answered, yes, "to open a stall"));
        return true;
    }

    /// <returns>The item that gives the stall its look.</returns>
    public uint SendAvatarStallUse()
    {
        foreach (var request in boothBuffs.UsePackets())
            World.Send(request);
        return boothBuffs.BoothItem(ItemOf);
    }

    RefObject? ItemOf(uint id) => World.Data?.Items?.Get(id);

    void HandleStall()
    {
        boothBuffs.Clear();
        Listen(() => (World.AskAvatarStall, World.UseAvatarStall) = (answered => AskAvatarStall(answered, World.InterfaceHidden), SendAvatarStallUse),
            () => (World.AskAvatarStall, World.UseAvatarStall) = (null, null));
        Observe(BoothBuffs.Added, packet => boothBuffs.OnAdded(packet));
        Observe(BoothBuffs.Removed, packet => boothBuffs.OnRemoved(packet));
    }
}
