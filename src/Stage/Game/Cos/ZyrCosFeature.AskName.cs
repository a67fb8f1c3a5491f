namespace ZyrMobile.Stage.Game;

// Giving a pet its name.
public sealed partial class ZyrCosFeature
{
    const ushort NameRefused = 0x440E;

    void AskName(CosInfo pet) => World.AskText(World.Text("UIIT_STT_COSPET_MAKENAME", "Name your pet.")!, "", CosProtocol.LongestName, numeric: false, typed =>
    {
        if (typed?.Trim() is not { } name)
            return;
        if (!CosProtocol.IsValidName(name))
        {
            World.ServerMessage(ServerMessages.Cos, NameRefused);
            return;
        }
        World.Ask($"{World.Text("UIIT_MSG_COSPET_CHOOSE_NAME", "Confirm pet's name?")}\n{name}", yes =>
        {
            if (yes && IsMine(pet.UniqueId))
                World.Send(CosProtocol.Rename(pet.UniqueId, name));
        });
    });
}
