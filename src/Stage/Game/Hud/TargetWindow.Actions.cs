/*
 * Places the row of buttons under the target's window and ties each to its handler. BuildActions
 * makes the row once; HasActions decides whether a target gets it, and ShowActions switches it and
 * resizes the window to match. The row's place depends on the window's height and the buffs'
 * height, so PlaceActions must run again whenever either changes.
 */
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What one can do with another player: a row of buttons below the window and his buffs.
public sealed partial class TargetWindow
{
    const int GapBelowWindow = 3, GapBelowBuffs = 5;

    UiRect BuildActions()
    {
        var row = PcLayoutBuilder.Place(Root, "Actions", TargetActions.RowLeft(TargetFrameRules.WindowWidth), 0, TargetActions.RowWidth, TargetActions.Height, kit.Scale);
        for (var i = 0; i < TargetActions.Count; i++)
        {
            // Word, place, width and handler are all taken by the same index, so handlers must
            // keep the order of TargetActions.
            var button = PcLayoutBuilder.TextButton(row, TargetActions.Word(i), TargetActions.ButtonX(i), 0, TargetActions.Width(i), TargetActions.Height, kit.Scale, handlers[i]);
            if (TargetActions.Key(i) is { } key)
                kit.Keyed(button.Owner.GetBelow<PcText>(), key, TargetActions.Word(i));
        }
        return row;
    }

    /// <summary>
    /// Reads the variant that is shown, so that has to be set for this target before asking.
    /// </summary>
    bool HasActions(ZyrEntity target) =>
        shown.Variant is Variant.Player or Variant.JobPlayer && !Handlers.Ask(IsSelf, target, false, "to tell the player from others") &&
        !ZyrRegionViewFeature.MenuRefused(target);

    void ShowActions(bool on)
    {
        hasActions = actions.Owner.ActiveSelf = on;
        kit.Size(Root, TargetFrameRules.WindowWidth, height + (on ? ActionsHeight : 0));
        PlaceActions();
    }

    /// <summary>
    /// With a window height of 60, buffs of 40 put the buttons at 60 + 40 + 5 = 105; without buffs
    /// they stand at 63.
    /// </summary>
    int ActionsTop => height + (buffs.Height > 0 ? buffs.Height + GapBelowBuffs : GapBelowWindow);

    void PlaceActions() => kit.Move(actions, TargetActions.RowLeft(TargetFrameRules.WindowWidth), ActionsTop);
}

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

    /// <summary>
    /// Goes by the targeted player alone and needs no name, unlike Whisper and MakeFriend.
    /// </summary>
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
    /// The length pattern also fails on null, so the name is compared with one's own only when
    /// there is one.
    /// </summary>
    string? OtherName =>
        targeting.OtherPlayer?.Name is { Length: > 0 } name && !name.Equals(my.Character.Name, StringComparison.OrdinalIgnoreCase) ? name : null;
}
