using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Another body: the player chooses one, and the server tells everybody.
public sealed partial class ZyrBagItemsFeature
{

    SkinChangeWindow? skin;

    void ChooseBody(byte slot, ZyrItem scroll)
    {
        if (skin is { IsOpen: true } || World is not { Me: { } me, Data: { } data, Inventory: { } bag } || data.GetObject(me.RefObjId) is not { } body || Windows() is not { } context)
            return;
        skin ??= new(context) { Confirmed = Confirm };
        skin.Open(new(slot, scroll.RefItemId, me.Name ?? "", me.RefObjId, body.Gender != 0, me.Scale,
            SkinChange.Sort(PlayerBodies.Of(data, body.Country), data.GetObject), place => bag.Get(place)?.RefItemId ?? 0, [.. bag.WornAvatarIds]));
    }

    bool Confirm(SkinChangeStart start, int gender, uint refObjId, byte scale)
    {
        if (StillHolds(start.Slot, start.ScrollRefId)?.Ref is not { } scroll || World.Inventory is not { } bag || World.Data?.GetObject(refObjId) is not { } body)
            return false;
        var refusal = SkinChange.Refusal(start.MyGender != (body.Gender != 0), slot => bag.Get(slot) != null, bag.Avatars.Count > 0);
        if (refusal == 0)
            return World.TrySend(SkinChange.Request(start.Slot, scroll.Type, refObjId, scale));
        World.ServerMessage(ServerMessages.Item, refusal);
        return false;
    }

    void OnBodyChanged(Packet packet)
    {
        if (World.Data is not { } data)
            return;
        var change = SkinChange.Read(packet, data.GetObject);
        var isMine = change.UniqueId == World.Me?.UniqueId;
        ChangeModel?.Invoke(change.UniqueId, change.RefObjId, change.Items);
        if (change.Scale is { } scale)
        {
            // The next change starts from what he is now.
            (isMine ? World.Player : World.Find(change.UniqueId))?.BodyScale = scale;
            if (isMine)
                (World.Me!.RefObjId, World.Me.Scale) = (change.RefObjId, scale);
        }
        if (isMine)
            World.SystemLine(World.Text("UIIT_MSG_CHAR_SKIN_CHANGE_SUCCESS", "Your external shape has been successfully changed."), ItemLine);
    }
}
