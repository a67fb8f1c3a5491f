namespace ZyrMobile.Stage.Game.Macro;

/// <summary>What fought for the player by itself.</summary>
public readonly record struct MacroResume(bool Skills, bool Hunt)
{
    public bool Any => Skills || Hunt;

    public override string ToString() => $"skills {(Skills ? "on" : "off")}, hunt {(Hunt ? "on" : "off")}";
}
