using ZyrMobile.Net;

namespace ZyrMobile.Stage.Game;

// Weapon sets and quick slots.
public sealed partial class ZyrWorld
{
    readonly WeaponSets sets = new();

    void BindCombatPanel()
    {
    }

    void LoadSets(MyCharacter? me)
    {
    }

    void PutStarterBar(MyCharacter me)
    {
    }

    /// <summary>Saves what changed.</summary>
    void FlushSets()
    {
    }

    void RefreshSets()
    {
    }

    /// <summary>Asks for the next move towards wearing the chosen set.</summary>
    void StepEquip()
    {
    }

    void TapSet(int set)
    {
    }

    bool DropSkill(int slot, byte kind, uint data) => false;
    bool DropOnSet(int set, bool second, byte kind, uint data) => false;

    void UseSetAction(int slot)
    {
    }

    bool HoldSetAction(int slot) => false;

    void UseQuickItem(int slot)
    {
    }

    void OnHotkeyChanged(int slot)
    {
    }
    void RefreshBar() => RefreshSets();
}
