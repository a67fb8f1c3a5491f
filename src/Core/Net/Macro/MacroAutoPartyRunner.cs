using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Forms a party and keeps it. Times are in seconds of the bot's clock.</summary>
public sealed class MacroAutoPartyRunner
{
    /// <summary>The settings in force.</summary>
    public MacroAutoPartySettings Live { get; private set; } = new();

    /// <summary>Who asks to join; throws what its reader throws when the packet can't be read.</summary>
    public static string JoinerName(Packet packet) => "";

    /// <summary>Whether the party has changed so that it may look for members again.</summary>
    public static bool FormsAfterUpdate(byte kind) => false;

    public void Reset() => Live = new();

    public void Load(MacroAutoPartySettings? tab, int serverMaxLevel)
    {
    }

    public void Sync(MacroAutoPartySettings? tab, int serverMaxLevel, MacroAutoPartyView? view, float now, Action<Packet>? send)
    {
    }

    public bool Update(MacroAutoPartySettings? tab, int serverMaxLevel, MacroAutoPartyView? view, float now, Action<Packet>? send) => false;

    public bool FormParty(MacroAutoPartyView? view, float now, Action<Packet>? send) => false;

    /// <param name="settings">Of the party that the inviter has or wants.</param>
    public bool ShouldAccept(
        MacroAutoPartySettings? tab, int serverMaxLevel, MacroAutoPartyView? view, float now, Action<Packet>? send, uint inviterId, byte settings) => false;

    public bool ShouldAcceptJoin(MacroAutoPartySettings? tab, int serverMaxLevel, MacroAutoPartyView? view, float now, Action<Packet>? send, string? name) => false;
}
