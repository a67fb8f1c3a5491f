using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Which of these windows Escape closes first, one a press. Boxes that ask something come before them, all other windows after
/// them. With no window left, Escape opens the system menu.
/// </summary>
public enum EscapeOrder
{
    SystemMenu, QuestReward, Guide, Map, BagItems, Mall, Storage, GuildStorage, QuestTalk, Market, Reputation,
    Gacha, Talk, Stall, Exchange, Community, Alchemy, AvatarMagic, Bag, PetFilter, Pets, BoardItems, StallNetwork, PartyMatching, NpcService, FortressItem,
}

public sealed partial class WorldServices
{
    readonly List<(EscapeOrder Place, Func<bool> Close)> escapes = [];

    /// <param name="close">Closes what shows there; false when nothing did. What F12 hides stays open.</param>
    public IDisposable OnEscape(EscapeOrder place, Func<bool> close)
    {
        var entry = (place, close);
        var after = escapes.FindIndex(other => other.Place > place);
        escapes.Insert(after < 0 ? escapes.Count : after, entry);
        return new Registration(() => escapes.Remove(entry));
    }

    /// <summary>Closes the first of these windows, in the order that players know; false when none was open.</summary>
    public bool CloseNext()
    {
        foreach (var (_, close) in escapes)
            if (Handlers.Ask(close, false, "to close by Escape"))
                return true;
        return false;
    }
}

public sealed partial class ZyrWorld
{
    /// <summary>Id of the button that opens the system menu.</summary>
    const string SystemMenu = "#126";

    /// <summary>Without this, the uppermost window always closes first.</summary>
    void OrderEscape() => OpenWindows.CloseInOrder = services.CloseNext;

    /// <summary>What Escape does when no box or window took it.</summary>
    void UpdateEscape()
    {
        if (services.ScriptMode || SoftKeyboardLift.AnyBoxTyping || OpenWindows.EscapeEndedTyping || !ZyrNumPad.TakeBack())
            return;
        // Without a system menu, this is the way out.
        if (!services.OpenMenu(SystemMenu))
            Leave(null);
    }
}
