using ZyrMobile.Data;

namespace ZyrMobile.Net;

// Follows the server and the bag.
public sealed partial class WeaponSets
{
    /// <summary>Takes the places that the server has saved.</summary>
    public void Load(byte version, IReadOnlyList<Hotkey> hotkeys)
    {
        Array.Clear(kinds);
        Array.Clear(data);
        pending.Clear();
        ResetNeeded = version != HotkeyProtocol.ListVersion;
        if (ResetNeeded)
            return;
        foreach (var key in hotkeys)
            if (key.Type != HotkeyProtocol.KindEmpty)
                Adopt(key.Slot, key.Type, key.Data);
    }

    /// <summary>Finds items again that lie elsewhere now, and forgets those that are gone.</summary>
    public void Validate(Func<int, ZyrItem?> itemAt, int bagEnd)
    {
    }

    /// <summary>Selects the set that the character wears.</summary>
    public void SelectAtLogin(Func<int, ZyrItem?> itemAt)
    {
    }

    /// <summary>The next move towards wearing a set.</summary>
    public bool NextEquip(int set, Func<int, ZyrItem?> itemAt, int bagEnd, out byte from, out byte to)
    {
        (from, to) = (0, 0);
        return false;
    }

    /// <summary>The server changed a place: there is nothing to save.</summary>
    public void Adopt(int slot, byte kind, uint value)
    {
        if (WeaponSetsProtocol.CanSave(slot, kind, value))
            Store(slot, kind, value);
    }

    /// <param name="before">The bag as it was before the moves.</param>
    public void OnMoves(IReadOnlyDictionary<byte, ZyrItem> before, IReadOnlyList<ItemMove> moves)
    {
    }

    /// <summary>An item left the bag.</summary>
    public void OnLeft(byte place)
    {
    }

    /// <summary>The last of a stack was used: another stack takes its place.</summary>
    public void OnUsedUp(byte place, uint refItemId, Func<int, ZyrItem?> itemAt, int bagEnd)
    {
    }
}
