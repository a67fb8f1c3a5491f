namespace ZyrMobile.Stage.Game;

/// <summary>
/// Which window Escape closes first, one a press. Boxes that ask something come before all of these; any other window, and then
/// a walk that goes on by itself, after them. At last Escape opens the system menu.
/// </summary>
public enum EscapeOrder
{
    SystemMenu, QuestReward, Guide, Map, BagItems, BoardItems, Mall, Storage, GuildStorage, QuestTalk, Market, Job, Reputation, Fortress,
    Gacha, TradeInfo, Talk, Stall, Exchange, Community, Alchemy, AvatarMagic, Bag, PetFilter, Pets, StallNetwork, PartyMatching,
}
