using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Picking up what lies around.
public sealed partial class PlayerActions
{
    readonly List<GroundItem> groundItems = [];

    public void PickUp(uint item, PickupVerdict verdict)
    {
        if (my.Figure is not { Gone: false, Dead: false })
            return;
        if (verdict == PickupVerdict.NotMine)
            services.ServerMessage(ServerMessages.Item, ActionProtocol.ItemOfOtherOne);
        else if (verdict == PickupVerdict.Pick && IsFree)
            line.Send(CombatProtocol.Pickup(item));
    }

    void PickUpNearest()
    {
        if (my.Figure is not { Gone: false } me)
            return;
        groundItems.Clear();
        for (var i = 0; i < people.All.Count; i++)
            if (people.All[i] is { Gone: false, Kind: SpawnKind.Item } item && item.Owner.Get<ZyrDropItem>() is not { HiddenByDropper: true })
                groundItems.Add(new(item.UniqueId, item.Position.X, item.Position.Y, item.Position.Z, item.OwnerJid));
        var at = me.Position;
        var nearest = ActionProtocol.NearestItem(groundItems, at.X, at.Y, at.Z);
        if (nearest < 0)
            return;
        var (uid, owner) = (groundItems[nearest].Uid, groundItems[nearest].OwnerJid);
        PickUp(uid, ActionProtocol.Pickup(owner, my.Character.AccountJid, services.InParty, services.IsPartyMemberJid, me.Picking));
    }
}
