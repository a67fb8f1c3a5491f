namespace ZyrMobile.Data;

// Which items show over their icons how many there are.
public sealed partial class RefObject
{
    // The only stackable other-items that may hide their count: third level 13, fourth 15.
    const int HidingTypeMask = 0xFF80, HidingType = 0x7E80;
    const int HideCount = 2;

    /// <summary>Whether a slot writes the stack's count over the icon.</summary>
    public bool SlotShowsCount => Type.IsEtc && Item is { MaxStack: > 1 } && !HidesCount;

    /// <summary>How many there are matters to nobody.</summary>
    public bool HidesCount => Type.IsEtc && (Type.Value & HidingTypeMask) == HidingType && (Item?.Params[5] & HideCount) > 0;
}
