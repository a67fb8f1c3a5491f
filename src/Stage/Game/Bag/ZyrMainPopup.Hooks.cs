using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What the world and features do for the bag, and what it asks them. The world's are required.
public sealed partial class ZyrMainPopup
{
    /// <summary>Asks under the number of the question; the second gets another box's number.</summary>
    public required Action<string, Action<bool>>? AskNumbered { get; set; }
    public required Action<int, string, Action<bool>>? AskNumberedBox { get; set; }

    /// <summary>Sells a number of items through the open store.</summary>
    public required Action<byte, ushort>? SellHandler { get; set; }
    public required Func<bool>? CanSell { get; set; }

    /// <summary>An item was let go over the screen; true when that window took it.</summary>
    public required Func<ZyrItem, byte, Vector2, bool>? StoreDrop { get; set; }
    public Func<ZyrItem, byte, Vector2, bool>? ExchangeDrop { get; set; }
    public required Func<Vector2, bool>? OverStore { get; set; }

    // True refuses. UseRefused and DeadRefused tell the player themselves.
    public Func<bool>? EquipLocked { get; set; }
    public Func<bool>? NpcLockHeld { get; set; }
    public required Func<bool>? UseRefused { get; set; }
    public required Func<bool>? DeadRefused { get; set; }
    public required Func<bool>? MoneyButtonRefused { get; set; }

    /// <summary>The server has no academy, and so no page for it.</summary>
    public required Func<bool>? AcademyOff { get; set; }

    /// <summary>The player is dead.</summary>
    public required Func<bool>? Dead { get; set; }

    /// <summary>Shows the text of an error code.</summary>
    public required Action<ushort>? ItemMessage { get; set; }

    /// <summary>Treats an error code as if the server had refused the use.</summary>
    public required Action<ushort>? FakeUseAnswer { get; set; }

    /// <summary>Opens the window that a use needs.</summary>
    public Action<byte, ZyrItem, BagUse>? UseWindow { get; set; }

    /// <summary>Comes before each use.</summary>
    public Action? BagRightClick { get; set; }
    public Action<byte>? OpenGlobalChat { get; set; }
    public required Func<SkillInfo, bool>? UseSkill { get; set; }
    public required Action<ZyrItem>? SpiritRunOut { get; set; }

    public required Func<int>? MyLevel { get; set; }
    public required Func<int>? MyGender { get; set; }
    public required Func<int>? MyStrength { get; set; }
    public required Func<int>? MyIntellect { get; set; }

    /// <summary>What items of a fortress war ask about the player.</summary>
    public Func<FortressState>? FortressState { get; set; }

    /// <summary>The level of a mastery.</summary>
    public required Func<int, int>? MyMasteryLevel { get; set; }

    /// <summary>An exchange, a stall or the market holds the item.</summary>
    public required Func<byte, bool>? SlotLocked { get; set; }
    public required Func<IReadOnlyList<Hotkey>?>? MyHotkeys { get; set; }

    /// <summary>Writes a quick place.</summary>
    public required Action<int, byte, uint>? PutOnBar { get; set; }

    /// <summary>Uses an item on the summoned pet; false without one.</summary>
    public Func<byte, TypeId, bool>? UseOnCos { get; set; }

    /// <summary>A system message of a type.</summary>
    public required Action<string, byte>? SystemLine { get; set; }

    /// <summary>A system message in a colour.</summary>
    public required Action<string, uint>? ColoredLine { get; set; }
    public required Action? QuestTab { get; set; }
    public required Action? MallTapped { get; set; }
    public required Func<byte, bool>? LinkToChat { get; set; }

    /// <summary>Items elsewhere whose spirits count down too.</summary>
    public Func<IEnumerable<ZyrItem>?>? MoreSpiritSlots { get; set; }

    /// <summary>The pet's place below a point; −1 for none.</summary>
    public Func<Vector2, int>? CosSlotAt { get; set; }

    /// <summary>Moves an item from the bag to the pet.</summary>
    public Action<byte, byte>? BagToCos { get; set; }

    /// <summary>The open window with a pet's bag: the player's own opens beside it.</summary>
    public Func<UiRect?>? PetWindow { get; set; }

    /// <summary>Comes before an item is worn: pets may have to step aside.</summary>
    public Action<ZyrItem>? PuttingOn { get; set; }

    /// <summary>A scroll would be wasted now; the player is told.</summary>
    public Func<RefObject, bool>? ScrollRefused { get; set; }

    /// <summary>The part of an item's cool-down that is left.</summary>
    public required Func<ZyrItem, float>? ItemCooldown { get; set; }

    /// <summary>Chat lines may hold links to items.</summary>
    public Func<bool>? LinksOn { get; set; }

    bool HasNoAcademy => Is(AcademyOff);

    internal IEnumerable<ZyrItem> SpiritsElsewhere() => Handlers.Ask(MoreSpiritSlots, null, "to show its spirits") ?? [];
    internal void TellSpiritRanOut(ZyrItem item) => Handlers.Run(SpiritRunOut, item, "after a spirit's time was over");

    static bool Is(Func<bool>? hook) => Handlers.Ask(hook, false, "to answer the bag");
}
