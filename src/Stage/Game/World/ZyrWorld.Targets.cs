namespace ZyrMobile.Stage.Game;

// What the buttons below the target's window do.
public sealed partial class ZyrWorld
{
    void WhisperTarget()
    {
        if (OtherName() is { } name)
            services.WhisperTo(name);
    }

    void FriendTarget()
    {
        if (OtherName() is { } name)
            Feature<ZyrCommunityFeature>()?.AddFriend(name);
    }

    string? OtherName() =>
        MenuPlayer?.Name is { Length: > 0 } name && !name.Equals(me.Name, StringComparison.OrdinalIgnoreCase) ? name : null;

    void TradeFromMenu()
    {
        if (MenuPlayer != null)
            exchanges?.AskTarget();
    }

    void StallButton() => actions.PerformAction(ActionProtocol.Stall);
    void InviteFromMenu() => partyFeature?.Invite(MenuPlayer);
    void TraceTarget() => actions.PerformAction(ActionProtocol.Trace);
}
