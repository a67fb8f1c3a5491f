namespace ZyrMobile.Stage.Game.Macro;

/// <summary>What fought for the player by itself.</summary>
/// <param name="IsAway">Death had taken him from the hunt.</param>
/// <param name="HeldBefore">Weapon and shield with which he fights, while he held others for a buff.</param>
public readonly record struct MacroResume(bool Skills, bool Hunt, bool IsAway = false, (uint Weapon, uint Shield)? HeldBefore = null)
{
    public bool Any => Skills || Hunt;

    public override string ToString() => $"skills {(Skills ? "on" : "off")}, hunt {(Hunt ? "on" : "off")}";
}
