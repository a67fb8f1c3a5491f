using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Panels and boxes of the world that features hang something on, and what its parts do for single features.
public sealed partial class WorldServices
{
    readonly List<Func<byte, bool>> slotLocks = [];

    public CombatPanel? Combat { get; set; }
    public ZyrJoystick? Joystick { get; set; }
    public ZyrMinimap? Minimap { get; set; }
    public ChatPanel? ChatPanel { get; set; }

    /// <summary>The player's own panel.</summary>
    public PlayerMiniInfo? MyPanel { get; set; }

    /// <summary>Asks one thing at a time above everything.</summary>
    public ZyrMessageBox? MessageBox { get; set; }

    /// <summary>Shows offers of other players.</summary>
    public ZyrInviteBox? InviteBox { get; set; }

    /// <summary>Shows the target, or a place on the ground.</summary>
    public required Func<ZyrGroundDecal?>? RingSource { get; set; }
    public ZyrGroundDecal? Ring => RingSource?.Invoke();

    /// <summary>Whether a pet of the player may attack somebody.</summary>
    public required Func<ZyrEntity?, PkVerdict>? PetAttackTest { get; set; }

    /// <summary>What a player's head mark depends on; false for somebody of whom nothing is known.</summary>
    public required Func<ZyrEntity?, (bool Found, ZyrPagesFeature.MarkInputs Inputs)>? MarkInputsOf { get; set; }

    /// <summary>Gives somebody another body.</summary>
    public required Func<uint, uint, IReadOnlyCollection<uint>, bool>? ChangeModel { get; set; }

    /// <summary>Walks to a quest's goal or giver; gets its code and name.</summary>
    public required Func<QuestProgress?, string?, string?, bool>? QuestGo { get; set; }

    /// <summary>Selects a member of the party if he is in sight.</summary>
    public required Action<PartyMember>? SelectMember { get; set; }

    /// <summary>Does an action that the page leaves to the world; false for one that nobody knows.</summary>
    public required Func<uint, bool>? ExternalAction { get; set; }

    /// <summary>A quick place was saved by a page or window; gets its number.</summary>
    public event Action<int>? HotkeyChanged;

    /// <summary>Pictures or cool-downs of actions changed.</summary>
    public event Action? ActionIconsChanged;

    // Set by the feature of the pages.
    public Func<uint, Texture?>? ActionIcon { get; set; }

    /// <summary>Part of its cool-down that is left.</summary>
    public Func<uint, float>? ActionSweep { get; set; }

    /// <summary>Set by the feature of the friends.</summary>
    public Action<string>? AddFriend { get; set; }

    public void RaiseHotkeyChanged(int slot) => Raise(HotkeyChanged, slot);
    public void RaiseActionIconsChanged() => Raise(ActionIconsChanged);

    /// <summary>Keeps things in their places of the bag while they are offered to others.</summary>
    public IDisposable LockSlots(Func<byte, bool> isLocked)
    {
        slotLocks.Add(isLocked);
        return new Registration(() => slotLocks.Remove(isLocked));
    }

    public bool IsSlotLocked(byte slot)
    {
        foreach (var isLocked in slotLocks)
            if (isLocked(slot))
                return true;
        return false;
    }
}
