namespace ZyrMobile.Stage.Game;

/// <summary>Takes over the plus of things in the bag that the server changed by itself.</summary>
public sealed class ZyrItemPlusFeature : WorldFeature
{
    protected override void Attached() => On(ItemPlusProtocol.Opcode, packet =>
    {
        if (World.Inventory is { } bag && ItemPlusProtocol.TryRead(packet, out var slot, out var plus, out var total))
            ItemPlusProtocol.Apply(bag, slot, plus, total);
    });
}
