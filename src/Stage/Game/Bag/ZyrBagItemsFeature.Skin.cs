using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Stage.Game;

// Another body: the player chooses one, and the server tells everybody.
public sealed partial class ZyrBagItemsFeature
{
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
