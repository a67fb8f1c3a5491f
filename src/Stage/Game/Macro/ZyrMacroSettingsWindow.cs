using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>The window in which the player sets up the bot. It changes the settings that it gets in place.</summary>
public sealed class ZyrMacroSettingsWindow(WindowContext context, MacroWindowParts parts) : GameWindow(context), IBagPartner, IWornPartner
{
    public MacroWindowParts Parts { get; } = parts;

    /// <summary>Drawn again when the window closes.</summary>
    public ZyrMainPopup? BagWindow { get; set; }

    /// <summary>What an item's tooltip says.</summary>
    public Func<ZyrItem, string?>? ItemText { get; set; }

#pragma warning disable CS0067
    public event Action? Saved;
    public event Action? Reverted;
    public event Action? Edited;
#pragma warning restore CS0067

    public void Open(MacroPotionSettings potion, MacroSkillSettings skills, MacroPartyBuffs party, MacroHuntSettings hunt)
    {
    }

    /// <summary>Shows the settings as they are now.</summary>
    public void Refresh()
    {
    }

    public void Tick()
    {
    }

    public void ShowPotionTab()
    {
    }

    public string? BagActionLabel(byte slot, ZyrItem item) => null;
    public bool BagAction(byte slot, ZyrItem item) => false;
    public bool DropFromBag(byte slot, ZyrItem item, Vector2 screen) => false;
    public bool BagSlotTapped(byte slot) => false;
    public bool HoldsBagSlot(byte slot) => false;
    public bool DropWorn(byte slot, ZyrItem item, Vector2 screen) => false;

    protected override void Built(PcWindow window)
    {
    }
}
