/*
 * Passes the target buttons' commands on to the services and player actions, looking up the target
 * anew at each press, so that a press without another player as target does nothing for all but
 * Trace, which is passed on unchecked.
 */
namespace ZyrMobile.Stage.Game;

/// <summary>What the buttons below the target's window do with another player.</summary>
public sealed class TargetMenu(WorldServices services, Targeting targeting, PlayerActions actions, Myself my)
{
    public void Whisper()
    {
        if (OtherName is { } name)
            services.WhisperTo(name);
    }

    public void MakeFriend()
    {
        if (OtherName is { } name)
            services.AddFriend?.Invoke(name);
    }

    public void Trade()
    {
        if (targeting.OtherPlayer != null)
            services.Perform(ActionProtocol.Exchange);
    }

    public void Invite()
    {
        if (targeting.OtherPlayer is { } other)
            services.InviteToParty(other.UniqueId);
    }

    public void Trace() => actions.PerformAction(ActionProtocol.Trace);

    /// <summary>
    /// Null for a missing player, an empty name or one's own name in any case.
    /// </summary>
    string? OtherName =>
        targeting.OtherPlayer?.Name is { Length: > 0 } name && !name.Equals(my.Character.Name, StringComparison.OrdinalIgnoreCase) ? name : null;
}
