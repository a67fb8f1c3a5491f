using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>
/// The bot: it strengthens the player, hunts, drinks, picks up and comes back for him. Its settings are kept by the server.
/// </summary>
public sealed partial class ZyrMacroFeature : WorldFeature
{
    public enum BotMode : byte
    {
        Attacking,
        Buffing,
        /// <summary>A weapon is being changed for a skill.</summary>
        Switching,
        /// <summary>Dead and sent to town, or stopped by the player.</summary>
        Standby,
        /// <summary>In town, on the way back.</summary>
        Teleporting,
    }

    const uint NoticeColour = 0xEFD25F25, ErrorColour = 0xEFFF1100;
    const string Prefix = "[Macro Bot] ";

    readonly MacroConfigStore store = new();
    bool enabled;

    /// <summary>Null outside the world.</summary>
    public static ZyrMacroFeature? Current { get; private set; }

    /// <summary>The party, while its feature is there.</summary>
    public static IMacroPartyLink? PartyLink { get; set; }

    /// <summary>Taken by the next world that begins.</summary>
    public static MacroResume PendingResume { get; set; }

    public bool SkillsOn { get; private set; }
    public bool HuntOn { get; private set; }
    public bool BotRunning => SkillsOn || HuntOn;
    public bool BotOn => BotRunning;
    public BotMode Mode { get; private set; } = BotMode.Buffing;

    /// <summary>The server's switches.</summary>
    public ServerClientConfig? Switches => World.ServerConfig;
    public bool ButtonsShown => enabled && (Switches is not { EnableMacroAutoSkills: false, EnableMacroAutoHunt: false } switches || OwnPotion(switches) || switches.EnableMacroAutoParty);

    /// <summary>The bot drinks, and not the auto potion of the quick slots.</summary>
    public bool UsesIzyrPotion => enabled && OwnPotion(Switches);
    public bool SkillsAllowed => Switches?.EnableMacroAutoSkills != false;
    public bool HuntAllowed => Switches?.EnableMacroAutoHunt != false;
    public bool ScrollOn => Switches?.EnableMacroAutoScroll != false;
    public bool AutoPartyAllowed => enabled && Switches?.EnableMacroAutoParty == true;
    public bool AutoPartyOn => AutoPartyAllowed && store.Ready;

    /// <summary>Seconds without a touch until the sleep screen comes; 0 for never.</summary>
    public int SleepSeconds => Hunt.SleepSeconds;

    public MacroConfigStore Store => store;
    public MacroHuntSettings Hunt { get; private set; } = new();
    public MacroPotionSettings Potion { get; private set; } = new();
    public MacroScrollSettings Scrolls { get; } = new();
    public MacroItemBuffs ItemBuffs { get; } = new();
    public MacroAutoPartySettings AutoParty { get; } = new();
    public MacroAutoPartySettings AutoPartyLive => AutoParty;

    /// <summary>What ran when the world ended; asking forgets it.</summary>
    public static MacroResume TakeLastRunning() => default;

    /// <summary>Starts or stops the bot, as its button does.</summary>
    public bool ToggleBot() => false;
    public bool SetSkills(bool on) => false;
    public bool SetHunt(bool on) => false;

    /// <summary>Whether it may start now; tells the player why not.</summary>
    public bool CanStartBot() => false;

    /// <summary>Opens or closes the window of the settings.</summary>
    public bool ToggleSettings() => false;
    public bool TogglePotionTab() => false;

    /// <summary>Saves one text of the settings; tells the player why not.</summary>
    public bool Save(MacroConfigType type, string json) => false;

    /// <summary>A line of the bot among the system messages.</summary>
    public void Line(string text, uint argb) => World.SystemLine(Prefix + text, argb);

    protected override void Attached()
    {
        enabled = Switches is { AnyMacro: true };
        Current = this;
    }

    protected override void Detached()
    {
        if (Current == this)
            Current = null;
    }

    static bool OwnPotion(ServerClientConfig? switches) => switches is { EnableMacroAutoPotion: true, UseIzyrAutoPotion: true };
}
