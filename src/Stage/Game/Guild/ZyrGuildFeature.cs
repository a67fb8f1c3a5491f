using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The player's guild and its union: keeps them as the server tells, and asks it for changes.</summary>
public sealed partial class ZyrGuildFeature : WorldFeature
{
    // 0xAARRGGBB: what is named in questions, and the rest of them.
    public const uint NameColor = CommunityUi.Beige, White = CommunityUi.White;

    const string MenuId = "#96";
    const int MaxInfoBytes = 256 * 1024;

    readonly GuildNews news = new();
    readonly PartedPacket info = new(GuildProtocol.InfoData, MaxInfoBytes);
    readonly GuildLineUpdates tags;
    readonly GuildKeeper keeper;
    WindowContext? windows;
    GuildWindow? window;

    /// <summary>When somebody was invited who has not answered yet, on <see cref="Clock.Real"/>.</summary>
    double? invitedAt;
    bool unionQuestionOpen;

    public ZyrGuildFeature()
    {
        tags = new(this);
        keeper = new(this);
    }

    public static ZyrGuildFeature? Current { get; private set; }

    /// <summary>Whether a guild is at war with the player's; set while the feature runs.</summary>
    public static Func<string, bool>? AtWarWith { get; set; }

    public Net.Guild Guild => World.Models.Guild;
    public GuildNameColors NameColors => tags.Colors;

    /// <summary>Asks in a box of its own width: title, text, width, shifts of text and buttons, answer.</summary>
    public Action<string?, string, int, int, int, Action<bool>>? AskBox { get; set; }

    public string MyName => World.Me?.Name ?? "";

    /// <summary>The player among the members.</summary>
    public GuildMember? Me => Guild.Find(MyName);
    public bool AmMaster => Guild.Exists && Guild.IsMaster(MyName);

    internal WorldServices Services => World;

    /// <summary>Null while there is nothing to show windows on.</summary>
    internal WindowContext? Windows => windows ??= World.Windows(key => LobbyText.Clean(World.Text(key, "")));

    /// <summary>Colour of the line with somebody's guild.</summary>
    /// <param name="mine">It is the player's own.</param>
    public static uint TagColor(ZyrEntity entity, bool mine) =>
        Current?.tags.ColorFor(entity) ?? (mine ? GuildNameColors.Mine : GuildNameColors.Other);

    public override void Tick(float deltaTime)
    {
        if (Clock.Real - invitedAt > GuildProtocol.InviteSeconds)
            invitedAt = null;
        keeper.Tick();
        tags.Tick();
    }

    /// <summary>Closes the uppermost of the guild's windows; false when none was open.</summary>
    public bool EscClose() => keeper.CloseStorageIfOpen();

    public void ToggleWindow()
    {
        if (window is { IsOpen: true })
            window.Close();
        else
            OpenWindow();
    }

    public void OpenWindow() => EnsureWindow()?.Open();

    public void OpenCommunity()
    {
        if (World.Community is not { } community)
            return;
        community.Open();
        window?.Close();
    }

    /// <summary>Something of the guild differs now, and its window follows.</summary>
    /// <param name="tags">So do the lines above people.</param>
    public void Changed(bool tags = true)
    {
        window?.Changed();
        if (tags)
            this.tags.Changed();
    }

    public string Text(string? key, string? fallback = null) => key == null ? fallback ?? "" : LobbyText.Clean(World.Text(key, fallback ?? ""));
    public string PositionText(byte position) => Text(GuildProtocol.PositionKey(position));
    public void Warning(string? text) => World.Warn(text);
    public void Send(Packet packet) => World.Send(packet);

    /// <summary>Why the server, or a rule, refused something.</summary>
    internal void SayError(ushort code) => World.ServerMessage(GuildProtocol.Messages, code);

    internal string Fill(string? key, string fallback, params object?[] arguments) => LobbyText.Format(Text(key, fallback), arguments);
    internal void Say(string? key, string fallback, params object?[] arguments) => World.Notice(Fill(key, fallback, arguments));

    internal GuildWindow? EnsureWindow()
    {
        if (window == null && Windows is { } context)
            window = new(context, this);
        return window;
    }

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.GuildStorage, EscClose));
        Current = this;
        if (World.MessageBox is { } box)
            AskBox = (title, text, width, textShift, buttonShift, answer) =>
            {
                if (box.AskAgain(UnionProtocol.InviteBox, text, answer))
                    return;
                box.CloseNumbered(UnionProtocol.InviteBox);
                box.AskWideNumbered(UnionProtocol.InviteBox, title, text, width, textShift, buttonShift, answer);
            };
        Listen(() => AtWarWith = World.Models.GuildWars.IsEnemy, static () => AtWarWith = null);
        Listen(() => ZyrNameplates.SameGuildAsMine = uid => Guild is { Exists: true, Name.Length: > 0 } && World.Find(uid)?.GuildName == Guild.Name,
            static () => ZyrNameplates.SameGuildAsMine = null);
        GuildSettings.Current = GuildSettings.From(World.ClientSettings);
        Log.Info($"[ZyrMobile] guild settings: {GuildSettings.Current}");
        HandleNotices();
        HandleAnswers();
        foreach (var (opcode, handler) in keeper.Handlers)
            On(opcode, handler);
        Observe(NpcProtocol.OpenResponse, keeper.OnNpcOpened);
        Listen(() => World.BagMoveAnswered += keeper.OnItemsMoved, () => World.BagMoveAnswered -= keeper.OnItemsMoved);
        Observe(GuildWarProtocol.WarList, _ => tags.Changed());
        Observe(FortressBook.Opcode, tags.OnFortressNotice);
        Listen(() => World.Spawned += tags.OnSpawned, () => World.Spawned -= tags.OnSpawned);
        Listen(() => World.Despawned += tags.OnDespawned, () => World.Despawned -= tags.OnDespawned);
        Listen(() => World.Teleported += keeper.OnTeleported, () => World.Teleported -= keeper.OnTeleported);
        var open = ToggleWindow;
        Listen(() => World.RegisterMenu(MenuId, open), () => World.UnregisterMenu(MenuId, open));
        if (World.NpcWindow is not { } talk)
            return;
        Listen(() => talk.GuildOption = keeper.RunOption, () => talk.GuildOption = null);
        Listen(() => talk.FillContext += keeper.FillTalk, () => talk.FillContext -= keeper.FillTalk);
    }

    protected override void Detached()
    {
        Current = null;
        keeper.Detach();
        tags.Clear();
        info.Drop();
        Guild.Clear();
        window?.Dispose();
        (window, windows, invitedAt, unionQuestionOpen) = (null, null, null, false);
    }
}
