namespace ZyrMobile.Stage.Game;

// Sending away for good.
public sealed partial class ZyrCosFeature
{
    const int ReleaseBox = 13;

    /// <summary>Those that never come back leave by this.</summary>
    void Release(CosInfo pet)
    {
        switch (pet.Kind)
        {
            case CosKind.Horse:
                World.Send(CosProtocol.Terminate(pet.UniqueId));
                break;
            case CosKind.Mercenary:
                World.Send(CosProtocol.MercenaryLeave());
                break;
            case CosKind.Transport:
                World.AskNumbered(ReleaseBox, World.Text("UIIT_MSG_COS_CLEAN_CONFIRM2", "Will you destroy the selected transport?")!, yes =>
                {
                    if (yes && IsMine(pet.UniqueId))
                        World.Send(CosProtocol.Terminate(pet.UniqueId));
                });
                break;
        }
    }
}
