using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Another body: the player chooses one, and the server tells everybody.
public sealed partial class ZyrBagItemsFeature
{
    SkinChangeWindow? skin;

    /// <summary>The body that the player has asked for, and its height and volume.</summary>
    (uint RefObjId, byte Scale)? askedBody;

    void ChooseBody(byte slot, ZyrItem scroll)
    {
        if (skin is { IsOpen: true } || World is not { Me: { } me, Data: { } data, Inventory: { } bag } || data.GetObject(me.RefObjId) is not { } body || World.Windows() is not { } context)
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
        if (refusal != 0)
        {
            World.ServerMessage(ServerMessages.Item, refusal);
            return false;
        }
        if (!World.TrySend(SkinChange.Request(start.Slot, scroll.Type, refObjId, scale)))
            return false;
        askedBody = (refObjId, scale);
        return true;
    }

    void OnBodyChanged(Packet packet)
    {
        if (World.Data is not { } data)
            return;
        var change = SkinChange.Read(packet, data.GetObject);
        var isMine = change.UniqueId == World.Me?.UniqueId;
        var isChosen = isMine && change.Scale is { } size && askedBody == (change.RefObjId, size);
        // One that a skill lends him gives way.
        if (isChosen && World.Player is { } me)
            ZyrModelChange.Forget(data, me);
        ChangeModel?.Invoke(change.UniqueId, change.RefObjId, change.Items);
        if (change.Scale is { } scale)
        {
            World.Find(change.UniqueId)?.BodyScale = scale;
            // What the player chose is his own from now on; skills lend him a body.
            if (isChosen)
            {
                (World.Me!.RefObjId, World.Me.Scale) = (change.RefObjId, scale);
                ZyrModelChange.Keep(data, World.Player);
                askedBody = null;
            }
        }
        if (isMine)
            World.SystemLine(World.Text("UIIT_MSG_CHAR_SKIN_CHANGE_SUCCESS", "Your external shape has been successfully changed."), SystemLineKind.Game);
    }
}
