/*
 * Brings the player's wish to end a buff to the server. On the board, a held icon or the tip's
 * button leads to Cancel, which raises CancelRequested with the buff's key. In ZyrBuffs,
 * RequestCancel looks such a key up, weighs the skill's rights and then sends, asks first or does
 * nothing.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The player ends a buff by hand: he holds its icon, or presses the button in its tip.
public sealed partial class BuffBoard
{
    static bool OffersCancel(BoardIcon icon) =>
        icon is { IsBuff: true, IsFading: false } && BuffProtocol.OffersCancel(icon.Buff.Cancel, icon.Buff.Lower, isState: false);

    BoardIconView EndedByHand(BoardIconView view)
    {
        // Views are used again for other icons, so Tell looks up the icon at the moment of the
        // hold instead of fixing one here.
        view.Rect.Owner.Get<BuffHold>()!.Held = () => view.Tell(Cancel);
        return view;
    }

    void Cancel(BoardIcon icon)
    {
        // A hold reaches this without the button's checks, so they are made here.
        if (!OffersCancel(icon))
            return;
        if (explained == icon)
            CloseTip();
        Handlers.Run(CancelRequested, icon.Key, "to end a buff");
    }
}

// Some end at once, about others he is asked first: BuffProtocol.CanCancel tells which.
public sealed partial class ZyrBuffs
{
    BuffProtocol.CancelParams CancelRights(SkillInfo skill)
    {
        try
        {
            if (CancelParamsOf != null)
                return CancelParamsOf(skill);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] whether a buff can be ended", failure);
        }
        // Used when nobody supplies the rights, and also when the supplier throws.
        return new(Nbuf: true, Lnks: false, Cbuf: false);
    }

    /// <summary>The player wants a buff to end.</summary>
    void RequestCancel(uint key)
    {
        // The buff may have gone since the icon was touched, and another's buff is not the
        // player's to end.
        if (!active.TryGetValue(key, out var buff) || buff.Owner != Me)
            return;
        var (skill, rights) = (buff.Skill, CancelRights(buff.Skill));
        switch (BuffProtocol.CanCancel(skill.Id, known: true, rights))
        {
            case BuffProtocol.CancelKind.Cancel:
                Send?.Invoke(BuffProtocol.Cancel(skill.Id, buff.Token, rights.Lnks));
                break;
            // Without Send a yes would lead nowhere, so the question isn't asked.
            case BuffProtocol.CancelKind.Confirm when Send != null:
                AskQuestion?.Invoke(BuffProtocol.ConfirmTitle(GameText), BuffProtocol.ConfirmText(GameText), yes =>
                {
                    if (yes)
                        Send?.Invoke(BuffProtocol.ConfirmedCancel(skill.Id));
                });
                break;
        }
    }
}
