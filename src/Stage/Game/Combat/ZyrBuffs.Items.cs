using ZyrMobile.Net;

namespace ZyrMobile.Stage.Game;

/// <summary>Items that show on the player's board while they work.</summary>
public sealed partial class ZyrBuffs
{
    public void OnBoardItem(BoardItemInfo info) { }
    public void OnLinkedItem(uint item, uint secondsLeft, uint linked, uint count) { }
    public void OnLinkedItemRemoved(uint item, uint linked) { }
    public void OnLinkedItemRefilled(uint item, uint linked) { }
    public void OnLinkedItemUsed(uint linked) { }
    public void OnTicket(uint item, uint secondsLeft, bool remove) { }
}
