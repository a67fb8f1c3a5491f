using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Once the pet that gathers is full, the player takes what it carries.</summary>
sealed class BotPetLoad(BotContext bot) : BotPart(bot)
{
    bool isMoving;
    float movedAt;

    public void OnPetCommand(Packet packet)
    {
        if (!Bot.HuntOn || !Bot.Hunt.PetToBag || isMoving || packet.RemainingRead() <= 1 || CosProtocol.ReadCommandResult(packet).Command != CosProtocol.PickupCommand
            || Bot.FirstPet(CosKind.PickPet) is not { InventorySize: > 0 } pet || World.Inventory?.FirstFreeBagSlot == null)
            return;
        for (byte slot = 0; slot < pet.InventorySize; slot++)
            if (!pet.Items.ContainsKey(slot))
                return;
        (isMoving, movedAt) = (true, Now - MacroHunt.PetMoveEvery);
    }

    public void Tick()
    {
        if (!isMoving || Now - movedAt < MacroHunt.PetMoveEvery)
            return;
        movedAt = Now;
        if (Bot.HuntOn && Bot.FirstPet(CosKind.PickPet) is { } pet && World.Inventory?.FirstFreeBagSlot is { } free)
            for (var slot = pet.InventorySize - 1; slot >= 0; slot--)
                if (pet.Items.ContainsKey((byte)slot))
                {
                    World.Send(CosProtocol.CosToBag(pet.UniqueId, (byte)slot, free));
                    return;
                }
        isMoving = false;
    }

    public override void End() => isMoving = false;
}
