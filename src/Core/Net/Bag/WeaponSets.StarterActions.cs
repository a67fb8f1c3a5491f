namespace ZyrMobile.Net;

// What lies on the places around the attack button when a new character begins.
partial class WeaponSets
{
    /// <summary>A new character begins with attacking and picking up.</summary>
    public bool PutStarterActions(int level)
    {
        const uint group = (uint)HotkeyProtocol.GroupControl << 24;

        return level == 1 && IsEmpty && PutAction(0, 0, 0, group | ActionProtocol.AutoAttack) && PutAction(0, 0, 1, group | ActionProtocol.AutoPickup);
    }
}
