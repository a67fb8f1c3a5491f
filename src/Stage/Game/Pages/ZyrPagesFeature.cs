using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The pages about the player's character, skills and actions.</summary>
public sealed partial class ZyrPagesFeature : WorldFeature
{
    /// <summary>What a player's head mark depends on.</summary>
    /// <param name="Cape">Team in free fights, 0 and 255 for none.</param>
    /// <param name="JobState">4 without a job suit.</param>
    public readonly record struct MarkInputs(byte MarkFlags, byte Cape, byte JobState, bool GuildAtWar);

    /// <summary>A quick place was saved; gets its number.</summary>
    public event Action<int>? HotkeyChanged;

    /// <summary>Pictures or cool-downs of actions changed.</summary>
    public event Action? ActionIconsChanged;

    /// <summary>False for somebody of whom nothing is known.</summary>
    public Func<ZyrEntity?, (bool Found, MarkInputs Inputs)>? MarkInputsOf { get; set; }
    public Action<ZyrEntity, bool>? ShowBeginner { get; set; }
    public Func<bool>? StallWindowOpen { get; set; }

    /// <summary>Actions that the pages leave to the world; false for those that it doesn't know.</summary>
    public Func<uint, bool>? ExternalAction { get; set; }
    public Func<bool>? ActionRefused { get; set; }

    /// <summary>The marks over the player's own head.</summary>
    public byte MyMarkByte => 0;

    /// <summary>The war for the fortress here is running.</summary>
    public bool FortressWarHere => false;

    public void SetStats(CharacterStats stats) { }

    protected override void Detached() => (HotkeyChanged, ActionIconsChanged) = (null, null);

    /// <summary>A switch between fighting and not fighting players runs.</summary>
    public bool ModeChanging => false;

    /// <summary>Does what an action of the page does; the world gets what the pages leave to it.</summary>
    public void PerformAction(uint id) => ExternalAction?.Invoke(id);
    public void ToggleFreePvp(bool fortressWarHere) { }

    /// <summary>Null for an action that has no picture.</summary>
    public Texture? ActionIcon(uint id) => null;

    /// <summary>Part of its cool-down that is left.</summary>
    public float ActionSweep(uint id) => 0;

    /// <summary>Asks whether a worn avatar shall be the stall; false when there is nothing to ask.</summary>
    public bool AskAvatarStall(Action<bool> answered, bool interfaceHidden) => false;
    public void SendAvatarStallUse() { }
}
