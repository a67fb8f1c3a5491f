using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// What an NPC or gate says and offers, with its store. The world has one; features add their lines with the hooks.
/// </summary>
public sealed partial class ZyrNpcWindow
{
    /// <param name="gold">What the player has.</param>
    public ZyrNpcWindow(WindowContext context, Action<string> notice, Func<ulong> gold) => Context = context;

    /// <summary>The talk or the store shows.</summary>
    public bool IsOpen => TalkShown || CanSell;
    public bool TalkShown { get; private set; }

    /// <summary>The store shows.</summary>
    public bool CanSell => Store is { IsOpen: true };

    /// <summary>Whose talk or store is open.</summary>
    public ZyrEntity? Npc { get; private set; }

    /// <summary>Null until the first one was opened.</summary>
    public ZyrStoreWindow? Store { get; private set; }
    public IMessageBox? Questions { get; set; }

    /// <summary>What the open NPC offers.</summary>
    public IReadOnlyList<byte>? OpenNpcModes { get; private set; }

    /// <summary>Percent that the open NPC's goods cost more.</summary>
    public short CurrentTaxRate { get; private set; }

    WindowContext Context { get; }

    /// <summary>Percent; 0 when the fortress takes none, null when that isn't known.</summary>
    public short? KnownTax(uint fortressId) => null;

    /// <summary>The good that a purchase names.</summary>
    public ShopGood? Good(byte tab, byte slot) => ZyrStoreWindow.Good(Store?.Tabs, tab, slot);
    public RefObject? Resolve(byte tab, byte slot) => Good(tab, slot)?.Item;

    /// <summary>Takes the answer to a selection, from its first byte.</summary>
    /// <param name="hidesDialog">The player selected somebody else meanwhile.</param>
    public void OnSelectAnswer(Packet packet, ZyrEntity? selected, uint worldId, bool hidesDialog) { }

    /// <summary>The server ended the talk.</summary>
    public void OnCloseAnswer() => Hide();
    public void OnFortressTax(uint fortressId, short rate) { }

    /// <summary>Opens the talk without asking the server.</summary>
    public void Open(ZyrEntity? npc) { }

    /// <summary>Shuts the talk and the store.</summary>
    public void Close(bool tellServer) => Hide();

    /// <summary>The same, without ever telling the server.</summary>
    public void Hide()
    {
        Store?.Close();
        Npc = null;
        OpenNpcModes = null;
        CurrentTaxRate = 0;
        if (!TalkShown)
            return;
        TalkShown = false;
        RaiseHidden();
    }

    // These ask the server to end the talk; its answer closes the window.
    public void GroundTapped() { }
    public void EndTalk() { }

    /// <summary>Writes the main page anew.</summary>
    public void RewriteMain() { }

    /// <summary>The same, but leaves a page that the player went on to.</summary>
    public void Rewrite() { }

    /// <summary>Shows a page of a feature.</summary>
    public void ShowTalk(string text, IEnumerable<(string Label, Action? Run)> options) { }

    /// <summary>The same with coloured lines; false when no talk is open.</summary>
    public bool ShowPage(string text, IEnumerable<(string Label, Action? Run, uint Argb)> entries) => false;

    /// <summary>Shows what the player has now.</summary>
    public void RefreshGold() { }

    /// <summary>Sells an item of the bag to the open store.</summary>
    public void Sell(byte slot, ushort count) { }

    /// <summary>The server answered a teleport, so another one may be asked for.</summary>
    public void TeleportAnswered() { }

    /// <summary>Asks an NPC to teleport the player on his way; true when the request went out.</summary>
    public bool AutoPathTeleport(ZyrEntity npc, uint destination) => false;

    /// <returns>1 when the request went out, 0 when that isn't possible now, −1 when it never is.</returns>
    public int AutoPathEnterGate(ZyrEntity gate) => 0;
}
