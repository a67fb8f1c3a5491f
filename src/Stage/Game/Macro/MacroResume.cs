namespace ZyrMobile.Stage.Game.Macro;

/// <summary>What fought for the player by itself.</summary>
/// <param name="IsAway">Death had taken him from the hunt.</param>
/// <param name="HeldBefore">Weapon and shield with which he fights, while he held others for a buff.</param>
/// <param name="WasBrought">It had taken him to where he stood, and he hadn't walked since.</param>
public readonly record struct MacroResume(bool Skills, bool Hunt, bool IsAway = false, (uint Weapon, uint Shield)? HeldBefore = null, bool WasBrought = false)
{
    public bool Any => Skills || Hunt || WasBrought;

    public override string ToString() => $"skills {(Skills ? "on" : "off")}, hunt {(Hunt ? "on" : "off")}";
}
