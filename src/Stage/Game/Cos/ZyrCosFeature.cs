using KestravaSecurityApi;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The player's pets and vehicles. So far they come, follow and carry; nobody rides them or sends them to fight.</summary>
public sealed class ZyrCosFeature : WorldFeature
{
    public CosRoster Roster { get; } = new();

    /// <summary>What a pet carries; null without an interface.</summary>
    public ZyrCosWindow? Window { get; private set; }

    /// <summary>Whether a pet may attack somebody.</summary>
    public Func<ZyrEntity?, PkVerdict>? PetAttackTest { get; set; }

    public CosInfo? Selected => Roster.Selected;
    public bool Riding => false;

    /// <summary>The cart that carries his trade goods.</summary>
    public CosInfo? Transport => Roster.First(CosKind.Transport);

    /// <summary>Uses an item of the bag on the summoned pet; false when it isn't for pets.</summary>
    public bool UseItemOnSelected(byte slot, TypeId type) => false;

    /// <summary>The player puts something on from his bag.</summary>
    /// <param name="gender">The player's.</param>
    public void OnEquipmentDrop(ZyrItem item, int gender) { }

    /// <summary>A pet is on its way to this drop.</summary>
    public bool ItemClaimed(uint itemUid) => false;

    public bool IsMine(uint uid) => Find(uid) != null;

    /// <summary>A pet or vehicle of the player.</summary>
    public CosInfo? Find(uint uid) => Roster.Get(uid);

    /// <summary>Mounts or dismounts; false when there is nothing to ride.</summary>
    public bool RideButton() => false;

    public void KeyCommand(CosCommand command)
    {
        if (command == CosCommand.Window)
            ToggleWindow();
    }

    public void KeyNextCos() => Roster.SelectNext();

    /// <summary>The player selected somebody, who may be his pet.</summary>
    public void SelectByTarget(uint uid) => Roster.Select(uid);

    /// <summary>Closes the pet's window; false when it wasn't open.</summary>
    public bool EscClose()
    {
        var isOpen = Window is { IsOpen: true };
        Window?.Close();
        return isOpen;
    }

    /// <summary>Shows what the transport carries, if there is one.</summary>
    /// <param name="beside">The store that sells to it.</param>
    public void ShowTransport(UiRect? beside)
    {
        if (Transport is not { } cart)
            return;
        Roster.Select(cart.UniqueId);
        Window?.OpenBeside(beside);
    }

    protected override void Attached()
    {
        On(CosProtocol.Information, OnInformation);
        On(CosProtocol.Update, packet =>
        {
            if (World.Data is { } data)
                Roster.Apply(CosProtocol.ReadUpdate(packet, data));
        });
        Listen(() => World.BagMoveAnswered += OnItemsMoved, () => World.BagMoveAnswered -= OnItemsMoved);
        // They are told of anew at the other end.
        Listen(() => World.Teleported += Roster.Clear, () => World.Teleported -= Roster.Clear);
        if (World.Windows() is { } windows)
            Window = new(windows, Roster);
    }

    protected override void Detached()
    {
        Window?.Dispose();
        (Window, PetAttackTest) = (null, null);
        Roster.Clear();
    }

    void ToggleWindow()
    {
        if (Roster.Selected is { HasInventory: true })
            Window?.Toggle();
    }

    void OnInformation(Packet packet)
    {
        if (World.Data is { } data && CosProtocol.ReadInfo(packet, data) is var pet && !Roster.Add(pet))
            Log.Warning($"[ZyrMobile] pet {pet.UniqueId} is one too many");
    }

    void OnItemsMoved(ItemAction answer) => Roster.Apply(answer, (tab, place) => World.NpcWindow?.Good(tab, place));
}
