using ZyrMobile.Stage.Game.Community;

namespace ZyrMobile.Stage.Game;

/// <summary>Friends, letters, and whose words the player doesn't want to read.</summary>
/// <param name="wantsNoFriends">The player has chosen to refuse everybody who asks to be his friend.</param>
public sealed partial class ZyrCommunityFeature(Func<bool>? wantsNoFriends = null) : WorldFeature
{
    const string Menu = "#108", ChatBlockKey = "ZyrMobile.ChatBlockingList";

    ZyrCommunityWindow? window;

    /// <summary>Null while there is nowhere to show it.</summary>
    ZyrCommunityWindow? Window => World.HudRoot == null ? null : window ??= new(World.Windows()!, this);

    /// <summary>What the server said last.</summary>
    public CommunityState Community { get; } = new();

    /// <summary>Whose lines this computer hides.</summary>
    public BlockedNames BlockedChat { get; } = new();

    internal Guild Guild => World.Models.Guild;

    public bool IsFriend(string? name) => Community.IsFriend(name);
    public bool IsChatBlocked(string? name) => BlockedChat.Holds(name);

    public void Toggle() => Window?.Toggle();
    public void Open() => Window?.Open();

    /// <returns>False without guilds.</returns>
    public bool OpenGuild()
    {
        ZyrGuildFeature.Current?.OpenWindow();
        return ZyrGuildFeature.Current != null;
    }

    /// <summary>Begins a whisper to another player.</summary>
    public void Whisper(string? name)
    {
        if (name == null || IsMe(name))
            return;
        if (!ZyrRegionViewFeature.WhisperRefused(name))
            World.WhisperTo(name);
    }

    /// <summary>The sign of a character's people; null for none.</summary>
    public string? RaceIcon(uint refObjId) => RaceSigns.Small(World.Data?.GetObject(refObjId)?.Country);

    /// <summary>Tells a text of the game, where it has one.</summary>
    public void Explain(string key) => Tell(key, "");

    public bool EscClose() => window?.CloseIfOpen() ?? false;

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.Community, EscClose));
        Listen(() => World.Community = this, () => World.Community = null);
        Listen(() => World.IsFriend = IsFriend, () => World.IsFriend = null);
        Listen(() => World.AddFriend = AddFriend, () => World.AddFriend = null);
        Community.SetBlocked(World.Me?.BlockedWhispers ?? []);
        ReadBlocked();
        On(CommunityProtocol.BlockResponse, OnBlocked);
        // Who may write to his guild or union changes with them.
        Observe(GuildProtocol.Update, _ => window?.Changed());
        Observe(GuildProtocol.InfoEnd, _ => window?.Changed());
        ListenToFriends();
        ListenToLetters();
        Listen(() => World.Teleported += OnTeleported, () => World.Teleported -= OnTeleported);
        Action toggle = Toggle;
        Listen(() => World.RegisterMenu(Menu, toggle), () => World.UnregisterMenu(Menu, toggle));
    }

    protected override void Detached()
    {
        window?.Dispose();
        accepted?.Dispose();
        (window, accepted, sent) = (null, null, null);
        World.AlarmGuides?.Remove(AlarmGuideIds.Letter);
    }

    // The character's data came anew.
    void OnTeleported() => Community.SetBlocked(World.Me?.BlockedWhispers ?? []);

    /// <summary>A game text without marks; names are filled in.</summary>
    internal string Text(string key, string fallback, params object?[] names) =>
        CommunityUi.Fill(World.Text(key, fallback), names);

    void Tell(string key, string fallback, params object?[] names) => World.Notice(Text(key, fallback, names));
    void Warn(string key, string fallback) => World.Warn(Text(key, fallback));

    /// <summary>The server said no.</summary>
    void Refuse(int group, ushort code)
    {
        if (ServerMessages.Display(group, code).HasFlag(MessageDisplay.Warning))
            World.Warn(CommunityRefusal.Text(group, code, key => World.Text(key, "")));
    }
}
