using System.Numerics;
using ZyrMobile.Net;

namespace ZyrMobile.Stage.Game;

/// <summary>Items of the bag that do something special.</summary>
public sealed class ZyrBagItemsFeature : WorldFeature
{
    /// <summary>A quick place was saved; gets its number.</summary>
    public event Action<int>? HotkeyChanged;

    /// <summary>Whether a barricade stands in a zone.</summary>
    public static Func<uint, bool>? StandingBarricade { get; set; }

    /// <summary>Shows how far a use is: name, milliseconds, what follows at its end or when the player cancels.</summary>
    public static Func<string, int, Action, Action, bool>? OpenCastBar { get; set; }
    public static Action? CloseCastBar { get; set; }

    public Func<Storage>? StorageSource { get; set; }

    /// <summary>Gives somebody another body with its items.</summary>
    public Func<uint, uint, IReadOnlyCollection<uint>, bool>? ChangeModel { get; set; }

    // The circle on the ground where something will stand.
    public Action<Vector3, int>? ShowDecal { get; set; }
    public Action? HideDecal { get; set; }
    public Func<Vector3?>? DecalPoint { get; set; }

    /// <summary>Title and text.</summary>
    public Action<string?, string>? TitledNote { get; set; }

    /// <summary>Ends a running talk first; true when the server was asked to.</summary>
    public Func<bool>? CloseAsksNpc { get; set; }

    public void SetStats(CharacterStats stats) { }

    /// <summary>The talk with an NPC is over, and nothing that he offered is open.</summary>
    public void OnNpcTalkEnded() { }

    public void QuickPlaceSaved(int slot) => HotkeyChanged?.Invoke(slot);

    /// <summary>Places the item that waits for a point of the ground; false when none does.</summary>
    public bool PlacementTap(Vector3? ground) => false;

    /// <summary>Ends what an item began; false when nothing was begun.</summary>
    public bool EscClose() => false;
}
